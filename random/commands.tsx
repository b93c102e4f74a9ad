/*
 * The whole app at random, beside a robot, a colleague and a network that do as they like. What must hold:
 *
 * 1. A pressed stop (pause, end of a task, gear off, joystick let go) arrives 1.5 s after a lonely request would.
 * 2. Nothing sets the robot or its brush in motion but a press on just that, on a button that was there for
 *    half a second, and after which no stop was pressed.
 * 3. What nobody pressed takes nothing from a running task, nor from somebody else who drives.
 * 4. Remote control and a brush that this phone has switched on end with a lock (5 s), and when the user has
 *    left the live screen (40 s of a good network).
 * 5. Two seconds after the phone has heard that the robot works, the live screen has a stop that can be pressed.
 * 6. Commands reach only the robot on the screen, and only while it is this user's.
 * 7. After 60 quiet seconds with a good network the buttons fit what the robot really does.
 * 8. No error leaves a timer: on a phone it would close the app.
 */
import { cleanup, fireEvent, screen } from '@testing-library/react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { openApp, startAgain } from '@/jest/open-app';
import { GOOD, net, type Weather } from './net';
import {
  type Dice,
  dice,
  isKnown,
  listeners,
  type Mode,
  moveApp,
  note,
  pick,
  play,
  wait,
  weigh,
} from './play';
import { createRules, type Rules } from './rules';
import { type Button, GEARS, type Look, look, rectOf } from './see';
import { COLLEAGUE, createWorld, ROBOT, type World } from './world';

jest.mock('@/simulator/wire', () => ({
  ...jest.requireActual('@/simulator/wire'),
  serve: require('./net').serve,
}));

// biome-ignore lint/suspicious/noExplicitAny: clocks and gestures
type Any = any;
declare const simClock: Any;
declare const simDrawn: { count: number };

type Step =
  | { do: 'press'; label: string; times: number; gap: number }
  | { do: 'wait'; ms: number }
  | { do: 'drive'; ms: number; x: number; y: number }
  | { do: 'lock'; ms: number }
  | { do: 'restart' }
  | { do: 'quiet' }
  | { do: 'net'; weather: Weather }
  | { do: 'colleague'; what: (typeof COLLEAGUE)[number] }
  | { do: 'robot'; what: (typeof ROBOT)[number] };

const { SIM_STEPS = '60' } = process.env;

const WEATHERS: [number, (roll: Dice) => Weather][] = [
  [4, () => ({ ...GOOD })],
  [
    3,
    (roll) => ({ ...GOOD, up: 500 + Math.round(roll() * 9500), down: Math.round(roll() * 2000) }),
  ],
  [2, () => ({ ...GOOD, http: 'hang' })],
  [2, () => ({ ...GOOD, isStuck: true })],
  [1.5, () => ({ ...GOOD, http: 'dead' })],
  [1.5, () => ({ ...GOOD, http: 'deaf' })],
  [1.5, () => ({ ...GOOD, ws: 'silent' })],
  [2, (roll) => ({ ...GOOD, down: 3000 + Math.round(roll() * 7000), isSlowServer: true })],
  [1, () => ({ ...GOOD, ws: 'stall' })],
  [1, () => ({ ...GOOD, ws: 'refused' })],
];

const LIKES: [RegExp, number][] = [
  [/^(Pause|Continue) task$/, 5],
  [/^(Terminate task|Return to Charge)$/, 2],
  [/^Remote control$/, 4],
  [/^Cleaning mode$/, 3],
  [GEARS, 6],
  [/^Confirm$/, 5],
  [/^Cancel$/, 1],
  [/^(card:|Task details$)/, 8],
  [/^Tasks$/, 1.5],
  [/^Start /, 5],
  [/^Back$/, 2],
  [/^(OK|Got it|I know|Close)$/, 3],
];
const liking = ({ label }: Button) => LIKES.find(([name]) => name.test(label))?.[1] ?? 0;

function invent(roll: Dice, now: Look): Step {
  const isAtWork = now.isLive;
  return weigh<() => Step>(roll, [
    [
      10,
      () => {
        const offers = now.buttons.filter((b) => liking(b) > 0);
        if (offers.length === 0) return { do: 'wait', ms: 1000 };
        const { label } = weigh(
          roll,
          offers.map((b) => [liking(b), b] as [number, Button]),
        );
        const isRow = roll() < 0.3;
        return {
          do: 'press',
          label,
          times: isRow ? 2 + Math.floor(roll() * 6) : 1,
          gap: isRow ? 200 + Math.round(roll() * 1600) : 0,
        };
      },
    ],
    [
      now.joystick && now.layer === 'page' ? 5 : 0,
      () => ({
        do: 'drive',
        ms: 200 + Math.round(roll() * 6000),
        x: Math.round(roll() * 120 - 60),
        y: Math.round(roll() * 140 - 70),
      }),
    ],
    [5, () => ({ do: 'wait', ms: Math.round(10 ** (2 + roll() * 2.6)) })],
    [2, () => ({ do: 'net', weather: weigh(roll, WEATHERS)(roll) })],
    [isAtWork ? 1 : 0.3, () => ({ do: 'lock', ms: Math.round(10 ** (3 + roll() * 2.3)) })],
    [0.2, () => ({ do: 'restart' })],
    [0.7, () => ({ do: 'quiet' })],
    [1, () => ({ do: 'colleague', what: pick(roll, COLLEAGUE) })],
    [1.2, () => ({ do: 'robot', what: pick(roll, ROBOT) })],
  ])();
}

/** From the sight of a button to the touch, in ms. */
const AIMS = 250;
let touchId = 0;
const touchOf = (x: number, y: number) => ({
  nativeEvent: {
    pageX: x,
    pageY: y,
    timestamp: simClock.now() + 1e6 + ++touchId / 1000,
    touches: [],
  },
});

/** A finger comes down where the button lies: whatever lies there by then is pressed. */
function tapAt(x: number, y: number, rules: Rules, isAgain: boolean) {
  const now = look();
  const hit = now.buttons.findLast(
    ({ rect }) => x >= rect.x && y >= rect.y && x < rect.x + rect.width && y < rect.y + rect.height,
  );
  if (!hit) return;
  const event = touchOf(x, y);
  fireEvent(hit.node, 'touchStart', event);
  if (!hit.disabled) {
    rules.press({
      at: simClock.now(),
      label: hit.label,
      read: rules.readFor(hit),
      selected: hit.selected,
      isAgain,
      layer: now.layer,
      text: now.text,
    });
    note(
      `      finger on "${hit.label}"${hit.selected ? ' (on)' : ''}, there for ${rules.readFor(hit)} ms`,
    );
  } else note(`      finger on grey "${hit.label}"`);
  fireEvent.press(hit.node, event);
  fireEvent(hit.node, 'touchEnd', touchOf(x, y));
}
async function drive(ms: number, x: number, y: number, rules: Rules) {
  const find = () => {
    if (look().layer !== 'page') return;
    const all = screen.UNSAFE_queryAllByType(GestureDetector);
    return all.findLast(
      (one: Any) => one.findAll((n: Any) => n.props.accessibilityLabel === 'Joystick').length > 0,
    )?.props.gesture as Any;
  };
  const grip = find();
  if (!grip || grip.config?.enabled === false) return;
  const touch = (dx: number, dy: number) => ({
    x: 132 + dx,
    y: 132 + dy,
    absoluteX: 195 + dx,
    absoluteY: 700 + dy,
  });
  rules.finger(true);
  grip.handlers.onBegin?.(touch(0, 0));
  const until = simClock.now() + ms;
  for (let part = 0.2; simClock.now() < until; part = Math.min(1, part + 0.2)) {
    const now = find();
    if (!now) break;
    now.handlers.onUpdate?.(touch(x * part, y * part));
    await wait(100);
  }
  (find() ?? grip).handlers.onFinalize?.({ ...touch(x, y), state: 5 });
  rules.finger(false);
}

let sim: Any;
let isRestarting = false;
let hasRun = false;

async function take(step: Step, world: World, rules: Rules, mode: Mode) {
  switch (step.do) {
    case 'press': {
      const target = look().buttons.find(({ label }) => label === step.label);
      if (!target) return wait(200);
      const { x, y, width, height } = target.rect;
      // He reads, and then his finger is on its way.
      await wait(Math.max(0, 600 - rules.readFor(target)) + AIMS);
      for (let i = 0; i < step.times; i++) {
        if (i > 0) await wait(step.gap);
        tapAt(x + width / 2, y + height / 2, rules, i > 0);
      }
      return wait(300);
    }
    case 'wait':
      return wait(step.ms);
    case 'drive':
      return drive(step.ms, step.x, step.y, rules);
    case 'lock':
      moveApp('inactive');
      moveApp('background');
      rules.away(true);
      await wait(Math.min(step.ms, 5000));
      if (step.ms > 5000) {
        simClock.freeze(true);
        await wait(step.ms - 5000);
        simClock.freeze(false);
      }
      moveApp('active');
      rules.away(false);
      return wait(300);
    case 'restart':
      moveApp('background');
      await wait(1000);
      net.cut();
      net.turn({ ...GOOD });
      isRestarting = true;
      await startAgain(sim, mode === 'fleet' ? '/' : '/pages-locale/home', {
        onRobot: mode === 'robot',
      });
      isRestarting = false;
      rules.restarted();
      return wait(2000);
    case 'quiet':
      net.turn({ ...GOOD });
      await wait(60_000);
      rules.watch(true);
      return rules.compare();
    case 'net':
      net.turn(step.weather);
      return wait(100);
    case 'colleague':
      await world.colleague(step.what);
      return wait(100);
    case 'robot':
      await world.event(step.what);
      return wait(100);
  }
}

/** All that the app of the run before has begun comes to its end, so that each run begins alike. */
async function endAll() {
  moveApp('active');
  simClock.freeze(false);
  net.turn({ ...GOOD });
  // A question that stays open would hold what waits for it, also in the next run.
  for (let i = 0; i < 5 && hasRun; i++) {
    const { layer, buttons } = look();
    const no = buttons.find(({ label }) => label === 'Cancel') ?? buttons[0];
    if (layer === 'alert' && no) fireEvent.press(no.node);
    await wait(25_000);
  }
  hasRun = true;
  cleanup();
  // Up to a full minute: the robot's reports then come at the same moments in each run.
  await wait(150_000 - (simClock.now() % 60_000));
  net.reset();
  listeners.clear();
}

/** One run: with new steps by the dice, or with those that are given. */
async function run(simulators: Any, seed: number, mode: Mode, given?: Step[]) {
  sim = simulators;
  const roll = dice(seed);
  await endAll();
  Math.random = dice(seed + 1);
  sim.reset(seed % 3 === 0 ? 'idle' : 'default');
  if (mode === 'fleet') await openApp(sim, '/', { account: 'demo' });
  else await openApp(sim, '/pages-locale/home', { onRobot: true });
  const world = createWorld(sim);
  await world.signIn();
  await wait(2500);
  let hash = 0;
  const rules = createRules(
    world,
    mode,
    (line) => {
      for (const letter of line) hash = (hash * 31 + letter.charCodeAt(0)) | 0;
      note(line);
    },
    (broken) => isKnown(broken, mode),
  );
  (globalThis as Any).simFailed = (error: Any) =>
    rules.fail(
      '8',
      `an error ends the app: ${String(error?.message ?? error).slice(0, 120)}`,
      String(error?.stack).split('\n').slice(1, 4).join(' '),
    );
  let drawn = -1;
  const eye = simClock.setInterval(() => {
    const isChanged = drawn !== simDrawn.count;
    drawn = simDrawn.count;
    if (!isRestarting) rules.watch(isChanged);
  }, 100);
  rules.watch(true);
  const steps: Step[] = [];
  const count = given?.length ?? Number(SIM_STEPS);
  for (let i = 0; i < count && !rules.broken; i++) {
    const step = given ? given[i]! : invent(roll, look());
    steps.push(step);
    note(`  ${i + 1}. ${tell(step)}`);
    await take(step, world, rules, mode);
  }
  if (!rules.broken) await wait(12_000);
  simClock.clearInterval(eye);
  rules.end();
  return { steps, broken: rules.broken, hash };
}

function tell(step: Step): string {
  switch (step.do) {
    case 'press':
      return `press "${step.label}"${step.times > 1 ? ` ${step.times} times, every ${step.gap} ms` : ''}`;
    case 'drive':
      return `drive for ${step.ms} ms`;
    case 'net': {
      const { up, down, http, ws, isStuck, isSlowServer } = step.weather;
      return `network: requests ${http}, ${up} + ${down} ms, websocket ${ws}${isStuck ? ', what was under way is lost' : ''}${isSlowServer ? ', reports in time' : ''}`;
    }
    case 'colleague':
      return `a colleague ${step.what}`;
    case 'robot':
      return `the robot: ${step.what}`;
    default:
      return `${step.do}${'ms' in step ? ` ${step.ms} ms` : ''}`;
  }
}

/** One press says more than six. */
const simpler = (step: Step) =>
  step.do === 'press' && step.times > 1 ? { ...step, times: 1 } : undefined;

test('nothing breaks a rule', async () => {
  require('react').Component.prototype.getBoundingClientRect = function place() {
    return rectOf(this);
  };
  await play({ run, tell, simpler });
});
