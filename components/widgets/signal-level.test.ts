/*
 * Tries numeric and textual input, unusable values, both strength scales, and the mixing of
 * colours.
 */
import { getSignalLevel, mixSignalColors } from './signal-level';

test.each([
  [2.7, undefined, 4, 2],
  [9, undefined, 4, 4],
  ['3', undefined, 4, 0],
  [Number.NaN, -55, 4, 4],
  [undefined, -56, 4, 3],
  [undefined, '-90', 4, 1],
  [undefined, -91, 4, 0],
  [undefined, 75, 4, 4],
  [undefined, 34, 4, 1],
  [undefined, '', 4, 4],
  [undefined, 'strong', 4, 0],
  [undefined, 100, 3, 3],
])('level %p and strength %p of %i bars light %i', (level, strength, bars, lit) =>
  expect(getSignalLevel(level, strength, bars)).toBe(lit),
);

test('three bars light the outer arc by half, where the colours can be mixed', () => {
  // Red goes from 233 towards 98: 233 - 135 * 0.55 = 158.75, rounded to 159, which is 9F.
  expect(mixSignalColors('#e9e9e9', ' #626262 ')).toBe('#9F9F9F');
  expect(mixSignalColors('#e9e9e9', '#4B5563')).toBe('#92989F');
  expect(mixSignalColors('#eee', '#626262')).toBe('#eee');
});
