/*
 * Checks the traffic and the renders of the advanced settings. The page is opened from the home
 * tab with the list of requests cleared just before, so what remains is what the settings asked
 * for. Then the robot reports 100 times, with the page at rest and again with an unsaved speed in
 * the slider, and neither renders nor requests may follow.
 */
import type { Page } from 'playwright-core';
import { robotRecord } from '../simulator/fleet/device';
import { launchApp } from './launch';
import { countRenders, settle } from './map';
import { button } from './pages';

const app = launchApp();

const requests = () =>
  app.simulators.received.all.filter(({ path }) => !path.startsWith('/websocketapp/'));

async function openSettings() {
  const page = await app.open('/', { account: 'demo', initScript: countRenders });
  await page.getByText('Lobby robot').waitFor();
  // The app knows the robot from its first report on.
  await app.simulators.received.until(({ path }) => path.startsWith('/websocketapp/'));
  await settle(page, 300);
  app.simulators.tell();
  await button(page, 'More').tap();
  // Cleared before the tap, so that requests of the home tab don't count as those of the settings.
  app.simulators.received.clear();
  await button(page, 'Advanced settings').tap();
  await page.getByText('0.5m/s').waitFor();
  await settle(page, 1000);
  return page;
}

/** What the page does while the robot moves and tells nothing new. */
async function watch(page: Page) {
  const { world, received, push } = app.simulators;
  world.live = false;
  await settle(page, 1000);
  received.clear();
  await page.evaluate('renders = 0');
  // Taken once and sent again in each round with only the battery changed, from 90 down to 80.1.
  const data = robotRecord(world.robots[0]!, world);
  for (let i = 0; i < 100; i++) {
    const position = { x: i / 10, y: 1 };
    const orientation = { x: 0, y: 0, z: 0, w: 1 };
    push('fleet', { type: 'device_position', msg: JSON.stringify({ position, orientation }) });
    push('fleet', { type: 'devicestatus', data: { ...data, battery: 90 - i / 10 } });
  }
  await settle(page, 500);
  // Renders first, then requests, so a quiet page gives [0, []].
  return [await page.evaluate('renders'), requests()];
}

test('settings ask once for each thing, and rest while the robot reports', async () => {
  const page = await openSettings();
  // Requests to one path are told apart by their module, as in "/params/robot 100"; without a
  // module the path stands alone.
  const asked = requests().map(({ path, query }) =>
    [path, query.moduleType].filter(Boolean).join(' '),
  );
  // Sorted as text, so 100 comes before 5. A thing asked for twice would stand here twice and
  // fail.
  expect(asked.sort()).toEqual([
    '/device/hardwareConfig',
    '/elevator/manufacturer/list',
    '/elevator/robotManufacturer',
    '/params/robot 1',
    '/params/robot 100',
    '/params/robot 103',
    '/params/robot 104',
    '/params/robot 5',
  ]);
  expect(await watch(page)).toEqual([0, []]);

  await page.getByRole('button', { name: 'Moving Speed' }).tap();
  await page.getByRole('slider').focus();
  await page.keyboard.press('ArrowRight');
  // The slider holds an unsaved value here; the 0.6m/s after saving shows that the reports did not
  // set it back to 0.5.
  expect(await watch(page)).toEqual([0, []]);
  await button(page, 'Save').tap();
  await page.getByRole('button', { name: 'Moving Speed 0.6m/s' }).waitFor();
});
