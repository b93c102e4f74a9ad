/*
 * Edits the points of the Lobby by touch and checks what the simulator holds after saving, then
 * how the app and the browser guard edits that are not saved. Places are given in metres and
 * turned into window pixels for each touch. That conversion assumes the view in which the map
 * opens, so a test that pans or zooms could not go on using it.
 */
import type { Page } from 'playwright-core';
import { launchApp } from './launch';
import { holdProps, settle, slide } from './map';
import { button } from './pages';

const app = launchApp();

type Place = [x: number, y: number];

/** Where a place of the Lobby is drawn, given in metres: at first its whole width fits the view. */
async function placeOf(page: Page, [x, y]: Place): Promise<Place> {
  const view = (await page.locator('canvas').last().boundingBox())!;
  // The canvas is 30 metres wide with (2.6, 2.85) in its middle. At a width of 390 pixels the
  // scale is 13, so (5.6, 2.85) is drawn 39 pixels to the right of the middle. Metres grow upwards
  // and pixels downwards, hence the minus for y.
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

const mapIsThere = async (page: Page) => {
  // Waiting for the text to appear comes first: before loading begins it is absent too, and the
  // second wait would end at once.
  await page.getByText('Loading...').waitFor();
  await page.getByText('Loading...').waitFor({ state: 'detached' });
};

test('cloud: placed, moved, turned and deleted points are stored by the check mark', async () => {
  const { world, received } = app.simulators;
  const page = await app.open('/map-page', { account: 'demo', scene: 'idle' });
  await page.getByText('Lobby', { exact: true }).last().waitFor();
  await tool(page, 'Point Position').tap();
  await mapIsThere(page);

  // The first edit of all, and nothing but the map is drawn anew.
  await tap(page, [-3.5, 10]);
  // Held after the tap, so that what the selection itself redraws is not listed.
  await holdProps(page);
  await drag(page, [-3.5, 10], [5, 6]);
  expect(await page.evaluate('redrawn()')).toEqual(['100cm']);
  await tap(page, [2.6, -2]);

  await tool(page, 'Lift Point').tap();
  for (const name of ['Lift A', 'Lift B'])
    await page.getByRole('checkbox', { name, exact: true }).tap();
  // The new lift point is picked up in the middle of the view.
  await drag(page, [2.6, 2.85], [-5, -2]);

  // The water point, and its delete handle: it looks to the left.
  await tap(page, [13.8, -4.5]);
  // HANDLE is about 3.08 metres, so this taps at y -7.58, below the point.
  await tap(page, [13.8, -4.5 - HANDLE]);
  await page.getByText('Delete "Water point"?').waitFor();
  await page.getByRole('alert').getByRole('button', { name: 'Confirm' }).tap();
  await tool(page, 'Water point').tap();
  await tool(page, 'Set current location').tap();
  await settle(page, 100);

  await drag(page, [-8, -4.5], [1, 1]);
  // The handle moves from below the point to its right, a quarter turn. A heading of π/2, about
  // 1.57, rounds to the 2 expected below.
  await drag(page, [1, 1 - HANDLE], [1 + HANDLE, 1]);

  await button(page, 'Save').tap();
  await page.waitForURL('**/map-page');
  // All edits go out in a single POST; other methods on the same path are left out of the count.
  expect(received.find('/map/mapPoint').filter(({ method }) => method === 'POST')).toHaveLength(1);
  // Touches land on pixels and not on exact metres, so values are rounded: a point at (4.96, 6.03)
  // with heading 0 and lift E1 gives [5, 6, 0, 'E1'].
  const found = (type: number) =>
    world.points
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
});

test('the browser asks, too, before it goes back or closes the page', async () => {
  const page = await app.open('/map-page', { account: 'demo', scene: 'idle' });
  await page.getByText('Lobby', { exact: true }).last().waitFor();
  await tool(page, 'Point Position').tap();
  await mapIsThere(page);
  // Choosing this tool is the only edit here, and the questions below depend on it.
  await tool(page, 'Lift Point').tap();

  // The second press comes before the first one is answered.
  await Promise.all([page.goBack(), page.goBack()]);
  await button(page, 'Continue editing').tap();
  await settle(page, 100);
  // Two presses must lead to one question; a second one would still be open after the answer.
  expect(await button(page, 'Continue editing').count()).toBe(0);
  // The wait begins before the page is closed, so the dialog cannot be missed. Dismissing it keeps
  // the page open, and the checkbox shows that the edit is still there.
  const question = page.waitForEvent('dialog');
  await page.close({ runBeforeUnload: true });
  await (await question).dismiss();
  await page.getByRole('checkbox', { name: 'Lift B' }).waitFor();

  // Having stayed twice must not use up the question: it has to come again.
  await page.goBack();
  await button(page, 'Confirm & Leave').tap();
  await page.waitForURL('**/map-page');
  await tool(page, 'Point Position').waitFor();
});
