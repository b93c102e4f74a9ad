/*
 * Pins the body that resetOf builds: -1 for the usage time of the part, 0 for the others, and
 * nothing for a pair it can't look up.
 */
import { resetOf } from './usage-times';

test.each([
  ['Q7', 6, 'suctionMotorUsageTime', 6],
  ['R9Arov', '6', 'frontRollerBrushUsageTime', 13],
  ['Z7Ozi', 10, 'hepausageTime', 13],
  ['Z7Ozi', 9, 'hepausageTime1', 13],
] as const)('on a %s, part %j resets %s alone', (model, type, usage, count) => {
  const { moduleType, ...times } = resetOf(model, type)!;
  expect(moduleType).toBe(99);
  // Z7Ozi maps 13 parts to 12 names, as 2 and 10 share hepausageTime; suctionMotorUsageTime makes
  // 13.
  expect(Object.keys(times)).toHaveLength(count);
  expect(Object.entries(times).filter(([, time]) => time !== 0)).toEqual([[usage, -1]]);
});

test('a part that the model does not have can not be reset, nor one of an unknown model', () => {
  expect([resetOf('Q7', 7), resetOf('Z7Ozi', 5), resetOf('Q7', null), resetOf(null, 0)]).toEqual(
    Array(4).fill(undefined),
  );
});
