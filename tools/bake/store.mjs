// A cache of baked files, keyed by the hash of their inputs and shared by all clones on this machine.
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import {spawn} from 'node:child_process';
import {createHash} from 'node:crypto';

const STORE = path.join(process.env.XDG_CACHE_HOME || path.join(os.homedir(), '.cache'), 'teacup');
const UNUSED_DAYS = 30;
let parts = 0; // two recipes may make the same file at once

export const hashOf = (...parts) =>
  parts.reduce((sum, part) => sum.update(part).update('\0'), createHash('sha1')).digest('hex');

export const isStored = name => fs.existsSync(path.join(STORE, name));

const touched = file => {
  const now = new Date();
  fs.utimesSync(file, now, now);
  return file;
};

// The cached file NAME; `make(file)` creates it on a miss.
export const stored = async (name, make) => {
  const file = path.join(STORE, name);
  if (fs.existsSync(file)) return touched(file);
  fs.mkdirSync(STORE, {recursive: true});
  const part = path.join(STORE, `${process.pid}-${parts++}-${name}`);
  try {
    await make(part);
    fs.renameSync(part, file);
  } finally {
    fs.rmSync(part, {force: true});
  }
  return file;
};

export const place = (file, target) => {
  fs.mkdirSync(path.dirname(target), {recursive: true});
  fs.copyFileSync(touched(file), target);
};

// Removes what no bake has used for a month
export const tidyStore = () => {
  for (const name of fs.existsSync(STORE) ? fs.readdirSync(STORE) : []) {
    const file = path.join(STORE, name),
      stat = fs.statSync(file, {throwIfNoEntry: false});
    if (stat && Date.now() - stat.mtimeMs > UNUSED_DAYS * 86400e3) fs.rmSync(file, {force: true});
  }
};

// Runs a program with `input` on stdin and returns its output.
export const run = (program, args, input) =>
  new Promise((done, fail) => {
    const child = spawn(program, args),
      out = [],
      errors = [];
    child.stdout.on('data', data => out.push(data));
    child.stderr.on('data', data => errors.push(data));
    child.on('error', fail);
    child.stdin.on('error', () => {}); // the exit code reports the failure
    child.on('close', (code, signal) =>
      code === 0 ? done(Buffer.concat(out)) : fail(Error(`${program}: ${signal ?? Buffer.concat(errors)}`)),
    );
    child.stdin.end(input);
  });

export const parallel = async (jobs, work) => {
  const todo = [...jobs];
  await Promise.all(
    Array.from({length: os.availableParallelism()}, async () => {
      while (todo.length) await work(todo.shift());
    }),
  );
};
