/*
 * Drives the list of devices and the home tab against the simulated fleet. Two tests scroll long
 * lists to their end: one picks the last robot by a swipe, the other checks that pages are asked
 * for in order and few rows are drawn. The third pushes positions and battery levels and expects
 * no render on the home tab.
 */
import type { Page } from 'playwright-core';
import { robotRecord } from '../simulator/fleet/device';
import { launchApp } from './launch';
import { countRenders, settle } from './map';
import { button } from './pages';

const app = launchApp();

const serials = (page: Page) => page.getByText(/^SN: /);

/** Scrolls on as long as pages come, then down to the very end. */
async function scrollToLast(page: Page) {
  const end = page.getByText('No more entries');
  for (let isLast = false; !isLast; ) {
    // Read before the wheel turns, so the list is scrolled once more after its end has come into
    // view.
    isLast = await end.isVisible();
    // The wheel acts on what lies under the mouse, so the mouse must be over the list first.
    await serials(page).last().hover();
    await page.mouse.wheel(0, 5000);
    await settle(page, 100);
  }
  await settle(page, 500);
}

test('the last of 45 robots is swiped open and used; home is about it from then on', async () => {
  const page = await app.open('/', { account: 'demo', scene: 'many-robots' });
  await page.getByText('Lobby robot').waitFor();
  await page.getByText('All devices').tap();
  await serials(page).first().waitFor();
  await scrollToLast(page);

  const last = page.getByText('Food court 45');
  const { x, y } = (await last.boundingBox())!;
  // A drag of 140 pixels to the left, in 8 steps, so that the row gets moves in between and not
  // one jump.
  await page.mouse.move(x + 200, y);
  await page.mouse.down();
  await page.mouse.move(x + 60, y, { steps: 8 });
  await page.mouse.up();
  await button(page, 'Use').last().tap();
  // The list begins anew.
  await page.getByText('Lobby robot').last().waitFor();
  await button(page, 'Back').tap();
  await page.getByText('Food court 45').waitFor();
  await page.getByText('Lobby robot').waitFor({ state: 'detached' });
});

test('of 500 robots only those near the window are drawn', async () => {
  const page = await app.open('/all-device', { account: 'demo', scene: 'hundreds-of-robots' });
  await serials(page).first().waitFor();
  await scrollToLast(page);
  const pages = app.simulators.received.find('/robot/deviceList').map(({ json }) => json.pageNum);
  // Pages 1 to 26 in this order: a page asked for twice or skipped fails here.
  expect(pages).toEqual(Array.from({ length: 26 }, (_, i) => i + 1));
  expect(await serials(page).count()).toBeLessThan(50);
});

test('a robot that moves and uses its battery does not draw the home tab anew', async () => {
  const page = await app.open('/', { account: 'demo', initScript: countRenders });
  const { world, received, push } = app.simulators;
  world.live = false;
  // Pushes need an open socket to reach the page.
  await received.until(({ path }) => path.startsWith('/websocketapp/'));
  const robot = robotRecord(world.robots[0]!, world);
  const report = (change: object) =>
    push('fleet', { type: 'devicestatus', data: { ...robot, ...change } });
  report({ name: 'Cleaner 7' });
  await page.getByText('Cleaner 7').waitFor();
  await settle(page, 1000);

  await page.evaluate('renders = 0');
  for (let i = 0; i < 100; i++) {
    const position = { x: i / 10, y: 1 };
    const orientation = { x: 0, y: 0, z: 0, w: 1 };
    push('fleet', { type: 'device_position', msg: JSON.stringify({ position, orientation }) });
    // Every tenth round, so 90, 89 and so on down to 81. The name is sent along because the plain
    // record would bring back the old one, and that has to be drawn.
    if (i % 10 === 0) report({ name: 'Cleaner 7', battery: 90 - i / 10 });
  }
  await settle(page, 500);
  expect(await page.evaluate('renders')).toBe(0);

  // A new name still shows, so the 0 above does not come from a page that had stopped listening.
  report({ name: 'Cleaner 8' });
  await page.getByText('Cleaner 8').waitFor();
});
