/*
 * Tests the page that lists the maps: a floating button dragged into the corners, and a long press
 * that chooses a map. Each test opens the page anew and waits for a date in the list before it
 * touches anything. Positions are read from the screen once the button has come to rest.
 */
import type { Page } from 'playwright-core';
import { launchApp } from './launch';
import { settle, slide } from './map';
import { button } from './pages';

const app = launchApp();

async function openMaps() {
  const page = await app.open('/map-manage', { account: 'demo' });
  await page.getByText('2026-02-03').waitFor();
  return page;
}

/** Of the floating button: its middle, once it rests. */
async function placeOfMenu(page: Page) {
  // The button glides to its corner after the finger lifts, so an earlier reading would catch it
  // on the way.
  await settle(page, 1200);
  const { x, y, width, height } = (await button(page, 'More').boundingBox())!;
  return [Math.round(x + width / 2), Math.round(y + height / 2)] as [number, number];
}

test('the floating button works in every corner, and stays inside of a smaller window', async () => {
  const page = await openMaps();
  for (const corner of [
    [38, 38],
    [352, 38],
    [352, 806],
    [38, 806],
  ] as [number, number][]) {
    const [x, y] = await placeOfMenu(page);
    await page.mouse.move(x, y);
    await page.mouse.down();
    // A small first step comes before the long way, so that the press is taken as the start of a
    // drag.
    await page.mouse.move(x + 3, y + 3);
    // Aims 2 points from the edges of the 390 by 844 window: 38 becomes 2, 352 becomes 388 and 806
    // becomes 842. The button must still come to rest 38 from both edges.
    const [toX, toY] = corner.map((place) => (place < 100 ? 2 : place + 36));
    await page.mouse.move(toX!, toY!, { steps: 8 });
    await page.mouse.up();
    expect(await placeOfMenu(page)).toEqual(corner);
    await page.touchscreen.tap(...corner);
    await button(page, 'Import map').tap();
    await page.getByText('Sports hall').waitFor();
    await page.goBack();
  }
  await page.setViewportSize({ width: 320, height: 568 });
  // It was left in the lower left corner, and 568 - 38 gives 530.
  expect(await placeOfMenu(page)).toEqual([38, 530]);
});

test('a long press chooses a map, and the browser shows no menu of its own', async () => {
  const page = await openMaps();
  const { x, y } = (await page.getByText('2026-03-17').boundingBox())!;
  // Without a window, a browser asks for no menu by itself.
  const askForMenu = ([x, y]: number[]) =>
    document
      .elementFromPoint(x!, y!)!
      .dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true }));
  // Starts as true, so the check fails if the callback doesn't run. dispatchEvent returns false
  // once a listener has prevented the menu.
  let isShown = true;
  await slide(
    page,
    [
      [
        [x, y],
        [x, y],
      ],
    ],
    async () => {
      await page.waitForTimeout(900);
      isShown = await page.evaluate(askForMenu, [x, y]);
    },
  );
  expect(isShown).toBe(false);
  expect(await page.getByRole('checkbox', { checked: true }).count()).toBe(1);
});
