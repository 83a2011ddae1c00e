// Baked pictures by key
import fs from 'node:fs';
import path from 'node:path';
import {loadImage} from '@napi-rs/canvas';
import {ASSETS, MOCKUPS} from './places.mjs';

const sizes = {};
export const borders = {}; // key -> [left, bottom, right, top]
for (const line of fs.readFileSync(path.join(ASSETS, 'pictures.txt'), 'utf8').trim().split('\n')) {
  const [key, w, h, , , , ...border] = line.split(' ');
  sizes[key] = [+w, +h];
  if (border.length) borders[key] = border.map(Number);
}
export const size = key => sizes[key];

const images = {};
export const load = async key =>
  (images[key] ??= size(key) ? await loadImage(path.join(ASSETS, `pictures/${key}.webp`)) : null);
export const image = key => images[key];
export const mockup = name => loadImage(path.join(MOCKUPS, name + '.jpg'));
