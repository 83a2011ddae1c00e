// Shows effects and clips as strips of eight frames, and checks the effect files.
import fs from 'node:fs';
import path from 'node:path';
import {parseArgs} from 'node:util';
import {loadImage} from '@napi-rs/canvas';
import {runEngine} from './engine.mjs';
import {OUT, VIEWS} from './paths.mjs';
import * as pictures from './pictures.mjs';
import {contactSheet, savePng} from './sheet.mjs';
import {allFiles, clipPoses, clipsOf, each, find, problem, problems, readJson, template} from './tree.mjs';

const HELP = `node tools/views/effects.mjs KEY... [options]
  KEY             FX_Base_IceHit, a pattern ('BallEffect*'), or TEMPLATE:PATH:CLIP (SpecialBall/Wolf:puffer:Ani_Puffer_Hit)
  --out FILE      default: build/previews/effects.png
  --span 600      the width of a frame, in canvas units
  --from 0 --to 0.5    the time range, in seconds
  --board         balls around it
  --move 600,200  its node's velocity, in canvas units a second
  --tint "#35a8f6"    --seed 1
node tools/views/effects.mjs --check     checks the fields, pictures, bases and times of every effect`;

const MOMENTS = [0.04, 0.1, 0.17, 0.26, 0.37, 0.5, 0.66, 0.84]; // fractions of the time range
const FRAME = 224; // pixels
const {values: options, positionals} = parseArgs({
  allowPositionals: true,
  options: {
    ...Object.fromEntries(['out', 'span', 'from', 'to', 'move', 'tint', 'seed'].map(name => [name, {type: 'string'}])),
    check: {type: 'boolean'},
    board: {type: 'boolean'},
  },
});
const all = allFiles('effects/').map(file => file.slice('effects/'.length));
const longest = range => (Array.isArray(range) ? range[1] : (range ?? 0));
const FIELDS = {
  effect: ['base', 'length', 'loop', 'tint', 'scale', 'parts'],
  part: [
    'name',
    'picture',
    'count',
    'rate',
    'time',
    'delay',
    'life',
    'at',
    'area',
    'way',
    'speed',
    'gravity',
    'drag',
    'orbit',
    'size',
    'stretch',
    'turn',
    'spin',
    'along',
    'grow',
    'fade',
    'color',
    'to',
    'blend',
    'trail',
    'stay',
  ],
};

// An effect merged with its bases: parts of the same name are overridden, new ones are appended.
const effect = (key, own = readJson('effects/' + key)?.Particles ?? {}) => {
  const base = own.base ? effect(own.base) : {parts: []},
    parts = base.parts.map(p => ({...p, ...own.parts?.find(q => q.name && q.name === p.name)}));
  return {
    ...base,
    ...own,
    scale: (own.scale ?? 1) * (base.scale ?? 1),
    parts: [...parts, ...(own.parts ?? []).filter(q => !q.name || !base.parts.some(p => p.name === q.name))],
  };
};

const check = key => {
  const file = 'effects/' + key,
    raw = readJson(file)?.Particles;
  if (!raw) return problem(file, '', 'has no Particles');
  for (const f in raw) if (!FIELDS.effect.includes(f)) problem(file, '', `unknown field "${f}"`);
  if (raw.base && !all.includes(raw.base)) return problem(file, '', `no base "${raw.base}"`);
  for (const p of raw.parts ?? [])
    for (const f in p) if (!FIELDS.part.includes(f)) problem(file, p.name, `unknown field "${f}"`);
  const fx = effect(key);
  if (!(fx.length > 0)) problem(file, '', 'needs a length');
  for (const p of fx.parts) {
    for (const k of [p.picture].flat()) if (!k || !pictures.exists(k)) problem(file, p.name, `unknown picture "${k}"`);
    if (!fx.loop && p.count !== 0 && (p.delay ?? 0) + (p.time ?? 0) + longest(p.life) > fx.length + 1e-6)
      problem(
        file,
        p.name,
        `lives ${((p.delay ?? 0) + (p.time ?? 0) + longest(p.life)).toFixed(2)} s, longer than the effect (${fx.length})`,
      );
  }
  each(template(file), (n, at) => {
    if (n.Effect && !all.includes(n.Effect.key)) problem(file, at, `no effect "${n.Effect.key}"`);
  });
};
const checkAll = () => {
  all.forEach(check);
  for (const file of allFiles().filter(file => !file.startsWith('effects/'))) {
    const text = fs.readFileSync(path.join(VIEWS, file + '.json'), 'utf8');
    for (const [, key] of text.matchAll(/"Effect": *\{ *"key": *"([^"]+)"/g))
      if (!all.includes(key)) problem(file, '', `no effect "${key}"`);
  }
};

const board = () => {
  const children = [];
  for (let row = -6; row <= 6; row++)
    for (let column = -7; column <= 7; column++) {
      const picture = 'board/ball-' + ['red', 'blue', 'green', 'orange'][Math.abs(column * 3 + row * 5) % 4];
      if (row || column) children.push({at: [(column + (row & 1) / 2) * 98, row * 85], Image: {picture}});
    }
  return {order: -1000, children};
};

// The view, clips and duration for a template, or for the clip `name` of its node `at`
const subject = (key, at, name) => {
  const tree = template(key);
  if (name === undefined) {
    const view = {use: key, ...(options.tint && tree.Particles && {Particles: {tint: options.tint}})};
    return {view, ...(tree.Particles && effect('', tree.Particles))};
  }
  const clips = clipPoses(tree, `${at}:${name}@0`, key);
  if (!clips.length) return {view: {use: key}};
  // As in the game, the animated figure replaces the still picture.
  const stills = at ? ['Icon', 'Sprite', 'CatBallImg'].filter(still => find(tree, still)) : [];
  const set = Object.fromEntries(stills.map(still => [still, {active: false}]));
  for (let above = at; above; above = above.replace(/\/?[^/]*$/, '')) set[above] = {active: true};
  return {view: {use: key, set}, clips, length: readJson('clips/' + clipsOf(find(tree, at))[name], key)?.length};
};

const render = async () => {
  const span = +(options.span ?? 600);
  const shared = {
    size: [span, span],
    scale: FRAME / span,
    backdrop: options.board && board(),
    velocity: options.move?.split(',').map(Number),
    seed: +(options.seed ?? 1),
    draw: true,
  };
  const frames = positionals.flatMap(argument => {
    const [wanted, ...clip] = argument.split(':');
    const pattern = RegExp(`^(effects/)?${wanted.replace(/\*/g, '.*')}$`);
    const keys = allFiles().filter(key => pattern.test(key));
    if (!keys.length) problem(wanted, '', 'no such effect');
    return keys.flatMap(key => {
      const {view, clips, length = 1, loop} = subject(key, clip.slice(0, -1).join(':'), clip.at(-1));
      const from = +(options.from ?? (loop ? 2 : 0));
      const to = +(options.to ?? (loop ? from + 1 : length));
      return MOMENTS.map(moment => ({key, job: {...shared, view, clips, seconds: from + (to - from) * moment}}));
    });
  });
  const strips = runEngine(frames.map(({job}) => job)).map(async ({png}, i) => {
    const {key, job} = frames[i];
    return [i % MOMENTS.length ? job.seconds.toFixed(2) + ' s' : path.basename(key).slice(-24), await loadImage(png)];
  });
  await savePng(path.resolve(options.out ?? path.join(OUT, 'effects.png')), contactSheet(await Promise.all(strips)));
};

if (options.check) checkAll();
else if (positionals.length) await render();
else console.log(HELP);
if (problems.length) {
  console.log(problems.join('\n'));
  process.exitCode = 1;
}
