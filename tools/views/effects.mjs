// Strips of 8 moments over the dusk: node tools/views/effects.mjs FX_Base_IceHit 'BallEffect*' SpecialBall/Wolf:puffer:Ani_Puffer_Hit [options]
//   --out FILE (build/previews/effects.png)   --tint "#35a8f6"   --seed 1   --board: neighbours around it   --from 0 --to 0.5: seconds   --span 400: px across a moment
//   --move 600,200: its node flies, px a second
// node tools/views/effects.mjs --check: every effect, its pictures, bases and times
import fs from 'node:fs';
import path from 'node:path';
import {createCanvas} from '@napi-rs/canvas';
import {OUT, VIEWS} from './places.mjs';
import {allFiles, applyState, clipsOf, each, find, problem, problems, readJson, template} from './tree.mjs';
import * as pictures from './pictures.mjs';
import {layout} from './layout.mjs';
import {draw} from './draw.mjs';
import {FIELDS, effect, moment} from './particles.mjs';
const args = process.argv.slice(2),
  opt = {},
  keys = [];
for (let i = 0; i < args.length; i++) {
  const a = args[i].match(/^--(.+)/)?.[1];
  if (!a) keys.push(args[i]);
  else opt[a] = ['check', 'board'].includes(a) || args[++i];
}
const all = allFiles('effects/').map(f => f.slice(8)),
  top = v => (Array.isArray(v) ? v[1] : (v ?? 0));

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
    for (const k of [p.picture].flat()) if (!k || !pictures.size(k)) problem(file, p.name, `unknown picture "${k}"`);
    if (!fx.loop && p.count !== 0 && (p.delay ?? 0) + (p.time ?? 0) + top(p.life) > fx.length + 1e-6)
      problem(
        file,
        p.name,
        `lives ${((p.delay ?? 0) + (p.time ?? 0) + top(p.life)).toFixed(2)} s, longer than the effect (${fx.length})`,
      );
  }
  each(template(file), (n, at) => {
    if (n.Effect && !all.includes(n.Effect.key)) problem(file, at, `no effect "${n.Effect.key}"`);
  });
};
if (opt.check) {
  all.forEach(check);
  for (const f of allFiles().filter(f => !/^effects/.test(f)))
    for (const m of fs
      .readFileSync(path.join(VIEWS, f + '.json'), 'utf8')
      .matchAll(/"Effect": *\{ *"key": *"([^"]+)"/g))
      if (!all.includes(m[1])) problem(f, '', `no effect "${m[1]}"`);
  console.log([`${all.length} effects, ${problems.length} problems`, ...problems].join('\n'));
  process.exit(problems.length ? 1 : 0);
}

const tinted = {},
  dye = (key, color) =>
    (tinted[key + color] ??= (() => {
      const img = pictures.image(key),
        c = createCanvas(img.width, img.height),
        g = c.getContext('2d');
      g.drawImage(img, 0, 0);
      if (!/^#ffffff/.test(color)) {
        g.globalCompositeOperation = 'multiply';
        g.fillStyle = color.slice(0, 7);
        g.fillRect(0, 0, c.width, c.height);
        g.globalCompositeOperation = 'destination-in';
        g.drawImage(img, 0, 0);
      }
      return c;
    })());
const move = (opt.move ?? '0,0').split(',').map(Number),
  paintParticles = (g, fx, t) => {
    for (const q of moment(fx, t, +(opt.seed ?? 1), opt.tint)) {
      if (q.alpha <= 0 || q.size <= 0) continue;
      const img = pictures.image(q.picture),
        k = q.size / Math.max(img.width, img.height),
        w = q.width ?? img.width * k * q.stretch[0],
        h = q.height ?? img.height * k * q.stretch[1];
      g.save();
      g.globalAlpha *= Math.min(1, q.alpha);
      g.globalCompositeOperation = q.add ? 'lighter' : 'source-over';
      g.translate(q.x - (q.stay ? move[0] * q.age : 0), -q.y + (q.stay ? move[1] * q.age : 0));
      g.rotate((-q.turn * Math.PI) / 180);
      g.drawImage(dye(q.picture, q.color), -w / 2, -h / 2, w, h);
      g.restore();
    }
  };
// a template with all that plays in it, at a moment
const scene = (key, t, clip) => {
  const root = template(key);
  if (!root.size) root.size = [0, 0];
  const plays = [];
  const visit = (n, at) => {
    if (n.Effect && all.includes(n.Effect.key)) n.children.push({...template('effects/' + n.Effect.key), size: [0, 0]});
    const c = n.Clips?.play ?? n.Animator?.start;
    if (c && at !== clip?.[0]) plays.push([at, c]);
    n.children.forEach((k, i) => visit(k, (at ? at + '/' : '') + (k.name ?? (k.name = '#' + i))));
  };
  visit(root, '');
  if (clip) {
    for (const n of root.children) if (clip[0] && ['Icon', 'Sprite', 'CatBallImg'].includes(n.name)) n.active = false;
    plays.push(clip);
    const n = find(root, clip[0]);
    for (let p = clip[0]; p; p = p.split('/').slice(0, -1).join('/')) find(root, p).active = true;
    if (!n) problem(key, '', 'no ' + clip[0]);
  }
  for (const [at, c] of plays) {
    const node = find(root, at),
      data = readJson('clips/' + (clipsOf(node)[c] ?? c), key),
      now = data?.loop ? t : Math.min(t, data?.length ?? 0);
    applyState(root, {clip: `${at}:${c}@${now.toFixed(3)}`}, key);
    for (const k of data?.tracks ?? [])
      if (k.what === 'active') {
        const n = find(node, k.node ?? ''),
          on = k.keys.filter(x => x[1] && x[0] <= t).at(-1);
        if (n && on)
          each(n, m => {
            m.since = on[0];
          });
      }
  }
  return root;
};
const paint = (g, root, t, span) => {
  layout(root, span, span, 'En');
  const base = g.getTransform(),
    m = [base.a, base.b, base.c, base.d, base.e, base.f];
  const visit = (n, alpha) => {
    alpha *= (n.alpha ?? 1) * (n.moved?.alpha ?? 1);
    if (n.active === false || alpha <= 0.003) return;
    draw(g, {...n, alpha, moved: undefined, children: []}, 'En', m);
    if (n.Particles) {
      g.save();
      g.setTransform(...m);
      g.transform(...n.world);
      g.translate(n.box.w / 2, n.box.h / 2);
      g.globalAlpha = alpha;
      paintParticles(g, effect('', n.Particles), t - (n.since ?? 0));
      g.restore();
    }
    n.children.forEach(c => visit(c, alpha));
  };
  visit(root, 1);
};
const wanted = keys.flatMap(k => {
  const [f, ...clip] = k.split(':'),
    r = RegExp('^' + f.replace(/\*/g, '.*') + '$'),
    mine = all.filter(a => r.test(a)),
    hit = mine.length ? mine.map(a => 'effects/' + a) : allFiles().filter(a => r.test(a));
  if (!hit.length) problem(f, '', 'no such effect');
  return hit.map(h => [h, clip.length ? [clip.slice(0, -1).join(':'), clip.at(-1)] : null]);
});
const CELL = 236,
  sheet = createCanvas(CELL * 8 + 16, wanted.length * (CELL + 26) + 8),
  G = sheet.getContext('2d');
G.fillStyle = '#3b2a4d';
G.fillRect(0, 0, sheet.width, sheet.height);
for (const [row, [key, clip]] of wanted.entries()) {
  const fx = key.startsWith('effects/') ? effect(key.slice(8)) : {},
    t0 = template(key),
    clipLength = clip && readJson('clips/' + (clipsOf(find(t0, clip[0]) ?? {})[clip[1]] ?? clip[1]), key)?.length,
    length = +(opt.to ?? clipLength ?? fx.length ?? 1),
    from = +(opt.from ?? (fx.loop ? 2 : 0));
  const times = [0.04, 0.1, 0.17, 0.26, 0.37, 0.5, 0.66, 0.84].map(k =>
      fx.loop && !opt.to ? from + k : from + (length - from) * k,
    ),
    need = new Set(['board/ball-red', 'board/ball-blue', 'board/ball-green', 'board/ball-orange', 'fx/streak']);
  const far = [60];
  for (const t of times)
    each(scene(key, t, clip), n => {
      for (const c of [n.Image, n.Sprite]) if (c?.picture) need.add(c.picture);
      if (n.Particles) {
        const e = effect('', n.Particles);
        for (const p of e.parts) [p.picture].flat().forEach(k => need.add(k));
        for (const q of moment(e, t))
          if (q.alpha > 0.1) far.push(Math.max(Math.abs(q.x), Math.abs(q.y)) + (q.size || 0) * 0.35);
      }
    });
  await Promise.all([...need].map(pictures.load));
  const reach = far.sort((a, b) => a - b)[Math.floor(far.length * 0.9)],
    span = +(opt.span ?? [200, 300, 420, 600, 900, 1300, 2000].find(s => s > reach * 2) ?? 2600),
    y = row * (CELL + 26) + 8;
  G.fillStyle = '#fff';
  G.font = '16px "DejaVu Sans"';
  G.fillText(
    `${key.replace('effects/', '')}${clip ? ' ' + clip[1] : ''}   ${fx.loop ? 'loop' : length + ' s'}   ${span} px`,
    10,
    y + 14,
  );
  for (const [i, t] of times.entries()) {
    const c = createCanvas(CELL - 4, CELL - 4),
      g = c.getContext('2d'),
      f = g.createLinearGradient(0, 0, 0, CELL);
    ['#5d4ba3', '#8f62b6', '#cf85ba'].forEach((k, j) => f.addColorStop(j / 2, k));
    g.fillStyle = f;
    g.fillRect(0, 0, CELL, CELL);
    g.imageSmoothingQuality = 'high';
    g.scale((CELL - 4) / span, (CELL - 4) / span);
    if (opt.board)
      for (let r = -6; r <= 6; r++)
        for (let q = -7; q <= 7; q++)
          if (q || r)
            g.drawImage(
              pictures.image(
                'board/ball-' + ['red', 'blue', 'green', 'orange'][Math.abs(q * 3 + r * 5 + ((q * r) % 3)) % 4],
              ),
              span / 2 + (q + (r & 1) / 2) * 98 - 49,
              span / 2 + r * 85 - 49,
              98,
              98,
            );
    paint(g, scene(key, t, clip), t, span);
    G.drawImage(c, 8 + i * CELL, y + 20);
  }
}
const out = path.resolve(opt.out ?? path.join(OUT, 'effects.png'));
fs.mkdirSync(path.dirname(out), {recursive: true});
fs.writeFileSync(out, await sheet.encode('png'));
console.log([out, ...problems].join('\n'));
