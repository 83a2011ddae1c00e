// Checks content/ and the sources, only what changed since it was last right. Prints what is wrong; exit 1 then.
//   node tools/check.mjs
import fs from 'node:fs';
import path from 'node:path';
import {execFile} from 'node:child_process';
import {fileURLToPath} from 'node:url';
import {stampOf} from './bake/stamps.mjs';

const ROOT = path.resolve(path.dirname(fileURLToPath(import.meta.url)), '..');
const MEMORY = path.join(ROOT, 'build/checked.json'); // check -> stamp of the sources that were right
const SHARES = 6; // the check of all views takes some seconds, so it runs in parts

const CHECKS = {
  ...Object.fromEntries(
    Array.from({length: SHARES}, (_, i) => [
      `views ${i + 1}/${SHARES}`,
      {
        of: ['content/views', 'content/texts', 'content/art', 'tools/views'],
        run: ['node', 'tools/views/preview.mjs', '--check', '--part', `${i + 1}/${SHARES}`],
      },
    ]),
  ),
  'views as the engine draws them': {
    of: ['content/views', 'content/texts', 'content/art', 'tools/views', 'tests/views', 'src/engine'],
    run: ['node', 'tools/views/compare.mjs'],
  },
  effects: {of: ['content/views', 'content/art', 'tools/views'], run: ['node', 'tools/views/effects.mjs', '--check']},
  'clip events': {of: ['content/views', 'tools/views'], run: ['node', 'tools/views/events.mjs']},
  tables: {
    of: ['content/tables', 'content/texts', 'content/art', 'tools/tables'],
    run: ['python3', 'tools/tables/check.py'],
  },
  levels: {of: ['content/levels', 'tools/levels'], run: ['python3', 'tools/levels/check.py']},
  texts: {of: ['content', 'src', 'tools/texts'], run: ['python3', 'tools/texts/check.py']},
  sounds: {of: ['content/sounds', 'tools/bake'], run: ['node', 'tools/bake/sounds.mjs', '--check']},
  coroutines: {of: ['src', 'tests'], run: ['python3', 'tools/check_await.py', 'src', 'tests']},
};

const memory = fs.existsSync(MEMORY) ? JSON.parse(fs.readFileSync(MEMORY, 'utf8')) : {};
await Promise.all(
  Object.entries(CHECKS).map(async ([name, {of, run}]) => {
    const stamp = stampOf(...of, 'tools/check.mjs');
    if (memory[name] === stamp) return;
    const [program, ...words] = run;
    const {error, stdout, stderr} = await new Promise(done =>
      execFile(program, words, {cwd: ROOT, maxBuffer: 1 << 26}, (error, stdout, stderr) =>
        done({error, stdout, stderr}),
      ),
    );
    if (error) {
      console.log(`${stdout}${stderr}`.trim() || `${name}: ${error.message}`);
      process.exitCode = 1;
    }
    memory[name] = error ? '' : stamp;
  }),
);
fs.writeFileSync(MEMORY, JSON.stringify(memory));
