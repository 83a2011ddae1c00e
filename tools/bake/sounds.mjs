// Turns the scores of content/sounds into Ogg Vorbis files; index.md there explains them. The same scores give the same bytes.
//   node tools/bake/sounds.mjs --measure   shows peak, loudness, start, end and seam of the baked files; exit 1 when one breaks a rule
//   node tools/bake/sounds.mjs --check     only those that break one
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import {execFile, execFileSync, fork} from 'node:child_process';
import {promisify} from 'node:util';
import {fileURLToPath} from 'node:url';
import {BUILD} from './stamps.mjs';
import {hashOf, isStored, place, stored} from './store.mjs';

const HERE = fileURLToPath(import.meta.url);
const ROOT = path.resolve(path.dirname(HERE), '../..');
const SCORES = path.join(ROOT, 'content/sounds');
const RATE = 44100;
const SOUNDFONT = process.env.SOUNDFONT || '/usr/share/sounds/sf3/FluidR3Mono_GM.sf3';
const CEILING = 10 ** (-1 / 20); // no sound peaks above -1 dBFS
const run = promisify(execFile);

// ---------------------------------------------------------------- voices
const GM = {
  piano: 0,
  epiano: 4,
  celesta: 8,
  glock: 9,
  musicbox: 10,
  vibes: 11,
  marimba: 12,
  xylo: 13,
  bells: 14,
  dulcimer: 15,
  accordion: 21,
  guitar: 24,
  bass: 32,
  pizz: 45,
  harp: 46,
  strings: 48,
  oohs: 52,
  horn: 60,
  oboe: 68,
  bassoon: 70,
  clarinet: 71,
  flute: 73,
  recorder: 74,
  whistle: 78,
  ocarina: 79,
  kalimba: 108,
};
const KIT = {
  stick: 31,
  kick: 36,
  side: 37,
  brush: 38,
  swish: 40,
  tamb: 54,
  cabasa: 69,
  claves: 75,
  block: 76,
  lowblock: 77,
  ting: 80,
  triangle: 81,
  shaker: 82,
  sleigh: 83,
}; // drums of the brush kit
const STRUCK = {
  // partials [ratio, level, length], decay in seconds, strike noise
  glass: {
    partials: [
      [1, 1, 1],
      [2, 0.12, 0.8],
      [3.01, 0.34, 0.5],
      [6.05, 0.1, 0.25],
    ],
    ring: 0.9,
    strike: 0.04,
  },
  china: {
    partials: [
      [1, 1, 1],
      [1.5, 0.45, 0.8],
      [2.68, 0.5, 0.5],
      [4.03, 0.25, 0.35],
      [5.95, 0.1, 0.25],
    ],
    ring: 0.28,
    strike: 0.12,
  },
  coin: {
    partials: [
      [1, 1, 1],
      [1.498, 0.6, 0.8],
      [2.67, 0.3, 0.5],
      [4.01, 0.1, 0.4],
    ],
    ring: 0.4,
    strike: 0.06,
  },
  wood: {
    partials: [
      [1, 1, 1],
      [2.57, 0.35, 0.5],
      [4.95, 0.15, 0.3],
    ],
    ring: 0.12,
    strike: 0.15,
  },
}; // the ratios are (nearly) octaves, fifths and fourths: in key on every note
const SYNTH = {tone: 0.25, air: 0.3}; // the other synthesized voices, with their default lengths
const PLUCKED = new Set([
  'piano',
  'epiano',
  'celesta',
  'glock',
  'musicbox',
  'vibes',
  'marimba',
  'xylo',
  'bells',
  'dulcimer',
  'guitar',
  'pizz',
  'harp',
  'kalimba',
]);

// ---------------------------------------------------------------- notes
const SCALE = {F: 5, G: 7, A: 9, Bb: 10, C: 0, D: 2, E: 4}; // F major: every sound is in this key
const PENTA = [0, 2, 5, 7, 9]; // C D F G A: these five never clash, effects should keep to them
const fail = (where, what) => {
  throw new Error(`${where}: ${what}`);
};
function noteNumber(text, where) {
  const [, name, octave] = /^([A-G]b?)(\d)$/.exec(text) || fail(where, `no note "${text}"`);
  if (!(name in SCALE)) fail(where, `${text} is not in F major`);
  return SCALE[name] + 12 * (+octave + 1);
}
const hertz = note => 440 * 2 ** ((note - 69) / 12);
function stepUp(note, steps) {
  // `steps` places up the five-note scale
  const at = PENTA.indexOf(note % 12);
  if (at < 0) return note + 12 * Math.round(steps / 5);
  const to = at + steps,
    octave = Math.floor(to / 5);
  return note - (note % 12) + 12 * octave + PENTA[to - 5 * octave];
}
function random(seed) {
  // A random generator seeded by a text
  let h = 2166136261;
  for (const c of seed) h = Math.imul(h ^ c.charCodeAt(0), 16777619);
  return () => {
    h = (h + 0x6d2b79f5) | 0;
    let t = Math.imul(h ^ (h >>> 15), 1 | h);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
}

// ---------------------------------------------------------------- parsing scores
const lines = file =>
  fs
    .readFileSync(path.join(SCORES, file), 'utf8')
    .split('\n')
    .map((text, i) => ({text: text.replace(/\s*#.*/, ''), where: `${file}:${i + 1}`}))
    .filter(l => l.text.trim());
const span = (text, where) => {
  // "3" or "3>5"
  const [from, to = from] = text.split('>').map(Number);
  return Number.isFinite(from + to) ? {from, to} : fail(where, `no number "${text}"`);
};
function options(words, allowed, where) {
  const found = {};
  for (let i = 0; i < words.length; i += 2) {
    if (!allowed.includes(words[i])) fail(where, `unknown word "${words[i]}"`);
    found[words[i]] = words[i] === 'from' ? noteNumber(words[i + 1], where) : span(words[i + 1] ?? '', where);
  }
  return found;
}
function heading(line, allowed) {
  // name loudness word value ... "what it is"
  const [, name, loudness, words, what] =
    /^(\S+)\s+(-\d+)\s*(.*?)\s*"(.*)"$/.exec(line.text) || fail(line.where, 'no heading');
  const set = options(words.split(/\s+/).filter(Boolean), allowed, line.where);
  for (const key in set) set[key] = set[key].from;
  return {name, loudness: +loudness, what, ...set};
}

function readEffects() {
  const sounds = [];
  let group;
  for (const line of lines('effects.txt')) {
    const {text, where} = line;
    if (text.startsWith('group ')) {
      group = text.slice(6).trim();
      continue;
    }
    if (/^\S/.test(text)) {
      sounds.push({room: 0.12, steps: 1, ...heading(line, ['room', 'steps', 'length']), group, layers: []});
      continue;
    }
    const [voice, ...words] = text.trim().split(/\s+/);
    if (!(voice in GM || voice in KIT || voice in STRUCK || voice in SYNTH)) fail(where, `unknown voice "${voice}"`);
    const split = [...words, 'end'].findIndex(w => /^[a-z]/.test(w)),
      notes = words.slice(0, split);
    const set = options(
      words.slice(split),
      ['at', 'every', 'for', 'vol', 'low', 'high', 'times', 'rain', 'over', 'rise', 'wobble'],
      where,
    );
    sounds.at(-1).layers.push({voice, where, set, notes: notes.length ? notes : fail(where, 'no notes')});
  }
  const all = [];
  for (const sound of sounds)
    for (let i = 0; i < Math.abs(sound.steps); i++)
      all.push({...sound, name: i ? `${sound.name}_step${i + 1}` : sound.name, shift: i * Math.sign(sound.steps)});
  return all;
}

// One layer of an effect -> [{ at, pitches: [{from, to}], gain, length }]
function layerNotes({voice, notes, set, where}, shift, seed) {
  const rnd = random(seed),
    pitch = text => {
      const ends = text.split('>').map(t => (/^\d+$/.test(t) ? {hz: +t} : {note: stepUp(noteNumber(t, where), shift)}));
      const [from, to = from] = ends.map(e => (e.hz ? 69 + 12 * Math.log2(e.hz / 440) : e.note));
      return {from, to};
    };
  let list = notes.map(token => (token === '.' ? [] : token.split('+').map(pitch)));
  if (set.times) list = Array.from({length: set.times.from}, () => list).flat();
  if (set.rain) list = Array.from({length: set.rain.from}, () => list[Math.floor(rnd() * list.length)]);
  const every = set.every || {from: 0.08, to: 0.08},
    vol = set.vol || {from: 0, to: 0},
    last = Math.max(1, list.length - 1);
  let at = set.at?.from || 0;
  return list
    .map((pitches, i) => {
      const part = i / last,
        softer = vol.from - Math.max(vol.from, vol.to) + (vol.to - vol.from) * part;
      const note = {at, pitches, length: set.for?.from, gain: 10 ** (softer / 20)};
      if (set.rain) {
        note.at = (set.at?.from || 0) + ((set.over?.from || 1) * (i + rnd())) / list.length;
        note.gain *= 0.4 + 0.6 * rnd();
      }
      at += every.from + (every.to - every.from) * part;
      return note;
    })
    .filter(n => n.pitches.length);
}

// ---------------------------------------------------------------- soundfont voices
// Plays slots of notes one after another through fluidsynth; each slot starts on a whole block, so that its sound
// does not depend on its neighbours. Returns one mono signal per slot.
async function playSoundfont(slots) {
  if (!slots.length) return [];
  const events = [
    [0, 0xb0, 101, 0],
    [0, 0xb0, 100, 0],
    [0, 0xb0, 6, 24],
    [0, 0xc9, 40],
    [0, 0xc0, GM.ocarina],
    [600, 0xb0, 120, 0],
  ];
  for (let key = 0; key < 128; key++) events.push([1, 0x90, key, 1]); // a fluidsynth voice starts softer on its first use
  let start = 640;
  const places = slots.map(({voice, notes, seconds}) => {
    const drum = voice in KIT,
      channel = drum ? 9 : 0,
      from = start;
    start += Math.ceil(seconds / 0.64) * 640;
    const end = start - 3;
    if (!drum) events.push([from, 0xc0, GM[voice]]);
    for (const n of notes)
      for (const {from: p, to} of n.pitches) {
        const on = from + Math.round(n.at * 1000),
          off = Math.min(end, on + Math.round((n.length || 4) * 1000));
        if (on >= end) continue;
        const key = drum ? KIT[voice] : Math.round(p);
        events.push(
          [on, 0x90 | channel, key, Math.max(1, Math.round(112 * Math.sqrt(n.gain)))],
          [off, 0x80 | channel, key, 0],
        );
        if (to !== p)
          for (let ms = 0, all = Math.min(off - on, 1000 * (n.length || 0.2)); ms <= all; ms += 5) {
            const bend = Math.round(8192 + (((8191 * (to - p)) / 24) * ms) / all);
            events.push([on + ms, 0xe0, bend & 127, bend >> 7]);
          }
        else if (!drum) events.push([on, 0xe0, 0, 64]);
      }
    events.push([end, 0xb0 | channel, 120, 0], [end, 0xe0, 0, 64]);
    return Math.round((from * RATE) / 1000);
  });
  const order = ([, s]) => [0x80, 0xe0, 0xc0, 0xb0, 0x90].indexOf(s & 0xf0); // at one time: note off first, note on last
  events.sort((a, b) => a[0] - b[0] || order(a) - order(b));
  const number = n => {
    const out = [n & 127];
    while ((n >>= 7)) out.unshift((n & 127) | 128);
    return out;
  };
  const track = [0, 0xff, 0x51, 3, 0x07, 0xa1, 0x20]; // 500 ticks in half a second
  let now = 0;
  for (const [at, ...bytes] of [...events, [start, 0xff, 0x2f, 0]]) {
    track.push(...number(at - now), ...bytes);
    now = at;
  }
  const head = Buffer.from('MThd\0\0\0\x06\0\0\0\x01\x01\xF4MTrk\0\0\0\0', 'latin1');
  head.writeUInt32BE(track.length, 18);
  const dir = fs.mkdtempSync(path.join(os.tmpdir(), 'sounds-'));
  try {
    fs.writeFileSync(`${dir}/in.mid`, Buffer.concat([head, Buffer.from(track)]));
    await run('fluidsynth', [
      '-niq',
      '-R0',
      '-C0',
      '-g.5',
      '-r',
      RATE,
      '-o',
      'synth.dynamic-sample-loading=1',
      '-o',
      'synth.cpu-cores=1',
      '-O',
      'float',
      '-T',
      'raw',
      '-F',
      `${dir}/out.raw`,
      SOUNDFONT,
      `${dir}/in.mid`,
    ]);
    const raw = fs.readFileSync(`${dir}/out.raw`),
      both = new Float32Array(raw.buffer, raw.byteOffset, raw.length >> 2);
    return slots.map(({seconds}, i) => {
      const x = new Float32Array(Math.round(seconds * RATE));
      for (let k = 0, from = 2 * places[i]; k < x.length && from + 2 * k < both.length; k++) x[k] = both[from + 2 * k];
      return x;
    });
  } finally {
    fs.rmSync(dir, {recursive: true});
  }
}

// ---------------------------------------------------------------- synthesized voices
function playSynth(voice, notes, set, seconds, seed) {
  const out = new Float32Array(Math.round(seconds * RATE)),
    rnd = random(seed);
  for (const n of notes)
    for (const {from, to} of n.pitches) {
      const start = Math.round(n.at * RATE),
        kind = STRUCK[voice],
        length = n.length || (kind ? kind.ring : SYNTH[voice]);
      const f0 = hertz(from),
        f1 = hertz(to),
        count = Math.min(out.length - start, Math.round(RATE * length * (kind ? 1 : 1.1)));
      if (kind) {
        // struck: every partial is doubled and slightly detuned, so that it shimmers
        for (const [ratio, level, ring] of kind.partials)
          for (const detune of [0.9994, 1.0006]) {
            const f = f0 * ratio * detune,
              w = (2 * Math.PI * f) / RATE,
              fade = Math.exp(-6.9 / (RATE * length * ring));
            if (f > 16000) continue;
            const turn = 2 * fade * Math.cos(w),
              shrink = fade * fade,
              all = Math.min(count, RATE * length * ring * 1.3);
            for (let i = 1, y1 = 0, y = ((n.gain * level) / 2) * Math.sin(w); i < all; i++) {
              out[start + i] += i < 40 ? (y * i) / 40 : y;
              const next = turn * y - shrink * y1;
              y1 = y;
              y = next;
            }
          }
        for (let i = 0, e = n.gain * kind.strike * 2; i < 260 && i < count; i++, e *= 0.98)
          out[start + i] += e * (rnd() - 0.5) * Math.min(1, i / 20);
        continue;
      }
      const rise = Math.max(1, (set.rise?.from ?? (voice === 'air' ? length * 0.35 : 0.004)) * RATE),
        body = RATE * length;
      let phase = 0,
        low = 0,
        band = 0,
        low2 = 0,
        band2 = 0;
      for (let i = 0; i < count; i++) {
        const part = Math.min(1, i / body),
          f = f0 * (f1 / f0) ** part;
        const up = i < rise ? 0.5 - 0.5 * Math.cos((Math.PI * i) / rise) : 1,
          down = 0.5 + 0.5 * Math.cos(Math.PI * Math.min(1, i / count));
        if (voice === 'air') {
          // noise through a sweeping band-pass, applied twice to remove hiss
          const g = 2 * Math.sin((Math.PI * Math.min(f, 7000)) / RATE);
          low += g * band;
          band += g * (rnd() * 2 - 1 - low - 0.8 * band);
          low2 += g * band2;
          band2 += g * (band - low2 - 0.8 * band2);
          out[start + i] += n.gain * band2 * up * down;
        } else {
          // a round, whistle-like tone that glides
          const wobble = set.wobble ? 1 + 0.05 * (1 - part) * Math.sin((2 * Math.PI * set.wobble.from * i) / RATE) : 1;
          phase += (2 * Math.PI * f * wobble) / RATE;
          out[start + i] +=
            n.gain *
            (Math.sin(phase) + 0.18 * Math.sin(2 * phase) + 0.05 * Math.sin(3 * phase)) *
            up *
            down *
            Math.exp(-3 * part);
        }
      }
    }
  return out;
}

// ---------------------------------------------------------------- signal tools
function biquad(x, b0, b1, b2, a1, a2) {
  const y = new Float32Array(x.length);
  for (let i = 0, x1 = 0, x2 = 0, y1 = 0, y2 = 0; i < x.length; i++) {
    const v = b0 * x[i] + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
    x2 = x1;
    x1 = x[i];
    y2 = y1;
    y1 = v;
    y[i] = v;
  }
  return y;
}
function pass(x, hz, high) {
  // 12 dB an octave
  const k = Math.tan((Math.PI * hz) / RATE),
    n = 1 / (1 + Math.SQRT2 * k + k * k),
    g = high ? n : k * k * n;
  return biquad(x, g, high ? -2 * g : 2 * g, g, 2 * (k * k - 1) * n, (1 - Math.SQRT2 * k + k * k) * n);
}
function weigh(x) {
  // K-weighting, as in ITU-R BS.1770
  let k = Math.tan((Math.PI * 1681.974) / RATE),
    q = 0.7071752,
    v = 10 ** (3.999844 / 20),
    m = v ** 0.4996668,
    a = 1 + k / q + k * k;
  const y = biquad(
    x,
    (v + (m * k) / q + k * k) / a,
    (2 * (k * k - v)) / a,
    (v - (m * k) / q + k * k) / a,
    (2 * (k * k - 1)) / a,
    (1 - k / q + k * k) / a,
  );
  k = Math.tan((Math.PI * 38.13547) / RATE);
  q = 0.500327;
  a = 1 + k / q + k * k;
  return biquad(y, 1, -2, 1, (2 * (k * k - 1)) / a, (1 - k / q + k * k) / a);
}
// Loudness in LUFS: of the loudest 0.2 s (effects) or of the whole, gated (music). Mono plays on both speakers.
function loudness(channels, whole) {
  const block = Math.round(RATE * (whole ? 0.4 : 0.2)),
    hop = Math.round(RATE * (whole ? 0.1 : 0.01));
  const [a, b = a] = channels.map(weigh),
    length = a.length,
    powers = [],
    sums = new Float64Array(length + 1);
  for (let i = 0; i < length; i++) sums[i + 1] = sums[i] + a[i] * a[i] + b[i] * b[i];
  for (let i = 0; i === 0 || i + (whole ? block : 0) < length; i += hop)
    powers.push((sums[Math.min(length, i + block)] - sums[i]) / block);
  const db = p => -0.691 + 10 * Math.log10(p + 1e-15),
    mean = list => list.reduce((a, b) => a + b, 0) / (list.length || 1);
  if (!whole) return db(Math.max(...powers));
  const loud = powers.filter(p => db(p) > -70),
    gate = db(mean(loud)) - 10;
  return db(mean(loud.filter(p => db(p) > gate)));
}
function add(x, to, gain) {
  for (let i = 0, n = Math.min(x.length, to.length); i < n; i++) to[i] += x[i] * gain;
}
const scaleBy = (x, gain) => {
  for (let i = 0; i < x.length; i++) x[i] *= gain;
  return x;
};
const peakOf = x => {
  let p = 0;
  for (let i = 0; i < x.length; i++) p = Math.max(p, Math.abs(x[i]));
  return p;
};
function room(left, right, seconds) {
  // reverb: two diffusers, then eight crossed echoes
  const sizes = [1117, 1277, 1453, 1613, 1789, 1949, 2129, 2341],
    n = left.length,
    outL = new Float32Array(n),
    outR = new Float32Array(n);
  const lines8 = sizes.map(s => new Float32Array(s)),
    damp = new Float64Array(8),
    tap = new Float64Array(8);
  const gains = sizes.map(s => 10 ** ((-3 * s) / (RATE * seconds))),
    diffs = [
      [225, 341],
      [241, 367],
    ].map(p => p.map(s => new Float32Array(s)));
  const diffuse = (x, i, side) => {
    for (const d of diffs[side]) {
      const k = i % d.length,
        v = d[k],
        w = x + 0.6 * v;
      d[k] = w;
      x = v - 0.6 * w;
    }
    return x;
  };
  for (let i = 0; i < n; i++) {
    const l = diffuse(left[i], i, 0),
      r = diffuse(right[i], i, 1);
    let sum = 0;
    for (let j = 0; j < 8; j++) {
      damp[j] += 0.55 * (lines8[j][i % sizes[j]] - damp[j]);
      tap[j] = damp[j] * gains[j];
      sum += tap[j];
    }
    for (let j = 0; j < 8; j++) lines8[j][i % sizes[j]] = tap[j] - sum / 4 + (j & 1 ? r : l) * 0.35;
    outL[i] = tap[0] - tap[2] + tap[4] - tap[6];
    outR[i] = tap[1] - tap[3] + tap[5] - tap[7];
  }
  return [outL, outR];
}
function limit(channels, name, around) {
  // A soft limiter for peaks above the ceiling. `around`: the signal loops.
  const n = channels[0].length,
    w = 220,
    need = new Float32Array(n).fill(1);
  let most = 1;
  for (const c of channels)
    for (let i = 0; i < n; i++) need[i] = Math.min(need[i], CEILING / Math.max(CEILING, Math.abs(c[i])));
  for (const v of need) most = Math.min(most, v);
  if (most === 1) return;
  if (most < 0.6)
    console.error(`${name}: asks for ${(-20 * Math.log10(most)).toFixed(1)} dB more than fits; lower its loudness`);
  const held = new Float32Array(n).fill(1);
  for (let i = 0; i < n; i++)
    if (need[i] < 1)
      for (let k = i - w; k <= i + w; k++) {
        const at = around ? (k + n) % n : k;
        if (at >= 0 && at < n) held[at] = Math.min(held[at], need[i]);
      }
  for (let i = 0, sum = 0; i < n + w; i++) {
    // average over the hold, so that the gain moves smoothly
    const at = k => held[around ? (k + n) % n : Math.min(n - 1, Math.max(0, k))];
    if (!i) for (let k = -w; k <= w; k++) sum += at(k);
    else sum += at(i + w) - at(i - w - 1);
    if (i < n) for (const c of channels) c[i] *= Math.min(1, sum / (2 * w + 1));
  }
}
function encode(channels, file, quality) {
  const n = channels[0].length,
    both = new Float32Array(n * channels.length);
  channels.forEach((c, k) => {
    for (let i = 0; i < n; i++) both[i * channels.length + k] = c[i];
  });
  execFileSync(
    'sox',
    [
      '-R',
      '-D',
      '-V1',
      '-t',
      'raw',
      '-r',
      RATE,
      '-e',
      'float',
      '-b',
      32,
      '-c',
      channels.length,
      '-',
      '-C',
      quality,
      '-t',
      'ogg',
      `${file}.part`,
    ],
    {input: Buffer.from(both.buffer)},
  );
  fs.renameSync(`${file}.part`, file);
}

// ---------------------------------------------------------------- effects
const isFont = layer => layer.voice in GM || layer.voice in KIT;
async function makeEffects(sounds, out) {
  // a few at a time, so that fluidsynth starts only once for them
  for (const sound of sounds)
    sound.layers = sound.layers.map((layer, i) => {
      const notes = layerNotes(layer, sound.shift, `${sound.name.replace(/_step\d+$/, '')} ${i}`);
      const end = Math.max(...notes.map(n => n.at + (n.length || (layer.voice in GM ? 2 : 1))));
      return {...layer, notes, seconds: Math.min(end + 0.5, (sound.length || 99) + 0.1), seed: `${sound.name} ${i}`};
    });
  const fonts = await playSoundfont(sounds.flatMap(s => s.layers.filter(isFont)));
  for (const sound of sounds) makeEffect(sound, fonts, path.join(out, `${sound.name}.ogg`));
}
function makeEffect(sound, fonts, file) {
  const {layers} = sound;
  const mix = new Float32Array(Math.round(RATE * (Math.max(...layers.map(l => l.seconds)) + 1)));
  for (const l of layers) {
    let x = isFont(l) ? fonts.shift() : playSynth(l.voice, l.notes, l.set, l.seconds, l.seed);
    if (l.set.low) x = pass(x, l.set.low.from);
    if (l.set.high) x = pass(x, l.set.high.from, true);
    const vol = l.set.vol ? Math.max(l.set.vol.from, l.set.vol.to) : 0,
      gain = 10 ** ((vol - 20 - loudness([x])) / 20);
    add(x, mix, gain);
  }
  if (sound.room) add(room(mix, mix, 0.9)[0], mix, sound.room * 2);
  const peak = peakOf(mix);
  let from = 0,
    to = mix.length;
  while (Math.abs(mix[from]) < peak * 0.006) from++;
  while (Math.abs(mix[to - 1]) < peak * 0.0015) to--;
  from = Math.max(0, from - 60);
  if (sound.length) to = Math.min(to, from + Math.round(sound.length * RATE));
  const out = mix.slice(from, to),
    fade = Math.min(out.length * 0.5, RATE * (sound.length ? 0.3 * sound.length : 0.06));
  for (let i = 0; i < 60; i++) out[i] *= i / 60;
  for (let i = 0; i < fade; i++) out[out.length - 1 - i] *= 0.5 - 0.5 * Math.cos((Math.PI * i) / fade);
  scaleBy(out, 10 ** ((sound.loudness - loudness([out])) / 20));
  limit([out], sound.name);
  encode([out], file, 4);
}

// ---------------------------------------------------------------- music
const CHORDS = {
  '': [4, 7, 9],
  m: [3, 7, 10],
  6: [4, 7, 9],
  7: [4, 7, 10],
  m7: [3, 7, 10],
  maj7: [4, 7, 11],
  sus: [5, 7, 10],
}; // above the root
function readMusic() {
  const pieces = [];
  let piece, section;
  for (const line of lines('music.txt')) {
    const {text, where} = line,
      words = text.trim().split(/\s+/);
    if (text.includes('"')) {
      piece = {
        swing: 0.5,
        room: 0.2,
        ...heading(line, ['bpm', 'beats', 'swing', 'room']),
        music: true,
        parts: {},
        sections: {},
      };
      pieces.push(piece);
    } else if (words[0] === 'play') piece.order = words.slice(1);
    else if (words[0] === 'part') {
      if (!(words[2] in GM || words[2] in KIT)) fail(where, `unknown voice "${words[2]}"`);
      piece.parts[words[1]] = {
        voice: words[2],
        ...options(words.slice(3), ['vol', 'pan', 'from', 'ring', 'low', 'high'], where),
      };
    } else if (words[0] === 'section') section = piece.sections[words[1]] = {};
    else {
      if (words[0] !== 'chords' && !(words[0] in piece.parts)) fail(where, `unknown part "${words[0]}"`);
      section[words[0]] = text
        .trim()
        .slice(words[0].length)
        .split('|')
        .map(bar => bar.trim().split(/\s+/).filter(Boolean))
        .filter(bar => bar.length);
      section[words[0]].where = where;
    }
  }
  return pieces;
}
function readChord(text, where) {
  const [, root, kind, bass] = /^([A-G]b?)(.*?)(?:\/([A-G]b?))?$/.exec(text) || fail(where, `no chord "${text}"`);
  if (!(kind in CHORDS) || !(root in SCALE)) fail(where, `no chord "${text}"`);
  return {name: text, root: SCALE[root], kind, tones: CHORDS[kind], bass: SCALE[bass || root]};
}
// When each section begins, in seconds
function sectionTimes(piece) {
  let bars = 0;
  return piece.order.map(label => {
    const start = bars;
    bars += piece.sections[label].chords.length;
    return (start * piece.beats * 60) / piece.bpm;
  });
}
// A part's bars -> notes. Tokens share the bar evenly; index.md lists them.
function partNotes(piece, name, part) {
  const rnd = random(`${piece.name} ${name}`),
    notes = [],
    beat = 60 / piece.bpm,
    low = part.from ?? 53,
    plucked = PLUCKED.has(part.voice);
  const above = tone => low + ((((tone - low) % 12) + 12) % 12);
  const time = beats => {
    // swing: the second half of a beat comes later
    const whole = Math.floor(beats),
      rest = beats - whole,
      s = piece.swing;
    return beat * (whole + (rest < 0.5 ? 2 * rest * s : s + (2 * rest - 1) * (1 - s)));
  };
  const keysOf = (text, {root, kind, tones, bass}, where) => {
    const [third, fifth, seventh] = tones,
      degrees = {1: 0, 3: third, 5: fifth, 6: 9, 7: seventh, 8: 12, 9: 14, 10: 12 + third, 12: 12 + fifth};
    if (part.voice in KIT) return [0];
    if (text === 'b') return [above(bass)];
    if (text === 'x') return (/^m?$/.test(kind) ? [0, third, fifth] : tones).map(t => above(root + t));
    if (/^\d+$/.test(text)) return [above(root) + (degrees[text] ?? fail(where, `no degree ${text}`))];
    return text.split('+').map(t => noteNumber(t, where));
  };
  let bar = 0,
    held;
  for (const label of piece.order) {
    const section = piece.sections[label] || fail(piece.name, `no section ${label}`),
      {chords, [name]: mine} = section;
    if (mine && chords.length % mine.length) fail(mine.where, `${mine.length} bars do not fit into ${chords.length}`);
    for (let i = 0; i < chords.length; i++, bar++)
      if (mine)
        mine[i % mine.length].forEach((token, k, all) => {
          const from = k / all.length,
            chord = readChord(chords[i][Math.floor(from * chords[i].length + 1e-9)], chords.where);
          const start = time((bar + from) * piece.beats),
            end = time((bar + (k + 1) / all.length) * piece.beats);
          if (token === '_' && held?.chord && held.chord !== chord.name) token = 'x?'; // a held chord moves on with the harmony
          if (token === '_') {
            if (held) held.end = end;
            return;
          }
          held = null;
          if (token === '.') return;
          const text = token.replace(/[!?]$/, ''),
            force = {'!': 1.5, '?': 0.55}[token.at(-1)] || 1;
          const strong = from === 0 ? 1.1 : Number.isInteger(from * piece.beats) ? 0.95 : 0.8,
            early = bar + k ? (rnd() - 0.5) * 0.012 : 0;
          held = {
            at: Math.max(0, start + early),
            end,
            chord: text === 'x' && chord.name,
            gain: 0.75 * Math.min(1.25, force * strong * (0.92 + 0.16 * rnd())),
          };
          held.pitches = keysOf(text, chord, mine.where).map(p => ({from: p, to: p}));
          notes.push(held);
        });
  }
  for (const n of notes)
    n.length = Math.max(0.05, (n.end - n.at) * (plucked ? 1 : 0.96) + (part.ring?.from ?? (plucked ? 0.6 : 0)));
  return {notes, seconds: bar * piece.beats * beat};
}
async function makeMusic(piece, file) {
  const parts = await Promise.all(
    Object.entries(piece.parts).map(async ([name, part]) => {
      const {notes, seconds} = partNotes(piece, name, part);
      const [x] = await playSoundfont([{voice: part.voice, notes, seconds: seconds + 5}]);
      return {part, x, seconds};
    }),
  );
  const n = Math.round(parts[0].seconds * RATE),
    dry = [0, 1].map(() => new Float32Array(n + 5 * RATE));
  for (let {part, x} of parts) {
    if (part.low) x = pass(x, part.low.from);
    if (part.high) x = pass(x, part.high.from, true);
    const gain = 10 ** (((part.vol?.from ?? 0) - 24 - loudness([x], true)) / 20);
    const angle = ((1 + (part.pan?.from ?? 0) / 50) * Math.PI) / 4;
    add(x, dry[0], gain * Math.cos(angle));
    add(x, dry[1], gain * Math.sin(angle));
  }
  const wet = room(...dry, 1.6),
    out = dry.map((d, c) => {
      add(wet[c], d, 2 * piece.room);
      const loop = d.slice(0, n); // the tail after the last bar is mixed into the first, so the loop has no seam
      add(d.subarray(n), loop, 1);
      return loop;
    });
  const gain = 10 ** ((piece.loudness - loudness(out, true)) / 20);
  out.forEach(c => scaleBy(c, gain));
  limit(out, piece.name, true);
  encode(out, file, 3);
}

// ---------------------------------------------------------------- measuring
function measure(file, music) {
  const channels = music ? 2 : 1,
    raw = execFileSync('sox', ['-V1', file, '-t', 'raw', '-e', 'float', '-b', 32, '-'], {maxBuffer: 1 << 28});
  const all = new Float32Array(raw.buffer.slice(raw.byteOffset, raw.byteOffset + raw.length)),
    n = all.length / channels;
  const sides = Array.from({length: channels}, (_, c) =>
    Float32Array.from({length: n}, (_, i) => all[i * channels + c]),
  );
  const db = v => 20 * Math.log10(v + 1e-9),
    peak = Math.max(...sides.map(peakOf)),
    x = sides[0];
  let lead = 0,
    power = 0,
    steps = 0;
  while (lead < n && Math.abs(x[lead]) < peak * 0.01) lead++;
  for (let i = 1; i < n; i++) {
    steps += (x[i] - x[i - 1]) ** 2;
    power += x[i] * x[i];
  }
  const usual = Math.sqrt(steps / n),
    seam = Math.max(...sides.map(s => Math.abs(s[0] - s[n - 1]))) / usual;
  return {
    seconds: n / RATE,
    peak: db(peak),
    loudness: loudness(sides, music),
    rms: 10 * Math.log10(power / n + 1e-12),
    lead: (lead / RATE) * 1000,
    bright: (Math.sqrt(steps / power) * RATE) / 2 / Math.PI,
    end: db(peakOf(x.slice(-220))),
    first: db(Math.abs(x[0])),
    seam,
  };
}
function check(sounds, out, showAll) {
  console.log('name | s | peak dBFS | LUFS | RMS dB | brightness Hz | lead ms | end dB');
  for (const s of sounds) {
    const m = measure(path.join(out, `${s.name}.ogg`), s.music),
      wrong = [];
    if (m.peak > -0.3) wrong.push('too high a peak');
    if (Math.abs(m.loudness - s.loudness) > 1.5) wrong.push('not as loud as asked');
    if (s.music ? m.seam > 6 : m.end > -55 || m.first > m.peak - 26) wrong.push('clicks');
    if (!s.music && m.lead > 5) wrong.push('starts late');
    if (s.music ? m.seconds < 60 || m.seconds > 180 : m.seconds > 7) wrong.push('wrong length');
    if (wrong.length) process.exitCode = 1;
    if (!wrong.length && !showAll) continue;
    console.log(
      [
        s.name,
        m.seconds.toFixed(2),
        m.peak.toFixed(1),
        m.loudness.toFixed(1),
        m.rms.toFixed(1),
        m.bright.toFixed(0),
        m.lead.toFixed(1),
        s.music ? `seam ${m.seam.toFixed(1)}` : m.end.toFixed(0),
      ].join(' | ') + (wrong.length ? `  <- ${wrong.join(', ')}` : ''),
    );
  }
}

// ---------------------------------------------------------------- main
const scores = () => {
  const all = [...readMusic(), ...readEffects()],
    twice = all.find((s, i) => all.findIndex(t => t.name === s.name) !== i);
  return twice ? fail(twice.name, 'there are two of this name') : all;
};

// `before`: the last run's output, file -> hash. Returns the same for this run.
export async function bakeSounds(out, before) {
  const all = scores(),
    groups = {},
    made = {},
    tool = fs.readFileSync(HERE);
  for (const s of all) {
    (groups[s.music ? 'music' : s.group] ??= []).push(s.name);
    made[`sounds/${s.name}.ogg`] = hashOf(
      tool,
      JSON.stringify(s, (key, value) => (key === 'where' ? undefined : value)),
    );
  }
  const inStore = s => `${made[`sounds/${s.name}.ogg`]}.ogg`,
    missing = all.filter(s => !isStored(inStore(s)));
  if (missing.length) await renderAll(missing, inStore);
  for (const s of all) {
    const name = `sounds/${s.name}.ogg`,
      target = path.join(out, name);
    if (before[name] !== made[name]) place(await stored(inStore(s)), target);
  }
  const save = (name, value) => fs.writeFileSync(path.join(out, 'sounds', name), JSON.stringify(value, null, 1) + '\n');
  save('groups.json', groups);
  save('sections.json', Object.fromEntries(all.filter(s => s.music).map(s => [s.name, sectionTimes(s)])));
  return made;
}
async function renderAll(sounds, inStore) {
  if (!fs.existsSync(SOUNDFONT)) fail(SOUNDFONT, 'missing; install fluidr3mono-gm-soundfont');
  console.log(`${sounds.length} sounds to play`);
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'sounds-')),
    effects = sounds.filter(s => !s.music);
  const queue = sounds.filter(s => s.music).map(s => [s]); // music takes longest
  while (effects.length) queue.push(effects.splice(0, 9));
  try {
    await Promise.all(
      Array.from(
        {length: Math.min(os.availableParallelism(), queue.length)},
        () =>
          new Promise((done, failed) => {
            const worker = fork(HERE, ['--worker']),
              next = () => (queue.length ? worker.send([queue.shift(), folder]) : worker.disconnect());
            worker
              .on('message', next)
              .on('error', failed)
              .on('exit', code => (code === 0 ? done() : failed(Error('a sound could not be played'))));
            next();
          }),
      ),
    );
    for (const s of sounds) await stored(inStore(s), file => fs.copyFileSync(path.join(folder, `${s.name}.ogg`), file));
  } finally {
    fs.rmSync(folder, {recursive: true});
  }
}

if (process.argv[1] === HERE) {
  process.on('uncaughtException', error => {
    console.error(error.message);
    process.exit(1);
  });
  if (['--check', '--measure'].includes(process.argv[2]))
    check(scores(), path.join(BUILD, 'assets/sounds'), process.argv[2] === '--measure');
  if (process.argv[2] === '--worker')
    process.on('message', async ([sounds, out]) => {
      await (sounds[0].music
        ? makeMusic(sounds[0], path.join(out, `${sounds[0].name}.ogg`))
        : makeEffects(sounds, out));
      process.send('done');
    });
}
