/*
 * Drives a robot with the on-screen joystick and checks that it is told to stop, whether the
 * finger lifts, a second one comes, the window loses the focus or the page closes. The callback
 * given to drive runs while the finger is still down and notes the moment at which the stop falls
 * due. Afterwards the commands received by the simulator are judged by their order and their time.
 */
import type { Page } from 'playwright-core';
import { countRenders, launchMap, settle, slide, type Touch } from './map';
import { button } from './pages';

const { app } = launchMap();

/** When the joystick's commands came in, and their speed. */
const commands = () =>
  app.simulators.received.all
    .filter(({ json }) => json?.type === 'padjoy')
    .map(({ at, json }) => ({ at, speed: json.speed as number }));

interface Hand {
  page: Page;
  touch: Touch;
  /** Where the finger is. */
  x: number;
  y: number;
}

/** Opens the joystick, pulls it up and holds it there. */
async function drive(beforeLift: (hand: Hand) => Promise<unknown>) {
  const { simulators, open } = app;
  const page = await open('/remote-control', { scene: 'idle', initScript: countRenders });
  await button(page, 'Remote control').tap();
  const joystick = (await page.getByLabel('Joystick').boundingBox())!;
  const x = joystick.x + joystick.width / 2;
  const middle = joystick.y + joystick.height / 2;
  const y = middle - 90;
  simulators.push('fleet', { type: 'devicestatus', data: { id: '101', navStatus: 1 } });
  await settle(page);
  // Reset after the page has settled, so that opening it doesn't count.
  await page.evaluate('renders = 0');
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

const expectStop = (since: number) => {
  const sent = commands();
  // Exactly one stop, and nothing after it: speeds 0.2, 0.4, 0 pass, while 0.4, 0, 0.4 fail, and
  // so does a row without any 0.
  expect(sent.filter(({ speed }) => speed === 0)).toEqual([sent.at(-1)]);
  expect(sent.at(-1)!.at - since).toBeLessThan(100);
};

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

test('a finger steers the robot, and React has nothing to do', async () => {
  let lifted = 0;
  await drive(async ({ page }) => {
    await wait(3000);
    expect(await page.evaluate('renders')).toBe(0);
    lifted = Date.now();
  });
  // A command that follows the stop would come in during this second.
  await wait(1000);
  expectStop(lifted);
  expect(app.simulators.world.robots[0]!.place!.x).toBeGreaterThan(-7.5);
  // The finger's first step, and where it came to rest; the others are repeats.
  const speeds = commands().map(({ speed }) => speed);
  // Those two speeds and the 0 of the stop make three.
  expect(new Set(speeds).size).toBe(3);
  // At most eight commands for three seconds of holding, so the repeats must be sparse.
  expect(speeds.length).toBeLessThan(9);
});

test.each<[string, (hand: Hand) => Promise<unknown>]>([
  [
    'a second finger comes',
    ({ touch, x, y }) =>
      touch([
        [x, y],
        [x + 50, y],
      ]),
  ],
  ['the window loses the focus', ({ page }) => page.evaluate(`dispatchEvent(new Event('blur'))`)],
  ['the page closes', ({ page }) => page.close()],
])('the robot stops when %s', async (_, end) => {
  let ended = 0;
  const driven = drive(async (hand) => {
    ended = Date.now();
    await end(hand);
    // The finger stays down meanwhile, so the stop can't be owed to its lifting.
    await wait(1000);
  });
  // A page that has closed has no finger to lift.
  await driven.catch((error) => expect(error.message).toMatch('closed'));
  expectStop(ended);
});
