import { spawn } from 'node:child_process';
import { setTimeout as sleep } from 'node:timers/promises';

/** A failure that the reader can act on: shown as its one sentence. */
export class Problem extends Error {}

const groups = new Set();

const signalGroup = (pid, signal) => {
  try {
    return process.kill(-pid, signal);
  } catch {
    return false;
  }
};

/** Starts a command at the head of a process group of its own, so that all it starts can be ended. */
export function start(command, args, options) {
  const child = spawn(command, args, {
    stdio: ['ignore', 'pipe', 'pipe'],
    ...options,
    detached: true,
  });
  if (child.pid) groups.add(child.pid);
  return child;
}

export async function endAll() {
  for (const pid of groups) signalGroup(pid, 'SIGTERM');
  for (
    let waited = 0;
    waited < 3000 && [...groups].some((pid) => signalGroup(pid, 0));
    waited += 50
  ) {
    await sleep(50);
  }
  for (const pid of groups) signalGroup(pid, 'SIGKILL');
  groups.clear();
}

/** Runs the body; whatever happens, ends what it started, and then this process. */
export async function main(body) {
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) {
    process.once(signal, () => endAll().then(() => process.exit(signal === 'SIGINT' ? 130 : 143)));
  }
  let code = 1;
  try {
    code = (await body()) ?? 0;
  } catch (error) {
    console.error(error instanceof Problem ? `\n${error.message}` : error);
  }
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
    child.on('close', (code) => done({ code: code ?? 1, output }));
  });
}

const seconds = (since) => `${((performance.now() - since) / 1000).toFixed(1)} s`;

/** Waits for a long step, and says every ten seconds that it goes on. */
export async function withProgress(title, work) {
  const since = performance.now();
  const timer = setInterval(() => console.log(`  … ${title}, ${seconds(since)}`), 10_000);
  try {
    return await work();
  } finally {
    clearInterval(timer);
  }
}
