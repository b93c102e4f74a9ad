/*
 * Checks the option tables by way of their getters, because the tables themselves are not
 * exported. The cases differ in model, in the robot's own flag and in the batch text, and cover
 * what happens without a model or with an empty one. No robot is set up here, so a call without a
 * model answers for Q7, the starting value in `robots/models`.
 */
import {
  getCleanGearsOptions,
  getPolygonToolOptions,
  getRobotDeviceInfo,
  getTaskConfirmDescriptor,
  getTaskModeOptions,
} from './robot-features';
import { TASK_MODE } from './robot-states';

/**
 * Shortens an option to its type and its number of levels: "4:2" is dust mopping with two levels,
 * "6:0" customization with none.
 */
const modes = (...args: Parameters<typeof getTaskModeOptions>) =>
  getTaskModeOptions(...args).map(({ type, children }) => `${type}:${children.length}`);

// Only a real boolean overrides the table: the text 'false' leaves Z7Ozi its two dust mop levels,
// while false cuts them to one. R9Arov has no dust mop mode, so the flag adds nothing there.
test.each([
  [[], ['3:2', '2:2', '4:1', '1:0']],
  [
    ['Q7', { dustMopVacuumParamsSupport: true }],
    ['3:2', '2:2', '4:2', '1:0'],
  ],
  [
    ['Z7Ozi', { dustMopVacuumParamsSupport: 'false' }],
    ['3:2', '2:2', '5:2', '4:2', '6:0', '1:0'],
  ],
  [
    ['Z7Ozi', { dustMopVacuumParamsSupport: false }],
    ['3:2', '2:2', '5:2', '4:1', '6:0', '1:0'],
  ],
  [
    ['R9Arov', { dustMopVacuumParamsSupport: true }],
    ['3:2', '2:2', '5:2', '1:0', '6:0'],
  ],
  [[null], []],
] as [Parameters<typeof getTaskModeOptions>, string[]][])('task modes of %j', (args, expected) => {
  expect(modes(...args)).toEqual(expected);
});

test('what a getter hands out belongs to its caller', () => {
  const [first] = getTaskModeOptions('Q7');
  first?.children.pop();
  expect(modes('Q7')[0]).toBe('3:2');
  // Q7 and R9Arov are built from the same scrubbing constant, so a leaked reference would show up
  // here as "3:1".
  expect(modes('R9Arov')[0]).toBe('3:2');
});

// 'A2024-17' holds a year before 2025 and limits the side brush to 1; an empty batch holds no year
// and limits nothing. The roller brush keeps its 4 in every row.
test.each([
  ['Q7', 'A2024-17', 1],
  ['Q7', '20250101', 4],
  ['Q7', '', 4],
  ['Z7Ozi', '2020', 4],
])('side brush of a %s of batch "%s"', (model, batch, max) => {
  const gears = getCleanGearsOptions(model, batch);
  const maxOf = (key: string) => gears[TASK_MODE.VACUUMING]?.find((g) => g.itemKey === key)?.max;
  expect([maxOf('sideBrushMotorSpeed'), maxOf('brushMotorSpeed')]).toEqual([max, 4]);
});

test('no two sliders of one list share a label or a parameter', () => {
  for (const model of ['Q7', 'Z7Ozi', 'R9Arov']) {
    for (const gears of Object.values(getCleanGearsOptions(model))) {
      expect(new Set(gears.map((gear) => gear.label)).size).toBe(gears.length);
      expect(new Set(gears.map((gear) => gear.itemKey)).size).toBe(gears.length);
    }
  }
});

test('the question before a task', () => {
  expect(getTaskConfirmDescriptor(TASK_MODE.SCRUBBING, ['On ', '?'], 'Hall', null)).toEqual({
    textParts: ['On ', 'Hall', '?'],
    tipKey: 't_reach_tip',
    tipModeLabelKey: 't_wash_floor',
  });
  expect(getTaskConfirmDescriptor(TASK_MODE.MOVING, ['On '], 'Hall', 'Q7')).toEqual({
    textParts: ['On ', 'Hall', ''],
    tipKey: '',
    tipModeLabelKey: '',
  });
});

test('an empty model has no spec sheet, gears or zone tools', () => {
  expect(getRobotDeviceInfo('R9Arov')?.chargingTime).toBe(1.5);
  expect([getRobotDeviceInfo(''), getCleanGearsOptions(null), getPolygonToolOptions('')]).toEqual([
    null,
    {},
    [],
  ]);
});
