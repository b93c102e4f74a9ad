/*
 * Plays an impatient user in a real browser: many touches on one spot must send an action once,
 * and only after its question has been on screen. Each run first opens the question to learn where
 * its answer lies and cancels it. The touches then go to a listed button under that place, where
 * later ones can land on the open question, and after that to the answer itself. The requests that
 * the simulator received show what was sent. The last test measures where a refusal's message
 * appears.
 */
import type { Locator, Page } from 'playwright-core';
import { launchApp } from './launch';
import { settle } from './map';
import { button } from './pages';

const app = launchApp();

/** Where the last visit has found it. */
const robot = JSON.stringify({
  baseHttpUrl: 'http://127.0.0.1:29876',
  baseWebsocketUrl: 'ws://127.0.0.1:29997/robot',
});

const pass = (ms: number) => new Promise((passed) => setTimeout(passed, ms));

interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

const middle = ({ x, y, width, height }: Box) => ({ x: x + width / 2, y: y + height / 2 });

/** Whoever is in a hurry doesn't wait for the page between his touches. */
async function touch(page: Page, { x, y }: { x: number; y: number }, times: number, every: number) {
  const session = await page.context().newCDPSession(page);
  const sent: Promise<unknown>[] = [];
  for (let i = 0; i < times; i++) {
    if (i > 0) await pass(every);
    // Neither event is awaited here, so a slow page can't stretch the pace. The promises are
    // awaited together at the end, where a failed one still surfaces.
    sent.push(
      session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] }),
      session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] }),
    );
  }
  await Promise.all(sent);
}

/** The one of these buttons that lies where a question will have its "Confirm", and a place in both. */
async function findBelow(spot: Box, buttons: Locator) {
  const { x, y } = middle(spot);
  for (const each of await buttons.all()) {
    const box = await each.boundingBox();
    // A button without a box isn't visible. The others must span the x of the answer, because only
    // y may be moved.
    if (!box || x < box.x || x > box.x + box.width) continue;
    // The nearest y that is at least 4 px inside the button. For an answer centred at y 500 and 40
    // high, a button from 510 to 550 gives 514; that is 14 away, less than 20 - 4, so the point
    // lies in both.
    const nearest = Math.min(Math.max(y, box.y + 4), box.y + box.height - 4);
    if (Math.abs(nearest - y) < spot.height / 2 - 4) return { x, y: nearest };
  }
  throw new Error('None lies there');
}

test.each([
  {
    what: 'removes a person, once',
    path: '/userlist',
    options: { account: 'demo', scene: 'hundreds-of-people' },
    buttons: /^Remove colleague/,
    request: '/account/userremove',
    yes: 'I agree',
  },
  {
    what: 'sets the clock of a robot, once',
    path: '/pages-locale/device-check/Q7',
    options: {
      onRobot: true,
      scene: 'idle',
      storage: { local: { 'locale-api-config-storage': robot } },
    },
    tab: 'Manual',
    buttons: /^Time synchronization/,
    request: '/robot/sysClock',
    yes: 'Confirm',
  },
])('who presses again and again $what, and only after he has been asked', async (road) => {
  const { answer, received } = app.simulators;
  const page = await app.open(road.path, road.options);
  if (road.tab) await page.getByRole('tab', { name: road.tab }).tap();
  const buttons = page.getByRole('button', { name: road.buttons });
  const confirm = button(page, road.yes);
  await buttons.first().tap();
  const spot = (await confirm.boundingBox())!;
  await button(page, 'Cancel').tap();

  const sent = () => received.find(road.request).length;
  // Six touches at 100 ms are over in half a second. Four at 700 ms take 2100 ms, so the last
  // comes after an answer delayed by 2000 ms.
  for (const [times, every, delay] of [
    [6, 100, 0],
    [4, 700, 2000],
  ] as const) {
    await settle(page, 1000);
    received.clear();
    answer({ path: road.request, delay, times: 1 });
    await touch(page, await findBelow(spot, buttons), times, every);
    // A wrongly sent request needs time to arrive, or the zero below would prove nothing.
    await settle(page, 1000);
    expect(sent()).toBe(0);
    await touch(page, middle(spot), times, every);
    await received.until(({ path }) => path === road.request);
    // The delay is added so that the late answer is back before the requests are counted.
    await settle(page, 1000 + delay);
    // What was found.
    if (await confirm.isVisible()) await confirm.tap();
    expect([sent(), new URL(page.url()).pathname]).toEqual([1, road.path]);
  }
});

test('a robot that refuses to stop is told of above the button that stops it, also in large letters', async () => {
  const size = { width: 320, height: 568 };
  const page = await app.open('/', { account: 'demo', letters: 2, viewport: size });
  await page.getByText('Lobby robot').first().tap();
  const message = 'The robot is in a lift';
  app.simulators.answer({ path: '/device/taskaction', code: 400, message, times: 1 });
  await button(page, 'Pause task').tap();
  const [toast, stop] = [page.getByText(message), button(page, 'Pause task')];
  await toast.waitFor();
  await settle(page, 300);
  const [told, pressed] = [(await toast.boundingBox())!, (await stop.boundingBox())!];
  // The lower edge of the message against the upper edge of the button: an overlap fails as well.
  expect(told.y + told.height).toBeLessThan(pressed.y);
});
