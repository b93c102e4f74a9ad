/*
 * Checks that ids made in a tight loop get different, clock-based numbers.
 */
import { createClientId } from './ids';

test('ids made within one millisecond differ, across prefixes too', () => {
  const before = Date.now();
  const ids = Array.from({ length: 50 }, (_, i) => createClientId(i % 2 ? 'g_' : 'point_'));
  // Without its prefix, a number used under both prefixes would count as a duplicate.
  const numbers = ids.map((id) => Number(id.replace(/^(g|point)_/, '')));
  expect(new Set(numbers).size).toBe(50);
  expect(numbers[0]).toBeGreaterThanOrEqual(before);
});
