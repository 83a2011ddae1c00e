// Runs draw_views, so that every layout and picture comes from the game's own engine.
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import {execFileSync} from 'node:child_process';
import {BUILD} from './paths.mjs';

const PROGRAM = path.join(BUILD, 'draw_views');

// Jobs are as in draw_views.cpp, except that `view` and `backdrop` are templates as objects and that `draw: true`
// asks for a picture. Returns {nodes, png} for each job, with the PNG as a buffer.
export const runEngine = jobs => {
  if (!fs.existsSync(PROGRAM)) throw Error(`${PROGRAM} is missing: run ninja -C ${BUILD} draw_views`);
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'teacup-views-'));
  const files = new Map(); // jobs share templates, which the engine then parses once
  const fileOf = template => {
    if (!template) return undefined;
    if (!files.has(template)) {
      files.set(template, path.join(folder, `view${files.size}`));
      fs.writeFileSync(files.get(template) + '.json', JSON.stringify(template));
    }
    return files.get(template);
  };
  try {
    const requests = jobs.map(({view, backdrop, draw, ...rest}, i) => ({
      ...rest,
      view: fileOf(view),
      backdrop: fileOf(backdrop),
      png: draw ? path.join(folder, i + '.png') : undefined,
    }));
    const lines = execFileSync(PROGRAM, {input: JSON.stringify(requests), maxBuffer: 1 << 30, encoding: 'utf8'}).split(
      '\n',
    );
    return requests.map(({png}, i) => ({nodes: JSON.parse(lines[i]), png: png && fs.readFileSync(png)}));
  } finally {
    fs.rmSync(folder, {recursive: true});
  }
};
