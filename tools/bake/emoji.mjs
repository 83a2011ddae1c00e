// Prepares emoji pictures for the recipes
import {createCanvas, loadImage} from '@napi-rs/canvas';

const drawn = (image, width, height, {x = 0, y = 0, scale = 1, filter = 'none'} = {}) => {
  const canvas = createCanvas(width, height),
    context = canvas.getContext('2d');
  Object.assign(context, {imageSmoothingQuality: 'high', filter});
  context.drawImage(image, -x, -y, image.width * scale, image.height * scale);
  return canvas;
};
const pixelsOf = canvas => canvas.getContext('2d').getImageData(0, 0, canvas.width, canvas.height);

// The picture without its transparent margins, as a canvas
export const trimmed = async file => {
  const image = await loadImage(file),
    {width, height, data} = pixelsOf(drawn(image, image.width, image.height));
  let [left, top, right, bottom] = [width, height, 0, 0];
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      if (!data[(y * width + x) * 4 + 3]) continue;
      [left, top, right, bottom] = [Math.min(left, x), Math.min(top, y), Math.max(right, x), Math.max(bottom, y)];
    }
  }
  return drawn(image, right - left + 1, bottom - top + 1, {x: left, y: top});
};

// Twice as large, sharpened by an unsharp mask
export const doubled = small => {
  const RADIUS = 1.4,
    AMOUNT = 0.7,
    THRESHOLD = 3;
  const large = drawn(small, small.width * 2, small.height * 2, {scale: 2}),
    pixels = pixelsOf(large),
    blurred = pixelsOf(drawn(large, large.width, large.height, {filter: `blur(${RADIUS}px)`})).data;
  pixels.data.forEach((value, i) => {
    const detail = value - blurred[i];
    if (i % 4 < 3 && Math.abs(detail) >= THRESHOLD) pixels.data[i] = value + detail * AMOUNT;
  });
  large.getContext('2d').putImageData(pixels, 0, 0);
  return large;
};
