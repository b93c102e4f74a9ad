/*
 * Compares the drawn map with known colours at known scene places. One test fills a scene with
 * everything it can hold and looks at one spot for each thing; another moves the view in several
 * ways and expects the same colours at the same places; the last lets maps overtake each other
 * while loading. Colours are read through the current view, so a wrong colour means that picture
 * and view disagree. The functions that build the scene run inside the page and can use only what
 * exists there.
 */
import type { Page } from 'playwright-core';
import type { workshop } from '../dev/SceneWorkshop';
import { ask, colorsAt, launchMap, settle, slide, waitForMap } from './map';

const { app, openMap } = launchMap();

/** Runs in the page: an image with marks in it, as an address. */
function drawImage(
  side: number,
  ground: string,
  ...marks: [color: string, x: number, y: number][]
) {
  const canvas = document.createElement('canvas');
  canvas.width = side;
  canvas.height = side;
  const context = canvas.getContext('2d')!;
  context.fillStyle = ground;
  context.fillRect(0, 0, side, side);
  for (const [color, x, y] of marks) {
    context.fillStyle = color;
    context.fillRect(x, y, 8, 8);
  }
  return canvas.toDataURL();
}

/** Runs in the page: what the scene to edit has not, on a map whose lower-left corner is at -3, 2 m. */
function addTheRest({ sceneManager, live }: typeof workshop) {
  // The middle of the red mark, pixel 464, 204, must appear at 202, -418. That fits two pixels to
  // a unit and ten units to a metre: 464 / 2 - 30 = 202, and, counted from the lower edge, (1000 -
  // 204) / 2 + 20 = 418, with up as negative.
  sceneManager.setSceneImageSource(
    { uri: drawImage(1000, '#ffffff', ['#ff0000', 460, 200]) },
    { x: -3, y: 2 },
  );
  // Forty pixels cover 20 units from 150, -250 upwards, so 160, -260 is the middle. Half of the
  // green over white gives 127 227 127.
  sceneManager.setCleanAreaJobImages([
    { jobImgUrl: drawImage(40, 'rgba(0, 200, 0, 0.5)'), originX: 15, originY: 25 },
  ]);
  const item = { mapId: '', planId: 'run', visible: true, version: 1, updatedAt: 1 };
  const { replacePlanningScene, setDynamicDrivingPath, setDynamicRaster, upsertRobots } =
    live.getState();
  const box = (x: number, y: number) => [
    { x, y },
    { x: x + 40, y },
    { x: x + 40, y: y + 30 },
    { x, y: y + 30 },
  ];
  // The wall turns about its middle, 365, -245, and then covers 360 to 370 across. Turned about
  // its corner at 345, -250 it would miss the spot that is looked at.
  replacePlanningScene({
    areas: [{ ...item, id: 'area', planType: 2, points: box(150, -480) }],
    areaPaths: [],
    lines: [],
    walls: [{ ...item, id: 'wall', x: 345, y: -250, width: 40, height: 10, rotation: Math.PI / 2 }],
  });
  setDynamicRaster({ ...item, imageBitmap: drawImage(40, '#ff8800'), originX: 18, originY: 33 });
  // The first two corners of the box make a level line from 340 to 380 at -20.
  setDynamicDrivingPath({ ...item, points: box(340, -20).slice(0, 2) });
  // A quarter turn points the robot down the screen, so its front is looked for at -27.3 and its
  // back at -31.35, on either side of -30.
  upsertRobots([{ ...item, id: 'robot', x: 370, y: -30, angle: Math.PI / 2, imageKey: '' }]);
}

type Spot = [what: string, x: number, y: number, color: string];

const spots: Spot[] = [
  ['a marked pixel of the map', 202, -418, '255 0 0'],
  ['zones', 85, -430, '255 167 167'],
  ['an ellipse', 295, -430, '178 202 246'],
  ['a polygon', 80, -320, '197 161 145'],
  ['a plan', 60, -180, '215 228 253'],
  ['a wall', 280, -175, '131 170 241'],
  ['a point', 33, -50, '31 161 79'],
  ['a cleaned area', 160, -260, '127 227 127'],
  ['the map that grows', 190, -335, '255 136 0'],
  ['the running plan', 170, -460, '227 250 252'],
  ['its wall, turned', 365, -245, '131 170 241'],
];

/** About 365, -35, where two lines of the grid cross. */
const closeSpots: Spot[] = [
  ['the front of the robot, which drives down', 370, -27.3, '47 111 237'],
  ['its back', 370, -31.35, '148 163 184'],
  ['its way', 350, -20, '47 128 237'],
  ['the grid', 365, -42, '230 230 230'],
];

/** The spots with the colours that they have: those expected, when they are as good as that. */
async function look(page: Page, expected: Spot[]): Promise<Spot[]> {
  const colors = await colorsAt(
    page,
    expected.map(([, x, y]) => [x, y]),
  );
  return expected.map(([what, x, y, color], i) => {
    const found = colors[i]!.split(' ').map(Number);
    // Each channel may be off by 3, as blending and scaling round differently. A close colour is
    // returned as the expected text, so that the lists compare as equal and a failure shows just
    // the spots that differ.
    const isClose = color.split(' ').every((value, k) => Math.abs(Number(value) - found[k]!) <= 3);
    return [what, x, y, isClose ? color : colors[i]!];
  });
}

test.each([
  ['phone', ''],
  ['browser', 'browser'],
])('a %s shows all that a map holds, in its place', async (_, setting) => {
  const page = await openMap(setting);
  // Functions are sent to the page as text and lose what surrounds them, so the helper that
  // addTheRest calls has to be put there as a global first.
  await page.evaluate(`globalThis.drawImage = ${drawImage}`);
  await ask(page, addTheRest);
  // The scene came with a map of its own, and the new picture is the second one.
  await waitForMap(page, 2);
  expect(await look(page, spots)).toEqual(spots);
  await ask(page, ({ sceneManager }) =>
    sceneManager.followTarget({ x: 365, y: -35, angle: 0, scale: 8 }),
  );
  await settle(page, 500);
  expect(await look(page, closeSpots)).toEqual(closeSpots);
});

test('the picture of the map lies where the view says, after every way to move it', async () => {
  const page = await openMap();
  // A zone, and the floor beside it.
  const points: [number, number][] = [
    [85, -430],
    [30, -380],
  ];
  const colors = await colorsAt(page, points);
  // If both places had the same colour, a picture that slipped from one to the other would go
  // unnoticed.
  expect(new Set(colors).size).toBe(2);

  const moves = {
    pan: () =>
      slide(page, [
        [
          [200, 500],
          [240, 430],
        ],
      ]),
    // The fingers make a quarter turn about 200, 400 and go from 50 to 70 away from it, so this
    // also enlarges the map by 1.4.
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
    // Every move starts from the same view; otherwise the later ones would build on the earlier.
    await ask(page, ({ sceneManager }) => sceneManager.resetSceneView());
    await settle(page, 100);
    await make();
    await settle(page, 500);
    expect([move, ...(await colorsAt(page, points))]).toEqual([move, ...colors]);
  }
});

test('of maps that follow each other fast, each that loads is fitted with its own picture', async () => {
  const page = await app.open('/scene?scene=empty');
  // There is no map in this scene yet, so the wait is for the container alone.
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
      // The answer for the slow map comes 400 ms late, well after that for the quick one, although
      // it was asked for first.
      if (name === 'slow') await new Promise((go) => setTimeout(go, 400));
      await route.fulfill({ contentType: 'image/png', body: Buffer.from(image, 'base64') });
    });
  }
  const show = (name: string) =>
    page.evaluate(`workshop.sceneManager.setSceneImageSource({ uri: '/${name}.png' })`);
  const middle: [number, number][] = [[70, -30]];
  const shown = async (times: number) => {
    await waitForMap(page, times);
    return [await ask(page, ({ rasterReady }) => rasterReady), ...(await colorsAt(page, middle))];
  };

  await show('slow');
  await show('quick');
  // Longer than the delay of 400 ms, so the late answer has had its chance to replace the quick
  // map.
  await settle(page, 600);
  // The count is 1, not 2: the map that was overtaken is neither shown nor announced. 192 is c0 in
  // decimal.
  expect(await shown(1)).toEqual([1, '0 192 0']);
  await show('slow');
  expect(await shown(2)).toEqual([2, '192 0 0']);
  // The same address again is a new map.
  await show('slow');
  expect(await shown(3)).toEqual([3, '192 0 0']);
  await show('missing');
  // A picture that can't be loaded also raises the count, so whoever waits for the map is not left
  // waiting.
  await waitForMap(page, 4);
  app.errors.splice(0); // The browser says that one is missing.
});
