// Where things lie. Pictures and fonts are the baked ones, so they are baked first.
import path from 'node:path';
import {execFileSync} from 'node:child_process';
import {fileURLToPath} from 'node:url';

const ROOT = path.resolve(path.dirname(fileURLToPath(import.meta.url)), '../..');
export const VIEWS = path.join(ROOT, 'content/views');
export const TEXTS = path.join(ROOT, 'content/texts');
export const MOCKUPS = path.join(ROOT, 'content/art/mockups');
export const ASSETS = path.join(ROOT, 'build/assets');
export const OUT = path.join(ROOT, 'build/previews');

execFileSync('node', [path.join(ROOT, 'tools/bake/bake.mjs')], {stdio: ['ignore', 'inherit', 'inherit']});
