/*
 * Draws the two parts of a scene without a phone around them and reads single places: what rests
 * with the map, and what is live. A place is given in scene units, ten to a metre, with y growing
 * downwards, and an empty string means that nothing is drawn there. An image has 5 cm to a pixel
 * and its origin at the lower left corner, so a pixel is half a unit wide.
 */
import { type SkImage, Skia } from '@shopify/react-native-skia';
import { renderHook, waitFor } from '@testing-library/react-native';
import { makeMutable } from 'react-native-reanimated';
import { draw } from '@/dev/draw';
import { GridLayer } from '../layers/GridLayer';
import {
  getLiveOverlayStore,
  type LiveOverlayScope,
  useLiveOverlayStore,
} from '../scene/live-overlay-store';
import { SceneManager } from '../scene/manager';
import type { OverlayRaster } from './BaseMap';
import { createSceneEditState } from './edit-state';
import { useSceneDrawing } from './use-scene-drawing';

const RED = '255 0 0';
const BLUE = '0 0 255';
const BLACK = '0 0 0';

/** A red image with a blue field, in columns and rows from its upper left corner. */
function paint(width: number, height: number, field: [x: number, y: number, w: number, h: number]) {
  const surface = Skia.Surface.Make(width, height)!;
  const canvas = surface.getCanvas();
  canvas.clear(Skia.Color('red'));
  const ink = Skia.Paint();
  ink.setColor(Skia.Color('blue'));
  canvas.drawRect(Skia.XYWHRect(...field), ink);
  return surface.makeImageSnapshot();
}

const uriOf = (image: SkImage) => `data:image/png;base64,${image.encodeToBase64()}`;

function openScene(overlayRaster?: OverlayRaster, liveOverlayScope: LiveOverlayScope = 'locale') {
  const manager = new SceneManager();
  const editState = createSceneEditState();
  const { result } = renderHook(() =>
    useSceneDrawing({
      manager,
      editState,
      editedLayer: null,
      overlayRaster,
      liveOverlayScope,
    }),
  );
  // At scale 1 the widths that depend on the zoom are the same in every test.
  const scale = makeMutable(1);
  return {
    manager,
    still: draw(result.current.still(scale)),
    live: draw(result.current.live(scale)),
  };
}

test('a pixel of the map lies where the map has it', async () => {
  const { manager, still } = openScene();
  const uri = uriOf(paint(80, 40, [60, 10, 4, 4]));
  manager.setSceneImageSource({ uri }, { x: 2, y: 1 });
  await waitFor(async () => expect(await still([21, -11])).toEqual([RED]));
  // The middle of the field is 62 and 28 pixels of 5 cm from the origin: at 5.1 m and 2.4 m.
  expect(await still([51, -24], [47, -24], [51, -20])).toEqual([BLUE, RED, RED]);
  // The image is 4 m wide from x = 2 m, so it covers 20 to 60: both places are one unit outside.
  expect(await still([19, -11], [61, -11])).toEqual(['', '']);
});

test('a second image shines through over that of the map, in its own place', async () => {
  const { manager, still } = openScene({
    imageSource: { uri: uriOf(paint(20, 20, [0, 0, 20, 20])) },
    origin: { x: 3, y: 1.5 },
    opacity: 0.6,
    highlightOutline: true,
  });
  manager.setSceneImageSource({ uri: uriOf(paint(80, 40, [0, 0, 1, 1])) }, { x: 2, y: 1 });
  // The second image covers 30 to 40. There 0.6 of blue over 0.4 of red gives 255 × 0.4 = 102 and
  // 255 × 0.6 = 153.
  await waitFor(async () => expect(await still([25, -20], [35, -20])).toEqual([RED, '102 0 153']));
  // Its outline.
  expect(await still([29.5, -20], [28, -20], [42, -20])).toEqual(['136 72 148', RED, RED]);
});

test('a growing map, the way driven, and a robot that looks where it is heading', async () => {
  // Seen as a robot, its front is blue.
  const image = paint(100, 100, [50, 0, 50, 100]).encodeToBytes();
  // Stands in for loading the robot's picture, which is then the same as that of the growing map.
  jest.spyOn(Skia.Data, 'fromURI').mockResolvedValue(Skia.Data.fromBytes(image));
  const { live } = openScene();
  const common = { id: 'robot', mapId: '', imageKey: '', visible: true, version: 1, updatedAt: 1 };
  const way = [50, 150].map((x) => ({ x, y: 50 }));
  const store = useLiveOverlayStore.getState();
  store.upsertRobots([{ ...common, x: 0, y: 0, angle: Math.PI / 2 }]);
  store.setDynamicRaster({ ...common, imageBitmap: image, originX: -15, originY: -15 });
  store.setDynamicDrivingPath({ ...common, points: way });
  // A quarter turn points the front, the right half of the picture, down the screen, to larger y.
  await waitFor(async () => expect(await live([0, 5], [0, -5])).toEqual([BLUE, RED]));
  // From (-15 m, -15 m) 100 pixels reach 5 m: x from -150 to -100, y from 150 up to 100. The last
  // place is just above that.
  expect(await live([-149, 149], [-101, 101], [-149, 99])).toEqual([RED, BLUE, '']);
  // On the line of the way, and two units beside it.
  expect(await live([100, 50], [100, 52])).toEqual(['47 128 237', '']);
});

test.each(['cloud', 'locale'] as const)(
  '%s: a running plan rests with the map, or lies over one that is being recorded',
  async (scope) => {
    const { still, live } = openScene(undefined, scope);
    const store = getLiveOverlayStore(scope).getState();
    const common = { mapId: '', planId: 'plan', visible: true, version: 1, updatedAt: 1 };
    const wall = { ...common, id: 'wall', x: 0, y: 0, width: 40, height: 40, rotation: 0 };
    store.replacePlanningScene({ walls: [wall], areas: [], lines: [], areaPaths: [] });
    // The first colour is that of the resting part, the second that of the live one: the plan must
    // be in exactly one.
    const look = async () => [...(await still([20, 20])), ...(await live([20, 20]))];
    // The stores outlive a test, so a raster left in one has to go first.
    store.setDynamicRaster(null);
    expect(await look()).toEqual(['100 149 237', '']);
    const imageBitmap = paint(100, 100, [0, 0, 1, 1]).encodeToBytes();
    store.setDynamicRaster({ ...common, imageBitmap, originX: 0, originY: -5 });
    // The plan at 0.8 over the red raster: 100 × 0.8 + 255 × 0.2 = 131. The one blue pixel is far
    // from here.
    expect(await look()).toEqual(['', '131 119 190']);
  },
);

test('the lines of the grid keep their distance on the map', async () => {
  const grid = draw(
    <GridLayer scale={makeMutable(2)} width={100} height={100} gridSpacing={10} centerX={0} />,
  );
  // A spacing of 10 at scale 2 is 20 points: lines at x = 20 and 40, none at 10. Across, one runs
  // at 50 and none at 60. The other coordinate is 5 each time, to keep clear of the crossing
  // lines.
  expect(await grid([20, 5], [40, 5], [10, 5], [5, 50], [5, 60])).toEqual([
    BLACK,
    BLACK,
    '',
    BLACK,
    '',
  ]);
});
