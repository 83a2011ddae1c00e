// Folders of the view tools. Importing this bakes the assets, which the tools and the engine read.
import path from 'node:path';
import {execFileSync} from 'node:child_process';
import {BUILD, ROOT} from '../bake/stamps.mjs';

export {BUILD};
export const VIEWS = path.join(ROOT, 'content/views');
export const TEXTS = path.join(ROOT, 'content/texts');
export const ASSETS = path.join(BUILD, 'assets');
export const OUT = path.join(BUILD, 'previews');

execFileSync('node', [path.join(ROOT, 'tools/bake/bake.mjs')], {stdio: ['ignore', 'inherit', 'inherit']});
