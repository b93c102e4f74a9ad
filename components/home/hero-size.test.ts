/*
 * Checks the picture's height where a different limit decides each time.
 */
import { getHeroLayout } from './hero-size';

// In turn: the height left over, the least height of 132, and the width: (358 - 40) * 18 / 17 =
// 336.706.
test.each([
  ['a phone', { width: 390, height: 844 }, null, 154.199],
  ['a low window', { width: 360, height: 640 }, null, 132],
  ['a card with much height', { width: 390, height: 844 }, { width: 358, height: 600 }, 336.706],
])('the picture on %s', (_, window, card, height) =>
  expect(getHeroLayout(window, card, 17 / 18).pictureHeight).toBeCloseTo(height, 2),
);
