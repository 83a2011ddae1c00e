// Texts by key, fonts by language, and how a text fits its box
import fs from 'node:fs';
import path from 'node:path';
import {GlobalFonts, createCanvas} from '@napi-rs/canvas';
import {ASSETS, TEXTS} from './places.mjs';
for (const [file, name] of [
  ['PoetsenOne_400Regular', 'Poetsen One'],
  ['Itim_400Regular', 'Itim'],
  ['Comfortaa_700Bold', 'Comfortaa'],
])
  GlobalFonts.registerFromPath(path.join(ASSETS, `fonts/${file}.ttf`), name); // Noto CJK comes from the system
export const LANGUAGES = ['En', 'De', 'Fr', 'Es', 'It', 'Pt', 'Tr', 'Ru', 'Vi', 'Th', 'Ja', 'Ko', 'Zh', 'Zht'];
const latin = {family: '"Poetsen One", Comfortaa, "Noto Sans CJK SC"', scale: 1, fat: 0},
  round = {family: 'Comfortaa, "Noto Sans CJK SC"', weight: 'bold ', scale: 0.88, fat: 0.09},
  cjk = c => ({family: `"Noto Sans CJK ${c}", Comfortaa, Itim`, weight: 'bold ', scale: 0.9, fat: 0.02, cjk: true});
export const FONTS = {
  Ru: round,
  Vi: round,
  Th: {family: 'Itim, "Poetsen One", Comfortaa, "Noto Sans CJK SC"', scale: 1.06, fat: 0.05},
  Ja: {...cjk('JP'), cjk: false},
  Ko: {...cjk('KR'), cjk: false},
  Zh: cjk('SC'),
  Zht: cjk('TC'),
};
export const font = lang => FONTS[lang] ?? latin;

const tables = {},
  table = lang =>
    (tables[lang] ??= Object.fromEntries(
      [
        ...fs.readFileSync(`${TEXTS}/BubbleText/BubbleText-${lang}.xml`, 'utf8').matchAll(/ key="([^"]+)">([^<]*)</g),
      ].map(m => [
        m[1],
        m[2]
          .replace(/&lt;/g, '<')
          .replace(/&gt;/g, '>')
          .replace(/&quot;/g, '"')
          .replace(/&apos;/g, "'")
          .replace(/&amp;/g, '&')
          .replace(/\\n/g, '\n'),
      ]),
    ));
export const has = key => key in table('En');
export const words = (t, lang) => {
  // what a Text component shows
  const s = t.key ? (table(lang)[t.key] ?? table('En')[t.key] ?? t.key) : String(t.text ?? '');
  return s.replace(/\{(\d)\}/g, (a, i) => {
    const v = t.values?.[i];
    return v === undefined ? a : String(v)[0] === '^' ? words({key: v}, lang) : v;
  });
};

const pen = createCanvas(8, 8).getContext('2d'),
  widths = new Map();
export const css = (lang, size) => {
  const f = font(lang);
  return `${f.weight ?? ''}${+(size * f.scale).toFixed(2)}px ${f.family}`;
};
const width = (s, lang) => {
  const k = lang + '\n' + s;
  let w = widths.get(k);
  if (w === undefined) {
    pen.font = css(lang, 100);
    widths.set(k, (w = pen.measureText(s).width / 100));
  }
  return w;
}; // for size 1
const NOSTART = /^[。、，．！？!?,.:;」』）)】〉》ーぁぃぅぇぉっゃゅょァィゥェォッャュョ…’”%]/;
const pieces = (s, lang) =>
  font(lang).cjk
    ? (s.match(/[\w.,{}+×%'’-]+ ?|[\s\S]/gu) ?? []).reduce((l, c) => {
        if (l.length && NOSTART.test(c)) l[l.length - 1] += c;
        else l.push(c);
        return l;
      }, [])
    : s.split(/(?<= )|\u200b/);
const wrap = (s, lang, max) =>
  s.split('\n').flatMap(part => {
    const lines = [];
    let line = '';
    for (const p of pieces(part, lang))
      if (line && width((line + p).trimEnd(), lang) > max) {
        lines.push(line.trim());
        line = p;
      } else line += p;
    return [...lines, line.trim()];
  });
export const LINE = 1.15;
// the largest size from 100 % down to 70 % at which the text fits w x h in at most `lines` lines
export const fit = (t, lang, w, h) => {
  const s = words(t, lang),
    size = t.size < 1 ? t.size * (h ?? 100) : (t.size ?? 38),
    most = t.lines ?? 1,
    edge = t.style === 'pop' ? 0.18 : 0;
  if (w === undefined) {
    const l = s.split('\n');
    return {
      size,
      lines: l,
      fits: true,
      w: Math.ceil(Math.max(...l.map(x => width(x, lang) + edge)) * size),
      h: Math.ceil(l.length * LINE * size),
    };
  }
  for (let k = 1; ; k -= 0.02) {
    const z = size * k,
      room = w / z - edge;
    let lines = wrap(s, lang, room);
    const wide = Math.max(...lines.map(l => width(l, lang)));
    const ok = lines.length <= most && wide <= room + 0.01 && (lines.length === 1 || lines.length * LINE * z <= h + 1);
    if (ok || k < 0.3) {
      if (lines.length > 1 && !s.includes('\n'))
        for (let r = room; r > room / 2; r -= 0.1) {
          const l = wrap(s, lang, r);
          if (l.length > lines.length || Math.max(...l.map(x => width(x, lang))) > r) break;
          lines = l;
        } // even lines
      return {size: z, lines, fits: k > 0.69, k, words: s};
    }
  }
};
