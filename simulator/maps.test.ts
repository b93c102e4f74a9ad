/*
 * Saves zones and points through one server's client and reads them back through the other's, to
 * show that both work on one shared world. The second test takes a map correction through start,
 * cancel and keep, comparing the map's picture at each stage. The zones and points of the first
 * test build on each other, so its steps can't be reordered.
 */
import { getMapPointApi, getMapShapeApi, saveMapPointApi, saveMapShapeApi } from '@/api/map';
import { getMapPoints, getMapShapes, retouchingApi, saveShape } from '@/api-locale/map';
import { order } from '@/jest/order';
import { useUserStore } from '@/stores';
import { useLocaleUserStore } from '@/stores/locale/user-store';
import { launchSimulators } from './in-test';
import { passTime } from './world';

const sim = launchSimulators();
const mapId = '11';

// The fleet server's client takes the password in base64, the robot's takes it plain.
beforeEach(async () => {
  await useUserStore.getState().login({ username: 'demo', password: btoa('demo') });
  await useLocaleUserStore.getState().login({ account: 'demo', password: 'demo' });
});

test('what is saved on one server shows on both; a whole list takes the place of the former', async () => {
  const [desk, ramp] = (await getMapShapes({ mapId })).data;
  await saveShape({ ...desk, shapeId: '', shapeName: 'New' });
  const zones = (await getMapShapeApi({ mapId })).data;
  expect(zones.map(({ shapeName }) => shapeName)).toContain('New');

  const { shapeId, shapeName, shapeType, category: shapeCategory, points } = ramp!;
  const zone = { shapeId, shapeName, shapeType, shapeCategory, points, realProductId: null };
  const item = { ...zone, mapId, robotId: '101' };
  // The list names one zone to keep and one to delete. The desk and the new zone aren't in it, and
  // that alone removes them.
  await saveMapShapeApi([item, { ...item, shapeId: '703', toDelete: true }]);
  expect((await getMapShapes({ mapId })).data).toEqual([
    { ...ramp, lastUpdated: expect.any(String) },
  ]);
  // The replacement stays within map 11: the zone of map 12 is still there.
  expect((await getMapShapeApi({ mapId: '12' })).data).toHaveLength(1);

  const { data } = await getMapPointApi({ mapId, robotId: '101' });
  const water = data.find(({ pointName }) => pointName === 'water supply')!;
  await saveMapPointApi([{ ...water, robotId: '101', mapId, deleted: false }]);
  const left = (await getMapPoints({ mapId })).data;
  // Unlike the zones, "stop" stays although the saved list doesn't name it.
  expect(left.map(({ pointName }) => pointName).sort()).toEqual(['stop', 'water supply']);
  expect(left).toContainEqual({ ...water, elevatorIds: undefined });
});

test('a correction progresses, and changes the image only when its result is kept', async () => {
  const image = async () => {
    const answer = await fetch(`http://127.0.0.1:${sim.robot.httpPort}/files/map/${mapId}.png`);
    return Buffer.from(await answer.arrayBuffer()).toString('base64');
  };
  jest.spyOn(console, 'warn').mockImplementation();
  const code = async (status: 0 | 1 | 2) => (await retouchingApi({ mapId, status }, order)).code;
  const before = await image();
  // The calls run from left to right: the first starts a correction, the second is refused because
  // one is under way, and the third because there is no finished result to keep yet.
  expect([await code(0), await code(0), await code(1)]).toEqual([200, 400, 400]);
  passTime(sim.world, 60);
  // Cancelling after the 60 seconds drops the finished result, so the picture is still the former
  // one.
  expect([await code(2), await image()]).toEqual([200, before]);

  await code(0);
  passTime(sim.world, 60);
  expect(await code(1)).toBe(200);
  expect(await image()).not.toBe(before);
});
