// Bakes content/ into a build's `assets` folder (layout: docs/architecture.md). Incremental: only what changed is redone.
//   node tools/bake/bake.mjs [BUILD FOLDER]
import fs from 'node:fs';
import path from 'node:path';
import {execFileSync} from 'node:child_process';
import {BUILD, ROOT, filesIn, readMemory, stampOf, writeMemory} from './stamps.mjs';
import {tidyStore} from './store.mjs';

const OUT = path.resolve(process.argv[2] ?? BUILD, 'assets');
const MEMORY = path.join(OUT, 'baked.json'); // part -> {stamp of its sources, files: {output file: its hash}}
const FONTS = {
  'PoetsenOne_400Regular.ttf': 'node_modules/@expo-google-fonts/poetsen-one/400Regular/PoetsenOne_400Regular.ttf',
  'Comfortaa_700Bold.ttf': 'node_modules/@expo-google-fonts/comfortaa/700Bold/Comfortaa_700Bold.ttf',
  'Itim_400Regular.ttf': 'node_modules/@expo-google-fonts/itim/400Regular/Itim_400Regular.ttf',
  'NotoSansCJK-Bold.ttc': '/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc',
};

// ---- copied files: [path in build/assets, source]
const tree = (from, to) => filesIn(from).map(file => [to + file.slice(from.length), file]);
const copy = (pairs, before) => {
  const made = {};
  for (const [name, source] of pairs) {
    const from = path.resolve(ROOT, source),
      target = path.join(OUT, name),
      {mtimeMs, size} = fs.statSync(from);
    made[name] = `${mtimeMs} ${size}`;
    if (before[name] === made[name]) continue;
    fs.mkdirSync(path.dirname(target), {recursive: true});
    fs.copyFileSync(from, target);
  }
  return made;
};
const PARTS = {
  pictures: {from: ['content/art'], make: async before => (await import('./pictures.mjs')).bakePictures(OUT, before)},
  sounds: {from: ['content/sounds'], make: async before => (await import('./sounds.mjs')).bakeSounds(OUT, before)},
  views: {
    from: ['content/views'],
    make: before =>
      copy(
        tree('content/views', 'views').filter(([name]) => name.endsWith('.json') && !name.startsWith('views/states/')),
        before,
      ),
  },
  files: {
    from: ['content/tables', 'content/levels', 'content/texts'],
    make: before =>
      copy(
        [
          ...['Config', 'BuildPos'].flatMap(folder => tree(`content/tables/${folder}`, folder)),
          ['BallConfig.json', 'content/tables/BallConfig.json'],
          ...['Levels', 'Levels_B'].flatMap(folder => tree(`content/levels/${folder}`, folder)),
          ...['BubbleText', 'VLLocalizedText'].flatMap(folder => tree(`content/texts/${folder}`, folder)),
        ],
        before,
      ),
  },
  lists: {from: ['content/art'], make: before => copy([['atlases.txt', 'content/art/atlases.txt']], before)},
  fonts: {
    from: [],
    make: before =>
      copy(
        Object.entries(FONTS).map(([name, file]) => ['fonts/' + name, file]),
        before,
      ),
  },
};

// ---- incremental build
const installPackages = () => {
  const folder = path.join(ROOT, 'node_modules'),
    packagesOf = lock => (fs.existsSync(lock) ? JSON.parse(fs.readFileSync(lock)).packages : {}),
    present = packagesOf(path.join(folder, '.package-lock.json')),
    {'': project, ...needed} = packagesOf(path.join(ROOT, 'package-lock.json'));
  // The optional ones that are absent are for other systems.
  const isPresent = ([name, {integrity, optional}]) =>
    name in present ? present[name].integrity === integrity : optional;
  if (Object.entries(needed).every(isPresent)) return;
  if (fs.lstatSync(folder, {throwIfNoEntry: false})?.isSymbolicLink())
    throw Error('node_modules is a link, and npm would empty the folder that it leads to: replace it by a copy');
  console.log('installing the packages of the baker');
  // Ctrl+C ends this only after npm, which first clears the folder: the next build would get in its way.
  process.once('SIGINT', () => process.exit(1));
  execFileSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {cwd: ROOT, stdio: 'inherit'});
};

const bake = async () => {
  const memory = readMemory(MEMORY);
  fs.mkdirSync(OUT, {recursive: true});
  installPackages();
  for (const [part, {from, make}] of Object.entries(PARTS)) {
    const stamp = stampOf('tools/bake', ...from),
      known = Object.entries(memory[part]?.files ?? {}),
      present = known.filter(([name]) => fs.existsSync(path.join(OUT, name)));
    if (memory[part]?.stamp === stamp && present.length === known.length) continue;
    const start = Date.now(),
      files = await make(Object.fromEntries(present));
    for (const [name] of present) if (!(name in files)) fs.rmSync(path.join(OUT, name), {force: true});
    memory[part] = {stamp, files};
    writeMemory(MEMORY, memory);
    console.log(`${part}: ${Object.keys(files).length} files, ${((Date.now() - start) / 1000).toFixed(1)} s`);
    if (part === 'pictures') tidyStore(); // only a bake that adds to the cache spends time on cleaning it
  }
};
await bake().catch(error => {
  console.error(`baking content/: ${error.message}`);
  process.exitCode = 1;
});
