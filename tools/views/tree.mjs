// Reads templates for the lint rules and the index: expands shared pieces and checks fields.
// A node becomes {name, children, …fields, …components}.
import fs from 'node:fs';
import path from 'node:path';
import {VIEWS} from './paths.mjs';
export const problems = [];
// Best guess at the line where the node with this path is defined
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
  'collisionLayer',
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
export const LAYERS = ['SceneEffect', 'UIEffect', 'PopUI', 'PopUIEffect'];
export const COLLISION = ['Ball', 'EmptyBall', 'RayBorder'];
const WORDS = {
  // enumerated fields
  'Text.style': ['ink', 'soft', 'pop'],
  'Text.tone': ['green', 'blue', 'orange', 'rose', 'grey', 'ink', 'room', 'locked-room'],
  'Text.align': ['left', 'center', 'right'],
  'Image.fit': ['inside', 'cover', 'stretch'],
  'Button.press': ['scale', 'none'],
  'Scroll.axis': ['x', 'y', 'both'],
};
const ANCHORS = ['center', 'top', 'bottom', 'left', 'right', 'top-left', 'top-right', 'bottom-left', 'bottom-right'];
const STRETCH = ['stretch', 'stretch-x', 'stretch-y', 'stretch-top', 'stretch-bottom', 'stretch-left', 'stretch-right'];
const near = (a, b) => {
  // edit distance of at most 2, or 1 for short names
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
    if (typeof n[f] === 'string' && !ANCHORS.includes(n[f]) && !(f === 'anchor' && STRETCH.includes(n[f])))
      problem(file, at, `unknown ${f} "${n[f]}"`);
  for (const f of ['at', 'size'])
    if (n[f] && !(Array.isArray(n[f]) && n[f].length === 2 && n[f].every(Number.isFinite)))
      problem(file, at, `${f} must be two numbers`);
};

// Applies the overrides in `more` to an expanded node.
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
// The expanded tree of a file. Every call returns a new one.
export const template = (key, from, seen = [key]) => {
  const raw = readJson(key, from);
  if (!raw) return {name: path.basename(key), children: []};
  return build({name: path.basename(key), ...raw}, key, '', seen);
};
export const find = (node, p) => {
  if (p === '' || p === '.') return node;
  for (const c of node.children) {
    if (c.name === p) return c;
    if (c.name && p.startsWith(c.name + '/')) {
      const f = find(c, p.slice(c.name.length + 1));
      if (f) return f;
    }
  }
};
// Visits depth first: act(node, its path, its ancestors from the root down)
export const each = (node, act, at = '', ancestors = []) => {
  act(node, at, ancestors);
  const chain = [...ancestors, node];
  node.children.forEach((c, i) => each(c, act, (at ? at + '/' : '') + (c.name ?? '#' + i), chain));
};
export const flatten = root => {
  const nodes = [];
  each(root, (node, at, ancestors) => nodes.push({node, at, ancestors}));
  return nodes;
};

// ---- states: {show: [], hide: [], text: {path: "…"}, set: {path: {…}}, clip: "NAME@0.2"}
// The state as the `set` field of a template
export const stateChanges = state => {
  const set = {};
  for (const p of state.show ?? []) set[p] = {active: true};
  for (const p of state.hide ?? []) set[p] = {active: false};
  for (const [p, t] of Object.entries(state.text ?? {}))
    set[p] = {...set[p], Text: t[0] === '^' ? {key: t} : {text: t}};
  for (const [p, fields] of Object.entries(state.set ?? {}))
    set[p] = {...set[p], ...fields, ...(fields.Text && {Text: {...set[p]?.Text, ...fields.Text}})};
  return set;
};
export const applyState = (root, state, file) => {
  for (const p in state.text ?? {}) if (!find(root, p)?.Text) problem(file, '', `state: there is no text "${p}"`);
  change(root, {set: stateChanges(state)}, file, 'state', []);
};

// ---- clips
const EASES = ['linear', 'in', 'out', 'in-out', 'out-back', 'in-back', 'out-bounce', 'step'];
const WHATS = ['scale', 'x', 'y', 'turn', 'alpha', 'active', 'picture', 'color', 'fill'];
export const clipsOf = n => {
  // name -> file
  const names = n.Clips?.names ?? [],
    map = Array.isArray(names) ? Object.fromEntries(names.map(c => [c, c])) : {...names};
  if (n.Clips?.play && !(n.Clips.play in map)) map[n.Clips.play] = n.Clips.play;
  return {...map, ...n.Animator?.states};
};
// Turns "NAME@0.2" or "path:NAME@0.2", or a list of them, into the `clips` of an engine job.
export const clipPoses = (root, clips, file) =>
  [clips ?? []].flat().flatMap(text => {
    const [, where, name, seconds] = text.match(/^(?:(.*):)?([^:@]+)@([\d.]+)$/) ?? [];
    const poses = flatten(root).flatMap(({node, at}, index) =>
      clipsOf(node)[name] && at === (where ?? at) ? [{node: index, name, seconds: +seconds}] : [],
    );
    if (!poses.length)
      problem(file, '', name ? `no node plays the clip "${name}"` : `clip: write NAME@0.2, not ${text}`);
    return poses;
  });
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
          if (key[0] > clip.length) problem(c, k.node, `a key at ${key[0]} s is after the end`);
          if (key[2] && !EASES.includes(key[2])) problem(c, k.node, `unknown ease "${key[2]}"`);
        }
      }
      for (const e of clip.events ?? [])
        if (e[0] > clip.length || typeof e[1] !== 'string') problem(c, '', `bad event ${JSON.stringify(e)}`);
    }
  });
