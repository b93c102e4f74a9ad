/*
 * Checks the outlines of rings and the widths of bars with values whose results can be worked out
 * by hand.
 */
import { layOutBar, sharesOf, splitTotals } from './mode-shares';
import { layOutRing } from './ring';

/**
 * At a size of 160 the centre is 80 80 and the radius 70, which puts the top at 80 10 and the left
 * end at 10 80.
 */
const TOP = '80 10';
const LEFT = '10 80';

test.each([
  [
    'a wedge over 270° and one over 90°',
    [30, 10],
    [`M80 80L${TOP}A70 70 0 1 1 ${LEFT}Z`, `M80 80L${LEFT}A70 70 0 0 1 ${TOP}Z`],
  ],
  ['a full ring', [0, 5], ['', `M${TOP}A70 70 0 1 1 79.999 10Z`]],
  ['nothing', [0, 0], ['', '']],
])('a ring shows %s', (_, values, paths) => {
  const ring = layOutRing(values, 160);
  // Sine and cosine leave tiny errors in the coordinates. Four decimals remove them but keep
  // 79.999 apart from 80.
  const rounded = ring.paths.map((path) => path.replace(/\d+\.\d+/g, (n) => `${+(+n).toFixed(4)}`));
  expect(rounded).toEqual(paths);
  expect(ring.isEmpty).toBe(paths.every((path) => path === ''));
});

test('a bar is filled by share, and its numbers stand in the middle of theirs', () => {
  const { all, modes } = splitTotals([
    { mode: 100, count: 8 },
    { mode: 2, count: 2 },
    { mode: 3, count: 0 },
    { mode: 1, count: 6 },
  ]);
  expect(all).toEqual({ mode: 100, count: 8 });
  expect(layOutBar(sharesOf(modes, 'count'))).toEqual({
    sum: 8,
    parts: [
      { mode: 2, value: 2, color: '#FB9A56', width: 25, middle: 12.5 },
      { mode: 1, value: 6, color: '#ccc', width: 75, middle: 62.5 },
    ],
  });
  // No entry has a value for water, and a missing one counts as zero.
  expect(layOutBar(sharesOf(modes, 'water'))).toEqual({ sum: 0, parts: [] });
});
