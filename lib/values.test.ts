/*
 * Checks how loose input becomes a number or a text.
 */
import { normalizeRouteParam, toSafeNumber } from './values';

// "" and null count as 0, not as missing; a list gets the fallback, though Number([7]) is 7.
test.each([
  [' 12 ', 12],
  ['', 0],
  [null, 0],
  [true, 1],
  ['abc', 5],
  [undefined, 5],
  [Number.POSITIVE_INFINITY, 5],
  [[7], 5],
])('%j as a number, else 5, is %d', (value, expected) => {
  expect(toSafeNumber(value, 5)).toBe(expected);
});

test('a route parameter is one text', () => {
  expect([['7', '8'], [], '7', undefined].map(normalizeRouteParam)).toEqual(['7', '', '7', '']);
});
