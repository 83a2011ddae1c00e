// The effects as a function of time: where every particle is at a moment, without any earlier frame. Port this, or copy its numbers.
import {EASES, readJson} from './tree.mjs';
export const FIELDS = {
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

// an effect with its bases: parts of the same name are changed, others come in front
export const effect = (key, own = readJson('effects/' + key)?.Particles ?? {}) => {
  const base = own.base ? effect(own.base) : {parts: []},
    parts = base.parts.map(p => ({...p, ...own.parts?.find(q => q.name && q.name === p.name)}));
  return {
    ...base,
    ...own,
    scale: (own.scale ?? 1) * (base.scale ?? 1),
    parts: [...parts, ...(own.parts ?? []).filter(q => !q.name || !base.parts.some(p => p.name === q.name))],
  };
};
const rgb = c => [1, 3, 5, 7].map(i => (c.length > i ? parseInt(c.slice(i, i + 2), 16) : 255)),
  hex = v => '#' + v.map(x => Math.round(x).toString(16).padStart(2, '0')).join('');
export const mix = (a, b, k) => {
  const p = rgb(a),
    q = rgb(b);
  return hex(p.map((x, i) => x + (q[i] - x) * k));
};
const colour = (c, tint) =>
  !c ? '#ffffffff' : c[0] === '#' ? c : {tint, light: mix(tint, '#ffffff', 0.6), deep: mix(tint, '#3a1440', 0.35)}[c];
const curve = (keys, t) => {
  // like the keys of a clip, over a life of 0 to 1
  const i = keys.findIndex(k => k[0] > t);
  if (i < 0) return keys.at(-1)[1];
  if (!i) return keys[0][1];
  const [a, b] = [keys[i - 1], keys[i]];
  return a[1] + (b[1] - a[1]) * EASES[b[2] ?? 'linear']((t - a[0]) / (b[0] - a[0]));
};
const dice = seed => () => {
  seed = (seed + 0x6d2b79f5) | 0;
  let t = Math.imul(seed ^ (seed >>> 15), 1 | seed);
  t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
  return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
};
const FADE = [
    [0, 1],
    [0.6, 1],
    [1, 0],
  ],
  top = v => (Array.isArray(v) ? v[1] : v);

// what is to be drawn, back to front: {picture, x, y, size, stretch, turn, alpha, color, add}; x, y from the effect's middle, y up
export const moment = (fx, t, seed = 1, tint = fx.tint ?? '#ffffff') =>
  fx.parts.flatMap((p, part) => {
    const lifeMost = top(p.life ?? fx.length),
      delay = p.delay ?? 0,
      end = fx.loop ? Infinity : delay + (p.time ?? Math.max(0, fx.length - lifeMost - delay)),
      list = [];
    const first = p.rate ? Math.max(0, Math.ceil((t - lifeMost - delay) * p.rate)) : 0,
      last = p.rate ? Math.floor((Math.min(t, end) - delay) * p.rate) : (p.count ?? 1) - 1;
    for (let i = first; i <= last; i++) {
      const r = dice(seed * 7919 + part * 104729 + i * 1299709),
        any = v => (Array.isArray(v) ? v[0] + (v[1] - v[0]) * r() : (r(), v)),
        one = v => (Array.isArray(v) ? v[i % v.length] : v);
      const picture = one(p.picture),
        c = one(p.color),
        life = any(p.life ?? fx.length),
        size = any(p.size ?? 0),
        spin = any(p.spin ?? 0),
        speed = any(p.speed ?? 0);
      let turn = any(p.turn ?? 0);
      const late = p.rate ? i / p.rate : ((p.time ?? 0) * i) / (p.count ?? 1);
      let age = t - delay - late;
      const still = fx.loop && !p.rate && !p.count;
      if (still) age = (age % life) + (age < 0 ? life : 0);
      if (age < 0 || age > life) continue; // pictures of a standing effect begin again
      const spread = p.count ? (i + r()) / p.count : r(),
        [from, to] = Array.isArray(p.way) ? p.way : [p.way ?? 0, p.way ?? 360];
      let way = from + (to - from) * spread,
        [x, y] = p.at ?? [0, 0];
      const [shape, a, b = 0] = p.area ?? [];
      if (shape === 'path') {
        const f = p.rate ? late / p.time : (i + 0.5) / p.count;
        x += a * f;
        y += b * f;
      } else if (shape === 'box') {
        x += (r() - 0.5) * a;
        y += (r() - 0.5) * b;
      } else if (shape) {
        const d = shape === 'disc' ? a * Math.sqrt(r()) : a,
          w = (way * Math.PI) / 180;
        x += Math.cos(w) * d;
        y += Math.sin(w) * d;
      }
      const k = p.drag ?? 0,
        w = (way * Math.PI) / 180,
        place = age => {
          // the path
          const s = k ? (1 - Math.exp(-k * age)) / k : age,
            fall = (p.gravity ?? 0) * (k ? (age - s) / k : (age * age) / 2),
            X = x + Math.cos(w) * speed * s,
            Y = y + Math.sin(w) * speed * s - fall,
            o = ((p.orbit ?? 0) * age * Math.PI) / 180;
          return [X * Math.cos(o) - Y * Math.sin(o), X * Math.sin(o) + Y * Math.cos(o)];
        };
      const [X, Y] = place(age),
        [U, V] = place(Math.max(0, age - 0.01)),
        u = age / life,
        heading = (Math.atan2(Y - V, X - U) * 180) / Math.PI,
        S = fx.scale,
        add = p.blend === 'add';
      const color = p.to ? mix(colour(c, tint), colour(p.to, tint), u) : colour(c, tint),
        alpha = (curve(p.fade ?? (still ? [[0, 1]] : FADE), u) * rgb(color)[3]) / 255,
        big = size * curve(p.grow ?? [[0, 1]], u);
      if (p.trail && age > 0) {
        const [A, B] = place(Math.max(0, age - p.trail)),
          d = Math.hypot(X - A, Y - B);
        if (d > 1)
          list.push({
            picture: 'fx/streak',
            x: ((X + A) / 2) * S,
            y: ((Y + B) / 2) * S,
            width: d * S,
            height: big * 0.6 * S,
            turn: (Math.atan2(Y - B, X - A) * 180) / Math.PI,
            alpha: alpha * 0.7,
            color,
            add,
          });
      }
      list.push({
        picture,
        x: X * S,
        y: Y * S,
        size: big * S,
        stretch: p.stretch ?? [1, 1],
        turn: turn + spin * age + (p.along ? heading : 0),
        alpha,
        color,
        add,
        age,
        stay: p.stay,
      });
    }
    return list;
  });
