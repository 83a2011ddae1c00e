// What the baked picture list says about a key
import fs from 'node:fs';
import path from 'node:path';
import {createCanvas, loadImage} from '@napi-rs/canvas';
import {ASSETS} from './paths.mjs';

const borders = new Map(); // key -> its nine-slice borders, if any
for (const line of fs.readFileSync(path.join(ASSETS, 'pictures.txt'), 'utf8').trim().split('\n')) {
  const [key, ...fields] = line.split(' ');
  borders.set(key, fields.slice(5));
}
export const exists = key => borders.has(key);
export const hasBorders = key => borders.get(key)?.length > 0;

// The mean colour of its middle, [r, g, b] from 0 to 1; none if that is see-through
const colours = new Map();
export const colourOf = async key => {
  if (!colours.has(key)) {
    const pen = createCanvas(4, 4).getContext('2d');
    pen.drawImage(await loadImage(path.join(ASSETS, 'pictures', key + '.webp')), 0, 0, 4, 4);
    const points = [5, 6, 9, 10].map(i => pen.getImageData(i % 4, i >> 2, 1, 1).data);
    const mean = i => points.reduce((sum, point) => sum + point[i], 0) / points.length / 255;
    colours.set(key, mean(3) > 0.9 && [0, 1, 2].map(mean));
  }
  return colours.get(key);
};
