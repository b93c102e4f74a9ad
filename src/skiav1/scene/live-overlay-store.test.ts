/*
 * Drives the overlay stores through their actions and reads the state back, without React. The
 * stores live as long as the module, so the robot's one is cleared before each test, and the last
 * test clears the cloud one itself. Several checks are about object identity, because an image
 * that keeps its object is not decoded again.
 */
import {
  type DynamicRaster,
  getLiveOverlayStore,
  type LiveRobotItem,
  useCloudLiveOverlayStore,
  useLiveOverlayStore,
} from './live-overlay-store';

const store = useLiveOverlayStore;
const now = () => store.getState();

const robot = (id: string, version: number, x = 0): LiveRobotItem => {
  const pose = { x, y: 0, angle: 0, mapId: 'm' };
  return { ...pose, id, version, visible: true, imageKey: 'cleaner', updatedAt: 0 };
};

const raster = (imageBitmap: string | Uint8Array, version = 1): DynamicRaster => {
  return { imageBitmap, version, originX: 0, originY: 0, updatedAt: 5 };
};

beforeEach(() => now().clear());

test('a late robot position is dropped, others stay in the order they came', () => {
  // Ids that look like integers: a plain object would list 3 before 20, while a Map keeps the
  // order of insertion.
  now().upsertRobots([robot('20', 7, 1), robot('3', 1)]);
  now().upsertRobots([robot('20', 5, 2)]);
  expect(now().robots.map(({ id, x }) => [id, x])).toEqual([
    ['20', 1],
    ['3', 0],
  ]);
  // An equal version is taken, so 7 replaces 7 and then 8 replaces that, which leaves x at 4.
  // Setting a known key keeps its place in the Map.
  now().upsertRobots([robot('20', 7, 3), robot('20', 8, 4)]);
  expect(now().robots.map(({ id, x }) => [id, x])).toEqual([
    ['20', 4],
    ['3', 0],
  ]);
  expect(now().robotsById.get('20')).toBe(now().robots[0]);
});

test('removing the plan keeps the robot and the recorded image', () => {
  const path = { planId: 'p', paths: [], visible: true, version: 1, updatedAt: 0 };
  now().upsertRobots([robot('a', 1)]);
  now().setDynamicRaster(raster('AA=='));
  now().replacePlanningScene({ walls: [], areas: [], lines: [], areaPaths: [path] });
  expect(now().areaPathsByPlanId.get('p')).toBe(path);
  now().replacePlanningScene({ walls: [], areas: [], lines: [], areaPaths: [] });
  expect(now().areaPathsByPlanId.size).toBe(0);
  expect(now().robots).toHaveLength(1);
  expect(now().dynamicRaster).not.toBeNull();
});

test('an unchanged recorded image is not decoded again', () => {
  const bytes = new Uint8Array([1, 2, 3]);
  const woken = jest.fn();
  now().setDynamicRaster(raster(bytes));
  // Subscribed after the first image, so a call could only come from the second: equal bytes in a
  // new array must leave the state object as it was, and then zustand wakes nobody.
  const unsubscribe = store.subscribe(woken);
  now().setDynamicRaster(raster(new Uint8Array([1, 2, 3])));
  expect(woken).not.toHaveBeenCalled();

  now().setDynamicRaster(raster(new Uint8Array([1, 2, 3]), 2));
  expect(now().dynamicRaster).toEqual(raster(bytes, 2));
  expect(now().dynamicRaster?.imageBitmap).toBe(bytes);

  now().setDynamicRaster(raster(new Uint8Array([1, 2, 4]), 2));
  expect(now().dynamicRaster?.imageBitmap).toEqual(new Uint8Array([1, 2, 4]));
  now().setDynamicRaster(raster('AQIE', 2));
  expect(now().dynamicRaster?.imageBitmap).toBe('AQIE');

  now().setDynamicRaster(null);
  // Going from an image to null did wake the subscriber; only the repeated null must not.
  woken.mockClear();
  now().setDynamicRaster(null);
  expect(woken).not.toHaveBeenCalled();
  unsubscribe();
});

test('the two modes do not see each other', () => {
  getLiveOverlayStore('cloud').getState().setVisible(true);
  expect([useCloudLiveOverlayStore.getState().visible, now().visible]).toEqual([true, false]);
  useCloudLiveOverlayStore.getState().clear();
  expect(useCloudLiveOverlayStore.getState().visible).toBe(false);
});
