// Fast change detection for files
import fs from 'node:fs';
import path from 'node:path';
import {createHash} from 'node:crypto';
import {fileURLToPath} from 'node:url';

export const ROOT = path.resolve(path.dirname(fileURLToPath(import.meta.url)), '../..');
// The build folder that the tools bake into and read from
export const BUILD = path.resolve(process.env.TEACUP_BUILD ?? path.join(ROOT, 'build'));

// All files below a folder of the project, by their path from its root
export const filesIn = folder =>
  fs.statSync(path.join(ROOT, folder)).isFile()
    ? [folder]
    : fs.readdirSync(path.join(ROOT, folder), {withFileTypes: true}).flatMap(entry => {
        const name = `${folder}/${entry.name}`;
        return entry.isDirectory() ? filesIn(name) : [name];
      });

const marks = {};
const markOf = folder =>
  (marks[folder] ??= filesIn(folder)
    .map(file => {
      const {mtimeMs, size} = fs.statSync(path.join(ROOT, file));
      return `${file} ${mtimeMs} ${size}`;
    })
    .join('\n'));
// A stamp that changes whenever a file below these folders is modified, added or removed
export const stampOf = (...folders) => createHash('sha1').update(folders.map(markOf).join('\n')).digest('hex');

// A tool's state between runs. An unreadable file counts as empty, so the work is done again.
export const readMemory = file => {
  try {
    return {...JSON.parse(fs.readFileSync(file, 'utf8'))};
  } catch {
    return {};
  }
};
export const writeMemory = (file, memory) => {
  fs.writeFileSync(`${file}.${process.pid}`, JSON.stringify(memory));
  fs.renameSync(`${file}.${process.pid}`, file);
};
