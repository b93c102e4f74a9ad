import type { Page } from 'playwright-core';
import { ask, launchMap, placeOf, settle, slide, waitForMap } from './map';

const { app, openMap } = launchMap();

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
  const page = await openMap();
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
    await settle(page, 100);
    await make();
    await settle(page, 500);
    expect([move, ...(await colorsAt(page, points))]).toEqual([move, ...colors]);
  }
});

test('of maps that follow each other fast, each that loads is fitted with its own picture', async () => {
  const page = await app.open('/scene?scene=empty');
  await page.waitForFunction('globalThis.workshop?.containerReady');
  const draw = (color: string) =>
    page.evaluate((fill) => {
      const canvas = document.createElement('canvas');
      const context = canvas.getContext('2d')!;
      context.fillStyle = fill;
      context.fillRect(0, 0, canvas.width, canvas.height);
      return canvas.toDataURL().split(',')[1]!;
    }, color);
  const maps = { slow: await draw('#c00000'), quick: await draw('#00c000') };
  for (const [name, image] of Object.entries(maps)) {
    await page.route(`**/${name}.png`, async (route) => {
      if (name === 'slow') await new Promise((go) => setTimeout(go, 400));
      await route.fulfill({ contentType: 'image/png', body: Buffer.from(image, 'base64') });
    });
  }
  const show = (name: string) =>
    page.evaluate(`workshop.sceneManager.setSceneImageSource({ uri: '/${name}.png' })`);
  const middle: [number, number][] = [[75, -37]];
  const shown = async (times: number) => {
    await waitForMap(page, times);
    return [await ask(page, ({ rasterReady }) => rasterReady), ...(await colorsAt(page, middle))];
  };

  await show('slow');
  await show('quick');
  await settle(page, 600);
  expect(await shown(1)).toEqual([1, '0 192 0']);
  await show('slow');
  expect(await shown(2)).toEqual([2, '192 0 0']);
  // The same address again is a new map.
  await show('slow');
  expect(await shown(3)).toEqual([3, '192 0 0']);
  await show('missing');
  await waitForMap(page, 4);
  app.errors.splice(0); // The browser says that one is missing.
});
