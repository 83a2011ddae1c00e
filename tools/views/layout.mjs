// Gives every node its box: node.box = {x, y, w, h} in its parent (y down), node.world = canvas matrix of its upper left corner
import {ANCHORS, problem} from './tree.mjs';
import * as pictures from './pictures.mjs';
import {fit} from './texts.mjs';
const GROUPS = ['Row', 'Column', 'Grid'],
  pads = p => (Array.isArray(p) ? p : [p ?? 0, p ?? 0, p ?? 0, p ?? 0]),
  two = v => (Array.isArray(v) ? v : [v ?? 1, v ?? 1]);
const point = (p, otherwise = 'center') => (Array.isArray(p) ? p : (ANCHORS[p ?? otherwise] ?? [0.5, 0.5]));

const own = (n, lang) => {
  // [w, h] without a given size
  const pic = (n.Image ?? n.Sprite)?.picture;
  if (n.Text) {
    const f = fit(n.Text, lang);
    return [f.w, f.h];
  }
  return (pic && pictures.size(pic)) ?? [0, 0];
};
const sizeOf = (n, W, H, lang) => {
  const [l, t, r, b] = n.inset ?? [0, 0, 0, 0],
    a = n.anchor ?? '';
  let [w, h] = n.size ?? (a === 'stretch' ? [W, H] : own(n, lang));
  if (a === 'stretch' || /^stretch-[xtb]/.test(a)) w = W - l - r;
  if (a === 'stretch' || /^stretch-[ylr]/.test(a)) h = H - t - b;
  const g = GROUPS.find(g => n[g]);
  if (g && (!w || !h || (!n.size && a !== 'stretch'))) {
    const c = content(n, g, w, h, lang);
    if (!n.size || !n.size[0]) w = /^stretch(-[xtb]|$)/.test(a) ? w : c[0];
    if (!n.size || !n.size[1]) h = /^stretch(-[ylr]|$)/.test(a) ? h : c[1];
  }
  return [w, h];
};
const shown = n => n.children.filter(c => c.active !== false && !/^stretch/.test(c.anchor ?? '')); // what is stretched is the ground of the row
const content = (n, g, w, h, lang) => {
  const o = n[g],
    [l, t, r, b] = pads(o.pad),
    kids = shown(n).map(c => sizeOf(c, w, h, lang)),
    gap = two(o.gap ?? 0),
    sum = (v, k) => v.reduce((x, y) => x + y, 0) + gap[k] * Math.max(0, v.length - 1),
    max = v => Math.max(0, ...v);
  if (g === 'Row')
    return [
      sum(
        kids.map(k => k[0]),
        0,
      ) +
        l +
        r,
      max(kids.map(k => k[1])) + t + b,
    ];
  if (g === 'Column')
    return [
      max(kids.map(k => k[0])) + l + r,
      sum(
        kids.map(k => k[1]),
        1,
      ) +
        t +
        b,
    ];
  const cols = o.columns ?? Math.max(1, Math.floor((w - l - r + gap[0]) / (o.cell[0] + gap[0]))),
    rows = Math.ceil(kids.length / cols);
  return [cols * (o.cell[0] + gap[0]) - gap[0] + l + r, Math.max(0, rows * (o.cell[1] + gap[1]) - gap[1]) + t + b];
};
const arrange = (n, g, lang) => {
  // centres of the active children, from the upper left corner
  const o = n[g],
    {w, h} = n.box,
    [l, t, r, b] = pads(o.pad),
    gap = two(o.gap ?? 0),
    kids = shown(n),
    [cw, ch] = content(n, g, w, h, lang),
    free = (room, need) => (({left: 0, top: 0, right: 1, bottom: 1})[o.align] ?? 0.5) * (room - need),
    places = new Map();
  if (g === 'Grid') {
    const cols = o.columns ?? Math.max(1, Math.floor((w - l - r + gap[0]) / (o.cell[0] + gap[0]))),
      x0 = free(w, cw) + l;
    kids.forEach((c, i) => {
      const row = Math.floor(i / cols),
        last =
          kids.length - row * cols < cols && !/left/.test(o.align ?? '')
            ? ((cols - (kids.length - row * cols)) * (o.cell[0] + gap[0])) / 2
            : 0;
      places.set(c, [
        x0 + last + (i % cols) * (o.cell[0] + gap[0]) + o.cell[0] / 2,
        t + row * (o.cell[1] + gap[1]) + o.cell[1] / 2,
      ]);
    });
    return places;
  }
  let p = g === 'Row' ? free(w, cw) + l : free(h, ch) + t;
  for (const c of kids) {
    const s = sizeOf(c, w, h, lang);
    places.set(c, g === 'Row' ? [p + s[0] / 2, t + (h - t - b) / 2] : [l + (w - l - r) / 2, p + s[1] / 2]);
    p += s[g === 'Row' ? 0 : 1] + gap[g === 'Row' ? 0 : 1];
  }
  return places;
};
export const multiply = (m, n) => [
  m[0] * n[0] + m[2] * n[1],
  m[1] * n[0] + m[3] * n[1],
  m[0] * n[2] + m[2] * n[3],
  m[1] * n[2] + m[3] * n[3],
  m[0] * n[4] + m[2] * n[5] + m[4],
  m[1] * n[4] + m[3] * n[5] + m[5],
];
const place = (n, W, H, at, parent, lang) => {
  const [w, h] = sizeOf(n, W, H, lang),
    a = n.anchor ?? 'center',
    [l, t, r, b] = n.inset ?? [0, 0, 0, 0],
    m = n.moved ?? {},
    pivot = point(n.pivot),
    [dx, dy] = n.at ?? [0, 0];
  let cx, cy; // the pivot in the parent, y down
  if (at) {
    cx = at[0] + (pivot[0] - 0.5) * w;
    cy = at[1] + (0.5 - pivot[1]) * h;
  } else {
    const p = a.startsWith('stretch')
      ? ({'stretch-top': [0, 1], 'stretch-bottom': [0, 0], 'stretch-left': [0, 0], 'stretch-right': [1, 0]}[a] ?? [
          0.5, 0.5,
        ])
      : point(a);
    cx = p[0] * W;
    cy = (1 - p[1]) * H;
    if (a === 'stretch' || /^stretch-[xtb]/.test(a)) cx = l + pivot[0] * w;
    if (a === 'stretch' || /^stretch-[ylr]/.test(a)) cy = t + (1 - pivot[1]) * h;
  }
  cx += dx + (m.x ?? 0);
  cy -= dy + (m.y ?? 0);
  const s = two(n.scale),
    q = two(m.scale),
    sx = s[0] * q[0],
    sy = s[1] * q[1],
    turn = (-((n.turn ?? 0) + (m.turn ?? 0)) * Math.PI) / 180,
    c = Math.cos(turn),
    d = Math.sin(turn),
    ox = -pivot[0] * w,
    oy = -(1 - pivot[1]) * h;
  n.box = {x: cx + ox, y: cy + oy, w, h};
  n.world = multiply(parent, multiply([c * sx, d * sx, -d * sy, c * sy, cx, cy], [1, 0, 0, 1, ox, oy]));
  const g = GROUPS.find(g => n[g]),
    places = g ? arrange(n, g, lang) : null;
  for (const k of n.children) place(k, w, h, places?.get(k), n.world, lang);
};
export const layout = (root, W, H, lang) =>
  place(
    root.size || root.anchor ? root : Object.assign(root, {anchor: 'stretch'}),
    W,
    H,
    null,
    [1, 0, 0, 1, 0, 0],
    lang,
  );
export const corners = n =>
  [
    [0, 0],
    [n.box.w, 0],
    [n.box.w, n.box.h],
    [0, n.box.h],
  ].map(([x, y]) => [n.world[0] * x + n.world[2] * y + n.world[4], n.world[1] * x + n.world[3] * y + n.world[5]]);
export const bounds = n => {
  const c = corners(n),
    x = c.map(p => p[0]),
    y = c.map(p => p[1]);
  return [Math.min(...x), Math.min(...y), Math.max(...x), Math.max(...y)];
};
