import type { Page } from 'playwright-core';
import {
  countRenders,
  countWrites,
  drag,
  launchMap,
  placeOf,
  settle,
  slide,
  tapScene,
  viewOf,
} from './map';

const { openMap } = launchMap();

const selected = (page: Page) => page.evaluate('workshop.sceneManager.selectedPointId');

/** Whole scene units, and the heading in hundredths of a radian. */
const point = (page: Page, id: string) =>
  page.evaluate(`(() => {
    const isPoint = ({ pointId }) => pointId === '${id}';
    const { x, y, angle } = workshop.sceneManager.businessPoints.find(isPoint);
    return [Math.round(x), Math.round(y), Math.round(angle * 100) / 100];
  })()`);

/** The place on the screen that lies so many points from a business point, seen along its heading. */
async function beside(page: Page, [x, y]: [number, number], angle: number, dx: number, dy: number) {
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
  expect(held).toEqual([renders, 0]);
  expect(await page.evaluate('writes')).toBe(1);
  expect(await point(page, 'water')).toEqual([120, -140, 0.5]);
  expect(await viewOf(page)).toEqual(before);
});

test('a drag takes up another point, unless the screen or the robot forbids it', async () => {
  const page = await openMap('mode=editPoint');
  const before = await viewOf(page);
  await tapScene(page, 40, -50);
  await drag(page, [260, -50], [260, -120]);
  expect(await selected(page)).toBe('elevator-wait');
  expect(await point(page, 'elevator-wait')).toEqual([260, -120, 0.5]);
  expect(await point(page, 'charging')).toEqual([40, -50, 0.5]);

  await page.evaluate(
    'workshop.points.getState().setSupportedFeatures({ chargePileDetectSupport: true })',
  );
  await drag(page, [40, -50], [40, -120]);
  expect(await selected(page)).toBe('charging');
  await drag(page, [40, -50], [40, -120]);
  expect(await point(page, 'charging')).toEqual([40, -50, 0.5]);
  expect(await viewOf(page)).toEqual(before);

  await page.evaluate('workshop.sceneManager.setAllowSwitchPointSelectionInEdit(false)');
  await page.evaluate('workshop.sceneManager.selectBusinessPoint("start")');
  await settle(page);
  const from = await placeOf(page, [260, -120]);
  await slide(page, [[from, [from[0] - 50, from[1] + 20]]]);
  expect(await selected(page)).toBe('start');
  const { translateX, translateY } = await viewOf(page);
  expect(translateX).toBeCloseTo(before.translateX - 50);
  expect(translateY).toBeCloseTo(before.translateY + 20);
});

test('the handles turn a point, size the box of an elevator, and ask before they delete', async () => {
  const page = await openMap('mode=editPoint');
  await tapScene(page, 180, -50);
  // From its right side to its front: a quarter, anticlockwise.
  const water: [number, number] = [180, -50];
  await slide(page, [
    [await beside(page, water, 0.5, 0, 40), await beside(page, water, 0.5, 90, 0)],
  ]);
  expect(await point(page, 'water')).toEqual([180, -50, -1.07]);
  await page.touchscreen.tap(...(await beside(page, water, 0.5 - Math.PI / 2, 0, -40)));
  await page.getByText('Delete the point "water"?').waitFor();
  await page.getByText('Cancel').tap();

  await tapScene(page, 340, -70);
  const lift: [number, number] = [340, -70];
  await slide(page, [
    [await beside(page, lift, 0.5, -40, 40), await beside(page, lift, 0.5, -90, 10)],
  ]);
  const size = await page.evaluate(`(() => {
    const { assistWidth, assistHeight } = workshop.sceneManager.businessPoints.at(-1);
    return [assistWidth, assistHeight].map(Math.round);
  })()`);
  expect(size).toEqual([90, 20]);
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
  view.translateX += button.x + 5 - x;
  view.translateY += button.y + 5 - y;
  await page.evaluate(`workshop.sceneManager.setSceneTransform(${JSON.stringify(view)})`);
  await settle(page, 100);
  await tapDelete();
  await settle(page, 100);
  expect(await page.getByText('Delete the point "water"?').isVisible()).toBe(true);
});

test('while points are only selected, every drag moves the map', async () => {
  const page = await openMap('mode=selectPoint');
  await tapScene(page, 180, -50);
  const before = await viewOf(page);
  const from = await placeOf(page, [180, -50]);
  await slide(page, [[from, [from[0] + 50, from[1] - 30]]]);
  expect((await viewOf(page)).translateX).toBeCloseTo(before.translateX + 50);
  expect(await point(page, 'water')).toEqual([180, -50, 0.5]);
});
