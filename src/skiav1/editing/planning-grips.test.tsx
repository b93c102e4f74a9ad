/*
 * Checks what a finger finds on a wall and how its lower left corner resizes it, on edit values
 * alone, without rendering a scene. Expected boxes are x, y, width and height before rotation.
 */
import { createPlanningEditMutables } from '../scene/edit-values';
import { hitTestWall, resizeWall } from './planning-grips';

/** 100 by 40 scene units about the origin. */
function createWall(rotation = 0) {
  const values = createPlanningEditMutables();
  values.editX.set(-50);
  values.editY.set(-20);
  values.editWidth.set(100);
  values.editHeight.set(40);
  values.editTransformRotation.set(rotation);
  return values;
}

// The margin is 8 / scale: the left side at -50 is held as far as -58 at scale 1, but only to -54
// at scale 2.
test.each([
  ['8 points beside it', 1, -58, -10, 'body'],
  ['further away', 1, -59, -10, null],
  ['8 points beside it, zoomed in', 2, -53.5, -10, 'body'],
  ['further away, zoomed in', 2, -54.5, -10, null],
  ['at its lower left corner', 1, -50, 20, 'scale'],
])('a finger %s', (_, scale, x, y, expected) => {
  expect(hitTestWall(createWall(), { x, y }, scale)).toBe(expected);
});

// With the right side at 50 and a least size of 2, the left one stops at 48 even if the finger
// goes on to 90.
test.each([
  ['follows the finger', 0, [-70, 40], [-70, -20, 120, 60]],
  ['stops short of the other side', 0, [90, 40], [48, -20, 2, 60]],
  ['stops short of the other corner', 0, [90, -90], [48, -20, 2, 2]],
  // The upper right corner stays at (20, 50).
  ['follows when turned by a quarter', Math.PI / 2, [-40, -70], [-70, -40, 120, 60]],
])('the lower left corner of a wall %s', (_, rotation, [x, y], box) => {
  const values = createWall(rotation);
  resizeWall(values, { x: x!, y: y! });
  const { editX, editY, editWidth, editHeight, editTransformX, editTransformY } = values;
  const resized = [editX, editY, editWidth, editHeight].map((value) => value.get());
  expect(resized).toEqual(box.map((value) => expect.closeTo(value)));
  // The wall turns about this point, so it has to follow the middle of the new box.
  expect(editTransformX.get()).toBeCloseTo(box[0]! + box[2]! / 2);
  expect(editTransformY.get()).toBeCloseTo(box[1]! + box[3]! / 2);
});
