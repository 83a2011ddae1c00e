// Compares views as the engine draws them with the preview: the boxes of all nodes that show, and the pictures at a
// quarter of their size, where a text counts by its average colour. Prints what differs too much.   node tools/views/compare.mjs [--lang De] [--out DIR] [KEY...]
import fs from 'node:fs';
import path from 'node:path';
import {execFileSync} from 'node:child_process';
import {createCanvas, loadImage} from '@napi-rs/canvas';
import {BUILD, OUT} from './places.mjs';
import {each, template} from './tree.mjs';
import {layout} from './layout.mjs';
import {draw} from './draw.mjs';
import * as pictures from './pictures.mjs';

const VIEWS =
  `BottomGameObj2 ChaseBossGame FX_GetObject GamePanel2 GardenGate GuideMarsk KitchenFull LoungeFull MagicBox
  SplashView TerraceFull UpwardsGame ui/ProgressBar ui/TipUp SpecialBall/CenterFlower SpecialBall/Clock
  Other/MagicImageProp Rewards/RewardStar ShopItems/SpecialOffer RewardTip/RewardsTipUp View/AchievementView View/AreasView
  View/HomeView View/RoleClothsView View/SettingView View/ShopView PopView/AvatarView PopView/BuildView PopView/BuyMoves
  PopView/ExtraMoves PopView/GachaView PopView/GetStars PopView/HelpTurntable PopView/LevelsReady PopView/MagicView
  PopView/PiggyPage PopView/QuitLevel PopView/RewardsView PopView/SignView PopView/TasksView PopView/Turntable`.split(
    /\s+/,
  );
const MOST = {picture: 0.2, box: 1}; // percent of full brightness on average, canvas units
const [WIDTH, HEIGHT] = [1080, 1920];
const GROUND = 'rgb(141, 122, 166)';

const words = process.argv.slice(2);
const option = (name, otherwise) => {
  const at = words.indexOf('--' + name);
  return at < 0 ? otherwise : words.splice(at, 2)[1];
};
const language = option('lang', 'En');
const out = path.resolve(option('out', path.join(OUT, 'compared')));
const keys = words.length ? words : VIEWS;

const expected = async key => {
  const tree = template(key);
  const canvas = createCanvas(WIDTH, HEIGHT);
  const context = canvas.getContext('2d');
  const nodes = [];
  each(tree, (node, at) => nodes.push([node, at]));
  for (const [node] of nodes) {
    for (const part of [node.Image, node.Sprite]) if (part?.picture) await pictures.load(part.picture);
  }
  layout(tree, WIDTH, HEIGHT, language);
  context.fillStyle = GROUND;
  context.fillRect(0, 0, WIDTH, HEIGHT);
  draw(context, tree, language);
  return {
    canvas,
    boxes: nodes.map(([node, at]) => ({
      at,
      isText: !!node.Text,
      values: [...node.world, node.box.w, node.box.h],
    })),
  };
};

const quarter = image => {
  const context = createCanvas(WIDTH / 4, HEIGHT / 4).getContext('2d');
  context.imageSmoothingQuality = 'high';
  context.drawImage(image, 0, 0, WIDTH / 4, HEIGHT / 4);
  return context.getImageData(0, 0, WIDTH / 4, HEIGHT / 4).data;
};
// Letters are placed and smoothed a little differently
const blur = (data, boxes) => {
  for (const {values, isText} of boxes) {
    if (!isText) continue;
    const [xx, yx, xy, yy, x0, y0, w, h] = values;
    const corners = [
      [0, 0],
      [w, 0],
      [0, h],
      [w, h],
    ].map(([x, y]) => [xx * x + xy * y + x0, yx * x + yy * y + y0]);
    const range = (i, most) =>
      [Math.min, Math.max].map(pick =>
        Math.max(0, Math.min(most, Math.round(pick(...corners.map(c => c[i])) / 4) + (pick === Math.max ? 2 : -2))),
      );
    const [[left, right], [top, bottom]] = [range(0, WIDTH / 4), range(1, HEIGHT / 4)];
    const places = [];
    for (let y = top; y < bottom; y++) for (let x = left; x < right; x++) places.push((y * (WIDTH / 4) + x) * 4);
    for (let i = 0; i < 3; i++) {
      const average = places.reduce((sum, at) => sum + data[at + i], 0) / places.length;
      for (const at of places) data[at + i] = average;
    }
  }
  return data;
};
const pictureDifference = (a, b) => {
  let sum = 0;
  for (let i = 0; i < a.length; i++) sum += Math.abs(a[i] - b[i]); // alpha is equal
  return sum / ((a.length / 4) * 3) / 2.55;
};
const boxDifference = (wanted, lines) => {
  if (wanted.length !== lines.length) return {by: Infinity, at: `${lines.length} nodes instead of ${wanted.length}`};
  const each = wanted.map(({at, values}, i) => {
    const found = lines[i].split(' ').map(Number);
    return {at, by: lines[i].startsWith('off') ? 0 : Math.max(...values.map((value, k) => Math.abs(value - found[k])))};
  });
  return each.reduce((worst, one) => (one.by > worst.by ? one : worst), {by: 0, at: ''});
};

fs.mkdirSync(out, {recursive: true});
execFileSync(path.join(BUILD, 'draw_views'), [out, language, ...keys], {stdio: 'inherit'});
for (const key of keys) {
  const name = path.join(out, key.replaceAll('/', '_'));
  const {canvas, boxes} = await expected(key);
  fs.writeFileSync(name + '.expected.png', await canvas.encode('png'));
  const lines = fs
    .readFileSync(name + '.txt', 'utf8')
    .trim()
    .split('\n');
  const shown = boxes.filter((_, i) => !lines[i]?.startsWith('off'));
  const [wanted, found] = [canvas, await loadImage(name + '.png')].map(image => blur(quarter(image), shown));
  const picture = pictureDifference(wanted, found);
  const box = boxDifference(boxes, lines);
  const good = picture <= MOST.picture && box.by <= MOST.box;
  if (good && !words.length) continue;
  if (!good) process.exitCode = 1;
  const where = box.by > 0.1 ? ` at "${box.at}"` : '';
  console.log(`${key}: picture ${picture.toFixed(2)} %, boxes ${box.by.toFixed(2)}${where}${good ? '' : ' TOO MUCH'}`);
}
