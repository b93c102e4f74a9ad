import type { Page } from 'playwright-core';
import { buildWorkshop } from '../scripts/bundles.mjs';
import { launchApp } from './launch';
import { ask, placeOf, slide, waitForMap } from './map';

const app = launchApp(buildWorkshop);

/** What the resting picture of the map shows at scene points. */
async function colorsAt(page: Page, points: [x: number, y: number][]) {
  const places = await Promise.all(points.map((point) => placeOf(page, point)));
  return page.evaluate(
    (wanted) =>
      wanted.map(([x, y]) => {
        for (const canvas of [...document.querySelectorAll('canvas')].reverse()) {
          const { left, top, right, bottom } = canvas.getBoundingClientRect();
          const pixels = canvas.getContext('2d');
          if (!pixels || x! < left || x! >= right || y! < top || y! >= bottom) continue;
          const ratio = canvas.width / (right - left);
          const [r, g, b] = pixels.getImageData((x! - left) * ratio, (y! - top) * ratio, 1, 1).data;
          return `${r} ${g} ${b}`;
        }
        return 'nothing';
      }),
    places,
  );
}

test('the picture of the map lies where the view says, after every way to move it', async () => {
  const page = await app.open('/scene');
  await waitForMap(page);
  // A zone, and the floor beside it.
  const points: [number, number][] = [
    [85, -430],
    [30, -380],
  ];
  const colors = await colorsAt(page, points);
  expect(new Set(colors).size).toBe(2);

  const moves = {
    pan: () =>
      slide(page, [
        [
          [200, 500],
          [240, 430],
        ],
      ]),
    turn: () =>
      slide(page, [
        [
          [150, 400],
          [200, 330],
        ],
        [
          [250, 400],
          [200, 470],
        ],
      ]),
    zoom: () =>
      slide(page, [
        [
          [150, 500],
          [120, 500],
        ],
        [
          [250, 500],
          [280, 500],
        ],
      ]),
    'look at the top left corner': () =>
      ask(page, ({ sceneManager }) =>
        sceneManager.setSceneTransform({
          translateX: 20,
          translateY: 1500,
          scale: 3,
          rotation: 0,
        }),
      ),
  };
  for (const [move, make] of Object.entries(moves)) {
    await ask(page, ({ sceneManager }) => sceneManager.resetSceneView());
    await page.waitForTimeout(100);
    await make();
    await page.waitForTimeout(500);
    expect([move, ...(await colorsAt(page, points))]).toEqual([move, ...colors]);
  }
});
