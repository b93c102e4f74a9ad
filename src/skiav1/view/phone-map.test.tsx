/*
 * Runs the whole map as a phone would and judges it by the colours it shows at places of the
 * scene. The tests change the scene through its manager, or by a finger, wait for real time to
 * pass, and look again. Some also count frames, renders, writes or native objects, since a right
 * picture alone doesn't show that it was reached without needless work. Most first make sure that
 * the colours they compare differ, or that a change would be noticed.
 */
import { Skia } from '@shopify/react-native-skia';
import { waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { countAlive } from '@/dev/count-alive';
import { driveRobot } from '@/dev/drive-robot';
import { drawImage, fillScene, replaceAll } from '@/dev/full-scene';
import { CLOSE_SPOTS, CLOSE_VIEW, nameColors, SPOTS } from '@/dev/spots';
import { openPhoneMap, shown } from '@/jest/phone-map';
import { pause } from '@/lib/pause';
import type { SceneMode } from '../graphics/types';
import { claimScene } from '../scene/claim';
import { useLiveOverlayStore } from '../scene/live-overlay-store';

/**
 * Only declared here: the count is kept elsewhere, and the drag test sets it to zero before the
 * finger goes down.
 */
declare let renders: number;

type Place = [x: number, y: number];

const ZONE: Place = [85, -430];
const FLOOR: Place = [30, -380];

// Without this a mocked fetch, such as the one that never answers, would also serve the tests that
// follow.
afterEach(() => jest.restoreAllMocks());

test('a phone shows all that a map holds, in its place', async () => {
  const { manager, colorsAt } = await openPhoneMap();
  // Gives the spots back as they look, so that they can be compared with the list itself.
  const look = (spots: typeof SPOTS) =>
    nameColors(spots, colorsAt(spots.map(([, x, y]): Place => [x, y])));
  fillScene(manager);
  await waitFor(() => expect(look(SPOTS)).toEqual(SPOTS));
  manager.followTarget(CLOSE_VIEW);
  await waitFor(() => expect(look(CLOSE_SPOTS)).toEqual(CLOSE_SPOTS));
});

test('the picture of the map lies where the view says, while that moves and at rest', async () => {
  const { manager, colorsAt } = await openPhoneMap();
  manager.setSceneImageSource({ uri: drawImage(1000, '#ffffff') }); // 50 m wide
  await pause(1000);
  const colors = colorsAt([ZONE, FLOOR]);
  // If both places had one colour, a picture in the wrong place could pass below.
  expect(new Set(colors).size).toBe(2);
  const edgeOfMark: Place = [50, -50];
  // At the first, smaller scale a mark still covers this place. The end of the test zooms in until
  // it doesn't.
  expect(colorsAt([edgeOfMark])).not.toEqual(['255 255 255']);
  const start = manager.getSceneTransform();
  const views = {
    moved: { ...start, translateX: 40, translateY: 480 },
    turned: { translateX: 380, translateY: 500, scale: 0.9, rotation: -0.8 },
    larger: { translateX: -25, translateY: 807, scale: 1.5, rotation: 0 },
    'at the top left corner': { translateX: 20, translateY: 1500, scale: 3, rotation: 0 },
  };
  for (const [name, view] of Object.entries(views)) {
    manager.setSceneTransform(view);
    // Looks twice for each view: soon after the change, while the map counts as moving, and again
    // when it has come to rest.
    await pause(50);
    expect([name, colorsAt([ZONE, FLOOR])]).toEqual([name, colors]);
    await pause(400);
    expect([name, colorsAt([ZONE, FLOOR])]).toEqual([name, colors]);
  }
  // Marks keep their size on the screen.
  manager.setSceneTransform({ translateX: 20, translateY: 400, scale: 3, rotation: 0 });
  // The place is now 170 points from the left and 250 from the top. The mark has not grown with
  // the map, so the white picture shows there.
  await pause(450);
  expect(colorsAt([edgeOfMark])).toEqual(['255 255 255']);
});

test.each(['linear', 'nearest'] as const)(
  'from afar a map still shows its small things: %s sampling',
  async (filter) => {
    const { manager, colorsAt } = await openPhoneMap({ isEmpty: true });
    manager.setFilterMode(filter);
    // Marks 137 pixels apart are 137 × 0.5 × 0.05 = 3.425 points apart on the screen. So they fall
    // differently between its pixels, and sampling that skips some of the image would lose a few.
    const pixels = Array.from({ length: 20 }, (_, i) => 100 + 137 * i);
    const marks = pixels.map((x): [string, number, number] => ['#000000', x, 100]);
    manager.setSceneImageSource({ uri: drawImage(3000, '#ffffff', ...marks) });
    await pause(1000);
    // A mark takes a fifth of a point.
    manager.setSceneTransform({ translateX: 50, translateY: 300, scale: 0.05, rotation: 0 });
    await pause(500);
    // Bare picture, to show that white is what a lost mark would leave.
    expect(colorsAt([[20, -20]])).toEqual(['255 255 255']);
    // The middle of a mark is 4 pixels in from its corner, and a pixel is half a unit. Rows count
    // from the top but the scene from the bottom: the first mark lies at (52, -1448).
    const colors = colorsAt(pixels.map((x): Place => [(x + 4) / 2, -(3000 - 104) / 2]));
    expect(colors).not.toContain('255 255 255');
  },
);

test('a phone draws only what moves, and nothing of a map under another screen', async () => {
  // Must come before the map opens, to catch the listeners that it adds.
  const listen = jest.spyOn(AppState, 'addEventListener');
  const { manager, placeOf, colorsAt, colorsOnScreen, focus } = await openPhoneMap();
  manager.setSceneImageSource({ uri: drawImage(1000, '#ffffff') });
  await pause(1000);
  // Keeps something moving, so that frames are due for as long as the map is in front.
  const stop = driveRobot();
  await pause(100);
  const colors = colorsAt([ZONE, FLOOR]);
  expect(new Set(colors).size).toBe(2);
  // Watched only from here on: textures made while the map opened don't count.
  const textures = jest.spyOn(Skia.Surface, 'MakeOffscreen');
  const framesIn = async (ms: number) => {
    const before = shown.frames;
    await pause(ms);
    return shown.frames - before;
  };
  expect(await framesIn(200)).toBeGreaterThan(0);
  // The robot moves over textures that are there already; a new one for each frame would be
  // costly.
  expect(textures).not.toHaveBeenCalled();

  // The user comes back from another app: an iPhone has drawn nothing meanwhile.
  for (const state of ['background', 'active'] as const) {
    // Plays the change of app state to every listener caught above, first away and then back.
    for (const [type, tell] of listen.mock.calls) if (type === 'change') tell(state);
  }
  // What the textures held may be gone after that, so two are made anew.
  await waitFor(() => expect(textures).toHaveBeenCalledTimes(2));

  focus(false);
  // Longer than a change of screens takes. After it not one frame may be drawn, though the robot
  // drives on.
  await pause(1100);
  expect(await framesIn(300)).toBe(0);
  focus(true);
  await pause(100);
  expect(colorsAt([ZONE, FLOOR])).toEqual(colors);
  expect(await framesIn(200)).toBeGreaterThan(0);
  stop();

  // The screen that comes over it takes the scene: until it has arrived, this one is still seen.
  const points = [ZONE, FLOOR].map(placeOf);
  // Turned into places on the screen above, while the old view still holds: the new transform
  // would move them.
  focus(false);
  // Far shorter than the wait above: this screen is still in sight when the other one empties the
  // scene and turns the view.
  await pause(50);
  claimScene();
  manager.disposeScene();
  manager.setSceneTransform({ translateX: 200, translateY: 300, scale: 1, rotation: 1 });
  await pause(300);
  expect(colorsOnScreen(points)).toEqual(colors);
});

test('a map that changes under another screen comes back with the change, and on its floor', async () => {
  const { manager, colorsAt, focus } = await openPhoneMap();
  manager.setSceneImageSource({ uri: drawImage(1000, '#ffffff') });
  await pause(1000);
  const [, floor] = colorsAt([ZONE, FLOOR]);
  // Set after the picture has loaded, so any call means that it was loaded again.
  const load = jest.spyOn(globalThis, 'fetch');
  focus(false);
  await pause(1100);
  // Changed while nothing is drawn: the zone must be gone on return, and the floor show in both
  // places.
  manager.setGraphics([]);
  await pause(100);
  focus(true);
  await pause(100);
  expect(colorsAt([ZONE, FLOOR])).toEqual([floor, floor]);
  expect(load).not.toHaveBeenCalled();
});

/** What a layer's editor selects with, and what writes a drag. */
const EDITORS = {
  editVertex: ['setSelectedId', 'updateGraphic'],
  editPoint: ['selectBusinessPoint', 'updateBusinessPoint'],
  editPlanning: ['setSelectedPlanningId', 'updatePlanningGraphic'],
} as const;

test.each<[string, keyof typeof EDITORS, Place, Place, ...Place[]]>([
  ['zone-rect', 'editVertex', ZONE, [150, -300]],
  ['water', 'editPoint', [173, -50], [113, -140]],
  // The heading of the vertex after the new one stays as it is, too.
  ['plan-route', 'editPlanning', [285, -350], [285, -420], [346, -331]],
  ['wall', 'editPlanning', [280, -175], [200, -300]],
])('%s follows the finger without a render, is written once, and stays there', async (...row) => {
  const [id, mode, from, to, ...others] = row;
  const { manager, hand, placeOf, colorsAt, looksDuring } = await openPhoneMap({ mode });
  const [select, update] = EDITORS[mode];
  manager[select](id);
  // The spy still calls the real method, so the drag does reach the scene.
  const writes = jest.spyOn(manager, update);
  await pause(300);
  // A drag that edits must not move the map as well.
  const view = manager.getSceneTransform();
  const before = colorsAt([from, to]);
  renders = 0;
  await hand.press(...placeOf(from));
  await hand.move(...placeOf(to));
  await pause(50);
  // With the finger still down nothing has been rendered or written, yet the colours have changed:
  // the drag is drawn from shared values.
  expect([renders, writes.mock.calls.length]).toEqual([0, 0]);
  expect(colorsAt([from, to])).not.toEqual(before);

  // A single look means that no frame differed: neither the old place nor a gap flashes up between
  // the end of the drag and the drawing of what was written.
  const looks = await looksDuring([from, to, ...others], async () => {
    await hand.lift();
    await pause(300);
  });
  expect([looks.length, writes.mock.calls.length]).toEqual([1, 1]);
  expect(manager.getSceneTransform()).toEqual(view);
});

test('what is selected for editing is never missing and never there twice', async () => {
  const { manager, looksDuring } = await openPhoneMap({ mode: 'editPlanning' });
  const places: Place[] = [
    [280, -175],
    [60, -180],
  ];
  const looks = await looksDuring(places, async () => {
    // Goes between items, back to one that was selected before, and at last to none, as each
    // change moves an item from one drawing to another.
    for (const id of ['wall', 'plan-area', 'wall', 'plan-route', 'plan-area', null]) {
      manager.setSelectedPlanningId(id);
      await pause(150);
    }
  });
  expect(looks).toHaveLength(1);
  // The bare floor: it is seen when something is missing.
  const bare = await looksDuring(places, async () => {
    // The counter-check: removing the plans must give a second look, or the single one above would
    // prove nothing.
    manager.setPlanningGraphics([]);
    await pause(150);
  });
  expect(bare).toHaveLength(2);
});

test('a running plan is hidden while a new map is awaited', async () => {
  const { manager, colorsAt } = await openPhoneMap();
  const corners = [
    [100, -400],
    [300, -400],
    [200, -100],
  ].map(([x, y]) => ({ x: x!, y: y! }));
  const item = { id: 'area', mapId: '', visible: true, version: 1, updatedAt: 0 };
  const show = (areas: object[]) =>
    useLiveOverlayStore
      .getState()
      .replacePlanningScene({ walls: [], lines: [], areaPaths: [], areas: areas as never });
  const look = async () => {
    await pause(300);
    // Inside the triangle, which at this height reaches from x = 150 to 250.
    return colorsAt([[200, -250]])[0];
  };
  const bare = await look();
  show([{ ...item, planId: 'plan', planType: 2, points: corners }]);
  expect(await look()).not.toBe(bare);
  // The promise never settles, so the new map stays awaited for the rest of the test.
  jest.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  manager.setSceneImageSource({ uri: '/slow.png' });
  // The bare background: neither the old map nor the plan that ran on it.
  expect(await look()).toBe('238 241 245');
});

test('of maps that follow each other fast, each that loads is fitted with its own picture', async () => {
  const onRasterReady = jest.fn();
  const { manager, colorsAt } = await openPhoneMap({ isEmpty: true, onRasterReady });
  const maps: Record<string, string> = {
    slow: drawImage(300, '#c00000'),
    quick: drawImage(300, '#00c000'),
  };
  // Kept before the mock takes its place, which would otherwise call itself.
  const load = globalThis.fetch;
  jest.spyOn(globalThis, 'fetch').mockImplementation(async (name) => {
    if (name === 'slow') await pause(400);
    return load(maps[`${name}`]!);
  });
  const shownAfter = async (uri: string, ms = 1000) => {
    manager.setSceneImageSource({ uri });
    await pause(ms);
    // How often a map was reported ready so far, and the colour at a place inside each picture.
    return [onRasterReady.mock.calls.length, ...colorsAt([[70, -30]])];
  };
  manager.setSceneImageSource({ uri: 'slow' });
  await pause(50);
  // The slow map has also arrived by now, after 400 ms, but it was replaced: it is neither
  // reported nor shown.
  expect(await shownAfter('quick')).toEqual([1, '0 192 0']);
  // Until it comes there is nothing, not the map before it either.
  expect(await shownAfter('slow', 200)).toEqual([1, '238 241 245']);
  // Set again before its last load was over, so the count rises by one, not two.
  expect(await shownAfter('slow')).toEqual([2, '192 0 0']);
  // The same address again is a new map.
  expect(await shownAfter('slow')).toEqual([3, '192 0 0']);
  // A map that can't be loaded is reported too, or whoever waits for it would wait forever.
  expect((await shownAfter('missing'))[0]).toBe(4);
});

test('a finger on empty ground moves the map, whatever is edited', async () => {
  const { manager, hand } = await openPhoneMap();
  const cases: [SceneMode, (typeof EDITORS)[keyof typeof EDITORS][0], ...(string | null)[]][] = [
    ['navigate', 'setSelectedId', null],
    ['select', 'setSelectedId', null, 'zone-rect'],
    ['editVertex', 'setSelectedId', null, 'zone-rect', 'zone-polygon'],
    ['selectPoint', 'selectBusinessPoint', null, 'water'],
    ['editPoint', 'selectBusinessPoint', null, 'water'],
    ['selectPlanning', 'setSelectedPlanningId', null, 'plan-area'],
    ['selectStaticPlanning', 'setSelectedPlanningId', null],
    ['editPlanning', 'setSelectedPlanningId', null, 'plan-area', 'plan-route', 'wall'],
  ];
  const before = manager.getSceneTransform();
  // The drag below goes from (200, 640) to (230, 680), so the map must follow by 30 and 40, at the
  // same scale and turn.
  const moved = {
    ...before,
    translateX: before.translateX + 30,
    translateY: before.translateY + 40,
  };
  for (const [mode, select, ...ids] of cases) {
    for (const id of ids) {
      manager.setMode(mode);
      manager[select](id);
      // Back to the same start, or the moves would add up from case to case.
      manager.setSceneTransform(before);
      await pause(20);
      // Below the map.
      await hand.drag([200, 640], [230, 680]);
      expect([mode, id, manager.getSceneTransform()]).toEqual([mode, id, moved]);
    }
  }
});

test('nothing is left of what others replaced faster than it is drawn, or of a closed map', async () => {
  const { manager, close } = await openPhoneMap({ size: { width: 40, height: 40 } });
  const { alive, stop } = countAlive();
  await replaceAll(manager);
  await pause(500);
  // Replaced objects must be freed along the way, not only when the map closes.
  expect(Math.max(...Object.values(alive))).toBeLessThan(15);
  close();
  await pause(500);
  stop();
  expect(alive).toEqual({ picture: 0, image: 0, path: 0 });
});
