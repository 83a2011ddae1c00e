// Checks that clips contain the events that the game waits for (content/views/events.txt). Prints nothing on success.
import fs from 'node:fs';
import path from 'node:path';
import {VIEWS} from './paths.mjs';
import {allFiles, clipsOf, each, readJson, template} from './tree.mjs';

const pattern = text => RegExp(`^${text.replace(/[.+]/g, '\\$&').replace(/\*/g, '.*')}$`);
const clips = {}; // template -> {clip: its file}
const clipsIn = key => {
  if (!clips[key]) {
    clips[key] = {};
    each(template(key), node => Object.assign(clips[key], clipsOf(node)));
  }
  return clips[key];
};
const called = file =>
  (readJson('clips/' + file)?.events ?? []).flatMap(([, name, text]) => [[name, `${name}:${text}`]]);

const templates = allFiles();
fs.readFileSync(path.join(VIEWS, 'events.txt'), 'utf8')
  .split('\n')
  .forEach((line, number) => {
    if (!line.trim() || line[0] === '#') return;
    const [where, clip, ...wanted] = line.trim().split(/\s+/);
    const problem = what => {
      console.log(`events.txt:${number + 1}: ${what}`);
      process.exitCode = 1;
    };
    const found = templates
      .filter(key => pattern(where).test(key))
      .flatMap(key => Object.entries(clipsIn(key)).map(([name, file]) => ({key, name, file})))
      .filter(({name}) => pattern(clip).test(name));
    if (!found.length) problem(`${where} plays no clip ${clip}`);
    for (const {key, name, file} of found) {
      const rest = called(file);
      const missing = wanted.find(event => {
        const at = rest.findIndex(names => names.includes(event));
        if (at >= 0) rest.splice(0, at + 1);
        return at < 0;
      });
      if (missing)
        problem(`clips/${file}.json, the clip ${name} of ${key}, doesn't call ${missing} in the required order`);
    }
  });
