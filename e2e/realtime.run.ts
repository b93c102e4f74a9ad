import type { Page } from 'playwright-core';
import { launchApp } from './launch';
import { countRenders, settle, slide, type Touch } from './map';
import { button } from './pages';

const app = launchApp();

/** Switches remote control on. From then on the robot reports nothing by itself, so the map costs nothing. */
async function takeOver(page: Page) {
  const { world, tell } = app.simulators;
  // The app has heard that the last drive is over.
  await page.getByText('Return to Charge').waitFor();
  await button(page, 'Remote control').tap();
  await page.getByLabel('Joystick').waitFor();
  await page.getByText('Map loading').waitFor({ state: 'detached' });
  world.live = false;
  tell();
  await settle(page, 500);
}

interface Hand {
  touch: Touch;
  /** Where the finger is. */
  x: number;
  y: number;
}

/** A finger pulls the knob up; the robot drives until `end`, with the finger still down. */
async function drive(page: Page, end: (hand: Hand) => Promise<unknown>) {
  const { world, received } = app.simulators;
  const joystick = (await page.getByLabel('Joystick').boundingBox())!;
  const x = joystick.x + joystick.width / 2;
  const middle = joystick.y + joystick.height / 2;
  const y = middle - 90;
  received.clear();
  await page.evaluate('renders = 0');
  const driven = slide(
    page,
    [
      [
        [x, middle],
        [x, y],
      ],
    ],
    async (touch) => {
      await received.until(({ json }) => json?.speed === 0.4);
      expect(world.robots[0]!.steering).toMatchObject({ speed: 0.4 });
      expect(await page.evaluate('renders')).toBe(0);
      const ended = Date.now();
      await end({ touch, x, y });
      const stop = await received.until(({ json }) => json?.speed === 0);
      // On a machine without other work it takes less than 100 ms.
      expect(stop.at - ended).toBeLessThan(500);
      // The joystick would repeat a command by then.
      await new Promise((resolve) => setTimeout(resolve, 1000));
    },
  );
  // A page that has closed has no finger to lift.
  await driven.catch((error) => {
    if (!error.message.includes('closed')) throw error;
  });
  const commands = received.frames('padjoy');
  expect(commands.filter(({ speed }) => speed === 0)).toEqual([commands.at(-1)]);
  expect(commands.at(-1)).toMatchObject({ robotid: '101', speed: 0, angle: 0 });
}

test('a finger drives the robot, which stops however the finger or the page goes', async () => {
  const { world, received } = app.simulators;
  const options = { scene: 'idle', account: 'demo', initScript: countRenders };
  const page = await app.open('/', options);
  const openRobot = async () => {
    await page.getByText('Lobby robot').tap();
    await takeOver(page);
  };
  const leave = async (go: Promise<unknown>) => {
    await go;
    await received.until(
      ({ path, query }) => path === '/device/switchnavmode' && query.type === '2',
    );
    world.live = true;
  };

  await openRobot();
  await drive(page, ({ touch }) => touch([]));
  await drive(page, ({ touch, x, y }) =>
    touch([
      [x, y],
      [x + 50, y],
    ]),
  );
  await drive(page, () => page.evaluate(`dispatchEvent(new Event('blur'))`));
  await page.evaluate(`dispatchEvent(new Event('focus'))`);
  await drive(page, () => leave(page.evaluate('history.back()')));

  await openRobot();
  await drive(page, () => leave(page.reload()));
  await takeOver(page);
  await drive(page, () => leave(page.close()));
});
