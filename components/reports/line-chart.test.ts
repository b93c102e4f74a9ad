/*
 * Checks the numbers that `layOutChart` returns, without drawing anything: tick texts, heights,
 * spacing and font sizes.
 */
import { layOutChart } from './line-chart';

/**
 * A width of 265 leaves 200 for the plot, so x runs from 35 to 235. Heights run from 20 at the top
 * to 150 at the bottom.
 */
const chartOf = (...data: (number | null)[][]) =>
  layOutChart(
    ['Mon', 'Tue', 'Wed'],
    data.map((values) => ({ name: '', color: '', data: values })),
    265,
  );

test.each([
  [[0, 0], '0.0 0.2 0.4 0.6 0.8 1.0', [150, 150]],
  [[], '0.0 0.2 0.4 0.6 0.8 1.0', []],
  [[7, null], '0.0 1.4 2.8 4.2 5.6 7.0', [20, 150]],
  // As a server writes 0 / 0.
  [[7, 'NaN' as never], '0.0 1.4 2.8 4.2 5.6 7.0', [20, 150]],
  [[2.5], '0.0 0.6 1.2 1.8 2.4 3.0', [20]],
  [[10, -3], '0.0 2.0 4.0 6.0 8.0 10.0', [20, 150]],
])('values %j have the ticks %s and lie at %j', (data, ticks, heights) => {
  const chart = chartOf(data);
  expect(chart.ticks.marks.map(({ text }) => text).join(' ')).toBe(ticks);
  expect(chart.lines[0]!.points.map(({ y }) => y)).toEqual(heights);
});

test('the figures beside a chart fit there, also in the wide digits of an iPhone', () => {
  const { ticks } = chartOf([123_456]);
  // The last tick, "123456.0", has 8 characters and is shrunk to about 5.8, so it takes some 29.5
  // of the 31 points allowed.
  const widest = Math.max(...ticks.marks.map(({ text }) => text.length * ticks.fontSize * 0.64));
  expect(widest).toBeLessThan(ticks.left - 4);
});

test('a chart spreads days and points by their own counts', () => {
  const { labels, lines } = chartOf([1, 2], [5]);
  expect(labels.marks.map(({ x }) => x)).toEqual([35, 135, 235]);
  expect(lines.map(({ points }) => points.map(({ x }) => x))).toEqual([[35, 235], [35]]);
});

test('larger texts name each second day where all have no room', () => {
  const week = ['12-27', '12-28', '12-29', '12-30', '12-31', '01-01', '01-02'];
  // At scale 1.3 days lie about 30 points apart, too close for size 13, so each second one is
  // named. At 576 they lie about 83 apart and all seven fit.
  const { labels, ticks } = layOutChart(week, [], 256, 1.3);
  expect(labels.marks.map(({ text }) => text)).toEqual(['12-27', '12-29', '12-31', '01-02']);
  expect([labels.fontSize, ticks.fontSize]).toEqual([13, 13]);
  const onTablet = layOutChart(week, [], 576, 1.3).labels;
  expect(onTablet).toMatchObject({ fontSize: 13, marks: week.map((text) => ({ text })) });
});
