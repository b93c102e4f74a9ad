// npm run random -- SECONDS [SEED] [commands|saves]   fresh runs: see README.md
// npm run random -- kept [commands|saves]             all that is kept
// npm run random -- NAME                              one of kept/, told in full
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { root, tool } from '../scripts/files.mjs';
import { main, Problem, run } from '../scripts/processes.mjs';

const HALVES = ['commands', 'saves'];
const here = join(root, 'random');

const jest = (half, order, options) =>
  run(tool('jest'), ['--config', 'random/jest.config.js'], {
    priority: 10,
    env: { ...process.env, SIM_HALF: half, SIM_KNOWN: join(here, 'known.txt'), ...order },
    ...options,
  });

/** One line for each kind of broken rule, with its shortest sequence. */
function tell(out) {
  const best = new Map();
  for (const name of readdirSync(out)) {
    const one = JSON.parse(readFileSync(join(out, name), 'utf8'));
    const key = `${one.mode}: ${one.sign}`;
    const former = best.get(key);
    const isBetter =
      !former ||
      one.repeats > former.repeats ||
      (one.repeats === former.repeats && one.steps.length < former.steps.length);
    if (isBetter) best.set(key, one);
  }
  for (const [key, { seed, told, repeats }] of [...best].sort()) {
    console.log(`${key} [seed ${seed}${repeats ? '' : ', did not repeat'}]: ${told.join('; ')}`);
  }
  return best.size;
}

async function play(halves, orders, order) {
  const out = join(root, '.cache/random', `${process.pid}`);
  rmSync(out, { recursive: true, force: true });
  mkdirSync(out, { recursive: true });
  let runs = 0;
  let hasFailed = false;
  for (const half of halves) {
    const ends = await Promise.all(
      orders(half).map((own) => jest(half, { SIM_OUT: out, ...order, ...own })),
    );
    for (const { output } of ends) {
      const [, count] = /^(\d+) runs/m.exec(output) ?? [];
      runs += Number(count ?? 0);
      if (count && !output.includes('The simulation itself fails')) continue;
      hasFailed = true;
      console.log(`A process did not end well:\n${output.split('\n').slice(-30).join('\n')}`);
    }
  }
  const count = tell(out);
  rmSync(out, { recursive: true });
  console.log(`${runs} runs, ${count} broken rules`);
  return count || hasFailed ? 1 : 0;
}

main(async () => {
  const words = process.argv.slice(2);
  const halves = HALVES.filter((half) => words.includes(half));
  if (halves.length === 0) halves.push(...HALVES);
  const [what = '120', seed = `${Math.floor(Date.now() / 1000)}`] = words.filter(
    (word) => !HALVES.includes(word),
  );
  const modes = ['fleet', 'robot'];
  if (what === 'kept') {
    return play(halves, (half) =>
      modes.map((SIM_MODE) => ({ SIM_MODE, SIM_KEPT: join(here, 'kept', half), SIM_COUNT: '0' })),
    );
  }
  if (/^\d+$/.test(what)) {
    const seconds = Number(what) / halves.length;
    const order = { SIM_SECONDS: `${seconds}`, SIM_COUNT: '1000000', SIM_STRIDE: '2' };
    const orders = [0, 1].flatMap((i) =>
      modes.map((SIM_MODE) => ({ SIM_MODE, SIM_SEED: `${Number(seed) + i}` })),
    );
    return play(halves, () => orders, order);
  }
  for (const half of halves) {
    const file = join(here, 'kept', half, `${what}.json`);
    if (!existsSync(file)) continue;
    const { output } = await jest(half, { SIM_TRACE: file });
    console.log(output);
    return /^=> no rule breaks/m.test(output) ? 0 : 1;
  }
  throw new Problem(`Nothing in random/kept/ has the name "${what}".`);
});
