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
  expect(arrangeTotals(total, model).map(({ mode }) => mode)).toEqual(shown);
});

test.each<[RobotModel, string[], string[]]>([
  [
    'Q7',
    ['cleanEcharts', 'vacuumingareaEcharts', 'dustPushEcharts'],
    ['t_wash_floor', 't_vacuuming', 't_thrust_dust'],
  ],
  [
    'Z7Ozi',
    ['cleanEcharts', 'vacuumingareaEcharts', 'scrubVacuumAreaEcharts', 'dustPushEcharts'],
    ['t_wash_floor', 't_vacuuming', 't_scrub_and_vacuum', 't_thrust_dust'],
  ],
  [
    'R9Arov',
    ['cleanEcharts', 'vacuumingareaEcharts', 'scrubVacuumAreaEcharts'],
    ['t_wash_floor', 't_vacuuming', 't_scrub_and_vacuum'],
  ],
])('a %s has charts for what it can do', (model, areas, modes) => {
  const { watersEcharts, electricsEcharts, ...charts } = chartsOf(
    { electrics: { times: [] } },
    model,
    (key) => key,
  );
  expect(Object.keys(charts)).toEqual(areas);
  expect(electricsEcharts?.series.map(({ name }) => name)).toEqual(modes);
  expect(watersEcharts).toBeUndefined();
});

test('the water of a day comes in three parts, some of them as text', () => {
  const waters = { times: ['Mon'], actual: ['1.5'] as never, curveFour: [2, 4] };
  const { watersEcharts } = chartsOf({ waters }, 'Q7', (key) => key);
  expect(watersEcharts?.series[0]?.data).toEqual([3.5, 4, 0, 0, 0, 0, 0]);
});
