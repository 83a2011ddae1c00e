// Pictures and checks of view templates. No argument: help.
import fs from 'node:fs';
import path from 'node:path';
import {createCanvas} from '@napi-rs/canvas';
import {OUT, VIEWS} from './places.mjs';
import {
  COLLISION,
  LAYERS,
  allFiles,
  applyState,
  checkClips,
  each,
  find,
  problem,
  problems,
  readJson,
  template,
} from './tree.mjs';
import * as pictures from './pictures.mjs';
import {LANGUAGES, fit, has, words} from './texts.mjs';
import {bounds, layout} from './layout.mjs';
import {draw} from './draw.mjs';
const HELP = `node tools/views/preview.mjs KEY... [options]     KEY = PopView/LevelsReady, ui/PopupFrame, a folder (PopView), or a folder with * (PopView/Help*)
  --out DIR          where the PNG files go (build/previews); each is named KEY.STATE.LANG.SIZE.png, without what is usual
  --size 1080x2340   canvas units, several with commas; tall and wide: 1080x2340,1440x1920
  --lang De,Ru       ${LANGUAGES.join(' ')}; or all
  --state NAME,NAME  from states/KEY.json (all = the plain view and every state there; fullest = the one that shows most), or a FILE.json with one state
  --show A,B  --hide A,B  --text PATH=WORDS  --clip NAME@0.2     a state by hand; each may stand several times
  --over home|level|none    what lies behind (popups: home, dimmed; pages: none)      --tabs    the tab bar over a page
  --scale 0.5        smaller pictures      --sheet    all into one contact sheet, sheet.png
node tools/views/preview.mjs --check [KEY...]     no pictures: checks files, states, all languages and three screens; errors name file and path
                                                --part 2/8: only this share
node tools/views/preview.mjs --paths KEY          lists the paths that code can ask for`;
const args = process.argv.slice(2),
  opt = {},
  keys = [];
for (let i = 0; i < args.length; i++) {
  const a = args[i].match(/^--(.+)$/)?.[1];
  if (!a) keys.push(args[i].replace(/\.(json|prefab)$/, '').replace(/^\.\//, ''));
  else if (['check', 'sheet', 'paths', 'tabs'].includes(a)) opt[a] = true;
  else (opt[a] ??= []).push(args[++i] ?? '');
}
const known = [
    'out',
    'size',
    'lang',
    'state',
    'show',
    'hide',
    'text',
    'clip',
    'over',
    'scale',
    'check',
    'sheet',
    'paths',
    'tabs',
    'part',
  ],
  wrong = Object.keys(opt).filter(o => !known.includes(o));
if (wrong.length || (!keys.length && !opt.check && !opt.sheet)) {
  console.log((wrong.length ? `unknown: --${wrong}\n` : '') + HELP);
  process.exit(wrong.length ? 1 : 0);
}
const list = o => (opt[o] ?? []).flatMap(v => v.split(',')).filter(Boolean),
  all = allFiles();
const wanted = !keys.length
  ? all
  : keys.flatMap(k => {
      const r = RegExp('^' + k.replace(/[.()[\]+]/g, '\\$&').replace(/\*/g, '.*') + '$'),
        hit = all.filter(f => r.test(f) || f.startsWith(k + '/'));
      if (!hit.length) problem(k, '', 'no such template');
      return hit;
    });

const statesOf = key =>
  fs.existsSync(path.join(VIEWS, 'states', key + '.json')) ? (readJson('states/' + key) ?? {}) : {}; // the state "" only says what lies behind all
const isPiece = key => key.startsWith('ui/'),
  tree = (key, state) => {
    const t = template(key);
    if (isPiece(key)) {
      Object.assign(t, {pivot: 'center', active: true});
      each(t, n => {
        if (n.Text && !n.Text.key && !n.Text.text) n.Text.text = 'Words';
      });
    }
    if (state) applyState(t, state, key);
    return t;
  };
const canvasFor = (key, t, [W, H]) => {
  if (!isPiece(key) || !t.size) return [W, H];
  return [(t.size[0] || 900) + 160, (t.size[1] || 400) + 160];
};
const picturesOf = t => {
  const s = new Set();
  each(t, n => {
    for (const c of [n.Image, n.Sprite]) if (c?.picture) s.add(c.picture);
  });
  return [...s];
};

// ---- checks
const once = new Set(),
  flag = (file, at, what, kind = what) => {
    const id = at + kind;
    if (!once.has(file + id)) {
      once.add(file + id);
      problem(file, at, what);
    }
  };
const target = (t, at, to) => {
  // "../A/B" from the node at `at`
  const up = to.match(/^(\.\.(\/|$))+/)?.[0] ?? '',
    rise = up.split('..').length - 1;
  let base = t;
  const chain = [t];
  while (at) {
    const c = base.children.find((c, i) => {
      const name = c.name ?? '#' + i;
      return at === name || at.startsWith(name + '/');
    });
    at = at.slice((c.name ?? '#' + base.children.indexOf(c)).length + 1);
    chain.push((base = c));
  }
  return chain.length > rise ? find(chain[chain.length - 1 - rise], to.slice(up.length)) : undefined;
};
const checkTree = (key, t) =>
  each(t, (n, at) => {
    for (const c in n)
      if (/^[A-Z]/.test(c))
        for (const [f, v] of Object.entries(n[c] ?? {}))
          if (typeof v === 'string' && (v.startsWith('../') || v === '..') && !target(t, at, v))
            flag(key, at, `${c}.${f}: there is no "${v}"`);
    if (n.layer && ![...LAYERS, ...COLLISION].includes(n.layer)) flag(key, at, `unknown layer "${n.layer}"`);
    const names = n.children.map(c => c.name).filter(Boolean);
    for (const d of new Set(names.filter((x, i) => names.indexOf(x) < i))) flag(key, at, `two children named "${d}"`);
    for (const c of [n.Image, n.Sprite])
      if (c?.picture && !pictures.size(c.picture)) flag(key, at, `unknown picture "${c.picture}"`);
    if (n.Text?.key && !has(n.Text.key)) flag(key, at, `no text "${n.Text.key}"`);
    for (const v of n.Text?.values ?? []) if (String(v)[0] === '^' && !has(v)) flag(key, at, `no text "${v}"`);
    if (n.Image?.sliced && n.Image.picture && !pictures.borders[n.Image.picture])
      flag(key, at, `"${n.Image.picture}" has no borders to be sliced by`);
  });
const SMALLEST = 26; // of words, by the style guide
const tight = {}; // texts that don't fit: file -> path -> languages
const checkPlaces = (key, t, W, H, lang, state) => {
  const where = [state, lang !== 'En' && lang, `${W}x${H}` !== '1080x1920' && `${W}x${H}`].filter(Boolean).join(', '),
    note = where && ` (${where})`,
    texts = [],
    grounds = [];
  let turn = 0; // in drawing order
  const visit = (n, at, on, free) => {
    on &&= n.active !== false;
    const b = bounds(n);
    turn++;
    if (on && n.Image?.picture) grounds.push([turn, b]);
    if (n.Text && (n.Text.key || n.Text.text)) {
      const f = fit(n.Text, lang, n.box.w, n.box.h);
      if (!f.fits || (n.Text.key && f.size < SMALLEST - 0.1))
        ((tight[key] ??= {})[at] ??= {box: `${Math.round(n.box.w)} x ${Math.round(n.box.h)}`, langs: {}}).langs[lang] =
          `${lang} ${Math.round(f.k * 100)} % "${f.words}"`;
      if (on && !free) {
        const z = f.size,
          wide = Math.min(n.box.w, fit({...n.Text, text: f.lines.join('\n'), key: undefined, size: z}, lang).w),
          x = {left: b[0], right: b[2] - wide}[n.Text.align] ?? (b[0] + b[2] - wide) / 2,
          y = (b[1] + b[3]) / 2,
          h = ((f.lines.length * 1.15 - 0.35) * z) / 2;
        texts.push([at, [x, y - h, x + wide, y + h], f.words, turn]);
      }
    }
    if (
      on &&
      !free &&
      !isPiece(key) &&
      ((n.Text && words(n.Text, lang)) || (n.Button && n.Button.press !== 'none')) &&
      (b[0] < -1 || b[1] < -1 || b[2] > W + 1 || b[3] > H + 1)
    )
      flag(key, at, `reaches out of the screen: ${b.map(Math.round)}${note}`, 'out');
    // scenes and things of a level reach further, for wide windows
    if (on && !free && /^(PopView|View)\//.test(key) && n.Image && (b[2] <= 0 || b[3] <= 0 || b[0] >= W || b[1] >= H))
      flag(key, at, `lies outside the screen${note}`, 'outside');
    n.children.forEach((c, i) => visit(c, (at ? at + '/' : '') + (c.name ?? '#' + i), on, free || n.Clip || n.Scroll));
  };
  visit(t, '', true, false);
  for (let i = 0; i < texts.length; i++)
    for (let j = 0; j < i; j++) {
      const [a, p, , after] = texts[i],
        [b, q, , before] = texts[j],
        c = [Math.max(p[0], q[0]), Math.max(p[1], q[1]), Math.min(p[2], q[2]), Math.min(p[3], q[3])];
      const hidden = grounds.some(
        ([t, g]) => t > before && t <= after && g[0] <= c[0] && g[1] <= c[1] && g[2] >= c[2] && g[3] >= c[3],
      );
      if (c[2] - c[0] > 4 && c[3] - c[1] > 4 && !hidden)
        flag(key, a, `its text lies over that of "${b}"${note}`, 'over ' + b);
    }
};
const check = key => {
  const states = statesOf(key);
  checkTree(key, tree(key));
  checkClips(tree(key), key);
  for (const [name, s] of [['', null], ...Object.entries(states).filter(([n]) => n)]) {
    const clip = s?.clip,
      t = tree(key, s && {...s, clip: undefined});
    if (s) checkTree(key, t);
    if (clip) applyState(tree(key), {clip}, key);
    for (const lang of LANGUAGES) {
      const size = canvasFor(key, t, [1080, 1920]);
      layout(t, ...size, lang);
      checkPlaces(key, t, ...size, lang, name);
    }
    if (!isPiece(key))
      for (const size of [
        [1080, 2340],
        [1440, 1920],
      ]) {
        layout(t, ...size, 'En');
        checkPlaces(key, t, ...size, 'En', name);
      }
  }
};

// ---- pictures
const dusk = (g, W, H) => {
  const f = g.createLinearGradient(0, 0, 0, H);
  ['#46418e', '#7a5db4', '#cf85ba', '#ffc3a0'].forEach((c, i) => f.addColorStop(i / 3, c));
  g.fillStyle = f;
  g.fillRect(0, 0, W, H);
};
const drawnBox = t => {
  const b = [Infinity, Infinity, -Infinity, -Infinity],
    visit = n => {
      if (n.active === false || (n.alpha ?? 1) * (n.moved?.alpha ?? 1) <= 0) return;
      if (n.Image?.picture || n.Sprite?.picture || n.Text)
        bounds(n).forEach((v, i) => (b[i] = Math[i < 2 ? 'min' : 'max'](b[i], v)));
      n.children.forEach(visit);
    };
  visit(t);
  return b;
};
const paint = async (key, state, lang, size, scale) => {
  const t = tree(key, state),
    [W, H] = size;
  await Promise.all(picturesOf(t).map(pictures.load));
  layout(t, W, H, lang);
  const found = drawnBox(t),
    box = found[2] > found[0] ? found : [W / 2 - 20, H / 2 - 20, W / 2 + 20, H / 2 + 20],
    thing =
      isPiece(key) || (t.size?.[0] > 0 && t.size[0] < 500 && t.size[1] < 600) || !/^(PopView|View|Scene)\//.test(key),
    popup = key.startsWith('PopView/') && !thing; // things are cut out
  const c = createCanvas(Math.round(W * scale), Math.round(H * scale)),
    g = c.getContext('2d'),
    over = opt.over?.at(-1) ?? state?.over ?? statesOf(key)['']?.over ?? (popup ? 'home' : 'none');
  g.scale(scale, scale);
  g.imageSmoothingQuality = 'high';
  if (thing && over === 'none') {
    g.fillStyle = '#8d7aa6';
    g.fillRect(0, 0, W, H);
  } else if (over === 'none') dusk(g, W, H);
  else {
    const img = await pictures.mockup(over),
      k = Math.max(W / img.width, H / img.height);
    g.drawImage(img, (W - img.width * k) / 2, (H - img.height * k) / 2, img.width * k, img.height * k);
    if (popup) {
      g.fillStyle = 'rgba(42,15,51,.68)';
      g.fillRect(0, 0, W, H);
    }
  }
  draw(g, t, lang, [scale, 0, 0, scale, 0, 0]);
  if (opt.tabs) {
    const img = await pictures.mockup('home');
    g.drawImage(img, 0, 1752, 1080, 168, (W - 1080) / 2, H - 168, 1080, 168);
  }
  c.empty = found[2] <= found[0];
  if (!thing || opt.size) return c;
  const [x, y, r, b] = box.map((v, i) =>
      Math.round(Math.max(0, Math.min([W, H][i % 2], v + (i < 2 ? -40 : 40))) * scale),
    ),
    cut = createCanvas(Math.max(1, r - x), Math.max(1, b - y));
  cut.getContext('2d').drawImage(c, -x, -y);
  cut.empty = c.empty;
  return cut;
};
const byHand = {
  show: list('show'),
  hide: list('hide'),
  clip: opt.clip,
  text: Object.fromEntries((opt.text ?? []).map(t => [t.slice(0, t.indexOf('=')), t.slice(t.indexOf('=') + 1)])),
};
const fullest = (key, known) => {
  // the state that shows most
  let best;
  for (const [name, s] of [['', null], ...Object.entries(known).filter(([n]) => n)]) {
    const t = tree(key, s);
    let n = 0;
    const visit = x => {
      if (x.active === false || (x.alpha ?? 1) * (x.moved?.alpha ?? 1) <= 0) return;
      n += !!(x.Image?.picture || x.Sprite?.picture || x.Text);
      x.children.forEach(visit);
    };
    visit(t);
    if (!best || n > best.n) best = {n, state: [name, s]};
  }
  return best.state;
};
const render = async () => {
  const out = path.resolve(opt.out?.at(-1) ?? OUT),
    scale = +(opt.scale?.at(-1) ?? 1),
    langs = list('lang').includes('all') ? LANGUAGES : list('lang').length ? list('lang') : ['En'],
    sizes = (list('size').length ? list('size') : ['1080x1920']).map(s => s.split('x').map(Number)),
    shots = [];
  for (const l of langs)
    if (!LANGUAGES.includes(l)) {
      console.log(`unknown language ${l}; known: ${LANGUAGES.join(' ')}`);
      process.exit(1);
    }
  for (const key of wanted) {
    const known = statesOf(key),
      states = !list('state').length
        ? [['', null]]
        : list('state').flatMap(s =>
            s === 'fullest'
              ? [fullest(key, known)]
              : s === 'all'
                ? [['', null], ...Object.entries(known).filter(([n]) => n)]
                : s.endsWith('.json')
                  ? [[path.basename(s, '.json'), JSON.parse(fs.readFileSync(s, 'utf8'))]]
                  : known[s]
                    ? [[s, known[s]]]
                    : (problem(key, '', `no state "${s}" in states/${key}.json`), []),
          );
    checkTree(key, tree(key));
    checkClips(tree(key), key);
    for (const [name, s] of states)
      for (const lang of langs)
        for (const size of sizes) {
          const state = {
              ...s,
              show: [...(s?.show ?? []), ...byHand.show],
              hide: [...(s?.hide ?? []), ...byHand.hide],
              text: {...s?.text, ...byHand.text},
              clip: byHand.clip ?? s?.clip,
            },
            c = await paint(key, state, lang, size, opt.sheet && !opt.scale ? 0.33 : scale);
          const t = tree(key, {...state, clip: undefined}),
            z = canvasFor(key, t, size);
          layout(t, ...z, lang);
          checkPlaces(key, t, ...z, lang, name);
          if (c.empty && opt.sheet && list('state').includes('fullest')) continue;
          const title = [key, name, lang !== 'En' && lang, size.join('x') !== '1080x1920' && size.join('x')]
            .filter(Boolean)
            .join('.');
          shots.push([title, c]);
          if (!opt.sheet) {
            const file = path.join(out, title + '.png');
            fs.mkdirSync(path.dirname(file), {recursive: true});
            fs.writeFileSync(file, await c.encode('png'));
            console.log(file);
          }
        }
  }
  if (opt.sheet && shots.length) {
    const W = 1900;
    let x = 20,
      y = 20,
      row = 0;
    const at = shots.map(([t, c]) => {
      const w = Math.max(c.width, t.length * 9);
      if (x + w > W) {
        x = 20;
        y += row + 50;
        row = 0;
      }
      const p = [x, y];
      x += w + 20;
      row = Math.max(row, c.height);
      return p;
    });
    const s = createCanvas(W, y + row + 50),
      g = s.getContext('2d');
    g.fillStyle = '#3b2a4d';
    g.fillRect(0, 0, W, s.height);
    g.font = '17px "DejaVu Sans"';
    g.fillStyle = '#fff';
    shots.forEach(([t, c], i) => {
      g.drawImage(c, ...at[i]);
      g.fillText(t, at[i][0], at[i][1] + c.height + 22);
    });
    const file = path.join(out, 'sheet.png');
    fs.mkdirSync(out, {recursive: true});
    fs.writeFileSync(file, await s.encode('png'));
    console.log(file);
  }
};
if (opt.paths)
  for (const k of wanted)
    each(template(k), (n, at) => {
      if (at && !/(^|\/)#/.test(at))
        console.log(
          at +
            (n.active === false ? '   (off)' : '') +
            '   ' +
            Object.keys(n)
              .filter(c => /^[A-Z]/.test(c))
              .join(' '),
        );
    });
else if (opt.check) {
  const [part, parts] = (opt.part?.at(-1) ?? '1/1').split('/').map(Number);
  wanted.filter((key, i) => i % parts === part - 1).forEach(check);
} else
  await render().catch(e => {
    console.error(e.message);
    process.exit(1);
  });
for (const k in tight)
  for (const [at, t] of Object.entries(tight[k]))
    problem(k, at, `text too long for ${t.box}, would need: ${Object.values(t.langs).join(', ')}`);
if (problems.length) {
  console.log(problems.sort().join('\n'));
  process.exitCode = 1;
}
