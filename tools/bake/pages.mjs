// Packs small pictures into atlas pages, so that the game draws hundreds of them in one draw call.
import {createCanvas, loadImage} from '@napi-rs/canvas';
import {MaxRectsPacker} from 'maxrects-packer/dist/maxrects-packer.mjs';

const SIDE = 2048;
const EDGE = 2; // px of edge extrusion, so that filtering and the first two mipmaps don't sample a neighbour

// {key: [x, y, w, h]} for pictures {key, w, h}. They lie on a grid of 4 pixels, as the first two mipmaps need.
export const pack = (page, pictures) => {
  const packer = new MaxRectsPacker(SIDE, SIDE, 0, {smart: false, pot: false, square: false, allowRotation: false});
  const outer = length => (length + 2 * EDGE + 3) & ~3;
  packer.addArray(pictures.map(({key, w, h}) => ({width: outer(w), height: outer(h), key, w, h})));
  if (packer.bins.length > 1) throw Error(`the page ${page} is full: content/art/pages.txt says how to make room`);
  return Object.fromEntries(packer.bins[0].rects.map(({key, x, y, w, h}) => [key, [x + EDGE, y + EDGE, w, h]]));
};

// The page as a PNG; `files` holds each picture's own file
export const compose = async (places, files) => {
  const canvas = createCanvas(SIDE, SIDE),
    pen = canvas.getContext('2d');
  pen.imageSmoothingEnabled = false;
  for (const [key, [x, y, w, h]] of Object.entries(places)) {
    const image = createCanvas(w, h),
      scaler = image.getContext('2d'),
      whole = await loadImage(files[key]);
    Object.assign(scaler, {imageSmoothingEnabled: whole.width !== w, imageSmoothingQuality: 'high'});
    scaler.drawImage(whole, 0, 0, w, h);
    const columns = [
      [0, 1, x - EDGE, EDGE],
      [0, w, x, w],
      [w - 1, 1, x + w, EDGE],
    ]; // from, length, to, length
    const rows = [
      [0, 1, y - EDGE, EDGE],
      [0, h, y, h],
      [h - 1, 1, y + h, EDGE],
    ];
    for (const [fromX, fromW, toX, toW] of columns) {
      for (const [fromY, fromH, toY, toH] of rows) pen.drawImage(image, fromX, fromY, fromW, fromH, toX, toY, toW, toH);
    }
  }
  return canvas.encode('png');
};
