import type { Page } from 'playwright-core';
import { launchApp } from './launch';
import { holdProps, settle, slide, untilCovered } from './map';
import { button } from './pages';

const app = launchApp();

type Place = [x: number, y: number];

/** Of the floating button: its middle, once it rests. */
async function placeOfMenu(page: Page): Promise<Place> {
  let place: Place | undefined;
  for (;;) {
    const { x, y, width, height } = (await button(page, 'More').boundingBox())!;
    const now: Place = [Math.round(x + width / 2), Math.round(y + height / 2)];
    if (`${now}` === `${place}`) return now;
    place = now;
    await settle(page, 150);
  }
}

/** The floating button works in every corner, and stays inside of a smaller window. */
async function moveMenu(page: Page) {
  /** Looks without scrolling there, as a locator's own tap would. */
  const inReach = (name: string) =>
    button(page, name).evaluate((element) => {
      const { left, top, width, height } = element.getBoundingClientRect();
      return element.contains(document.elementFromPoint(left + width / 2, top + height / 2));
    });
  // Lies where the menu would open.
  expect(await inReach('Reload')).toBe(true);
  for (const corner of [
    [38, 38],
    [352, 38],
    [352, 806],
    [38, 806],
  ] as Place[]) {
    const [x, y] = await placeOfMenu(page);
    await page.mouse.move(x, y);
    await page.mouse.down();
    await page.mouse.move(x + 3, y + 3);
    const [toX, toY] = corner.map((place) => (place < 100 ? 2 : place + 36));
    await page.mouse.move(toX!, toY!, { steps: 8 });
    await page.mouse.up();
    expect(await placeOfMenu(page)).toEqual(corner);
    await page.touchscreen.tap(...corner);
    expect([await inReach('Import map'), await inReach('Create map')]).toEqual([true, true]);
    // A second tap at once would still mean to open it.
    await settle(page, 1000);
    await page.touchscreen.tap(...corner);
    await button(page, 'Import map').waitFor({ state: 'detached' });
  }
  const window = page.viewportSize()!;
  await page.setViewportSize({ width: 320, height: 568 });
  expect(await placeOfMenu(page)).toEqual([38, 530]);
  await page.setViewportSize(window);
}

/** A long press chooses a map, and the browser shows no menu of its own. */
async function holdMap(page: Page) {
  const { x, y } = (await page.getByText('2026-03-17').boundingBox())!;
  // Without a window, a browser asks for no menu by itself.
  const askForMenu = ([x, y]: number[]) =>
    document
      .elementFromPoint(x!, y!)!
      .dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true }));
  let isShown = true;
  const place: Place = [x, y];
  await slide(page, [[place, place]], async () => {
    await page.getByRole('checkbox', { checked: true }).waitFor();
    isShown = await page.evaluate(askForMenu, place);
  });
  expect(isShown).toBe(false);
  expect(await page.getByRole('checkbox', { checked: true }).count()).toBe(1);
  await button(page, 'Back').last().tap();
}

/** Where a place of the Lobby is drawn, given in metres: at first its whole width fits the view. */
async function placeOf(page: Page, [x, y]: Place): Promise<Place> {
  const view = (await page.locator('canvas').last().boundingBox())!;
  const scale = view.width / 30;
  return [
    view.x + view.width / 2 + (x - 2.6) * scale,
    view.y + view.height / 2 - (y - 2.85) * scale,
  ];
}

const tap = async (page: Page, at: Place) => {
  await page.touchscreen.tap(...(await placeOf(page, at)));
  await settle(page, 100);
};

const drag = async (page: Page, from: Place, to: Place) =>
  slide(page, [[await placeOf(page, from), await placeOf(page, to)]]);

/** A point's handles stand so far from it, in metres of this view. */
const HANDLE = 40 / 13;

const tool = (page: Page, name: string) => page.getByRole('button', { name }).last();

async function openPoints(page: Page) {
  await tool(page, 'Point Position').tap();
  await page.getByText('Loading...').waitFor();
  await page.getByText('Loading...').waitFor({ state: 'detached' });
}

/** Placed, moved, turned and deleted points are stored by the check mark. */
async function editPoints(page: Page) {
  // The first edit of all, and nothing but the map is drawn anew.
  await tap(page, [-3.5, 10]);
  await untilCovered(page);
  await holdProps(page);
  await drag(page, [-3.5, 10], [5, 6]);
  expect(await page.evaluate('redrawn()')).toEqual(['100cm']);
  await tap(page, [2.6, -2]);

  await tool(page, 'Lift Point').tap();
  for (const name of ['Lift A', 'Lift B'])
    await page.getByRole('checkbox', { name, exact: true }).tap();
  await drag(page, [2.6, 2.85], [-5, -2]);

  // The water point, and its delete handle: it looks to the left.
  await tap(page, [13.8, -4.5]);
  await tap(page, [13.8, -4.5 - HANDLE]);
  await page.getByText('Delete "Water point"?').waitFor();
  await page.getByRole('alert').getByRole('button', { name: 'Confirm' }).tap();
  await tool(page, 'Water point').tap();
  await tool(page, 'Set current location').tap();
  await settle(page, 100);

  await drag(page, [-8, -4.5], [1, 1]);
  await drag(page, [1, 1 - HANDLE], [1 + HANDLE, 1]);

  await button(page, 'Save').tap();
  await page.waitForURL('**/map-page');
  const found = (type: number) =>
    app.simulators.world.points
      .filter((point) => point.mapId === '11' && point.type === type)
      .map(({ x, y, heading, elevatorIds }) => [
        ...[x, y, heading].map((value) => Math.round(value)),
        ...elevatorIds,
      ]);
  expect(found(128)).toEqual([[1, 1, 2]]);
  expect(found(512)).toEqual([[5, 6, 0, 'E1']]);
  expect(found(256)).toEqual([
    [-6, 10, 2, 'E1', 'E2'],
    [-5, -2, 0, 'E1', 'E2'],
  ]);
}

/** The browser asks, too, before it goes back or closes the page. */
async function leaveEdits(page: Page) {
  await tool(page, 'Lift Point').tap();
  // The second press comes before the question, the third one before its answer.
  await Promise.all([page.goBack(), page.goBack()]);
  await button(page, 'Continue editing').waitFor();
  await page.goBack();
  await button(page, 'Continue editing').tap();
  await settle(page, 100);
  expect(await button(page, 'Continue editing').count()).toBe(0);
  const question = page.waitForEvent('dialog');
  await page.close({ runBeforeUnload: true });
  await (await question).dismiss();
  await page.getByRole('checkbox', { name: 'Lift B' }).waitFor();

  await page.goBack();
  await button(page, 'Confirm & Leave').tap();
  await page.waitForURL('**/map-page');
  await tool(page, 'Point Position').waitFor();
}

test('hands on the list of maps, and on the points of one', async () => {
  const page = await app.open('/map-manage', { account: 'demo', scene: 'idle' });
  await page.getByText('2026-02-03').waitFor();
  app.simulators.world.live = false;
  await moveMenu(page);
  await holdMap(page);
  await page.getByText('1F', { exact: true }).tap();
  await openPoints(page);
  await editPoints(page);
  await openPoints(page);
  await leaveEdits(page);
});
