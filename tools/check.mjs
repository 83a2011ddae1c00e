// Checks content/ and the sources, skipping checks whose inputs haven't changed since they last passed.
// Prints the problems and exits with 1 if there are any.
//   node tools/check.mjs [BUILD FOLDER]
import path from 'node:path';
import {execFile} from 'node:child_process';
import {BUILD, ROOT, filesIn, readMemory, stampOf, writeMemory} from './bake/stamps.mjs';

const build = (process.env.TEACUP_BUILD = path.resolve(process.argv[2] ?? BUILD));
const MEMORY = path.join(build, 'checked.json'); // check -> stamp of its inputs when it last passed
const SOURCES = ['src', 'tests', 'tools'];
const LEVELS = ['content/levels', 'content/tables', 'tools/levels', 'src/foundation/tables/game_modes.h'];
const SHARDS = 6; // the view check takes some seconds, so it is split over processes

const CHECKS = {
  ...Object.fromEntries(
    Array.from({length: SHARDS}, (_, i) => [
      `views ${i + 1}/${SHARDS}`,
      {
        of: ['content/views', 'content/texts', 'content/art', 'tools/views', 'src/engine'],
        run: ['node', 'tools/views/preview.mjs', '--check', '--part', `${i + 1}/${SHARDS}`],
      },
    ]),
  ),
  'index of views': {of: ['content/views', 'src', 'tools/views'], run: ['node', 'tools/views/index.mjs', '--check']},
  effects: {of: ['content/views', 'content/art', 'tools/views'], run: ['node', 'tools/views/effects.mjs', '--check']},
  'clip events': {of: ['content/views', 'tools/views'], run: ['node', 'tools/views/events.mjs']},
  tables: {
    of: ['content/tables', 'content/texts', 'content/art', 'tools/tables'],
    run: ['python3', 'tools/tables/check.py'],
  },
  levels: {of: LEVELS, run: ['python3', 'tools/levels/check.py']},
  'levels as art': {of: LEVELS, run: ['python3', 'tools/levels/import.py', '--check']},
  texts: {of: ['content', 'src', 'tools/texts'], run: ['python3', 'tools/texts/check.py']},
  sounds: {of: ['content/sounds', 'tools/bake'], run: ['node', 'tools/bake/sounds.mjs', '--check']},
  coroutines: {of: SOURCES, run: ['python3', 'tools/check_await.py', ...SOURCES]},
  includes: {of: ['src', 'tools/check_includes.py'], run: ['python3', 'tools/check_includes.py']},
  format: {
    of: [...SOURCES, '.clang-format'],
    run: [
      'clang-format-14',
      '--dry-run',
      '--Werror',
      ...SOURCES.flatMap(filesIn).filter(file => /\.(h|cpp)$/.test(file)),
    ],
  },
};

const memory = readMemory(MEMORY);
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
    if (name === 'format' && error?.code === 'ENOENT') {
      console.log(`skipped: the format check, as ${program} is not installed`); // other versions format otherwise
      return;
    }
    if (error) {
      console.log(`${stdout}${stderr}`.trim() || `${name}: ${error.message}`);
      process.exitCode = 1;
    }
    memory[name] = error ? '' : stamp;
  }),
);
writeMemory(MEMORY, memory);
