import { spawn } from 'node:child_process';
import { setPriority } from 'node:os';
import { setTimeout as sleep } from 'node:timers/promises';
import { root } from './files.mjs';

/** A failure that the reader can act on: shown as its one sentence. */
export class Problem extends Error {}

const groups = new Set();
let ending = false;

function signalGroup(pid, signal) {
  try {
    process.kill(-pid, signal);
  } catch {
    // Nobody is left in it.
  }
}

/** Starts a command at the head of a process group of its own, so that all it starts can be ended. */
export function start(command, args, { priority, ...options } = {}) {
  const child = spawn(command, args, {
    cwd: root,
    stdio: ['ignore', 'pipe', 'pipe'],
    ...options,
    detached: true,
  });
  if (child.pid) {
    groups.add(child.pid);
    if (priority) setPriority(child.pid, priority);
  }
  child.once('exit', () => {
    signalGroup(child.pid, 'SIGTERM');
    groups.delete(child.pid);
  });
  return child;
}

async function endAll() {
  for (const pid of groups) signalGroup(pid, 'SIGTERM');
  for (let waited = 0; groups.size > 0 && waited < 3000; waited += 50) await sleep(50);
  for (const pid of groups) signalGroup(pid, 'SIGKILL');
}

/** Runs the body, then ends all that it started, and this process with it. */
export async function main(body) {
  // Ctrl+C may arrive twice, from the terminal and through npm, so the handlers stay.
  const interrupted = new Promise((code) => {
    process.on('SIGINT', () => code(130));
    process.on('SIGTERM', () => code(143));
    process.on('SIGHUP', () => code(129));
  });
  const finished = body().catch((error) => {
    if (!ending) console.error(error instanceof Problem ? `\n${error.message}` : error);
    return 1;
  });
  const code = await Promise.race([finished, interrupted]);
  ending = true;
  await endAll();
  process.exit(code);
}

/** Runs a command to its end and gives its whole output. */
export function run(command, args, options) {
  const child = start(command, args, options);
  let output = '';
  child.stdout.on('data', (text) => {
    output += text;
  });
  child.stderr.on('data', (text) => {
    output += text;
  });
  return new Promise((done) => {
    child.on('error', (error) => done({ code: 1, output: error.message }));
    // Expo, told to end, says that all went well.
    child.on('close', (code) => done({ code: ending ? 1 : (code ?? 1), output }));
  });
}

const underWay = new Set();
let ticker;

/** Waits for a long step; every ten seconds one line says what all goes on. */
export async function withProgress(title, work) {
  if (underWay.size === 0) {
    ticker = setInterval(() => {
      const seconds = Math.round(performance.now() / 1000);
      console.log(`  … ${seconds} s: ${[...underWay].join(', ')}`);
    }, 10_000);
  }
  underWay.add(title);
  try {
    return await work();
  } finally {
    underWay.delete(title);
    if (underWay.size === 0) clearInterval(ticker);
  }
}
