// The places of all nodes of some templates, as the engine must find them too: `node boxes.mjs KEY...` prints, for each key,
// the upper left and the lower right corner of every node in the order of the tree, in English on a screen of 1080 x 1920.
import {each, template} from './tree.mjs';
import {layout} from './layout.mjs';

const places = key => {
  const root = template(key),
    found = [];
  layout(root, 1080, 1920, 'En');
  each(root, ({world: [a, b, c, d, x, y], box: {w, h}}) =>
    found.push([
      [x, y],
      [a * w + c * h + x, b * w + d * h + y],
    ]),
  );
  return found;
};
console.log(JSON.stringify(Object.fromEntries(process.argv.slice(2).map(key => [key, places(key)]))));
