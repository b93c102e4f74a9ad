/*
 * Tests the editing of business points with touch: dragging one, and asking before it is deleted.
 * A point is selected by a tap first, and its handles are then found from its place and heading.
 * Counters in the page tell whether a drag has rendered or written anything, and must be in place
 * before the finger goes down.
 */
import type { Page } from 'playwright-core';
import {
  countRenders,
  countWrites,
  drag,
  launchMap,
  placeOf,
  settle,
  tapScene,
  viewOf,
} from './map';

const { openMap } = launchMap();

/** Whole scene units, and the heading in hundredths of a radian. */
const point = (page: Page, id: string) =>
  page.evaluate(`(() => {
    const isPoint = ({ pointId }) => pointId === '${id}';
    const { x, y, angle } = workshop.sceneManager.businessPoints.find(isPoint);
    return [Math.round(x), Math.round(y), Math.round(angle * 100) / 100];
  })()`);

/** The place on the screen that lies so many points from a business point, seen along its heading. */
async function beside(page: Page, [x, y]: [number, number], angle: number, dx: number, dy: number) {
  // Turns the offset by the heading before adding it to the place on the screen. With 0, -40 and a
  // heading of 0.5, the result is about 19 to the right and 35 up.
  const [left, top] = await placeOf(page, [x, y]);
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  return [left + dx * cos - dy * sin, top + dx * sin + dy * cos] as [number, number];
}

test('a point follows the finger without a render, and is written once', async () => {
  const page = await openMap('mode=editPoint', { initScript: countRenders });
  await countWrites(page, 'updateBusinessPoint');
  await tapScene(page, 180, -50);
  const renders = await page.evaluate('renders');
  const before = await viewOf(page);
  let held: unknown;
  await drag(page, [190, -60], [130, -150], async () => {
    held = await page.evaluate('[renders, writes]');
  });
  // The finger is still down here, so the move is visible without a render and not yet written.
  expect(held).toEqual([renders, 0]);
  expect(await page.evaluate('writes')).toBe(1);
  // The finger moved by -60, -90 and the point with it, from 180, -50, though it was held 10 units
  // off its middle. The heading stays as it was.
  expect(await point(page, 'water')).toEqual([120, -140, 0.5]);
  expect(await viewOf(page)).toEqual(before);
});

test('a question that opens under the finger waits for an answer', async () => {
  const page = await openMap('mode=editPoint');
  await tapScene(page, 180, -50);
  const tapDelete = async () => {
    const handle = await beside(page, [180, -50], 0.5, 0, -40);
    await page.touchscreen.tap(...handle);
    return handle;
  };
  const [x, y] = await tapDelete();
  const button = (await page.getByText('Delete', { exact: true }).boundingBox())!;
  await page.getByText('Cancel').tap();
  const view = await viewOf(page);
  // Moves the map until the handle lies 5 points inside the corner of the Delete button, so that
  // the second tap opens the question with the button under the finger.
  view.translateX += button.x + 5 - x;
  view.translateY += button.y + 5 - y;
  await page.evaluate(`workshop.sceneManager.setSceneTransform(${JSON.stringify(view)})`);
  await settle(page, 100);
  await tapDelete();
  await settle(page, 100);
  expect(await page.getByText('Delete the point "water"?').isVisible()).toBe(true);
});
