/*
 * Runs one scenario on two task lists, the fleet's and the robot's, each with its own way in and
 * its own request paths. It turns a switch, goes ten times to the queue and back, then sends a
 * burst of reports, while counting requests, canvases and renders.
 */
import type { Page } from 'playwright-core';
import { reportsOf } from '../simulator/reports';
import { launchApp } from './launch';
import { countRenders, settle } from './map';
import { button, field } from './pages';

const app = launchApp();
const reports = reportsOf(app);
const options = { scene: 'idle', initScript: countRenders };

async function openCloud() {
  const page = await app.open('/', { ...options, account: 'demo' });
  await page.getByText('Tasks', { exact: true }).tap();
  return page;
}

async function openLocale() {
  const page = await app.open('/pages-locale/home', options);
  await field(page, 'Account').fill('demo');
  await field(page, 'Password').fill('demo');
  await button(page, 'Log In').last().tap();
  await page.getByText('No cleaning task').tap();
  return page;
}

const evening = (page: Page) => page.getByRole('switch', { name: 'Evening round' });

// `turn` is the request that the switch sends; `paths` are the loads expected on each return, and
// the last of them is the one waited for.
test.each([
  ['fleet', openCloud, '/clean/update', ['/device/usestatus', '/clean/list']],
  ['robot', openLocale, '/task/activeTask', ['/task/tasks']],
] as const)(
  '%s: a switch is no press on its row, reports draw nothing anew, and each return loads once',
  async (side, open, turn, paths) => {
    const { received, world } = app.simulators;
    const page = await open();
    await evening(page).tap();
    await page.waitForFunction(
      `document.querySelector('[role=switch][aria-label="Evening round"]').checked`,
    );
    expect(received.find(turn)).toHaveLength(1);
    expect(await page.getByText('Edit queue').count()).toBe(0);

    let canvases = 0;
    for (let i = 0; i < 10; i++) {
      await page.getByRole('button', { name: /^Evening round/ }).tap();
      await page.getByText('Edit queue').tap();
      await page.waitForURL(/task-queue/);
      await page.getByText('Map loading').last().waitFor({ state: 'detached' });
      await settle(page, 500);
      // Cleared just before Back, so only the loads caused by returning are counted.
      received.clear();
      await button(page, 'Back').last().tap();
      await received.until(({ path }) => path === paths.at(-1));
      // A pause after the awaited request gives a duplicate time to arrive and be counted.
      await settle(page, 200);
      expect(paths.map((path) => received.find(path).length)).toEqual(paths.map(() => 1));
      // The first count above zero becomes the limit: if it is 3, no more than 3 canvases may
      // remain after ten rounds.
      canvases ||= await page.locator('canvas').count();
    }
    // Those of the last queue may still be on their way out.
    await page.waitForFunction(`document.querySelectorAll('canvas').length <= ${canvases}`);

    world.live = false;
    // Report 0 may still draw something; its effects settle before the counter is reset, so the
    // next hundred must cause no render at all.
    reports[side](0);
    await settle(page, 2500);
    received.clear();
    await page.evaluate('renders = 0');
    for (let i = 1; i <= 100; i++) reports[side](i);
    await settle(page, 500);
    expect(await page.evaluate('renders')).toBe(0);
    expect(received.all.filter(({ method }) => method !== 'FRAME')).toEqual([]);
  },
);
