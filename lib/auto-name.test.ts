/*
 * Feeds `getAutoName` lists of taken names and checks which one it offers next.
 */
import { getAutoName } from './auto-name';

const numbers = (count: number) =>
  Array.from({ length: count }, (_, i) => `M${String(i + 1).padStart(3, '0')}`);

// `parseInt` reads the three characters after the prefix, so "  1", "2a " and "0x3" take 1, 2 and
// 3.
test.each([
  ['an empty list', [], 'M001'],
  ['a gap', ['M001', 'M003'], 'M002'],
  ['other names', ['M0001', 'M01', 'm001', 'Mabc', 'M-01', 'X001', undefined, null, 1], 'M001'],
  ['odd numbers', ['M  1', 'M2a ', 'M0x3'], 'M004'],
  ['a nearly full series', numbers(997), 'M998'],
  ['a full series', numbers(998), ''],
])('the next name after %s', (_, names, next) => {
  expect(
    getAutoName(
      'M',
      names.map((title) => ({ title })),
      'title',
    ),
  ).toBe(next);
});
