/*
 * Runs an automatic map correction from its start to the saved picture and compares screenshots of
 * the map along the way. The test sets the simulated correction to 100 percent itself, and the
 * preview with its two tabs follows. Each screenshot is kept as a base64 string, so two pictures
 * are the same if their strings are.
 */
import type { Page } from 'playwright-core';
import { launchApp } from './launch';
import { settle } from './map';
import { button } from './pages';

const app = launchApp();

/** What the upper half of the map in front looks like: below it may lie tabs. */
async function pictureOf(page: Page) {
  await page.getByText('Map loading').waitFor({ state: 'detached' });
  // The comparison is exact, so a map that is still fading in would differ from the same map at
  // rest.
  await settle(page, 500);
  const { x, y, width, height } = (await page.locator('canvas').last().boundingBox())!;
  const clip = { x, y, width, height: height / 2 };
  return (await page.screenshot({ clip })).toString('base64');
}

test('a corrected map lies over the old one until it is saved, and then on its page', async () => {
  const { received, world } = app.simulators;
  const page = await app.open('/map-page', { account: 'demo', scene: 'idle' });
  const before = await pictureOf(page);
  await page.getByText('Auto Map Correction').tap();
  await button(page, 'Start').tap();
  await button(page, 'Cancel').waitFor();
  world.corrections[0]!.percent = 100;
  await page.getByText('Map Preview').waitFor();
  const corrected = await pictureOf(page);
  await page.getByRole('tab', { name: 'Original' }).tap();
  expect(await pictureOf(page)).not.toBe(corrected);
  await page.getByRole('tab', { name: 'Edited' }).tap();
  expect(await pictureOf(page)).toBe(corrected);

  // Without this, a fetch of the picture from before the save could already satisfy the wait
  // below.
  received.clear();
  await button(page, 'Save map').tap();
  await received.until(({ path }) => path === '/files/map/11.png');
  expect(await pictureOf(page)).not.toBe(before);
});
