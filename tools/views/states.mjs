// A view in one of its states (content/views/states), as the lint rules and the engine need it.
import fs from 'node:fs';
import path from 'node:path';
import {VIEWS} from './paths.mjs';
import {applyState, clipPoses, readJson, stateChanges, template} from './tree.mjs';

export const SCREEN = [1080, 1920];
export const isPiece = key => key.startsWith('ui/');

// The state "" only names the backdrop of all others.
export const stateFile = key =>
  (fs.existsSync(path.join(VIEWS, 'states', key + '.json')) && readJson('states/' + key)) || {};
// [name, state], the plain view first
export const statesOf = key => [['', {}], ...Object.entries(stateFile(key)).filter(([name]) => name)];

// A piece that stretches gets a parent of about its own size.
export const screenFor = ({key, tree}, size) =>
  isPiece(key) && tree.size && /^stretch/.test(tree.anchor)
    ? [(tree.size[0] || 900) + 160, (tree.size[1] || 400) + 160]
    : size;

// Returns {key, name, tree, job}: the resolved template, and the part of an engine job that shows it.
export const viewInState = (key, name, state) => {
  const tree = template(key);
  applyState(tree, state, key);
  const {'.': root, ...set} = stateChanges(state);
  const view = {...root, use: key, set, ...(isPiece(key) && {pivot: 'center', active: true})};
  return {
    key,
    name,
    tree,
    job: {view, clips: clipPoses(tree, state.clip, key), sampleText: isPiece(key) ? 'Words' : ''},
  };
};
