/*
 * Checks the rounding at half a row and the clamping to either end.
 */
import { dropPlace } from './row-order';

test.each([
  [0, 40, 1],
  [2, -40, 2],
  [2, -120, 1],
  [2, -160, 0],
  [0, -300, 0],
  [1, 900, 3],
])('a row of 80, lifted at %d and moved by %d, would be dropped at %d', (from, offset, to) =>
  expect(dropPlace(from, offset, 80, 4)).toBe(to),
);
