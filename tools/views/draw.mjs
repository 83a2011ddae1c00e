// Draws a tree that has been laid out
import {createCanvas} from '@napi-rs/canvas';
import * as pictures from './pictures.mjs';
import {LINE, css, fit, font} from './texts.mjs';
import {LAYERS} from './tree.mjs';
const INK = '#4b2142',
  SOFT = '#7a4a5c',
  EDGE = {green: '#0c5633', blue: '#143d85', orange: '#8d3409', grey: '#544766', rose: '#7d0a3c', ink: INK};
const rgb = c => (c ?? '#ffffff').slice(0, 7),
  opacity = c => (c?.length === 9 ? parseInt(c.slice(7), 16) / 255 : 1);

const tinted = (img, color) => {
  // multiplied, as the game does it
  if (rgb(color).toLowerCase() === '#ffffff') return img;
  const c = createCanvas(img.width, img.height),
    g = c.getContext('2d');
  g.drawImage(img, 0, 0);
  g.globalCompositeOperation = 'multiply';
  g.fillStyle = rgb(color);
  g.fillRect(0, 0, c.width, c.height);
  g.globalCompositeOperation = 'destination-in';
  g.drawImage(img, 0, 0);
  return c;
};
const nine = (img, key, w, h, sliced) => {
  // at its final size, so that no seam shows
  let [l, b, r, t] = pictures.borders[key] ?? [0, 0, 0, 0],
    W = img.width,
    H = img.height;
  w = Math.max(1, Math.round(w));
  h = Math.max(1, Math.round(h));
  const want = typeof sliced === 'number' ? sliced : 1;
  if (sliced === 'x') t = b = 0;
  const k =
    t + b === 0
      ? Math.min(h / H, w / (l + r))
      : l + r === 0
        ? Math.min(w / W, h / (t + b))
        : Math.min(want, w / (l + r), h / (t + b));
  const c = createCanvas(w, h),
    g = c.getContext('2d'),
    cut = (a, z, full, size) => [
      [0, a, 0, Math.round(a * k)],
      [a, full - a - z, Math.round(a * k), size - Math.round(a * k) - Math.round(z * k)],
      [full - z, z, size - Math.round(z * k), Math.round(z * k)],
    ];
  g.imageSmoothingQuality = 'high';
  for (const [sx, sw, dx, dw] of cut(l, r, W, w))
    for (const [sy, sh, dy, dh] of cut(t, b, H, h))
      if (sw > 0 && sh > 0 && dw > 0 && dh > 0) g.drawImage(img, sx, sy, sw, sh, dx, dy, dw, dh);
  return c;
};
const picture = (g, i, w, h) => {
  g.save();
  g.globalAlpha *= opacity(i.color);
  if (i.grey) g.filter = `grayscale(${i.grey}) sepia(${i.grey}) hue-rotate(235deg)`; // close to the renderer's duotone
  const long = i.fill && i.sliced && /left|right/.test(i.fill.from ?? 'left'); // a sliced bar gets shorter, its ends stay round
  if (long) {
    const full = w;
    w = i.fill.amount > 0 ? Math.max(w * i.fill.amount, Math.min(w, h)) : 0;
    if (i.fill.from === 'right') g.translate(full - w, 0);
    if (!w) return g.restore();
  } else if (i.fill) {
    const {from = 'left', amount = 1} = i.fill;
    g.beginPath();
    if (from === 'circle') {
      g.moveTo(w / 2, h / 2);
      g.arc(w / 2, h / 2, w + h, -Math.PI / 2, -Math.PI / 2 + 2 * Math.PI * amount);
    } else
      g.rect(
        from === 'right' ? w * (1 - amount) : 0,
        from === 'bottom' ? h * (1 - amount) : 0,
        /left|right/.test(from) ? w * amount : w,
        /top|bottom/.test(from) ? h * amount : h,
      );
    g.clip();
  }
  const img = i.picture && pictures.image(i.picture);
  if (img) {
    if (i.sliced) g.drawImage(nine(tinted(img, i.color), i.picture, w, h, i.sliced), 0, 0, w, h);
    else {
      const k = i.fit === 'stretch' ? 0 : Math[i.fit === 'cover' ? 'max' : 'min'](w / img.width, h / img.height),
        a = k ? img.width * k : w,
        b = k ? img.height * k : h;
      g.drawImage(tinted(img, i.color), (w - a) / 2, (h - b) / 2, a, b);
    }
  } else if (!i.picture && i.color) {
    g.fillStyle = rgb(i.color);
    g.fillRect(0, 0, w, h);
  } else if (i.picture) {
    g.fillStyle = '#ff00ff';
    g.fillRect(0, 0, w || 60, h || 60);
  }
  g.restore();
};
const text = (g, t, lang, w, h) => {
  const f = fit(t, lang, w, h),
    s = f.size,
    z = s * font(lang).scale,
    fat = font(lang).fat * z,
    pop = t.style === 'pop',
    fill = rgb(t.color ?? (pop ? '#ffffff' : t.style === 'soft' ? SOFT : INK)),
    edge = EDGE[t.tone ?? 'ink'],
    gap = t.style === 'pop' ? 0.09 * s : 0;
  g.save();
  g.globalAlpha *= opacity(t.color);
  g.font = css(lang, s);
  g.lineJoin = 'round';
  g.textAlign = t.align ?? 'center';
  g.textBaseline = 'alphabetic';
  const x = t.align === 'left' ? gap : t.align === 'right' ? w - gap : w / 2,
    y = i => h / 2 + (i - (f.lines.length - 1) / 2) * LINE * s + 0.35 * z;
  const stroke = (color, width, dy = 0) => {
    g.strokeStyle = color;
    g.lineWidth = width;
    f.lines.forEach((l, i) => g.strokeText(l, x, y(i) + dy));
  };
  if (pop) {
    stroke(edge, 0.18 * s + fat, 0.06 * s);
    stroke(edge, 0.18 * s + fat);
  }
  if (fat) stroke(fill, fat);
  g.fillStyle = fill;
  f.lines.forEach((l, i) => g.fillText(l, x, y(i)));
  g.restore();
};
// Drawing order: by layer, then order, then the tree. A node with `order`, a canvas, a clip or a faded branch is drawn as one thing at its place.
const alphaOf = n => (n.alpha ?? 1) * (n.moved?.alpha ?? 1),
  cuts = n => n.Clip || n.clips;
const list = (n, order, all, top) => {
  if (n.active === false || alphaOf(n) <= 0) return all;
  const own = n.Sprite?.order ?? order;
  if (!top && (n.order !== undefined || n.Canvas || cuts(n) || alphaOf(n) < 1)) {
    all.push({layer: LAYERS.indexOf(n.layer), order: n.order ?? n.Canvas?.order ?? own, n, branch: true});
    return all;
  }
  if (!top || !cuts(n)) all.push({layer: LAYERS.indexOf(n.layer), order: own, n});
  for (const c of n.children) {
    if (n.Scroll && c.name === 'Viewport') c.clips = true;
    if (n.Toggle && c.name === (n.Toggle.mark ?? 'On')) c.active = !!n.Toggle.on;
    list(c, own, all);
  }
  return all;
};
const one = (g, n, lang, base) => {
  // a node without its children
  if (!(n.Image || n.Sprite || n.Text || n.Spotlights)) return;
  const {w, h} = n.box;
  g.save();
  g.imageSmoothingQuality = 'high';
  g.setTransform(...base);
  g.transform(...n.world);
  if (n.Spotlights) {
    // the dark ground with round holes
    const lights = (n.Spotlights.lights ?? []).map(([x, y, r]) => [w / 2 + x, h / 2 - y, r]);
    const own = createCanvas(Math.ceil(w), Math.ceil(h)),
      o = own.getContext('2d');
    o.fillStyle = n.Spotlights.color ?? '#2a0f33';
    o.fillRect(0, 0, w, h);
    o.globalCompositeOperation = 'destination-out';
    for (const [x, y, r] of lights) {
      o.beginPath();
      o.arc(x, y, r, 0, 2 * Math.PI);
      o.fill();
    } // holes unite
    g.globalAlpha *= opacity(n.Image?.color);
    g.drawImage(own, 0, 0);
  } else if (n.Image) picture(g, n.Slider ? {...n.Image, fill: {amount: n.Slider.value ?? 1}} : n.Image, w, h);
  if (n.Sprite) picture(g, n.Sprite, w, h);
  if (n.Text) text(g, n.Text, lang, w, h);
  g.restore();
};
export const draw = (g, n, lang, base = [1, 0, 0, 1, 0, 0]) => {
  const alpha = alphaOf(n);
  if (n.active === false || alpha <= 0) return;
  if (alpha < 1) {
    // an opacity group is drawn as one picture
    const c = createCanvas(g.canvas.width, g.canvas.height);
    draw(c.getContext('2d'), {...n, alpha: 1, moved: {...n.moved, alpha: 1}}, lang, base);
    g.save();
    g.resetTransform();
    g.globalAlpha = alpha;
    g.drawImage(c, 0, 0);
    return g.restore();
  }
  g.save();
  if (cuts(n)) {
    one(g, n, lang, base);
    g.setTransform(...base);
    g.transform(...n.world);
    g.beginPath();
    g.rect(0, 0, n.box.w, n.box.h);
    g.clip();
  }
  for (const i of list(n, n.Sprite?.order ?? 0, [], true).sort((a, b) => a.layer - b.layer || a.order - b.order))
    i.branch ? draw(g, i.n, lang, base) : one(g, i.n, lang, base);
  g.restore();
};
