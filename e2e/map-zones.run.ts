/*
 * Drags a zone of the workshop scene and compares the page's counters of renders and writes while
 * the finger is still down and after it has lifted.
 */
import type { Page } from 'playwright-core';
import { ask, countRenders, countWrites, drag, launchMap, tapScene } from './map';

const { openMap } = launchMap();

const counts = (page: Page) => page.evaluate('[renders, writes]') as Promise<[number, number]>;

test('a zone follows the finger without a render, and is written once', async () => {
  const page = await openMap('mode=editVertex', { initScript: countRenders });
  await countWrites(page, 'updateGraphic');
  await tapScene(page, 85, -430);
  // Read after the tap, so that renders caused by selecting the zone are not blamed on the drag.
  const [renders] = await counts(page);
  let held: number[] = [];
  await drag(page, [85, -430], [150, -300], async () => {
    held = await counts(page);
  });
  expect(held).toEqual([renders, 0]);
  expect((await counts(page))[1]).toBe(1);
  // A precision of 0 digits lets x and y be off by less than 0.5.
  expect(
    await ask(page, ({ sceneManager }) =>
      sceneManager.graphics.find(({ id }) => id === 'zone-rect'),
    ),
  ).toMatchObject({ x: expect.closeTo(105, 0), y: expect.closeTo(-330, 0) });
});
