/*
 * Checks pulls just short of and just past the thresholds, flicks, and rows already open.
 */
import { opensOnRelease } from './swipe-rules';

// A travel of 72 gives a threshold of 36, or 18 once open; 216 is capped at 56.
test.each([
  ['a short pull', -30, 0, false, 72, false],
  ['a longer pull', -40, 0, false, 72, true],
  ['a flick', -1, -321, false, 72, true],
  ['three actions need 56', -56, 0, false, 216, false],
  ['and no more', -57, 0, false, 216, true],
  ['an open row pushed back by most of its way', -20, 0, true, 72, true],
  ['and by nearly all of it', -10, 0, true, 72, false],
  ['unless flicked open', -10, -241, true, 72, true],
])('%s', (_, x, velocity, wasOpen, travel, opens) => {
  expect(opensOnRelease({ x, velocity, wasOpen, travel })).toBe(opens);
});
