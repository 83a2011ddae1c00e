// Lint rules for templates: checkTree needs only the files, checkLayout the engine's layout.
import * as pictures from './pictures.mjs';
import {SCREEN, isPiece} from './states.mjs';
import {hasText} from './texts.mjs';
import {COLLISION, LAYERS, each, find, flatten, problem} from './tree.mjs';

const SMALLEST_TEXT = 33; // from the style guide
const SMALLEST_TRANSLATION = 29; // of one that had to shrink
const LARGE_TEXT = 48; // needs less contrast
const SMALLEST_BUTTON = 130; // at least in one direction: 8 mm on a phone
const FOR_DEVELOPERS = /^(Tools|Scene\/LevelEditor|PopView\/(Gm|Test|Diagnostics))/;
const LEADING = 0.35; // the part of a line's height that letters don't cover, in font sizes

// Reports a problem once, however many states and languages have it.
const reported = new Set();
const report = (key, at, message, kind = message) => {
  const id = [key, at, kind].join('\n');
  if (!reported.has(id)) problem(key, at, message);
  reported.add(id);
};

// The node that a path such as "../A/B" leads to
const follow = (ancestors, link) => {
  const [up] = link.match(/^(\.\.(\/|$))+/);
  const base = ancestors.at(-(up.split('..').length - 1));
  return base && find(base, link.slice(up.length));
};

export const checkTree = ({key, tree}) =>
  each(tree, (node, at, ancestors) => {
    for (const component of Object.keys(node).filter(name => /^[A-Z]/.test(name)))
      for (const [field, value] of Object.entries(node[component] ?? {}))
        if (typeof value === 'string' && /^\.\.(\/|$)/.test(value) && !follow(ancestors, value))
          report(key, at, `${component}.${field}: there is no "${value}"`);
    if (node.layer && !LAYERS.includes(node.layer)) report(key, at, `unknown layer "${node.layer}"`);
    if (node.collisionLayer && !COLLISION.includes(node.collisionLayer))
      report(key, at, `unknown collision layer "${node.collisionLayer}"`);
    const names = node.children.map(child => child.name).filter(Boolean);
    for (const name of names.filter((name, i) => names.indexOf(name) < i))
      report(key, at, `two children named "${name}"`);
    for (const {picture} of [node.Image ?? {}, node.Sprite ?? {}])
      if (picture && !pictures.exists(picture)) report(key, at, `unknown picture "${picture}"`);
    const valueKeys = (node.Text?.values ?? []).filter(value => String(value)[0] === '^');
    for (const text of [node.Text?.key, ...valueKeys]) if (text && !hasText(text)) report(key, at, `no text "${text}"`);
    if (node.Image?.sliced && node.Image.picture && !pictures.hasBorders(node.Image.picture))
      report(key, at, `"${node.Image.picture}" has no borders to be sliced by`);
  });

const INKS = {ink: '#4b2142', soft: '#7a4a5c'}; // the other style has an outline
const rgb = colour => [1, 3, 5].map(i => parseInt(colour.slice(i, i + 2), 16) / 255);
const luminance = colour =>
  colour
    .map(value => (value <= 0.04 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4))
    .reduce((sum, value, i) => sum + value * [0.2126, 0.7152, 0.0722][i], 0);
const contrastOf = (a, b) => {
  const [dark, light] = [a, b].map(luminance).sort((x, y) => x - y);
  return (light + 0.05) / (dark + 0.05);
};

const scaleOf = nodes => nodes.reduce((scale, node) => scale * (node.scale?.[1] ?? node.scale ?? 1), 1);

// Boxes are [left, top, right, bottom].
const intersect = (a, b) => a.map((value, i) => (i < 2 ? Math.max : Math.min)(value, b[i]));
const contains = (outer, inner) => outer.every((value, i) => (i < 2 ? value <= inner[i] : value >= inner[i]));
const boxOfLetters = ({box: [left, top, right, bottom], text}, align) => {
  const width = Math.min(text.area[0], text.extent[0]);
  const height = text.extent[1] - LEADING * text.size;
  const x = {left, right: right - width}[align] ?? (left + right - width) / 2;
  return [x, (top + bottom - height) / 2, x + width, (top + bottom + height) / 2];
};

const union = (a, b) => a.map((value, i) => (i < 2 ? Math.min : Math.max)(value, b[i]));

// What each button catches: its own box and the pictures in it
const reachOfButtons = (nodes, measured) => {
  const reach = new Map();
  nodes.forEach(({node, at, ancestors}, i) => {
    const {box, inactive} = measured[i];
    const button = [...ancestors, node].findLast(one => one.Button);
    if (inactive || !button || (node !== button && (!node.Image || node.Image.hit === false))) return;
    const known = reach.get(button);
    reach.set(button, {at: known?.at ?? at, box: known ? union(known.box, box) : box});
  });
  return [...reach.values()];
};

// `measured`: the engine's nodes for this view, language and screen size
export const checkLayout = ({key, name, tree}, {language, size: [width, height]}, measured) => {
  const nodes = flatten(tree);
  if (nodes.length !== measured.length) return report(key, '', "the engine can't build it as written");
  const screen = `${width}x${height}`;
  const variant = [name, language !== 'En' && language, screen !== SCREEN.join('x') && screen]
    .filter(Boolean)
    .join(', ');
  const note = variant && ` (${variant})`;
  if (!isPiece(key) && !FOR_DEVELOPERS.test(key))
    for (const {at, box} of reachOfButtons(nodes, measured)) {
      const sides = [box[2] - box[0], box[3] - box[1]].map(Math.round);
      if (Math.max(...sides) < SMALLEST_BUTTON)
        report(key, at, `only ${sides.join(' x ')} can be hit; ${SMALLEST_BUTTON} is the smallest`);
    }
  const labels = [];
  const images = [];
  nodes.forEach(({node, at, ancestors}, index) => {
    const {box, text, inactive} = measured[index];
    if (text && (!text.fits || (node.Text.key && text.size < SMALLEST_TRANSLATION))) {
      const need = `${Math.round((100 * text.size) / text.wanted)} % (size ${Math.round(text.size)})`;
      const area = text.area.map(Math.round).join(' x ');
      report(key, at, `text too long for ${area}, would need ${need}: "${text.string}"${note}`, 'long ' + language);
    }
    const shown = text && text.wanted * scaleOf([...ancestors, node]);
    if (shown < SMALLEST_TEXT - 0.5 && (node.Text.key || !inactive) && !FOR_DEVELOPERS.test(key))
      report(key, at, `text of size ${Math.round(shown)}; the smallest is ${SMALLEST_TEXT}`);
    if (inactive) return;
    if (node.Image?.picture) images.push({index, box});
    if (ancestors.some(above => above.Clip || above.Scroll)) return; // may be anywhere
    if (text) labels.push({index, at, box: boxOfLetters(measured[index], node.Text.align)});
    const mustBeSeen = text || (node.Button && node.Button.press !== 'none');
    if (mustBeSeen && !isPiece(key) && !contains([-1, -1, width + 1, height + 1], box))
      report(key, at, `reaches out of the screen: ${box.map(Math.round)}${note}`, 'out');
    // Only popups and pages: scenes and level objects reach further, for wide windows.
    const isOutside = box[2] <= 0 || box[3] <= 0 || box[0] >= width || box[1] >= height;
    if (node.Image && isOutside && /^(PopView|View)\//.test(key))
      report(key, at, `lies outside the screen${note}`, 'outside');
  });
  for (const [i, front] of labels.entries())
    for (const back of labels.slice(0, i)) {
      const overlap = intersect(front.box, back.box);
      if (overlap[2] - overlap[0] <= 4 || overlap[3] - overlap[1] <= 4) continue;
      const isCovered = images.some(
        ({index, box}) => index > back.index && index <= front.index && contains(box, overlap),
      );
      if (!isCovered) report(key, front.at, `its text lies over that of "${back.at}"${note}`, 'over ' + back.at);
    }
};

// Reports texts without an outline that are hard to tell from the picture behind them
export const checkContrast = async ({key, tree}, measured) => {
  const nodes = flatten(tree);
  const centreOf = ([left, top, right, bottom]) => [(left + right) / 2, (top + bottom) / 2];
  for (const [i, {node, at, ancestors}] of nodes.entries()) {
    const {box, text, inactive} = measured[i];
    const colour = node.Text?.color ?? INKS[node.Text?.style ?? 'ink'];
    if (!text || inactive || !colour || FOR_DEVELOPERS.test(key) || ancestors.some(above => above.Scroll)) continue;
    const centre = [...centreOf(box), ...centreOf(box)];
    const isBehind = (other, k) =>
      k <= i && other.node.Image?.picture && !measured[k].inactive && contains(measured[k].box, centre);
    const behind = nodes.findLast(isBehind);
    const ground = behind && (await pictures.colourOf(behind.node.Image.picture));
    if (!ground) continue;
    const tint = rgb(behind.node.Image.color ?? '#ffffff');
    const contrast = contrastOf(rgb(colour), ground.map((value, c) => value * tint[c]));
    if (contrast < (text.wanted < LARGE_TEXT ? 4.5 : 3))
      report(key, at, `its contrast to "${behind.node.Image.picture}" is only ${contrast.toFixed(1)}`);
  }
};
