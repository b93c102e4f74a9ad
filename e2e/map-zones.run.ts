import type { Page } from 'playwright-core';
import { countRenders, countWrites, drag, launchMap, settle, tapScene, viewOf } from './map';

const { openMap } = launchMap();

const counts = (page: Page) => page.evaluate('[renders, writes]') as Promise<[number, number]>;

/** Rounded to whole scene units, the rotation to hundredths of a radian. */
const zone = (page: Page, id: string) =>
  page.evaluate(`(() => {
    const zone = workshop.sceneManager.graphics.find((graphic) => graphic.id === '${id}');
    const { x, y, width, height, points, transform } = zone;
    if (points) return points.map((point) => [point.x, point.y].map(Math.round));
    return [...[x, y, width, height].map(Math.round), Math.round(transform.rotation * 100) / 100];
  })()`);

async function select(page: Page, id: string) {
  await page.evaluate(`workshop.sceneManager.setSelectedId('${id}')`);
  await settle(page);
}

test('a zone follows the finger without a render, and is written once', async () => {
  const page = await openMap('mode=editVertex', { initScript: countRenders });
  await countWrites(page, 'updateGraphic');
  await tapScene(page, 85, -430);
  const [renders] = await counts(page);
  let held: number[] = [];
  await drag(page, [85, -430], [150, -300], async () => {
    held = await counts(page);
  });
  expect(held).toEqual([renders, 0]);
  expect((await counts(page))[1]).toBe(1);
  expect(await zone(page, 'zone-rect')).toEqual([105, -330, 90, 60, 0.4]);

  // The next one begins where this one ended: by the handle above it, to the right.
  const reach = 30 + 32 / (await viewOf(page)).scale;
  const handle = [150 + Math.sin(0.4) * reach, -300 - Math.cos(0.4) * reach] as [number, number];
  await drag(page, handle, [230, -300]);
  expect(await zone(page, 'zone-rect')).toEqual([105, -330, 90, 60, 1.57]);
  // Turned by a quarter, its right side lies below.
  await drag(page, [120, -255], [110, -235]);
  expect(await zone(page, 'zone-rect')).toEqual([90, -325, 110, 70, 1.57]);
  expect((await counts(page))[1]).toBe(3);
});

test('a new vertex comes out of the middle of an edge; others move once they are selected', async () => {
  const page = await openMap('mode=editVertex');
  await select(page, 'zone-polygon');
  await drag(page, [80, -365], [80, -400]);
  const outline = [
    [30, -360],
    [80, -400],
    [130, -370],
    [110, -290],
    [50, -280],
  ];
  expect(await zone(page, 'zone-polygon')).toEqual(outline);
  expect(await page.evaluate('workshop.sceneManager.selectedControlPoint')).toBe('point_1');

  const before = await viewOf(page);
  await drag(page, [110, -290], [150, -250]);
  expect(await zone(page, 'zone-polygon')).toEqual(outline);
  const moved = (await viewOf(page)).translateX - before.translateX;
  expect(moved).toBeCloseTo(40 * before.scale);

  await tapScene(page, 110, -290);
  await drag(page, [110, -290], [150, -250]);
  outline[3] = [150, -250];
  expect(await zone(page, 'zone-polygon')).toEqual(outline);
});

test('a side that was pushed past the other comes back with the finger', async () => {
  const page = await openMap('mode=editVertex', { hasTouch: false, isMobile: false });
  await select(page, 'zone-ellipse');
  const { x, y } = (await page.locator('canvas').last().boundingBox())!;
  const { translateX, translateY, scale } = await viewOf(page);
  const moveTo = (sceneX: number, sceneY: number) =>
    page.mouse.move(x + translateX + sceneX * scale, y + translateY + sceneY * scale, { steps: 5 });
  await moveTo(340, -400);
  await page.mouse.down();
  await moveTo(200, -480);
  await moveTo(350, -380);
  await page.mouse.up();
  await settle(page);
  expect(await zone(page, 'zone-ellipse')).toEqual([250, -460, 100, 80, 0]);
});

test('a zone that is selected during the drag of another keeps its shape', async () => {
  const page = await openMap('mode=editVertex');
  await select(page, 'zone-rect');
  const ellipse = await zone(page, 'zone-ellipse');
  await drag(page, [85, -430], [150, -300], () => select(page, 'zone-ellipse'));
  expect(await zone(page, 'zone-ellipse')).toEqual(ellipse);
  await drag(page, [295, -430], [295, -400]);
  expect(await zone(page, 'zone-ellipse')).toEqual([250, -430, 90, 60, 0]);
});
