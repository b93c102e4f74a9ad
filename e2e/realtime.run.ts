import type { Page } from 'playwright-core';
import { robotRecord } from '../simulator/fleet/device';
import { launchApp } from './launch';
import { settle, slide, type Touch } from './map';
import { button } from './pages';

const app = launchApp();

/** To run in the page before the app, as React's own tools do: lists in `drawn` what commits drew anew. */
function listDrawn() {
  interface Fiber {
    child: Fiber | null;
    sibling: Fiber | null;
    alternate: Fiber | null;
    type: unknown;
    flags: number;
    stateNode: unknown;
  }
  const drawn: Element[] = [];
  function elementOf(fiber: Fiber | null): Element | undefined {
    if (!fiber) return;
    return fiber.stateNode instanceof Element ? fiber.stateNode : elementOf(fiber.child);
  }
  function look(fiber: Fiber) {
    if (fiber.alternate?.child === fiber.child) return;
    const isDrawn = typeof fiber.type === 'function' && (fiber.flags & 1) === 1;
    const element = isDrawn && elementOf(fiber);
    if (element) drawn.push(element);
    for (let child = fiber.child; child; child = child.sibling) look(child);
  }
  Object.assign(window, {
    drawn,
    __REACT_DEVTOOLS_GLOBAL_HOOK__: {
      supportsFiber: true,
      inject: () => 1,
      onCommitFiberRoot: (_: number, { current }: { current: Fiber }) => look(current),
      onCommitFiberUnmount() {},
      onPostCommitFiberRoot() {},
    },
  });
}

/** Where the page was drawn anew since the last call: everywhere, in the information, or nowhere. */
async function drawnParts(page: Page) {
  const map = (await page.locator('canvas').last().boundingBox())!;
  return page.evaluate((mapTop) => {
    const { drawn } = window as unknown as { drawn: Element[] };
    const boxes = drawn.splice(0).map((element) => element.getBoundingClientRect());
    if (boxes.length === 0) return 'nowhere';
    const isInformation = boxes.every(({ top, bottom }) => top > 50 && bottom < mapTop);
    return isInformation ? 'information' : 'everywhere';
  }, map.y);
}

/** The current robot, from the home tab. */
async function openRobot(scene = 'default') {
  const page = await app.open('/', { scene, account: 'demo', initScript: listDrawn });
  await page.getByText('Lobby robot').tap();
  await button(page, 'Remote control').waitFor();
  await page.getByText('Map loading').waitFor({ state: 'detached' });
  return page;
}

/** What the fleet server says of the current robot. */
function tell(changes: object = {}) {
  const { world, push } = app.simulators;
  const data = { ...robotRecord(world.robots[0]!, world), ...changes };
  push('fleet', { type: 'devicestatus', data });
}

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

test('a robot is followed past React, and a new battery level draws the information alone', async () => {
  const { world, push } = app.simulators;
  const page = await openRobot();
  await button(page, 'Follow the robot').tap();
  world.live = false;
  await settle(page, 500);
  expect(await drawnParts(page)).toBe('everywhere');

  const robot = world.robots[0]!;
  for (let x = 0; x < 100; x++) {
    const pose = { position: { x, y: 0 }, orientation: { x: 0, y: 0, z: 0, w: 1 } };
    const msg = JSON.stringify({ serial: robot.serial, ...pose });
    push('fleet', { type: 'device_position', msg });
  }
  await settle(page, 500);
  expect(await drawnParts(page)).toBe('nowhere');

  for (let i = 0; i < 10; i++) {
    robot.battery -= 1;
    tell();
  }
  await page.getByText('66%').waitFor();
  expect(await drawnParts(page)).toBe('information');
});

interface Hand {
  page: Page;
  touch: Touch;
  /** Where the finger is. */
  x: number;
  y: number;
}

/** Switches remote control on, pulls the knob up and holds it there. */
async function drive(beforeLift: (hand: Hand) => Promise<unknown>) {
  const page = await openRobot('idle');
  await button(page, 'Remote control').tap();
  const joystick = (await page.getByLabel('Joystick').boundingBox())!;
  const x = joystick.x + joystick.width / 2;
  const middle = joystick.y + joystick.height / 2;
  const y = middle - 90;
  tell();
  await settle(page);
  await drawnParts(page);
  await slide(
    page,
    [
      [
        [x, middle],
        [x, y],
      ],
    ],
    (touch) => beforeLift({ page, touch, x, y }),
  );
}

/** The joystick's commands, as they came in. */
const commands = () =>
  app.simulators.received.all
    .filter(({ json }) => json?.type === 'padjoy')
    .map(({ at, json: { robotid, speed, angle } }) => ({ at, robotid, speed, angle }));

/** The last command is the only stop, and has come in time. */
function expectStop(since: number) {
  const sent = commands();
  const stops = sent.filter(({ speed, angle }) => speed === 0 && angle === 0);
  expect(stops).toEqual([sent.at(-1)]);
  expect(stops[0]).toMatchObject({ robotid: '101' });
  // On a machine without other work it takes less than 100 ms.
  expect(stops[0]!.at - since).toBeLessThan(500);
}

test('a finger steers the robot, and React has nothing to do with it', async () => {
  let lifted = 0;
  await drive(async ({ page }) => {
    await wait(3000);
    expect(await drawnParts(page)).not.toBe('everywhere');
    lifted = Date.now();
  });
  await wait(1000);
  expectStop(lifted);
  expect(app.simulators.world.robots[0]!.place!.x).toBeGreaterThan(-7.5);
  // The finger's first step, and where it came to rest; the others are repeats.
  const speeds = commands().map(({ speed }) => speed);
  expect(new Set(speeds).size).toBe(3);
  expect(speeds.length).toBeLessThan(9);
});

const leftRemoteControl = () =>
  app.simulators.received.until(
    ({ path, query }) => path === '/device/switchnavmode' && query.type === '2',
  );

const push = (frame: { type: string; [field: string]: unknown }) => async () =>
  app.simulators.push('fleet', frame);

test.each<[string, (hand: Hand) => Promise<unknown>]>([
  [
    'a second finger comes',
    ({ touch, x, y }) =>
      touch([
        [x, y],
        [x + 50, y],
      ]),
  ],
  [
    'it is switched off',
    ({ page }) => button(page, 'Remote control').evaluate((toggle: HTMLElement) => toggle.click()),
  ],
  ['the robot ends it', async () => tell({ navStatus: 2 })],
  ['the screen closes', ({ page }) => page.evaluate('history.back()')],
  [
    'a tapped notice opens its page',
    ({ page }) => page.evaluate(`standIns.notifications.tap({ id: '1', data: {} })`),
  ],
  ['the window loses the focus', ({ page }) => page.evaluate(`dispatchEvent(new Event('blur'))`)],
  ['the page is loaded anew', ({ page }) => page.reload().then(leftRemoteControl)],
  ['the page closes', ({ page }) => page.close().then(leftRemoteControl)],
  ['the user signs in elsewhere', push({ type: 'otherlogin', message: 'Elsewhere' })],
  ['somebody takes the robot', push({ type: 'has_use_device', name: 'Ann' })],
  ['the robot drops out', push({ type: 'devicesoffline' })],
  ['another robot takes its place', async () => tell({ id: '102' })],
])('the robot stops when %s', async (_, end) => {
  let ended = 0;
  const driven = drive(async (hand) => {
    app.simulators.world.live = false;
    ended = Date.now();
    await end(hand);
    await wait(1000);
  });
  // A page that has closed has no finger to lift.
  await driven.catch((error) => expect(error.message).toMatch('closed'));
  expectStop(ended);
});

test('a robot that no longer hears the joystick stands, and leaves remote control with the screen', async () => {
  const { world, sockets, received } = app.simulators;
  await drive(async ({ page }) => {
    await received.until(({ json }) => json?.speed === 0.4);
    for (const socket of [...sockets]) socket.close();
    const before = commands().length;
    await wait(2500);
    expect(commands()).toHaveLength(before);
    expect(world.robots[0]!.steering).toMatchObject({ speed: 0, angle: 0 });
    await page.evaluate('history.back()');
    await leftRemoteControl();
  });
});
