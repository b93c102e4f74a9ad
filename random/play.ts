import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { AppState, type AppStateStatus } from 'react-native';
import { type Simulators, startSimulators } from '@/simulator';
import { net, PhoneSocket, phoneFetch } from './net';

const MODES = ['fleet', 'robot'] as const;
export type Mode = (typeof MODES)[number];

/** What is played, as the files in kept/ have it. */
interface Sequence<Step> {
  /** Without it, in both modes. */
  mode?: Mode;
  seed?: number;
  steps: Step[];
  /** It still breaks a rule. */
  isPending?: boolean;
}

export class Broken extends Error {
  constructor(
    readonly rule: string,
    readonly detail = '',
  ) {
    super(detail ? `${rule} (${detail})` : rule);
    // Where that was noticed says nothing about the app.
    this.stack = this.message;
  }
}

interface Game<Step> {
  /** Its folder in kept/. */
  half: 'commands' | 'saves';
  /** Plays the steps that are given, or new ones by the seed; gives those that it came to. */
  run(sim: Simulators, seed: number, mode: Mode, given?: Step[]): Promise<Outcome<Step>>;
}
interface Outcome<Step> {
  steps: Step[];
  broken?: Broken;
}

/** What run.mjs asks for: new runs, or whatever has the name. Else it is a plain test of what is kept. */
interface NewRuns {
  seconds: number;
  seed: number;
}
const order: NewRuns | { name: string } | null = JSON.parse(process.env.RANDOM ?? 'null');

const say = (line: string) => process.stdout.write(`${line}\n`);
/** For whoever reads a run in full. */
export const note = (line: string) => {
  if (order && 'name' in order && order.name) say(line);
};
/** {"press":"Confirm","times":2} as "press Confirm, times 2". */
export const tell = (step: unknown) =>
  JSON.stringify(step)
    .replace(/["{}]/g, '')
    .replace(/:/g, ' ')
    .replace(/,(?! )/g, ', ');

/** The same numbers for the same seed. */
export function dice(seed: number) {
  let a = seed >>> 0;
  return () => {
    a = (a + 0x6d2b79f5) | 0;
    let t = Math.imul(a ^ (a >>> 15), 1 | a);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 2 ** 32;
  };
}
export type Dice = ReturnType<typeof dice>;
export const pick = <T>(roll: Dice, list: readonly T[]) => list[Math.floor(roll() * list.length)]!;
/** One of the list, each as likely as its weight says. */
export function weigh<T>(roll: Dice, list: readonly (readonly [weight: number, T])[]): T {
  let left = roll() * list.reduce((sum, [weight]) => sum + weight, 0);
  const hit = list.find(([weight]) => {
    left -= weight;
    return left < 0;
  });
  return (hit ?? list.at(-1)!)[1];
}

const listeners = new Set<(state: AppStateStatus) => void>();
export const moveApp = (...states: AppStateStatus[]) => {
  for (const state of states) {
    AppState.currentState = state;
    for (const hear of [...listeners]) hear(state);
  }
};

async function start() {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  for (const name of ['warn', 'error'] as const) jest.spyOn(console, name).mockImplementation();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((type, listener) => {
    const hear = listener as (state: AppStateStatus) => void;
    if (type === 'change') listeners.add(hear);
    return { remove: () => listeners.delete(hear) };
  });
  const sim = await startSimulators({ fleetPort: 0, robotHttpPort: 0, robotSocketPort: 0 });
  net.ports = { 29876: sim.robot.httpPort, 29997: sim.robot.socketPort };
  Object.assign(globalThis, { fetch: phoneFetch, WebSocket: PhoneSocket });
  return sim;
}

/** Parts of rules that are passed over, and what has been found already: there runs go on. */
const known = readFileSync(join(__dirname, 'known.txt'), 'utf8')
  .split('\n')
  .map((line) => line.split('#')[0]!.trim())
  .filter(Boolean);
export const isKnown = ({ rule }: Broken) => known.some((part) => rule.includes(part));

/** Leaves out steps, and then what else a step says, as long as the same rule breaks. */
async function shorten<Step>(
  steps: Step[],
  breaks: (some: Step[]) => Promise<Step[] | undefined>,
): Promise<Step[]> {
  let best = steps;
  for (let size = steps.length >> 1; size > 0; ) {
    const before = best.length;
    for (let from = 0; from < best.length; ) {
      const less = await breaks([...best.slice(0, from), ...best.slice(from + size)]);
      if (less) best = less;
      else from += size;
    }
    if (size > 1 || best.length === before) size >>= 1;
  }
  for (const step of best) {
    const [first, ...others] = typeof step === 'object' ? Object.entries(step as object) : [];
    if (others.length === 0) continue;
    const plain = Object.fromEntries([first!]) as Step;
    best = (await breaks(best.map((one) => (one === step ? plain : one)))) ?? best;
  }
  return best;
}

/** A test for each kept sequence, or one that plays new ones. */
export function play<Step>({ half, run }: Game<Step>) {
  let sim: Simulators;
  beforeAll(async () => {
    sim = await start();
  });
  const found = join(__dirname, '../.cache/random', half);

  async function playNew({ seconds, seed: first }: NewRuns) {
    const mode = MODES[first % 2]!;
    const [began] = process.hrtime();
    const hasTime = (more = 0) => process.hrtime()[0] < began + seconds + more;
    let runs = 0;
    for (; hasTime(); runs++) {
      const seed = first + 4 * runs;
      const { steps, broken } = await run(sim, seed, mode);
      if (!broken) continue;
      const { rule } = broken;
      const name = `${mode} ${rule}`.toLowerCase().replace(/\W+/g, '-');
      const file = join(found, `${name}.json`);
      // Another process may have found it, too.
      if (!existsSync(file)) {
        const keep = (some: Step[]) =>
          writeFileSync(file, JSON.stringify({ mode, seed, steps: some }));
        keep(steps);
        const again = async (some: Step[]) => {
          const { broken, steps: taken } = await run(sim, seed, mode, some);
          return broken?.rule === rule ? taken : undefined;
        };
        const best = await shorten(steps, async (some) => (hasTime(60) ? again(some) : undefined));
        keep(best);
        // It may need what the runs before have left in the app.
        const doubt = (await again(best)) ? '' : ' (did not repeat)';
        say(`${name}${doubt}: ${best.map(tell).join('; ')}`);
      }
      known.push(rule);
    }
    say(`${runs} runs`);
  }
  if (order && 'seconds' in order) {
    test('no rule breaks', () => playNew(order), (order.seconds + 120) * 1000);
    return;
  }

  for (const folder of [join(__dirname, 'kept', half), ...(order ? [found] : [])]) {
    for (const file of readdirSync(folder)) {
      const name = file.replace('.json', '');
      if (!name.includes(order?.name ?? '')) continue;
      const sequence: Sequence<Step> = JSON.parse(readFileSync(join(folder, file), 'utf8'));
      const { mode: only, seed = 1, steps, isPending } = sequence;
      const testIt = isPending && !order ? test.skip : test;
      for (const mode of only ? [only] : MODES) {
        testIt(`${name}, ${mode}`, async () => {
          const { broken } = await run(sim, seed, mode, steps);
          if (broken) throw broken;
        });
      }
    }
  }
}
