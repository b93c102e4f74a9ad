/*
 * Pins down the size and places of the handles of route vertices and walls, in the local frame
 * where y grows downwards.
 */
import {
  getPlanningVertexHandleMetrics,
  getPlanningWallHandleMetrics,
  hitTestPlanningVertexActionHandle,
  hitTestPlanningWallActionHandle,
} from './planning-handles';

// The factor is 1 / zoom, held between 0.2 and 3: at zoom 0.1 the ring is 40 * 3 = 120, not 400.
test.each([
  ['a middle zoom keeps the handles at their size on the screen', 2, 20, 10],
  ['far out they shrink with the map', 0.1, 120, 60],
  ['close up they grow with it', 10, 8, 4],
])('%s', (_, zoom, ring, hit) => {
  const metrics = getPlanningVertexHandleMetrics(zoom);
  expect(metrics.ringRadiusScene).toBeCloseTo(ring);
  expect(metrics.hitRadiusScene).toBeCloseTo(hit);
  expect(getPlanningWallHandleMetrics(zoom, 3, 4).hitRadiusScene).toBeCloseTo(hit);
});

test('a vertex has its delete handle above it and the one that turns it below', () => {
  // The delete handle's centre is (0, -40), so (0, -60) lies just on its radius of 20, which still
  // counts.
  const hit = (x: number, y: number) => hitTestPlanningVertexActionHandle(x, y, 40, 20);
  expect([hit(0, -60), hit(0, -60.1), hit(20, 40), hit(0, 0)]).toEqual([
    'close',
    null,
    'rotate',
    null,
  ]);
});

test('a wall has its handles on three corners; on a tiny one only deleting is left', () => {
  const hit = (x: number, y: number, halfWidth = 50, halfHeight = 30) =>
    hitTestPlanningWallActionHandle(x, y, halfWidth, halfHeight, 20);
  expect([hit(50, 30), hit(50, -30), hit(-50, 30), hit(-50, -30)]).toEqual([
    'close',
    'rotate',
    'scale',
    null,
  ]);
  // The first two points are the very centres of the turning and scaling handles, but the delete
  // handle is within 20 and is tested first.
  expect([hit(-1, 1, 1, 1), hit(1, -1, 1, 1), hit(0, 0, 0, 0)]).toEqual(Array(3).fill('close'));
});
