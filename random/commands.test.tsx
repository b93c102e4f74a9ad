/*
 * The whole app at random, beside a robot, a colleague and a network that do as they like. What must hold:
 *
 * 1. A pressed stop (pause, end of a task, gear off, joystick let go) arrives 1.5 s after a lonely request would.
 * 2. Nothing sets the robot or its brush in motion but a press on just that, on a button that was there for
 *    long enough to be read, and after which no stop was pressed.
 * 3. What nobody pressed takes nothing from a running task, nor from somebody else who drives.
 * 4. Remote control and a brush that this phone has switched on end with a lock (5 s), and when the user has
 *    left the live screen (40 s of a good network).
 * 5. Two seconds after the phone has heard that the robot works, the live screen has a stop that can be pressed.
 * 6. Commands reach only the robot on the screen, and only while it is this user's.
 * 7. After 60 quiet seconds with a good network the buttons fit what the robot really does.
 * 8. No error leaves a timer: on a phone it would close the app.
 */
import { clearInterval, setInterval } from 'node:timers';
import { setTimeout as wait } from 'node:timers/promises';
import { cleanup, fireEvent, screen } from '@testing-library/react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { openApp, startAgain } from '@/jest/open-app';
import type { Simulators } from '@/simulator';
import { phone } from './clock';
import { net, type Weather } from './net';
import { type Dice, dice, type Mode, moveApp, note, pick, play, tell, weigh } from './play';
import { type Rules, watchRules } from './rules';
import { GEARS, type Look, look, ROBOT } from './see';
import { type Happening, openWorld, type World } from './world';

jest.mock('@/simulator/wire', () => require('./net').wire);

type Step =
  | Happening
  | 'start the app again'
  | 'a good network'
  | 'a quiet minute'
  | { press: string; times?: number; gap?: number }
  | { drive: number; x?: number; y?: number }
  | { wait: number }
  | { lock: number }
  | { net: Partial<Weather> };

const STEPS = 60;

/** How much a user likes to press what has the name. */
const LIKES: Record<string, number> = {
  'Pause task': 5,
  'Continue task': 5,
  'Terminate task': 2,
  'Return to Charge': 2,
  'Remote control': 4,
  'Cleaning mode': 3,
  Confirm: 5,
  Cancel: 1,
  [ROBOT]: 8,
  Tasks: 1.5,
  Back: 2,
  ...Object.fromEntries(GEARS.map((gear) => [gear, 2])),
};
function invent(roll: Dice, { buttons, layer, joystick, isLive }: Look, world: World): Step {
  const upTo = (most: number, least = 0) => Math.round(least + roll() * (most - least));
  const press = (): Step => {
    const liked = buttons.map(({ label }): [number, string] => {
      const other = label.startsWith('Start ') ? 5 : layer === 'alert' ? 1 : 0;
      return [LIKES[label] ?? other, label];
    });
    const label = weigh(roll, liked);
    return roll() < 0.3
      ? { press: label, times: upTo(7, 2), gap: upTo(1800, 200) }
      : { press: label };
  };
  const weather = (): Partial<Weather> =>
    weigh<Partial<Weather>>(roll, [
      [3, { up: upTo(10_000, 500), down: upTo(2000) }],
      [2, { takes: upTo(10_000, 3000) }],
      [2, { http: 'hang' }],
      [2, { isStuck: true }],
      [1.5, { http: 'dead' }],
      [1.5, { http: 'deaf' }],
      [1.5, { ws: 'silent' }],
      [1, { ws: 'stall' }],
      [1, { ws: 'refused' }],
    ]);
  return weigh<() => Step>(roll, [
    [10, press],
    [
      joystick && layer === 'page' ? 5 : 0,
      () => ({ drive: upTo(6000), x: upTo(60, -60), y: upTo(70, -70) }),
    ],
    [5, () => ({ wait: Math.round(10 ** (2 + roll() * 2.6)) })],
    [1.6, () => ({ net: weather() })],
    [0.4, () => 'a good network'],
    [isLive ? 1 : 0.3, () => ({ lock: Math.round(10 ** (3 + roll() * 2.3)) })],
    [0.2, () => 'start the app again'],
    [0.7, () => 'a quiet minute'],
    [2.2, () => pick(roll, Object.keys(world.happenings) as Happening[])],
  ])();
}

/** A finger comes down where the button lies: whatever lies there by then is pressed. */
function tapAt(x: number, y: number, rules: Rules, isAgain: boolean) {
  const { layer, text, buttons } = look();
  const hit = buttons.findLast(
    ({ rect }) => x >= rect.x && y >= rect.y && x < rect.x + rect.width && y < rect.y + rect.height,
  );
  if (!hit) return;
  const { part, label, isGrey, isOn } = hit;
  const read = rules.readFor(hit);
  note(`      the finger finds ${isGrey ? 'a grey ' : ''}"${label}", there for ${read} ms`);
  if (!isGrey) rules.press({ at: Date.now(), label, read, isOn, isAgain, layer, text });
  const nativeEvent = { pageX: x, pageY: y, timestamp: performance.now(), touches: [] };
  fireEvent(part, 'touchStart', { nativeEvent });
  try {
    fireEvent.press(part, { nativeEvent });
  } catch (error) {
    // Only in development the router minds a "Back" too many.
    if (!`${error}`.includes('not handled by any navigator')) throw error;
  }
  fireEvent(part, 'touchEnd', { nativeEvent });
}

async function press(label: string, times: number, gap: number, rules: Rules) {
  const target = look().buttons.find((button) => button.label === label);
  if (!target) return;
  const { x, y, width, height } = target.rect;
  // He reads, and then his finger is on its way.
  await wait(Math.max(0, 600 - rules.readFor(target)) + 250);
  for (let i = 0; i < times; i++) {
    if (i > 0) await wait(gap);
    tapAt(x + width / 2, y + height / 2, rules, i > 0);
  }
}

function findJoystick() {
  if (look().layer !== 'page') return;
  const isJoystick = { accessibilityLabel: 'Joystick' };
  const all = screen.UNSAFE_queryAllByType(GestureDetector);
  const own = all.findLast((one) => one.findAllByProps(isJoystick).length > 0);
  // biome-ignore lint/suspicious/noExplicitAny: private parts of the library
  return own?.props.gesture as any;
}

async function drive(ms: number, x: number, y: number, rules: Rules) {
  let grip = findJoystick();
  if (!grip || grip.config?.enabled === false) return;
  const touch = (part: number) => {
    const [dx, dy] = [x * part, y * part];
    return { x: 132 + dx, y: 132 + dy, absoluteX: 195 + dx, absoluteY: 700 + dy, state: 5 };
  };
  rules.finger(true);
  grip.handlers.onBegin?.(touch(0));
  for (let past = 0; past < ms && findJoystick(); past += 100) {
    grip = findJoystick();
    grip.handlers.onUpdate?.(touch(Math.min(1, 0.2 + past / 500)));
    await wait(100);
  }
  (findJoystick() ?? grip).handlers.onFinalize?.(touch(1));
  rules.finger(false);
}

async function lock(ms: number, rules: Rules) {
  moveApp('inactive', 'background');
  rules.lock();
  await wait(Math.min(ms, 5000));
  phone.isAsleep = true;
  await wait(Math.max(0, ms - 5000));
  phone.isAsleep = false;
  moveApp('active');
  rules.wake();
}

/** All that the app has begun comes to its end, so that each run begins alike. */
async function endAll({ world }: Simulators) {
  net.turn();
  world.live = false;
  // A question that stays open would hold what waits for it, also in the next run.
  for (let i = 0; i < 5; i++) {
    const { layer, buttons } = look();
    const no = buttons.find(({ label }) => label === 'Cancel') ?? buttons[0];
    if (layer === 'alert' && no) fireEvent.press(no.part);
    await wait(25_000);
  }
  cleanup();
  // The simulated robot lives by steps of so many ms.
  await wait(60_200 - (Date.now() % 200));
  net.cut();
}

async function run(sim: Simulators, seed: number, mode: Mode, given?: Step[]) {
  const roll = dice(seed);
  Math.random = dice(seed + 1);
  sim.reset(seed % 3 === 0 ? 'idle' : 'default');
  const home = mode === 'fleet' ? '/' : '/pages-locale/home';
  const onRobot = mode === 'robot';
  await openApp(sim, home, onRobot ? { onRobot } : { account: 'demo' });
  const world = await openWorld(sim);
  await wait(2500);
  const rules = watchRules(world, mode);
  phone.fail = (error) => rules.fail(`8: an error ends the app: ${error.message}`, error.stack);
  let isStarting = false;
  const eye = setInterval(() => isStarting || rules.watch(), 100);

  async function take(step: Step) {
    if (step === 'start the app again') {
      moveApp('background');
      await wait(1000);
      isStarting = true;
      net.cut();
      await startAgain(sim, home, { onRobot });
      isStarting = false;
      rules.restart();
      await wait(2000);
    } else if (step === 'a quiet minute') {
      net.turn();
      await wait(60_000);
      rules.compare();
    } else if (step === 'a good network') net.turn();
    else if (typeof step === 'string') await world.happenings[step]();
    else if ('wait' in step) return wait(step.wait);
    else if ('press' in step) await press(step.press, step.times ?? 1, step.gap ?? 0, rules);
    else if ('drive' in step) await drive(step.drive, step.x ?? 0, step.y ?? -60, rules);
    else if ('lock' in step) await lock(step.lock, rules);
    else net.turn(step.net);
    await wait(typeof step === 'object' && !('net' in step) ? 300 : 100);
  }

  const steps: Step[] = [];
  for (let i = 0; i < (given?.length ?? STEPS) && !rules.broken; i++) {
    const step = given?.[i] ?? invent(roll, look(), world);
    steps.push(step);
    note(`  ${tell(step)}`);
    await take(step);
  }
  if (!rules.broken) await wait(12_000);
  clearInterval(eye);
  rules.end();
  await endAll(sim);
  return { steps, broken: rules.broken };
}

play({ half: 'commands', run });
