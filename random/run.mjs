// npm run random -- SECONDS [SEED] [commands|saves]   plays new runs; without the last word each half has half of the time
// npm run random -- NAME [commands|saves]             tells in full what has NAME in its name: kept, or found by the last run
// npm run random -- kept [commands|saves]             plays all of that
import { mkdirSync, readdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { root, tool } from '../scripts/files.mjs';
import { main, Problem, start } from '../scripts/processes.mjs';

const words = process.argv.slice(2);
const halves = ['commands', 'saves'].filter((half, _, all) => {
  return words.includes(half) || !all.some((other) => words.includes(other));
});
const [what = '120', seed = Date.now()] = words.filter((word) => !halves.includes(word));

/** `order`: see play.ts. Gives whether all went well. */
function play(half, order, options) {
  const file = `random/${half}.test.tsx`;
  const child = start(tool('jest'), ['--config=jest.config.js', '--runTestsByPath', file], {
    priority: 10,
    env: { ...process.env, RANDOM: JSON.stringify(order) },
    ...options,
  });
  const end = new Promise((done) => child.on('close', (code) => done(code === 0)));
  return { child, end };
}

const foundIn = (half) => join(root, '.cache/random', half);

/** Two processes for each mode. What they find, they tell themselves. */
async function playNew(half) {
  rmSync(foundIn(half), { recursive: true, force: true });
  mkdirSync(foundIn(half), { recursive: true });
  let runs = 0;
  const all = ['fleet', 'robot', 'fleet', 'robot'].map(async (mode, i) => {
    const order = { mode, seed: Number(seed) + i, seconds: Number(what) / halves.length };
    const { child, end } = play(half, order);
    let trouble = '';
    child.stderr.on('data', (text) => {
      trouble += text;
    });
    child.stdout.on('data', (text) => {
      const [line, count] = /^(\d+) runs\n/m.exec(text) ?? ['', 0];
      runs += Number(count);
      process.stdout.write(`${text}`.replace(line, ''));
    });
    const isWell = await end;
    if (!isWell) console.log(trouble);
    return isWell;
  });
  const isWell = (await Promise.all(all)).every(Boolean);
  const broken = readdirSync(foundIn(half)).length;
  console.log(`${half}: ${runs} runs, ${broken} broken rules`);
  return isWell && broken === 0;
}

function playKept(half) {
  mkdirSync(foundIn(half), { recursive: true });
  const names = [join(root, 'random/kept', half), foundIn(half)].flatMap((folder) =>
    readdirSync(folder),
  );
  const name = what === 'kept' ? '' : what;
  if (!names.some((one) => one.includes(name))) return;
  return play(half, { name }, { stdio: 'inherit' }).end;
}

main(async () => {
  const ends = [];
  for (const half of halves) ends.push(await (Number(what) ? playNew : playKept)(half));
  if (ends.every((end) => end === undefined))
    throw new Problem(`Nothing has "${what}" in its name.`);
  return ends.includes(false) ? 1 : 0;
});
