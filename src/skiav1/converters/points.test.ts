/*
 * Carries one dock point and a pair of coverage lanes through the cloud and robot converters and
 * compares the results with values worked out by hand. Points go from metres to the scene and
 * back; paths are only read. With the default resolution a metre is 10 scene units, and y and the
 * heading change sign because the scene's y axis points down.
 */
import { cloudAreaPathConverters, globalToPoints, robotAreaPathConverters } from './area-paths';
import { cloudPointConverters, robotPointConverters } from './points';
import type { BusinessPointDto } from './types';

const point: BusinessPointDto = {
  pointId: 'p1',
  pointName: 'Dock',
  pointType: 16,
  position: { x: 1.5, y: -2, z: 0 },
  // The robot looks up the map: a yaw of +90°.
  orientation: { x: 0, y: 0, z: Math.sin(Math.PI / 4), w: Math.cos(Math.PI / 4) },
  robotId: 'r1',
};

test('a point comes into the scene and goes back to the same place and heading', () => {
  const view = cloudPointConverters.backendToPointViewModel(point);
  // x is 1.5 * 10 = 15 and y is -(-2) * 10 = 20. The flags and the elevator list are absent from
  // the input, so these are the defaults.
  expect(view).toEqual({
    pointId: 'p1',
    pointName: 'Dock',
    pointType: 16,
    x: 15,
    y: 20,
    angle: expect.closeTo(-Math.PI / 2),
    deletable: true,
    visible: true,
    locked: false,
    elevatorIds: [],
  });
  // The view model holds no robot or map, so both ids can only come from this extra argument.
  const [back] = cloudPointConverters.pointViewModelListToBackend([view], {
    mapId: 'm1',
    robotId: 'r2',
  });
  expect(back).toMatchObject({ position: point.position, mapId: 'm1', robotId: 'r2' });
  expect(back!.orientation.z).toBeCloseTo(point.orientation.z);
  expect(back!.orientation.w).toBeCloseTo(point.orientation.w);
});

test('the robot knows no elevators, and gives points without an id', () => {
  const { pointId, ...withoutId } = point;
  const view = robotPointConverters.backendToPointViewModel(withoutId as BusinessPointDto);
  expect(view.pointId).toBe('');
  expect(view).not.toHaveProperty('elevatorIds');
  expect(robotPointConverters.pointViewModelToBackend(view)).not.toHaveProperty('elevatorIds');
  // The cloud form passes a missing id on as undefined, where the robot form turns it into an
  // empty text.
  expect(
    cloudPointConverters.backendToPointViewModel(withoutId as BusinessPointDto).pointId,
  ).toBeUndefined();
});

test('coverage paths: the cloud sends a text, the robot lists', () => {
  // Scene units: the second lane lies at 1 m, which becomes y = -10.
  const lanes = [
    [
      { x: 0, y: 0 },
      { x: 10, y: 0 },
    ],
    [
      { x: 0, y: -10 },
      { x: 10, y: -10 },
    ],
  ];
  const path = '0,0,0,1,0,0#0,1,0, 1,1,0';
  expect(globalToPoints(path)).toEqual(lanes);
  expect(globalToPoints('')).toEqual([]);
  // A trailing "#" leaves a path of one unreadable point, which nothing draws.
  expect(globalToPoints(`${path}#`)[2]).toEqual([{ x: 0, y: Number.NaN }]);
  // A width that arrives as text counts as 0, while the numeric area passes through.
  expect(
    cloudAreaPathConverters.backendPlanningAreaPathToGroup({
      planId: 'a',
      path,
      pathWidth: '0.5' as unknown as number,
      planArea: 12,
    }),
  ).toEqual({ planId: 'a', paths: lanes, pathWidth: 0, planArea: 12, visible: true });

  const pathPositions = [
    [
      { x: 0, y: 0, z: 0 },
      { x: 1, y: 0, z: 0 },
    ],
    [{ x: 3, y: 3, z: 0 }],
  ];
  const [group] = robotAreaPathConverters.backendPlanningAreaPathListToGroups([
    { planId: 'a', pathPositions },
  ]);
  // The second path has a single point, which makes no line, so the group leaves it out.
  expect(group!.paths).toEqual([lanes[0]]);
});
