/*
 * Checks how the scene of the workshop page answers to fingers: one on empty ground pans it, two
 * zoom it, and a reload keeps its mode. The tests act through the touch helpers but read the
 * outcome from the scene manager, so they compare transforms and selections, not pixels.
 */
import type { Page } from 'playwright-core';
import { ask, launchMap, settle, slide, tapScene, viewOf, waitForMap } from './map';

const { openMap } = launchMap();

test('a finger on empty ground moves the map with it, whatever is edited', async () => {
  const page = await openMap('mode=navigate');
  // Each row gives a mode, the scene manager's method that selects in it, and the ids to select
  // before a drag.
  const cases = [
    ['navigate', 'setSelectedId', ''],
    ['select', 'setSelectedId', '', 'zone-rect'],
    ['editVertex', 'setSelectedId', '', 'zone-rect', 'zone-polygon'],
    ['selectPoint', 'selectBusinessPoint', '', 'water'],
    ['editPoint', 'selectBusinessPoint', '', 'water'],
    ['selectPlanning', 'setSelectedPlanningId', '', 'plan-area'],
    ['selectStaticPlanning', 'setSelectedPlanningId', ''],
    ['editPlanning', 'setSelectedPlanningId', '', 'plan-area', 'plan-route', 'wall'],
  ];
  const moves: Record<string, number[]> = {};
  for (const [mode, select, ...ids] of cases) {
    for (const id of ids) {
      await page.evaluate(
        `workshop.sceneManager.setMode('${mode}'); workshop.sceneManager.${select}('${id}' || null)`,
      );
      await settle(page, 100);
      const before = await viewOf(page);
      // Down and up again: below the map there is nothing but the ground.
      const turn = Object.keys(moves).length % 2 === 0 ? 1 : -1;
      // With a turn of 1 the finger goes from (200, 750) to (230, 790), with -1 from (200, 790) to
      // (170, 750).
      await slide(page, [
        [
          [200, 770 - 20 * turn],
          [200 + 30 * turn, 770 + 20 * turn],
        ],
      ]);
      const after = await viewOf(page);
      // Multiplying by the turn takes the direction out again: a shift of (-30, -40) at turn -1 is
      // noted as [30, 40].
      moves[`${mode} ${id}`] = [
        Math.round(after.translateX - before.translateX) * turn,
        Math.round(after.translateY - before.translateY) * turn,
      ];
    }
  }
  // The expected object is built from the same keys, so a failure shows the mode and id whose drag
  // went astray.
  expect(moves).toEqual(Object.fromEntries(Object.keys(moves).map((name) => [name, [30, 40]])));
});

/** Spreads two fingers about the same place. */
const spread = (page: Page, from: number, to: number) =>
  slide(
    page,
    [-1, 1].map((side) => [
      [195 + side * from, 500],
      [195 + side * to, 500],
    ]),
  );

test('two fingers zoom about the place between them, up to the limit', async () => {
  const page = await openMap('mode=editVertex');
  const { y } = (await page.locator('canvas').last().boundingBox())!;
  // The scene point under the window place (195, 500). This takes the canvas to begin at x 0 and
  // the view not to be rotated.
  const middle = ({ translateX, translateY, scale }: Awaited<ReturnType<typeof viewOf>>) => ({
    x: (195 - translateX) / scale,
    y: (500 - y - translateY) / scale,
  });
  const before = await viewOf(page);
  await spread(page, 50, 150);
  const after = await viewOf(page);
  expect(after.scale / before.scale).toBeGreaterThan(1.5);
  // The fingers move one after the other, so the middle sways a little.
  expect(Math.abs(middle(after).x - middle(before).x)).toBeLessThan(5);
  expect(Math.abs(middle(after).y - middle(before).y)).toBeLessThan(1);
  // Each spread widens the gap from 40 to 360 pixels, ninefold, so four of them push well past the
  // limit of 10.
  for (let i = 0; i < 4; i++) await spread(page, 20, 180);
  expect((await viewOf(page)).scale).toBe(10);
});

test('a scene loaded anew keeps its mode, and its map is ready once', async () => {
  const page = await openMap('mode=editPoint');
  await page.getByRole('button', { name: 'Reload' }).tap();
  // A count of 1 may still stand from the first load and would end the wait at once. The wait
  // accepts more than 2 as well, so the exact numbers are checked below.
  await waitForMap(page, 2);
  await tapScene(page, 180, -50);
  expect(
    await ask(page, ({ sceneManager, rasterReady, containerReady }) => [
      sceneManager.mode,
      sceneManager.selectedPointId,
      rasterReady,
      containerReady,
    ]),
  ).toEqual(['editPoint', 'water', 2, 2]);
});
