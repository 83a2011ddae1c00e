// Reads templates, puts shared pieces in, and checks fields. A node becomes {name, path, children, …fields, …components}.
import fs from 'node:fs';
import path from 'node:path';
import {VIEWS} from './places.mjs';
export const problems = [];
// The line of a file on which the node at this path begins, as far as its names stand there
const lineOf = (file, at) => {
  const full = path.join(VIEWS, file + '.json');
  if (!fs.existsSync(full)) return '';
  const text = fs.readFileSync(full, 'utf8');
  let found = 0;
  for (const name of at.split('/')) {
    const next = text.indexOf(`"name": ${JSON.stringify(name)}`, found);
    if (next >= 0) found = next;
  }
  return ':' + text.slice(0, found).split('\n').length;
};
export const problem = (file, at, what, line = lineOf(file, at ?? '')) => {
  const text = `content/views/${file}.json${line}: ${at ? at + ': ' : ''}${what}`;
  if (!problems.includes(text)) problems.push(text);
};

const FIELDS = [
  'name',
  'at',
  'size',
  'anchor',
  'inset',
  'pivot',
  'scale',
  'turn',
  'active',
  'alpha',
  'tag',
  'layer',
  'order',
  'use',
  'set',
  'children',
];
export const COMPONENTS = {
  Image: ['picture', 'sliced', 'color', 'grey', 'fill', 'fit', 'hit'],
  Text: ['key', 'text', 'values', 'style', 'tone', 'size', 'color', 'align', 'lines', 'lineSpacing', 'file', 'font'],
  Button: ['press', 'call', 'show', 'hide'],
  Toggle: ['on', 'mark', 'group'],
  Input: ['max'],
  Choice: ['options'],
  Slider: ['value'],
  Scroll: ['axis'],
  Clip: [],
  Row: ['gap', 'pad', 'align'],
  Column: ['gap', 'pad', 'align'],
  Grid: ['gap', 'pad', 'align', 'cell', 'columns'],
  Sprite: ['picture', 'sliced', 'order', 'color'],
  Clips: ['play', 'names'],
  Animator: ['states', 'start', 'next'],
  Skins: ['skin', 'slots', 'names'],
  Effect: ['key'],
  Spotlights: ['color', 'lights'],
  Line: ['points'],
  Camera: ['size'],
  Canvas: ['order'],
  EventSystem: [],
  AudioSource: [],
  Collider: ['shape', 'trigger'],
  PolygonCollider: ['points', 'trigger'],
  Particles: null,
  Body: ['mass'],
};
export const LAYERS = ['SceneEffect', 'UIEffect', 'PopUI', 'PopUIEffect'],
  COLLISION = ['Ball', 'EmptyBall', 'RayBorder']; // drawn from back to front over all without a layer; what collides
const WORDS = {
  // fields that take one of a few words
  'Text.style': ['ink', 'soft', 'pop'],
  'Text.tone': ['green', 'blue', 'orange', 'rose', 'grey', 'ink'],
  'Text.align': ['left', 'center', 'right'],
  'Image.fit': ['inside', 'cover', 'stretch'],
  'Button.press': ['scale', 'none'],
  'Scroll.axis': ['x', 'y', 'both'],
};
export const ANCHORS = {
  center: [0.5, 0.5],
  top: [0.5, 1],
  bottom: [0.5, 0],
  left: [0, 0.5],
  right: [1, 0.5],
  'top-left': [0, 1],
  'top-right': [1, 1],
  'bottom-left': [0, 0],
  'bottom-right': [1, 0],
};
const STRETCH = ['stretch', 'stretch-x', 'stretch-y', 'stretch-top', 'stretch-bottom', 'stretch-left', 'stretch-right'];
const near = (a, b) => {
  // at most two letters differ
  const row = [...Array(b.length + 1).keys()];
  for (let i = 1; i <= a.length; i++) {
    let old = row[0];
    row[0] = i;
    for (let j = 1; j <= b.length; j++) {
      const t = row[j];
      row[j] = Math.min(row[j] + 1, row[j - 1] + 1, old + (a[i - 1] !== b[j - 1]));
      old = t;
    }
  }
  return row[b.length] <= (Math.min(a.length, b.length) > 4 ? 2 : 1);
};

const files = {};
export const readJson = (file, from) => {
  if (file in files) return files[file];
  const full = path.join(VIEWS, file + '.json');
  files[file] = null;
  if (!fs.existsSync(full)) {
    problem(from ?? file, '', `there is no ${file}.json`);
    return null;
  }
  const text = fs.readFileSync(full, 'utf8').replace(/"(?:\\.|[^"\\\n])*"|\/\/[^\n]*/g, m => (m[0] === '"' ? m : ''));
  try {
    return (files[file] = JSON.parse(text));
  } catch (e) {
    const at = +(e.message.match(/position (\d+)/)?.[1] ?? text.length);
    problem(file, '', e.message.replace(/ in JSON at position.*/, ''), ':' + text.slice(0, at).split('\n').length);
    return null;
  }
};
export const allFiles = (dir = '', list = []) => {
  for (const e of fs.readdirSync(path.join(VIEWS, dir), {withFileTypes: true})) {
    if (e.isDirectory() && !/^(clips|states)$/.test(e.name)) allFiles(dir + e.name + '/', list);
    else if (e.name.endsWith('.json')) list.push(dir + e.name.slice(0, -5));
  }
  return list.sort();
};

const isComponent = k => /^[A-Z]/.test(k),
  clone = v => structuredClone(v);
const checkFields = (n, file, at) => {
  for (const [k, v] of Object.entries(n)) {
    if (!isComponent(k)) {
      if (!FIELDS.includes(k)) problem(file, at, `unknown field "${k}"`);
      continue;
    }
    const known = COMPONENTS[k];
    if (known === null) continue; // checked elsewhere
    if (!known) {
      const meant = Object.keys(COMPONENTS).find(c => near(c.toLowerCase(), k.toLowerCase()));
      if (meant) problem(file, at, `"${k}": is "${meant}" meant?`);
      continue;
    }
    for (const f in v ?? {}) {
      if (!known.includes(f)) problem(file, at, `unknown field "${k}.${f}" (known: ${known.join(', ')})`);
      const words = WORDS[`${k}.${f}`];
      if (words && !words.includes(v[f])) problem(file, at, `${k}.${f} is "${v[f]}", not one of ${words.join(', ')}`);
    }
  }
  for (const f of ['anchor', 'pivot'])
    if (typeof n[f] === 'string' && !(n[f] in ANCHORS) && !(f === 'anchor' && STRETCH.includes(n[f])))
      problem(file, at, `unknown ${f} "${n[f]}"`);
  for (const f of ['at', 'size'])
    if (n[f] && !(Array.isArray(n[f]) && n[f].length === 2 && n[f].every(Number.isFinite)))
      problem(file, at, `${f} must be two numbers`);
};

// lay the fields of `more` over a finished node
const change = (node, more, file, at, seen) => {
  for (const [k, v] of Object.entries(more)) {
    if (k === 'use' || k === 'set' || k === 'children') continue;
    if (isComponent(k)) {
      if (v === null) delete node[k];
      else node[k] = {...node[k], ...clone(v)};
      if (k === 'Text' && v?.key) delete node.Text.text;
      if (k === 'Text' && v?.text !== undefined) delete node.Text.key;
    } else node[k] = clone(v);
  }
  for (const c of more.children ?? [])
    node.children.push(
      build(c, file, `${at}/${c.name ?? c.use ?? '#' + node.children.length}`.replace(/^\//, ''), seen),
    );
  for (const [p, v] of Object.entries(more.set ?? {})) {
    const target = find(node, p);
    checkFields(v, file, `${at}: set "${p}"`);
    if (target) change(target, v, file, `${at}/${p}`.replace(/^\//, ''), seen);
    else problem(file, at, `set: there is no "${p}" inside`);
  }
  return node;
};
const build = (raw, file, at, seen) => {
  checkFields(raw, file, at);
  let node = {children: []};
  if (raw.use) {
    if (seen.includes(raw.use)) {
      problem(file, at, `"${raw.use}" contains itself`);
      return node;
    }
    node = template(raw.use, file, [...seen, raw.use]);
    if (!raw.name) delete node.name;
  }
  return change(node, raw, file, at, seen);
};
// the whole tree of a file; every call makes a new one
export const template = (key, from, seen = [key]) => {
  const raw = readJson(key, from);
  if (!raw) return {name: path.basename(key), children: []};
  return build({name: path.basename(key), ...raw}, key, '', seen);
};
export const find = (node, p) => {
  // by path; a name may itself hold a slash-free blank or bracket
  if (p === '' || p === '.') return node;
  for (const c of node.children) {
    if (c.name === p) return c;
    if (c.name && p.startsWith(c.name + '/')) {
      const f = find(c, p.slice(c.name.length + 1));
      if (f) return f;
    }
  }
};
export const each = (node, act, at = '') => {
  act(node, at);
  node.children.forEach((c, i) => each(c, act, (at ? at + '/' : '') + (c.name ?? '#' + i)));
};

// ---- what a state changes: {show: [], hide: [], text: {path: "…"}, set: {path: {…}}, clip: "NAME@0.2"}
export const applyState = (root, s, file) => {
  const on = (paths, v) => {
    for (const p of paths ?? []) {
      const n = find(root, p);
      if (n) n.active = v;
      else problem(file, '', `state: there is no "${p}"`);
    }
  };
  on(s.show, true);
  on(s.hide, false);
  for (const [p, t] of Object.entries(s.text ?? {})) {
    const n = find(root, p);
    if (n?.Text) n.Text = {...n.Text, ...(t[0] === '^' ? {key: t, text: undefined} : {text: t, key: undefined})};
    else problem(file, '', `state: there is no text "${p}"`);
  }
  if (s.set) change(root, {set: s.set}, file, 'state', []);
  for (const c of [s.clip ?? []].flat()) applyClip(root, c, file);
};

// ---- clips
const back = 1.70158,
  bounce = t =>
    t < 1 / 2.75
      ? 7.5625 * t * t
      : t < 2 / 2.75
        ? 7.5625 * (t -= 1.5 / 2.75) * t + 0.75
        : t < 2.5 / 2.75
          ? 7.5625 * (t -= 2.25 / 2.75) * t + 0.9375
          : 7.5625 * (t -= 2.625 / 2.75) * t + 0.984375;
export const EASES = {
  linear: t => t,
  in: t => t * t,
  out: t => t * (2 - t),
  'in-out': t => (1 - Math.cos(Math.PI * t)) / 2,
  'out-back': t => 1 + (back + 1) * (t - 1) ** 3 + back * (t - 1) ** 2,
  'in-back': t => (back + 1) * t ** 3 - back * t * t,
  'out-bounce': bounce,
  step: t => (t < 1 ? 0 : 1),
};
const WHATS = ['scale', 'x', 'y', 'turn', 'alpha', 'active', 'picture', 'color', 'fill'];
const sample = (keys, t) => {
  const i = keys.findIndex(k => k[0] > t);
  if (i < 0) return keys.at(-1)[1];
  if (i === 0) return keys[0][1];
  const [a, b] = [keys[i - 1], keys[i]],
    f = EASES[b[2] ?? 'linear']((t - a[0]) / (b[0] - a[0]));
  const mix = (x, y) =>
    typeof x === 'number' && typeof y === 'number'
      ? x + (y - x) * f
      : Array.isArray(x) || Array.isArray(y)
        ? [0, 1].map(j => mix(x[j] ?? x, y[j] ?? y))
        : /^#/.test(x)
          ? '#' +
            (x + 'ff')
              .slice(1, 9)
              .match(/../g)
              .map((h, j) =>
                Math.round(mix(parseInt(h, 16), parseInt((y + 'ff').slice(1 + 2 * j, 3 + 2 * j), 16)))
                  .toString(16)
                  .padStart(2, '0'),
              )
              .join('')
          : x;
  return mix(a[1], b[1]);
};
export const clipsOf = n => {
  // name -> file
  const names = n.Clips?.names ?? [],
    map = Array.isArray(names) ? Object.fromEntries(names.map(c => [c, c])) : {...names};
  if (n.Clips?.play && !(n.Clips.play in map)) map[n.Clips.play] = n.Clips.play;
  return {...map, ...n.Animator?.states};
};
const applyClip = (root, text, file) => {
  // NAME@0.2 or path:NAME@0.2
  const [, where, name, t] = text.match(/^(?:(.*):)?([^:@]+)@([\d.]+)$/) ?? [];
  if (!name) return problem(file, '', `clip: write NAME@0.2, not ${text}`);
  const players = [];
  each(root, (n, at) => {
    if (where === undefined ? clipsOf(n)[name] : at === where) players.push(n);
  });
  if (!players.length) return problem(file, '', `no node plays the clip "${name}"`);
  for (const p of players) {
    const clip = readJson('clips/' + (clipsOf(p)[name] ?? name), file);
    if (!clip) continue;
    for (const k of clip.tracks ?? []) {
      const n = find(p, k.node ?? '');
      if (!n) continue;
      const v = sample(k.keys, clip.loop ? t % clip.length : +t),
        m = (n.moved ??= {});
      if (k.what === 'active') n.active = v;
      else if (k.what === 'picture') n.Image = {...n.Image, picture: v};
      else if (k.what === 'color') {
        for (const c of ['Image', 'Text']) if (n[c]) n[c] = {...n[c], color: v};
      } else if (k.what === 'fill') n.Image = {...n.Image, fill: {...n.Image?.fill, amount: v}};
      else m[k.what] = v;
    }
  }
};
export const checkClips = (root, file) =>
  each(root, (n, at) => {
    if (n.Clips?.play && Array.isArray(n.Clips.names) && !n.Clips.names.includes(n.Clips.play))
      n.Clips.names.push(n.Clips.play);
    for (const [name, f] of Object.entries(clipsOf(n))) {
      const clip = readJson('clips/' + f, `${file}: ${at}`);
      if (!clip) continue;
      const c = 'clips/' + f;
      for (const k in clip)
        if (!['length', 'loop', 'tracks', 'events'].includes(k)) problem(c, '', `unknown field "${k}"`);
      if (!(clip.length > 0)) problem(c, '', 'needs a length');
      for (const k of clip.tracks ?? []) {
        if (!WHATS.includes(k.what)) problem(c, k.node, `unknown "what": ${k.what} (known: ${WHATS.join(', ')})`);
        if (!find(n, k.node ?? '')) problem(c, '', `"${at}" of ${file} has no "${k.node}"`);
        for (const key of k.keys ?? []) {
          if (key[0] > clip.length) problem(c, k.node, `a key at ${key[0]} s lies behind the end`);
          if (key[2] && !EASES[key[2]]) problem(c, k.node, `unknown ease "${key[2]}"`);
        }
      }
      for (const e of clip.events ?? [])
        if (e[0] > clip.length || typeof e[1] !== 'string') problem(c, '', `bad event ${JSON.stringify(e)}`);
    }
  });
