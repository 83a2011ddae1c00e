// The picture library of content/art: the keys, their sizes, and each picture as one SVG document.
// Recipes are explained at the top of content/art/pictures/recipes.txt.
import fs from 'node:fs';
import path from 'node:path';
import {fileURLToPath} from 'node:url';
import {doubled, trimmed} from './emoji.mjs';
import {hashOf, parallel, stored} from './store.mjs';

const ROOT = path.resolve(path.dirname(fileURLToPath(import.meta.url)), '../..');
const ART = path.join(ROOT, 'content/art');
const PICTURES = path.join(ART, 'pictures');
const EMOJI = path.join(ROOT, 'node_modules/@lobehub/fluent-emoji-3d/assets');

const read = file => fs.readFileSync(file, 'utf8');
const json = name => JSON.parse(read(path.join(PICTURES, name)));
// The fields of each line of a list file in content/art
export const list = name =>
  read(path.join(ART, name))
    .split('\n')
    .filter(line => line.trim() && line[0] !== '#')
    .map(line => line.trim().split(/\s+/));

// ---- the catalogue
const svgFiles = (folder = '') =>
  fs
    .readdirSync(path.join(PICTURES, folder), {withFileTypes: true})
    .flatMap(entry =>
      entry.isDirectory()
        ? svgFiles(`${folder}${entry.name}/`)
        : entry.name.endsWith('.svg')
          ? [folder + entry.name.slice(0, -4)]
          : [],
    );
const FILTER = /<filter id="([^"]+)".*?<\/filter>/gs;
const clay = Object.fromEntries(
  [...read(path.join(PICTURES, 'clay.svg')).matchAll(FILTER)].map(match => [match[1], match[0]]),
);

export const svgs = {}; // key -> {w, h, body}
for (const key of svgFiles().filter(key => key !== 'clay')) {
  const text = read(path.join(PICTURES, key + '.svg'))
    .replace(FILTER, (all, id) => clay[id] ?? all)
    .replace(/<!--.*?-->/gs, '');
  const match = text.match(/<svg[^>]* width="([\d.]+)" height="([\d.]+)"[^>]*>(.*)<\/svg>/s);
  if (!match) throw Error(`content/art/pictures/${key}.svg: no width and height`);
  svgs[key] = {w: +match[1], h: +match[2], body: match[3].trim()};
}

const valuesOf = braces => {
  // a|b|c or 01..14
  const [, from, to] = braces.match(/^(\d+)\.\.(\d+)$/) ?? [];
  return from
    ? Array.from({length: to - from + 1}, (_, i) => String(+from + i).padStart(from.length, '0'))
    : braces.split('|');
};
const unfold = line => {
  // Expands braces to one line per value; all braces of a line advance together.
  const first = line.match(/\{([^}]+)\}/);
  return first
    ? valuesOf(first[1]).map((_, i) => line.replace(/\{([^}]+)\}/g, (all, braces) => valuesOf(braces)[i]))
    : [line];
};
const layer = text => {
  const [head, ...options] = text.trim().split(/\s+/);
  const [, kind, name, numbers] = head.match(/^(?:(emoji|rig|room):)?([^@]+)(?:@([-\d.,]+))?$/) ?? [];
  const place = numbers?.split(',').map(Number);
  if (!name || (place && (place.some(isNaN) || place.length < 3 || place.length > 4)))
    throw Error(`recipes.txt: bad layer "${text}"`);
  return {
    kind,
    name,
    place,
    ...Object.fromEntries(options.map(option => (option.includes('=') ? option.split('=') : [option, true]))),
  };
};
export const recipes = {}; // key -> {w, h, layers}
for (const line of read(path.join(PICTURES, 'recipes.txt'))
  .split('\n')
  .filter(line => line.trim() && line[0] !== '#')
  .flatMap(unfold)) {
  const match = line.match(/^(\S+)\s+(\d+)x(\d+)\s+(.+)$/);
  if (!match) throw Error(`recipes.txt: bad recipe "${line}"`);
  if (recipes[match[1]] || svgs[match[1]]) throw Error(`recipes.txt: ${match[1]} is drawn twice`);
  recipes[match[1]] = {w: +match[2], h: +match[3], layers: match[4].split(/,\s+/).map(layer)};
}
const rooms = json('rooms.json'),
  rigs = {girl: json('girl/rig.json'), dog: json('dog/rig.json')};

export const has = key => key in svgs || key in recipes;
export const size = key => {
  const picture = svgs[key] ?? recipes[key];
  if (!picture) throw Error(`there is no picture ${key}`);
  return [picture.w, picture.h];
};
export const keys = [...Object.keys(svgs), ...Object.keys(recipes)].filter(key => key[0] !== '_').sort();
export const borders = Object.fromEntries(list('slices.txt').map(([key, ...numbers]) => [key, numbers.map(Number)])); // left bottom right top

// ---- emoji: trimmed, at their own size and (for large boxes) doubled and sharpened
const emoji = {}; // code -> {w, h, data: [plain, large]}
export const loadEmoji = () => {
  const codes = Object.values(recipes)
    .flatMap(recipe => recipe.layers)
    .filter(layer => layer.kind === 'emoji')
    .map(layer => layer.name);
  return parallel(new Set(codes), async code => {
    const source = [code, code + '-fe0f'].map(name => path.join(EMOJI, name + '.webp')).find(fs.existsSync);
    if (!source) throw Error(`recipes.txt: there is no emoji ${code}`);
    const hash = hashOf(fs.readFileSync(source), 'canvas');
    const make = change => async file => fs.writeFileSync(file, await change(await trimmed(source)).encode('png'));
    const files = [await stored(hash + '.png', make(plain => plain)), await stored(hash + '-2.png', make(doubled))];
    const png = files.map(file => fs.readFileSync(file));
    emoji[code] = {
      w: png[0].readUInt32BE(16),
      h: png[0].readUInt32BE(20),
      data: png.map(bytes => 'data:image/png;base64,' + bytes.toString('base64')),
    };
  });
};

// ---- composition: all layers of a picture become one SVG document
const short = number => +(+number).toFixed(2);
const inline = key => {
  // An SVG's ids are prefixed with its key, so that they stay unique in a combined document.
  const id = key.replace(/\W/g, '-') + '-';
  return (svgs[key].inline ??= svgs[key].body.replace(/( id="|url\(#|href="#)/g, `$1${id}`));
};
const drawRig = name => {
  // FIGURE/POSE or FIGURE/OUTFIT/POSE
  const [figure, ...rest] = name.split('/'),
    rig = rigs[figure],
    pose = rig.poses[rest.pop()],
    outfit = rig.outfits?.[rest[0]] ?? {};
  const part = Object.fromEntries(rig.parts.map(part => [part.name, part]));
  const turn = ({name, parent, at}) =>
    (parent ? turn(part[parent]) : pose.up ? `translate(0 ${-pose.up})` : '') +
    (pose[name] ? `rotate(${pose[name]} ${at})` : '');
  const one = part => {
    const key = pose.show?.[part.name] ?? outfit[part.slot ?? part.name] ?? part.picture;
    if (!key) return '';
    const place = [part.at[0] - part.pivot[0], part.at[1] - part.pivot[1], ...size(key)];
    return `<g transform="${turn(part)}">${draw({name: key, place, flip: part.flip})}</g>`;
  };
  return [...rig.size, rig.parts.map(one).join('')];
};
const drawRoom = name => {
  // ROOM = finished, ROOM/3 = after task 3
  const [which, upTo = Infinity] = name.split('/'),
    room = rooms[which];
  const things = [{file: room.bg, x: 0, y: 0, z: -1}, ...room.nodes]
    .filter(thing => !(thing.task > upTo))
    .sort((a, b) => a.z - b.z);
  return [
    ...size(room.bg),
    things.map(thing => draw({name: thing.file, place: [thing.x, thing.y, ...size(thing.file)]})).join(''),
  ];
};
const compose = recipe => recipe.layers.map(layer => draw(layer, recipe)).join('');
const contentOf = ({kind, name}) =>
  // width, height, SVG text (none for an emoji)
  kind === 'emoji'
    ? [emoji[name].w, emoji[name].h]
    : kind === 'rig'
      ? drawRig(name)
      : kind === 'room'
        ? drawRoom(name)
        : [...size(name), svgs[name] ? inline(name) : compose(recipes[name])];

let filters = 0;
const filtered = (svg, steps) => {
  const id = 'filter' + filters++;
  return `<filter id="${id}" color-interpolation-filters="sRGB">${steps}</filter><g filter="url(#${id})">${svg}</g>`;
};
const draw = (layer, whole) => {
  // `whole`: the enclosing picture, which a layer without a position fills
  const [W, H, body] = contentOf(layer),
    given = layer.place ?? [0, 0, whole.w, whole.h],
    scale = given[2] / Math.max(W, H);
  const [x, y, w, h] = (
    given.length === 4 ? given : [given[0] - (W * scale) / 2, given[1] - (H * scale) / 2, W * scale, H * scale]
  ).map(short);
  const box = `x="${x}" y="${y}" width="${w}" height="${h}"`,
    middle = [short(x + w / 2), short(y + h / 2)];
  let svg =
    body === undefined
      ? `<image ${box} href="${emoji[layer.name].data[w > W ? 1 : 0]}"/>`
      : `<svg ${box} viewBox="0 0 ${W} ${H}" preserveAspectRatio="none">${body}</svg>`;
  const turn =
    (layer.rot ? `rotate(${layer.rot} ${middle.join(' ')})` : '') +
    (layer.flip ? `translate(${2 * middle[0]} 0) scale(-1 1)` : '');
  if (turn) svg = `<g transform="${turn}">${svg}</g>`;
  if (layer.mod) {
    const [r, g, b] = layer.mod.match(/\w\w/g).map(value => short(parseInt(value, 16) / 255));
    svg = filtered(svg, `<feColorMatrix values="${r} 0 0 0 0 0 ${g} 0 0 0 0 0 ${b} 0 0 0 0 0 1 0"/>`);
  }
  if (layer.light) {
    const channels = [...'RGB'].map(c => `<feFunc${c} type="linear" slope="${layer.light}"/>`);
    svg = filtered(svg, `<feComponentTransfer>${channels.join('')}</feComponentTransfer>`);
  }
  if (layer.rim) {
    // Blurring the silhouette and thresholding it gives an outline with round corners.
    svg = filtered(
      svg,
      `<feGaussianBlur in="SourceAlpha" stdDeviation="${short(Math.max(w, h) * 0.025)}"/>` +
        '<feComponentTransfer result="shape"><feFuncA type="linear" slope="12" intercept="-.8"/></feComponentTransfer>' +
        `<feFlood flood-color="${layer.rim}"/><feComposite in2="shape" operator="in"/><feComposite in="SourceGraphic"/>`,
    );
  }
  if (layer.disc) {
    const [cx, cy, r] = layer.disc.split(','),
      id = 'disc' + filters++;
    svg = `<clipPath id="${id}"><circle cx="${cx}" cy="${cy}" r="${r}"/></clipPath><g clip-path="url(#${id})">${svg}</g>`;
  }
  if (layer.shadow) {
    const side = Math.max(w, h),
      drop = short(Math.max(2, side * 0.04)),
      blur = short(Math.max(1.5, side * 0.03));
    svg = `<g style="filter:drop-shadow(0 ${drop}px ${blur}px rgba(58,20,64,.45))">${svg}</g>`;
  }
  return layer.alpha ? `<g opacity="${layer.alpha}">${svg}</g>` : svg;
};
// The picture as a complete SVG document. Call loadEmoji first.
export const drawing = key => {
  filters = 0;
  const [w, h] = size(key);
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}" viewBox="0 0 ${w} ${h}">${svgs[key]?.body ?? compose(recipes[key])}</svg>`;
};
