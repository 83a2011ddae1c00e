// The game's languages and text keys
import fs from 'node:fs';
import {TEXTS} from './paths.mjs';

export const LANGUAGES = ['En', 'De', 'Fr', 'Es', 'It', 'Pt', 'Tr', 'Ru', 'Vi', 'Th', 'Ja', 'Ko', 'Zh', 'Zht'];

const english = fs.readFileSync(`${TEXTS}/BubbleText/BubbleText-En.xml`, 'utf8');
const keys = new Set([...english.matchAll(/ key="([^"]+)">/g)].map(match => match[1]));
export const hasText = key => keys.has(key);
