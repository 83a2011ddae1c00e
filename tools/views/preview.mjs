// Previews and checks view templates. Without arguments it prints its help.
import fs from 'node:fs';
import path from 'node:path';
import {parseArgs} from 'node:util';
import {createCanvas, loadImage} from '@napi-rs/canvas';
import {runEngine} from './engine.mjs';
import {checkContrast, checkLayout, checkTree} from './lint.mjs';
import {OUT} from './paths.mjs';
import {contactSheet, savePng} from './sheet.mjs';
import {SCREEN, isPiece, screenFor, stateFile, statesOf, viewInState} from './states.mjs';
import {LANGUAGES} from './texts.mjs';
import {allFiles, checkClips, each, flatten, problem, problems, template} from './tree.mjs';

const HELP = `node tools/views/preview.mjs KEY... [options]
  KEY                PopView/LevelsReady, a folder (PopView), or a pattern (PopView/Help*)
  --out DIR          where the PNG files go (build/previews), named KEY.STATE.LANG.SIZE.png without the defaults
  --size 1080x2340   screen sizes in canvas units, separated by commas
  --lang De,Ru       ${LANGUAGES.join(' ')}; or all
  --state NAME,NAME  states from states/KEY.json; all; fullest (the one that shows most); or a FILE.json with one state
  --show A,B  --hide A,B  --text PATH=WORDS  --clip NAME@0.2     changes on top of the state; each may be repeated
  --over home|level|none    the backdrop (default: home for popups, otherwise none)
  --scale 0.5        smaller pictures
  --sheet            one contact sheet, sheet.png
node tools/views/preview.mjs --check [KEY...] [--part 2/8]     lints every state, in all languages and on three screens
node tools/views/preview.mjs --paths KEY                       lists the node paths that code can look up`;

const OTHER_SCREENS = [
  [1080, 2340],
  [1440, 1920],
];
const BACKDROPS = {home: {use: 'LoungeFull'}, level: {Image: {picture: 'AreaBg/DimLoungeBg'}}};
const DIMMER = {anchor: 'stretch', inset: [-9, -9, -9, -9], order: 1000, Image: {color: '#351445d1'}};

const optionsOf = (names, kind) => Object.fromEntries(names.split(' ').map(name => [name, kind]));
const {values: options, positionals} = parseArgs({
  allowPositionals: true,
  options: {
    ...optionsOf('check sheet paths help', {type: 'boolean'}),
    ...optionsOf('out over scale part', {type: 'string'}),
    ...optionsOf('size lang state show hide text clip', {type: 'string', multiple: true}),
  },
});
const list = name => (options[name] ?? []).flatMap(value => value.split(',')).filter(Boolean);

const findKeys = () => {
  const all = allFiles();
  if (!positionals.length) return all;
  return positionals.flatMap(argument => {
    const key = argument.replace(/^\.\/|\.(json|prefab)$/g, '');
    const pattern = RegExp(`^${key.replace(/[.()[\]+]/g, '\\$&').replace(/\*/g, '.*')}($|/)`);
    const found = all.filter(file => pattern.test(file));
    if (!found.length) problem(key, '', 'no such template');
    return found;
  });
};

// A case is a view with the rest of its job. Lints each and returns the engine's results.
const run = cases => {
  const results = runEngine(cases.map(({view, size, ...job}) => ({...view.job, ...job, size: screenFor(view, size)})));
  for (const view of new Set(cases.map(({view}) => view))) {
    checkTree(view);
    checkClips(view.tree, view.key);
  }
  cases.forEach((one, i) => checkLayout(one.view, one, results[i].nodes));
  return results;
};

const check = async keys => {
  // Clips move nodes off the screen on purpose, so they are checked but not applied.
  const views = keys.flatMap(key => statesOf(key).map(([name, state]) => viewInState(key, name, state)));
  for (const view of views) view.job.clips = [];
  const withText = views.filter(({tree}) => flatten(tree).some(({node}) => node.Text));
  const screens = views.filter(({key}) => !isPiece(key));
  const results = run([
    ...views.map(view => ({view, language: 'En', size: SCREEN})),
    ...OTHER_SCREENS.flatMap(size => screens.map(view => ({view, language: 'En', size}))),
    ...LANGUAGES.slice(1).flatMap(language => withText.map(view => ({view, language, size: SCREEN}))),
  ]);
  for (const [i, view] of views.entries()) await checkContrast(view, results[i].nodes);
};

// The screen boxes of all pictures and texts that can be seen
const visibleBoxes = (view, measured) => {
  const nodes = flatten(view.tree);
  const transparent = new Set(nodes.filter((_, i) => measured[i]?.transparent).map(({node}) => node));
  return nodes.flatMap(({node, ancestors}, i) => {
    const isHidden = !measured[i] || measured[i].inactive || [...ancestors, node].some(one => transparent.has(one));
    return !isHidden && (node.Image?.picture || node.Sprite?.picture || node.Text) ? [measured[i].box] : [];
  });
};

// [key, name, state] of the state that shows most, for each template that shows anything
const fullestStates = keys => {
  const states = keys.flatMap(key => statesOf(key).map(state => [key, ...state]));
  const views = states.map(state => viewInState(...state));
  const best = new Map();
  runEngine(views.map(({job}) => ({...job, size: SCREEN}))).forEach(({nodes}, i) => {
    const count = visibleBoxes(views[i], nodes).length;
    if (count > (best.get(views[i].key)?.count ?? 0)) best.set(views[i].key, {count, state: states[i]});
  });
  return [...best.values()].map(({state}) => state);
};

const chooseStates = (keys, choice) => {
  if (choice === 'fullest') return fullestStates(keys);
  return keys.flatMap(key => {
    if (choice.endsWith('.json'))
      return [[key, path.basename(choice, '.json'), JSON.parse(fs.readFileSync(choice, 'utf8'))]];
    const states = statesOf(key).filter(([name]) => choice === 'all' || name === choice);
    if (!states.length) problem(key, '', `no state "${choice}" in states/${key}.json`);
    return states.map(state => [key, ...state]);
  });
};

const withOptions = state => ({
  ...state,
  show: [...(state.show ?? []), ...list('show')],
  hide: [...(state.hide ?? []), ...list('hide')],
  text: {...state.text, ...Object.fromEntries((options.text ?? []).map(text => text.split(/=(.*)/s)))},
  clip: options.clip ?? state.clip,
});

// Anything else is cropped to what it shows.
const isScreen = ({key, tree: {size}}) =>
  /^(PopView|View|Scene)\//.test(key) && !(size?.[0] > 0 && size[0] < 500 && size[1] < 600);

const backdropOf = (view, state) => {
  const isPopup = view.key.startsWith('PopView/') && isScreen(view);
  const scene = BACKDROPS[options.over ?? state.over ?? stateFile(view.key)['']?.over ?? (isPopup ? 'home' : 'none')];
  return scene && {order: -1000, children: isPopup ? [scene, DIMMER] : [scene]};
};

const crop = (image, boxes, scale) => {
  const MARGIN = 40;
  const side = i => {
    const sides = boxes.map(box => box[i]);
    const edge = i < 2 ? Math.min(...sides) - MARGIN : Math.max(...sides) + MARGIN;
    return Math.round(Math.max(0, Math.min(i % 2 ? image.height : image.width, edge * scale)));
  };
  const [left, top, right, bottom] = boxes.length ? [0, 1, 2, 3].map(side) : [0, 0, image.width, image.height];
  const canvas = createCanvas(Math.max(1, right - left), Math.max(1, bottom - top));
  canvas.getContext('2d').drawImage(image, -left, -top);
  return canvas;
};

const render = async keys => {
  const out = path.resolve(options.out ?? OUT);
  const scale = +(options.scale ?? (options.sheet ? 0.33 : 1));
  const languages = list('lang').includes('all') ? LANGUAGES : options.lang ? list('lang') : ['En'];
  const sizes = options.size ? list('size').map(size => size.split('x').map(Number)) : [SCREEN];
  for (const language of languages)
    if (!LANGUAGES.includes(language)) throw Error(`unknown language ${language}; known: ${LANGUAGES.join(' ')}`);
  const cases = (options.state ? list('state') : [''])
    .flatMap(choice => chooseStates(keys, choice))
    .flatMap(([key, name, state]) => {
      const view = viewInState(key, name, withOptions(state));
      const backdrop = backdropOf(view, state);
      return languages.flatMap(language => sizes.map(size => ({view, backdrop, language, size, scale, draw: true})));
    });
  const pictures = [];
  for (const [i, {nodes, png}] of run(cases).entries()) {
    const {view, language, size} = cases[i];
    const title = [view.key, view.name, language !== 'En' && language, size !== SCREEN && size.join('x')]
      .filter(Boolean)
      .join('.');
    const picture = crop(await loadImage(png), isScreen(view) || options.size ? [] : visibleBoxes(view, nodes), scale);
    if (options.sheet) pictures.push([title, picture]);
    else await savePng(path.join(out, title + '.png'), picture);
  }
  if (pictures.length) await savePng(path.join(out, 'sheet.png'), contactSheet(pictures));
};

const printPaths = key =>
  each(template(key), (node, at) => {
    const components = Object.keys(node).filter(name => /^[A-Z]/.test(name));
    if (at && !/(^|\/)#/.test(at))
      console.log(`${at}${node.active === false ? '   (off)' : ''}   ${components.join(' ')}`);
  });

try {
  const [part, parts] = (options.part ?? '1/1').split('/').map(Number);
  if (options.help || !(positionals.length || options.check || options.sheet)) console.log(HELP);
  else if (options.paths) findKeys().forEach(printPaths);
  else if (options.check) await check(findKeys().filter((_, i) => i % parts === part - 1));
  else await render(findKeys());
} catch (error) {
  problems.push(error.message);
}
if (problems.length) {
  console.log(problems.sort().join('\n'));
  process.exitCode = 1;
}
