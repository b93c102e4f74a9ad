/*
 * Walks from the page of a map into each of its editors and back, once as a cloud user and once on
 * the robot's own pages. After each return the map must be there again, with every address asked
 * for exactly once. In between, a hundred reports are sent to the open page and must not cause a
 * render. The simulator's list of received requests and the page's count of renders are the two
 * measures, and both are reset right before what they measure.
 */
import type { Page } from 'playwright-core';
import { reportsOf } from '../simulator/reports';
import { launchApp } from './launch';
import { countRenders, settle } from './map';
import { button, field } from './pages';

const app = launchApp();

const options = { scene: 'idle', initScript: countRenders };
const IMAGE = '/files/map/11.png';

async function openCloud() {
  const page = await app.open('/map-page', { ...options, account: 'demo' });
  await page.getByText('Lobby', { exact: true }).waitFor();
  return page;
}

/**
 * Logs in by hand and reaches the map through the list, unlike the cloud side, which opens it
 * directly with an account.
 */
async function openLocale() {
  const page = await app.open('/pages-locale/home', options);
  await field(page, 'Account').fill('demo');
  await field(page, 'Password').fill('demo');
  await button(page, 'Log In').last().tap();
  await button(page, 'Maps').tap();
  await page.getByRole('button', { name: /Lobby.*1F/ }).tap();
  return page;
}

const editors = [
  ['Point Position', /point-edit/],
  ['Advanced mapping', /shape-edit/],
  ['Plans', /planning-page/],
] as const;

const reports = reportsOf(app);

// Each row gives the side that sends reports, the way to open its map and the addresses that
// showing the map has to ask for.
test.each([
  ['fleet', openCloud, ['/map/shape', '/map/mapPoint', IMAGE]],
  ['robot', openLocale, ['/map/mapInfo', '/map/shapes', '/map/points', IMAGE]],
] as const)(
  '%s: a map is there after each editor, and reports draw nothing anew, there as here',
  async (side, open, paths) => {
    const { received, world } = app.simulators;
    const expectStill = async (page: Page) => {
      // The first report may change what is shown, so it is sent and settled before the count goes
      // back to zero.
      reports[side](0);
      await settle(page, 500);
      await page.evaluate('renders = 0');
      for (let i = 1; i <= 100; i++) reports[side](i);
      await settle(page, 500);
      expect(await page.evaluate('renders')).toBe(0);
    };
    const isLoaded = async (page: Page) => {
      await received.until(({ path }) => path === IMAGE);
      await page.getByText('Map loading').waitFor({ state: 'detached' });
    };
    const page = await open();
    world.live = false;
    await isLoaded(page);
    for (const [name, path] of editors) {
      await page.getByText(name, { exact: true }).tap();
      await page.waitForURL(path);
      await page.getByText('Loading...').waitFor({ state: 'detached' });
      await expectStill(page);
      // Cleared before going back: the count below then holds just what the return has asked for.
      received.clear();
      await button(page, 'Back').last().tap();
      await isLoaded(page);
      // Pairs each address with its count, so a failure names the one that was asked for twice or
      // not at all.
      expect(paths.map((path) => [path, received.find(path).length])).toEqual(
        paths.map((path) => [path, 1]),
      );
    }

    await expectStill(page);
    // The counterpart to the silence above: a report that does matter must still get through, and
    // the question about the running task shows that it did.
    reports[side](101, true);
    await settle(page, 100);
    await page.getByText('Use map').tap();
    await page.getByText(/^A task is running/).waitFor();
  },
);
