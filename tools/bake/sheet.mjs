// Shows the baked pictures of some folders with their names: node tools/bake/sheet.mjs board ui   -> build/previews/pictures.png
import fs from 'node:fs';
import path from 'node:path';
import {createCanvas, loadImage} from '@napi-rs/canvas';
import {keys} from './library.mjs';

const WIDTH = 1560,
  LARGEST = 170,
  folders = process.argv.slice(2);
const wanted = keys.filter(key => folders.some(folder => key.startsWith(folder + '/')));
if (!wanted.length) throw Error('name folders of content/art/pictures');

let x = 10,
  y = 10,
  row = 0;
const cells = [];
for (const key of wanted) {
  const image = await loadImage(`build/assets/pictures/${key}.webp`),
    scale = Math.min(1, LARGEST / Math.max(image.width, image.height)),
    [w, h] = [image.width * scale, image.height * scale],
    cell = Math.max(w, key.length * 7) + 12;
  if (x + cell > WIDTH) [x, y, row] = [10, y + row, 0];
  cells.push({key, image, x: x + (cell - w) / 2, y, w, h});
  x += cell;
  row = Math.max(row, h + 28);
}
const canvas = createCanvas(WIDTH, y + row),
  pen = canvas.getContext('2d');
pen.fillStyle = '#7a5fa8';
pen.fillRect(0, 0, canvas.width, canvas.height);
pen.fillStyle = '#fff';
pen.textAlign = 'center';
pen.font = '12px "DejaVu Sans", sans-serif';
for (const {key, image, x, y, w, h} of cells) {
  pen.drawImage(image, x, y, w, h);
  pen.fillText(key, x + w / 2, y + h + 15);
}
const file = path.resolve('build/previews/pictures.png');
fs.mkdirSync(path.dirname(file), {recursive: true});
fs.writeFileSync(file, await canvas.encode('png'));
console.log(file);
