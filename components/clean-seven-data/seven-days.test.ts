/*
 * Pins down which totals and charts each robot model gets, in which order, and from which list
 * each line takes its figures. The robots differ in two abilities, scrubbing with vacuuming and
 * pushing dust, and the tables hold one model for each combination that occurs. The translator
 * passed in returns its key, so the expected texts are made of keys.
 */
import type { RobotModel } from '@/config/robots/models';
import { arrangeTotals, chartsOf } from './seven-days';

test.each<[RobotModel, number[], number[]]>([
  ['Q7', [100, 2, 3, 4, 5, 6], [100, 2, 3, 4, 6]],
  ['Z7Ozi', [100, 2, 3, 4, 5, 6], [100, 2, 3, 5, 4]],
  ['R9Arov', [100, 2, 3, 4, 5, 6], [100, 2, 3, 5]],
  ['Z7Ozi', [100, 5, 6, 2], [100, 2, 5]],
  ['Z7Ozi', [100, 6, 4, 2], [100, 4, 2]],
])('a %s shows of the totals %j: %j', (model, modes, shown) => {
  const total = modes.map((mode) => ({ mode }));
  // For a Z7Ozi, 100, 5, 6, 2 becomes 100, 2, 5: 6 is dropped, and 5, which stood before it, moves
  // behind 2.
  expect(arrangeTotals(total, model).map(({ mode }) => mode)).toEqual(shown);
});

/** Another number for each list. */
const week = {
  cleanarea: { plan: [1], actual: [2] },
  vacuumingarea: { plan: [3], actual: [4] },
  scrubVacuumArea: { plan: [5], actual: [6] },
  dustPushArea: { plan: [7], actual: [8] },
  electrics: { times: [], plan: [9], actual: [10], curveFour: [11], curveThree: [12] },
};
const WASHING = 'cleanEcharts: plan 1, actual 2';
const VACUUMING = 'vacuumingareaEcharts: plan 3, actual 4';
const BOTH = 'scrubVacuumAreaEcharts: plan 5, actual 6';
const DUST = 'dustPushEcharts: plan 7, actual 8';

test.each<[RobotModel, string[], string]>([
  ['Q7', [WASHING, VACUUMING, DUST], 't_wash_floor 9, t_vacuuming 10, t_thrust_dust 12'],
  [
    'Z7Ozi',
    [WASHING, VACUUMING, BOTH, DUST],
    't_wash_floor 9, t_vacuuming 10, t_scrub_and_vacuum 11, t_thrust_dust 12',
  ],
  ['R9Arov', [WASHING, VACUUMING, BOTH], 't_wash_floor 9, t_vacuuming 10, t_scrub_and_vacuum 11'],
])('a %s has charts for what it can do, each with its own figures', (model, areas, energy) => {
  const { watersEcharts, electricsEcharts, ...charts } = chartsOf(week, model, (key) => key);
  const figuresOf = (series: { name: string; data: readonly unknown[] }[] = []) =>
    series.map(({ name, data }) => `${name} ${data}`).join(', ');
  const shown = Object.entries(charts).map(([key, { series }]) => `${key}: ${figuresOf(series)}`);
  // Shortens a series name such as t_plan_cleaning_area to plan, so that the expected strings stay
  // readable.
  expect(shown.map((text) => text.replace(/t_(\w+)_cleaning_area/g, '$1'))).toEqual(areas);
  // The week's empty list of times is enough for this chart to be made, while the missing water
  // section gives none.
  expect(figuresOf(electricsEcharts?.series)).toBe(energy);
  expect(watersEcharts).toBeUndefined();
});

test('the water of a day comes in three parts, some of them as text', () => {
  const waters = { times: ['Mon'], actual: ['1.5'] as never, curveFour: [2, 4] };
  const { watersEcharts } = chartsOf({ waters }, 'Q7', (key) => key);
  // Monday is 1.5 + 2 = 3.5 and the second day 0 + 4; the other five days are filled with 0.
  expect(watersEcharts?.series[0]?.data).toEqual([3.5, 4, 0, 0, 0, 0, 0]);
});
