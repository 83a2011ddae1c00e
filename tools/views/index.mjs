// Writes content/views/index.md from the templates: node tools/views/index.mjs
import fs from 'node:fs';
import path from 'node:path';
import {VIEWS} from './places.mjs';
import {COMPONENTS, allFiles, clipsOf, each, readJson, template} from './tree.mjs';
const LANGS = /(En|De|Fr|Es|It|Pt|Tr|Ru|Vi|Th|Ja|Ko|Zht?)$/,
  own = n => Object.keys(n).filter(c => /^[A-Z]/.test(c) && !(c in COMPONENTS)),
  all = allFiles().filter(k => !/^effects\//.test(k));
const ABOUT = {
  // folder -> heading; in this order
  PopView: 'popups, opened by name',
  View: 'pages of the home and what lies over it',
  Scene: 'the scenes',
  '': 'level, rooms and things that fly',
  Other: 'rewards on their way and their sparks',
  Rewards: 'star and life that are won',
  RewardTip: 'bubbles that tell what is inside',
  ShopItems: 'rows of the shop',
  SpecialBall: 'balls and elements with a figure of their own',
  Text: 'Perfect! by language',
  LevelComplete: 'banner of a won level by language',
  AreaComplete: 'banner of a finished room by language',
  BathroomNodes: 'what is built in the bathroom',
  BedroomNodes: '... in the bedroom',
  KitchenNodes: '... in the kitchen',
  LibraryNodes: '... in the library',
  LoungeNodes: '... in the lounge',
  TerraceNodes: '... on the terrace',
  UIRole: 'the girl on pages',
  rig: 'jointed figures',
  Sounds: 'sounds that are loaded together',
  Tools: 'pieces of the developer tools',
};
const clipLine = (t, key) => {
  const out = {};
  each(t, n => {
    for (const [name, f] of Object.entries(clipsOf(n))) {
      if (name === 'Clock') continue;
      const ev = [...new Set((readJson('clips/' + f)?.events ?? []).map(e => (e[2] ? `${e[1]} "${e[2]}"` : e[1])))];
      if (ev.length || /^[A-Z0-9]/.test(name)) out[name] = ev;
    }
  });
  const plain = Object.keys(out).filter(n => !out[n].length),
    told = Object.entries(out)
      .filter(([, e]) => e.length)
      .map(([n, e]) => `${n} → ${e.join(', ')}`);
  return [...told, ...(plain.length ? [plain.join(', ')] : [])].join('; ');
};
const line = key => {
  const t = template(key),
    states = fs.existsSync(path.join(VIEWS, 'states', key + '.json'))
      ? Object.keys(readJson('states/' + key)).filter(Boolean)
      : [],
    clips = clipLine(t, key),
    name = path.basename(key),
    cls = own(t).filter(c => c !== 'BlankClick');
  return [
    `**${name}**${cls.length && cls.join() !== name ? ' ' + cls.join(', ') : ''}`,
    states.length && `states ${states.join(', ')}`,
    clips && `clips ${clips}`,
  ]
    .filter(Boolean)
    .join(' · ');
};
const fields = {};
for (const k of all)
  each(template(k), n => {
    for (const c of own(n)) for (const [f, v] of Object.entries(n[c] ?? {})) (fields[c] ??= {})[f] ??= v;
  });
const short = v => {
  const s = JSON.stringify(v).replace(/,/g, ', ');
  return s.length > 70 ? s.slice(0, 66) + ' ...' : s;
};
let text = `# All templates

Made by \`node tools/views/index.mjs\`; the format stands in FORMAT.md. \`node tools/views/preview.mjs PopView --sheet --state fullest\` shows them. Bold: the key within its folder; then the classes on its root (none: the same name, or code finds it by path), the states that can be looked at, and the clips that code plays, with the operations that their events call. Every countdown has the clip Clock.
`;
for (const [dir, about] of Object.entries(ABOUT)) {
  const keys = all.filter(k => (k.includes('/') ? path.dirname(k) : '') === dir);
  if (!keys.length) continue;
  text += `\n## ${dir || 'Without a folder'}: ${about}\n`;
  const tools = keys.filter(k => /\/(Gm|TestView)/.test(k)),
    many = keys.filter(k => LANGS.test(k) && dir && /^(Text|LevelComplete|AreaComplete)$/.test(dir)),
    quiet = keys.filter(k => !tools.includes(k) && !many.includes(k)),
    bare = quiet.filter(k => !/ · /.test(line(k)));
  for (const k of quiet.filter(k => !bare.includes(k))) text += `- ${line(k)}\n`;
  if (many.length) text += `- ${line(many[0]).replace(LANGS, '')}: ${many.map(k => k.match(LANGS)[0]).join(' ')}\n`;
  if (bare.length) text += `- ${bare.map(line).join('; ')}\n`;
  if (tools.length) text += `- for developers: ${tools.map(k => path.basename(k)).join(', ')}\n`;
}
const ui = all.filter(k => /^ui\//.test(k));
text += `\n## ui: shared pieces\nThe first line of each says what it is for. ${ui.map(k => k.slice(3)).join(', ')}\n`;
text += `\n## Components of the game with fields\nWith a value from a template. Nodes are paths from the component's node, templates and pictures are keys.\n`;
for (const c of Object.keys(fields).sort())
  text += `- ${c}: ${Object.entries(fields[c])
    .map(([f, v]) => `${f} ${short(v)}`)
    .join('; ')}\n`;
fs.writeFileSync(path.join(VIEWS, 'index.md'), text);
console.log('index.md', text.split('\n').length, 'lines');
