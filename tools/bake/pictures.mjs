// Bakes every picture of content/art to WebP, plus the atlas pages and the list of sizes and atlas positions.
import fs from 'node:fs';
import path from 'node:path';
import {borders, drawing, keys, list, loadEmoji, size} from './library.mjs';
import {compose, pack} from './pages.mjs';
import {hashOf, parallel, place, run, stored} from './store.mjs';

// The filters of large pictures use many large buffers: rsvg-convert is a third faster when it keeps them.
Object.assign(process.env, {MALLOC_MMAP_THRESHOLD_: 2 ** 25, MALLOC_TRIM_THRESHOLD_: 2 ** 30});

const EXACT = ['-lossless', '-z', '6'],
  FINE = ['-q', '93', '-sharp_yuv'];
const LARGE = 1.4e6; // px; above this, lossy compression shows banding in soft gradients

const checkNames = () => {
  for (const key in borders) size(key);
  const seen = {}; // atlases look pictures up by file name alone; Icon/ and the room folders are never in one
  for (const key of keys.filter(key => !/^Icon\/|Nodes\//.test(key))) {
    const name = path.basename(key);
    if (seen[name]) throw Error(`content/art/pictures: ${seen[name]} and ${key} have one name`);
    seen[name] = key;
  }
};
// {key, w, h} on the atlas page: pictures listed as KEY:SIDE in pages.txt are scaled down to that side
const sizeOnPage = (key, side = Infinity) => {
  const scale = Math.min(1, side / Math.max(...size(key))),
    [w, h] = size(key).map(length => Math.round(length * scale));
  return {key, w, h};
};
const pagesOf = () =>
  list('pages.txt').map(([page, side, ...words]) => {
    const scaled = new Map(words.filter(word => word.includes(':')).map(word => word.split(':'))),
      isSmall = key => words.includes(key.split('/')[0]) && Math.max(...size(key)) <= +side,
      small = keys.filter(key => !scaled.has(key) && isSmall(key)).map(key => [key]);
    return {page, places: pack(page, [...small, ...scaled].map(word => sizeOnPage(...word)))};
  });
const webp = (options, png, file) => run('cwebp', ['-quiet', ...options, '-o', file, '--', '-'], png);

// `before`: the last run's output, file -> hash. Returns the same for this run.
export const bakePictures = async (out, before) => {
  checkNames();
  const pages = pagesOf(),
    onPage = Object.assign(
      {},
      ...pages.map(({page, places}) =>
        Object.fromEntries(Object.entries(places).map(([key, at]) => [key, [`${page}:${at[2]}:${at[3]}`, at[0], at[1]]])),
      ),
    );
  await loadEmoji();
  const made = {},
    files = {},
    jobs = keys.map(key => {
      const svg = drawing(key),
        [w, h] = size(key),
        options = borders[key] || onPage[key] || w * h > LARGE ? EXACT : FINE;
      return {key, svg, options, hash: hashOf(svg, options.join()), area: w * h};
    });
  let count = 0;
  const put = async (name, hash, make) => {
    const target = path.join(out, name),
      file = await stored(hash + '.webp', make);
    if (before[name] !== hash) place(file, target);
    made[name] = hash;
    return file;
  };
  await parallel(
    jobs.sort((a, b) => b.area - a.area),
    async ({key, svg, options, hash}) => {
      files[key] = await put(`pictures/${key}.webp`, hash, async file => {
        if (++count % 100 === 0) console.log(`${count} pictures drawn`);
        await webp(options, await run('rsvg-convert', ['--unlimited'], svg), file);
      }).catch(error => {
        throw Error(`${key}: ${error.message}`);
      });
    },
  );
  await Promise.all(
    pages.map(({page, places}) =>
      put(
        `pages/${page}.webp`,
        hashOf(JSON.stringify(places), ...Object.keys(places).map(key => files[key])),
        async file => webp(EXACT, await compose(places, files), file),
      ),
    ),
  );
  fs.writeFileSync(
    path.join(out, 'pictures.txt'),
    keys
      .map(key => [key, ...size(key), ...(onPage[key] ?? ['-', 0, 0]), ...(borders[key] ?? [])].join(' ') + '\n')
      .join(''),
  );
  return made;
};
