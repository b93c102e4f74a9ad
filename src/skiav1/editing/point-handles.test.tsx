/*
 * Checks which part of an edited point a touch finds and which handles a point has at all. The
 * first table fills real edit values and hit-tests scene coordinates; the second asks for handles
 * by type, lock and deletability.
 */
import { PointType } from '@/config/point-types';
import { createPointEditMutables, syncPointToMutables } from './point-edit-values';
import { hasPointHandle, hitTestEditedPoint } from './point-handles';

const { WATER_SUPPLY, START, CHARGING, RIDE_ELEVATOR } = PointType;

// At (100, 50), facing down: its front is at a larger y, its right side at a smaller x.
test.each([
  ['the delete handle is on the left', WATER_SUPPLY, 1, 140, 50, 'close'],
  ['the rotate handle is on the right', WATER_SUPPLY, 1, 60, 50, 'rotate'],
  ['a start point is held where others have their delete handle', START, 1, 140, 50, 'body'],
  ['so is a charging point', CHARGING, 1, 140, 50, 'body'],
  ['a finger may miss the ring by 8 points', WATER_SUPPLY, 2, 100, 74, 'body'],
  ['but not by more', WATER_SUPPLY, 2, 100, 74.1, null],
  ['far out, the point is small', WATER_SUPPLY, 0.1, 100, 251, null],
  ['a box has its delete handle in front on the right', RIDE_ELEVATOR, 1, 20, 110, 'close'],
  ['its rotate handle in front on the left', RIDE_ELEVATOR, 1, 180, 110, 'rotate'],
  ['and its scale handle behind on the right', RIDE_ELEVATOR, 1, 20, -10, 'scale'],
  ['the fourth corner is part of the box', RIDE_ELEVATOR, 1, 180, -10, 'body'],
])('%s', (_, pointType, scale, x, y, part) => {
  const mutables = createPointEditMutables();
  // Heading π/2 makes local x the way down and local y the way left: the box's delete handle at
  // local (60, 80) is at scene (20, 110). Rings ignore 60 and 80 and keep their radius of 40; at
  // scale 2 that is 20, plus 8 / 2 of margin, so y = 74 is the last hit.
  syncPointToMutables(mutables, 'point', 100, 50, Math.PI / 2, 60, 80);
  const features = { chargePileDetectSupport: false };
  const point = { pointType, locked: false, deletable: true };
  expect(hitTestEditedPoint(point, { x, y }, scale, mutables, features)).toBe(part);
});

const open = { pointType: WATER_SUPPLY, locked: false, deletable: true };

test.each([
  ['the delete handle of a point that must stay', { ...open, deletable: false }, 'close'],
  ['or that is locked', { ...open, locked: true }, 'close'],
  [
    'any handle of a charging point that the robot finds',
    { ...open, pointType: CHARGING },
    'rotate',
  ],
] as const)('nobody is offered %s', (_, point, handle) => {
  // The open point has the handle under the same features, so the refusal below comes from the one
  // field that differs.
  expect(hasPointHandle(handle, open, { chargePileDetectSupport: true })).toBe(true);
  expect(hasPointHandle(handle, point, { chargePileDetectSupport: true })).toBe(false);
});
