// npm run random -- SECONDS [SEED] [commands|saves]   plays new runs; without the last word each half has half of the time
// npm run random -- NAME [commands|saves]             tells in full what has NAME in its name: kept, or found by the last run
// npm run random -- kept [commands|saves]             plays all of that
import { mkdirSync, readdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { root, tool } from '../scripts/files.mjs';
import { main, Problem, start } from '../scripts/processes.mjs';

const HALVES = ['commands', 'saves'];
const words = process.argv.slice(2);
const asked = HALVES.filter((half) => words.includes(half));
const halves = asked.length > 0 ? asked : HALVES;
const [what = '120', seed = Date.now()] = words.filter((word) => !HALVES.includes(word));

/** What the last run has found of this half. */
const foundOf = (half) => join(root, '.cache/random', half);

/** `order`: see play.ts. */
const play = (half, order, options) =>
  start(
    tool('jest'),
    ['--config', 'jest.config.js', '--runTestsByPath', `random/${half}.test.tsx`],
    { env: { ...process.env, RANDOM: JSON.stringify(order) }, ...options },
  );
const hasPassed = (child) => new Promise((done) => child.on('close', (code) => done(code === 0)));

/** A process grows with each run, and makes room for a new one after so many seconds. */
const SHIFT = 150;

/** In four processes at a time, each with every fourth seed. They tell what they find. */
async function playNew(half) {
  rmSync(foundOf(half), { recursive: true, force: true });
  mkdirSync(foundOf(half), { recursive: true });
  let runs = 0;
  const seconds = Number(what) / halves.length;
  async function playShift(seconds, seed) {
    const child = play(half, { seconds, seed });
    let report = '';
    child.stderr.on('data', (text) => {
      report += text;
    });
    child.stdout.on('data', (text) => {
      const [line, count] = /^(\d+) runs\n/m.exec(text) ?? ['', 0];
      runs += Number(count);
      process.stdout.write(`${text}`.replace(line, ''));
    });
    const isWell = await hasPassed(child);
    if (!isWell) console.log(report);
    return isWell;
  }
  const ends = [0, 1, 2, 3].map(async (i) => {
    let isWell = true;
    for (let from = 0; from < seconds; from += SHIFT) {
      const first = Number(seed) + i + 1000 * from;
      isWell = (await playShift(Math.min(SHIFT, seconds - from), first)) && isWell;
    }
    return isWell;
  });
  const isWell = !(await Promise.all(ends)).includes(false);
  const broken = readdirSync(foundOf(half)).length;
  console.log(`${half}: ${runs} runs, ${broken} broken rules`);
  return isWell && broken === 0;
}

/** Nothing, where nothing has the name. */
function playAgain(half) {
  mkdirSync(foundOf(half), { recursive: true });
  const name = what === 'kept' ? '' : what;
  const files = [join(root, 'random/kept', half), foundOf(half)].flatMap((at) => readdirSync(at));
  if (files.some((file) => file.includes(name)))
    return hasPassed(play(half, { name }, { stdio: 'inherit' }));
}

main(async () => {
  const ends = [];
  for (const half of halves) ends.push(await (Number(what) ? playNew : playAgain)(half));
  if (ends.every((end) => end === undefined)) throw new Problem(`Nothing is called "${what}".`);
  return ends.includes(false) ? 1 : 0;
});
