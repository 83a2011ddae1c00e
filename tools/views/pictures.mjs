// What the baked picture list says about a key
import fs from 'node:fs';
import path from 'node:path';
import {ASSETS} from './paths.mjs';

const borders = new Map(); // key -> its nine-slice borders, if any
for (const line of fs.readFileSync(path.join(ASSETS, 'pictures.txt'), 'utf8').trim().split('\n')) {
  const [key, ...fields] = line.split(' ');
  borders.set(key, fields.slice(5));
}
export const exists = key => borders.has(key);
export const hasBorders = key => borders.get(key)?.length > 0;
