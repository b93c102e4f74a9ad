/*
 * Checks how much React draws while a map is being recorded, once for the fleet's app and once on
 * the robot's own pages. Each side has its own way to the map and its own message format, while
 * the steps after that are shared. A hundred growing maps are pushed and the redrawn parts
 * compared, then a hundred plain reports must cause no render.
 */
import type { Page } from 'playwright-core';
import { mapProgress } from '../simulator/recordings';
import { reportsOf } from '../simulator/reports';
import { launchApp } from './launch';
import { countRenders, holdProps, settle } from './map';
import { button, field } from './pages';

const app = launchApp();
const reports = reportsOf(app);

const options = { scene: 'idle', initScript: countRenders };

async function openCloud() {
  const page = await app.open('/map-page', { ...options, account: 'demo' });
  await page.getByText('Lobby', { exact: true }).waitFor();
  return page;
}

async function openLocale() {
  // No account is given here, so the way leads through the log-in form.
  const page = await app.open('/pages-locale/home', options);
  await field(page, 'Account').fill('demo');
  await field(page, 'Password').fill('demo');
  await button(page, 'Log In').last().tap();
  await button(page, 'Maps').tap();
  await page.getByRole('button', { name: /Lobby.*1F/ }).tap();
  return page;
}

const pushCount = (page: Page) => page.getByText(/^Push：/);

test.each([
  ['fleet', openCloud],
  ['robot', openLocale],
] as const)('%s: a map that grows draws the map and its card, and no more', async (side, open) => {
  const { push, world } = app.simulators;
  const page = await open();
  await page.getByText('Expand map', { exact: true }).tap();
  await button(page, 'Start recording').tap();
  await button(page, 'Finish recording').waitFor();
  await pushCount(page).waitFor();
  world.live = false;
  reports[side](0);
  const recording = world.mapRecordings[0]!;
  // The serial makes each message differ from the last, though the recording stays the same.
  const tell = (serial: number) => {
    const progress = mapProgress(recording);
    push(
      side,
      side === 'fleet'
        ? { type: 'recordmaps', msg: JSON.stringify({ ...progress, serial }) }
        : { type: 'REALTIME_MAPPING', content: { ...progress, timestamp: serial } },
    );
  };
  tell(1);
  await settle(page, 500);

  await holdProps(page);
  // The label has a full-width colon: "Push：12" gives 12.
  const before = Number((await pushCount(page).textContent())!.split('：')[1]);
  // From 2 to 101 is a hundred pushes, hence before + 100 below. The 16 ms between them are about
  // one frame at 60 Hz.
  for (let serial = 2; serial <= 101; serial++) {
    tell(serial);
    await settle(page, 16);
  }
  await page.getByText(`：${before + 100}`).waitFor();
  expect(await page.evaluate('redrawn()')).toEqual([]);

  await page.evaluate('renders = 0');
  for (let i = 1; i <= 100; i++) reports[side](i);
  await settle(page, 500);
  expect(await page.evaluate('renders')).toBe(0);
});
