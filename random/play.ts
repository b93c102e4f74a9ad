import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { AppState } from 'react-native';
import { startSimulators } from '@/simulator';
import { net, PhoneSocket, phoneFetch } from './net';

/* What both halves share: the dice, the phone, the runs one after another, and how a sequence gets shorter. */

// biome-ignore lint/suspicious/noExplicitAny: clocks and simulators
type Any = any;
declare const simClock: Any;

const {
  SIM_SEED = '1',
  SIM_COUNT = '20',
  SIM_STRIDE = '1',
  /** "fleet" or "robot"; without it both in turn. */
  SIM_MODE = '',
  /** Parts of signs that count as known, with "|" between them. */
  SIM_SKIP = '',
  /** A file with such signs, one a line. */
  SIM_KNOWN = '',
  /** A file with seed, mode and steps to tell in full. */
  SIM_TRACE = '',
  /** A folder with such files, which are run first. */
  SIM_KEPT = '',
  /** A folder for what was found. */
  SIM_OUT = '',
  SIM_SECONDS = '',
  /** "0": nothing is made shorter. */
  SIM_SHORT = '',
} = process.env;
export type Mode = 'fleet' | 'robot';

export class Broken extends Error {
  constructor(
    readonly rule: string,
    readonly cause: string,
    readonly detail = '',
  ) {
    super(`${rule} ${cause}${detail && `: ${detail}`}`);
  }
}
const signOf = ({ rule, cause }: Broken) => `${rule} ${cause.replace(/\d+/g, 'N')}`;

export const say = (line: string) => process.stdout.write(`${line}\n`);
export const wait = (ms: number) => new Promise<void>((go) => simClock.setTimeout(go, ms));

let isLoud = false;
let lines: string[] | undefined;
/** Of the run in hand, for whoever looks at that one. */
export const note = (line: string) => {
  if (isLoud) say(line);
  lines?.push(line);
};

/** Mulberry32. */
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
export function weigh<T>(roll: Dice, list: [number, T][]): T {
  let left = roll() * list.reduce((sum, [weight]) => sum + weight, 0);
  for (const [weight, item] of list) {
    left -= weight;
    if (left < 0) return item;
  }
  return list.at(-1)![1];
}

export const listeners = new Set<(state: string) => void>();
export const moveApp = (state: string) => {
  for (const tell of [...listeners]) tell(state);
};

/** Runs go on past what has been found already. */
const known = new Set<string>();
const skipped = SIM_SKIP.split('|').filter(Boolean);
export const isKnown = (broken: Broken, mode: Mode) =>
  known.has(`${mode} ${signOf(broken)}`) || skipped.some((part) => signOf(broken).includes(part));

interface Outcome<Step> {
  steps: Step[];
  broken?: Broken;
  hash?: number;
}

interface Game<Step> {
  /** One run: with new steps by the dice, or with those that are given. */
  run(sim: Any, seed: number, mode: Mode, given?: Step[]): Promise<Outcome<Step>>;
  tell(step: Step): string;
  /** The same step with less to it, if there is. */
  simpler?(step: Step): Step | undefined;
}

/** All runs that the surroundings ask for. */
export async function play<Step>({ run, tell, simpler = () => undefined }: Game<Step>) {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  jest.spyOn(console, 'warn').mockImplementation();
  const errors = new Map<string, number>();
  jest.spyOn(console, 'error').mockImplementation((...told) => {
    const line = told.map(String).join(' ').slice(0, 300);
    errors.set(line, (errors.get(line) ?? 0) + 1);
  });
  jest.spyOn(AppState, 'addEventListener').mockImplementation(((
    type: string,
    listener: (state: string) => void,
  ) => {
    if (type !== 'change') return { remove() {} };
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) };
  }) as Any);
  const sim: Any = await startSimulators({ fleetPort: 0, robotHttpPort: 0, robotSocketPort: 0 });
  net.ports = { 29876: sim.robot.httpPort, 29997: sim.robot.socketPort };
  Object.assign(globalThis, { fetch: phoneFetch, WebSocket: PhoneSocket });
  (globalThis as Any).simWrong = (error: Any) =>
    say(`The simulation itself fails: ${error?.stack}`);

  if (SIM_TRACE) {
    const { seed, mode, steps } = JSON.parse(readFileSync(SIM_TRACE, 'utf8'));
    isLoud = true;
    const { broken } = await run(sim, seed, mode, steps);
    say(`=> ${broken?.message ?? 'no rule breaks'}`);
    return;
  }

  /** Leaves steps out as long as the same rule breaks. */
  async function shorten(seed: number, mode: Mode, steps: Step[], sign: string) {
    let best = steps;
    let tries = 0;
    const breaks = async (some: Step[]) => {
      tries++;
      const { broken, steps: taken } = await run(sim, seed, mode, some);
      return broken && signOf(broken) === sign ? taken : undefined;
    };
    for (
      let size = Math.ceil(best.length / 2);
      size >= 1 && tries < 70;
      size = size === 1 ? 0 : Math.ceil(size / 2)
    ) {
      for (let from = 0; from < best.length && tries < 70; ) {
        const less = await breaks([...best.slice(0, from), ...best.slice(from + size)]);
        if (less) best = less;
        else from += size;
      }
    }
    for (let i = 0; i < best.length && tries < 90; i++) {
      const step = simpler(best[i]!);
      const less = step && (await breaks(best.map((other, k) => (k === i ? step : other))));
      if (less) best = less;
    }
    return best;
  }

  const began = process.hrtime()[0];
  const seconds = () => process.hrtime()[0] - began;
  let runs = 0;
  const found = new Map<string, number>();
  async function judge(seed: number, mode: Mode, given?: Step[]) {
    isLoud = SIM_COUNT === '1' || SIM_SHORT === 'loud';
    const { steps, broken, hash } = await run(sim, seed, mode, given);
    runs++;
    if (hash !== undefined) note(`hash ${hash}`);
    isLoud = false;
    if (!broken) return;
    const sign = signOf(broken);
    found.set(`${mode}: ${sign}`, (found.get(`${mode}: ${sign}`) ?? 0) + 1);
    if (SIM_SHORT === '0') return say(`Seed ${seed}, ${mode}: ${broken.message}`);
    const short = await shorten(seed, mode, steps, sign);
    lines = [];
    const again = await run(sim, seed, mode, short);
    const told = {
      mode,
      sign,
      seed,
      message: broken.message,
      repeats: !!again.broken && signOf(again.broken) === sign,
      told: short.map(tell),
      steps: short,
      lines,
    };
    lines = undefined;
    say(
      `\nSeed ${seed}, ${mode}: rule ${broken.message}\n${told.lines.join('\n')}\n  => ${again.broken?.message ?? 'did not repeat'}`,
    );
    if (SIM_OUT)
      writeFileSync(
        join(SIM_OUT, `${process.env.SIM_HALF}-${mode}-${seed}-${runs}.json`),
        JSON.stringify(told, null, 1),
      );
    known.add(`${mode} ${sign}`);
  }
  if (SIM_KNOWN) {
    for (const line of readFileSync(SIM_KNOWN, 'utf8').split('\n')) {
      const [sign = ''] = line.split('#');
      if (sign.trim()) skipped.push(sign.trim());
    }
  }
  const kept =
    SIM_KEPT &&
    readdirSync(SIM_KEPT)
      .filter((name) => name.endsWith('.json'))
      .sort();
  for (const name of kept || []) {
    const { seed, mode, steps } = JSON.parse(readFileSync(join(SIM_KEPT, name), 'utf8'));
    if (!SIM_MODE || SIM_MODE === mode) await judge(seed, mode, steps);
  }
  const limit = SIM_SECONDS === '' ? Number.POSITIVE_INFINITY : Number(SIM_SECONDS);
  for (let i = 0; i < Number(SIM_COUNT) && seconds() < limit; i++) {
    const seed = Number(SIM_SEED) + i * Number(SIM_STRIDE);
    await judge(seed, (SIM_MODE || (seed % 2 ? 'fleet' : 'robot')) as Mode);
  }
  say(
    `\n${runs} runs, ${seconds()} s, ${Math.round(simClock.now() / 60_000)} simulated minutes\n${[...found].map(([sign, count]) => `${count} x ${sign}`).join('\n') || 'No rule breaks.'}`,
  );
  for (const [line, count] of errors) say(`console.error ${count} x ${line}`);
  if (found.size) throw new Error(`${found.size} rules broken`);
}
