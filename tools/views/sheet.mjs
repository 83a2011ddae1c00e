// Saves pictures, alone or as a contact sheet.
import fs from 'node:fs';
import path from 'node:path';
import {createCanvas} from '@napi-rs/canvas';

export const savePng = async (file, canvas) => {
  fs.mkdirSync(path.dirname(file), {recursive: true});
  fs.writeFileSync(file, await canvas.encode('png'));
  console.log(file);
};

// Lays out [title, image] pairs in rows.
export const contactSheet = (pictures, width = 1900) => {
  const [GAP, CAPTION] = [12, 34];
  let [x, y, rowHeight] = [GAP, GAP, 0];
  const cells = pictures.map(([title, image]) => {
    const cellWidth = Math.max(image.width, title.length * 9);
    if (x + cellWidth > width) [x, y, rowHeight] = [GAP, y + rowHeight + CAPTION, 0];
    const cell = {title, image, x, y};
    x += cellWidth + GAP;
    rowHeight = Math.max(rowHeight, image.height);
    return cell;
  });
  const sheet = createCanvas(width, y + rowHeight + CAPTION);
  const context = sheet.getContext('2d');
  context.fillStyle = '#3b2a4d';
  context.fillRect(0, 0, width, sheet.height);
  context.font = '17px "DejaVu Sans", sans-serif';
  context.fillStyle = '#fff';
  for (const {title, image, x, y} of cells) {
    context.drawImage(image, x, y);
    context.fillText(title, x, y + image.height + 20);
  }
  return sheet;
};
