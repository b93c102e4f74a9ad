/*
 * These tests follow a task of the fleet server from its stored fields through `buildCloudForm`
 * into the form, through the choices a user makes there, and out again as an update or as a new
 * task. The functions return new forms or values, so each test starts from one sample task and
 * changes just the fields it is about.
 */
import type { CleanTaskItem } from '@/api/clean';
import {
  buildCloudForm,
  type CloudTaskForm,
  changeTiming,
  chooseMode,
  chooseSchedule,
  findFormProblem,
  offeredLevels,
  toCleanUpdate,
  toTaskTiming,
} from './cloud-form';

/**
 * Its values differ from the form's defaults where a lost field should show: level 2 and three
 * runs, where a new task has 1 of each. `start` has no seconds and `end` has some, so both ways of
 * writing a time are covered.
 */
const task: CleanTaskItem = {
  id: 'T1',
  name: 'Morning',
  start: '07:30',
  end: '09:00:30',
  time: '',
  daySpan: 0,
  status: 1,
  scheType: 4,
  scheDate: '1,7',
  mode: 3,
  modeType: 2,
  carpetType: 0,
  repeat: 3,
};
/**
 * `isEdit` makes `buildCloudForm` read the schedule, mode and level of the task; without it they
 * would be those of a new one.
 */
const stored = (fields: Partial<CleanTaskItem>): CloudTaskForm =>
  buildCloudForm({ ...task, ...fields, isEdit: true });

test('without a task the form is that of a plain new one', () => {
  expect(toTaskTiming(buildCloudForm(null))).toEqual({
    taskCode: '',
    startTime: '00:00:00',
    endTime: '23:59:00',
    daySpan: 0,
    repetition: 1,
    arrangeCode: 0,
    arrangeTime: '',
    taskMode: 3,
    cleanIntensity: 1,
    carpetType: undefined,
  });
});

// The last column names only what differs from the update expected below, and is spread over it.
// Workdays need no day list, so "1,7" is dropped for them, while an unknown mode or a null level
// must come back untouched.
test.each<[string, Partial<CleanTaskItem>, object]>([
  ['weekdays', {}, {}],
  ['weekdays, whose code is a text', { scheType: '4' as never }, {}],
  ['workdays, which nobody can choose', { scheType: 3 }, { sche_type: 3, sche_date: '' }],
  ['moving, which nobody can choose', { mode: 1, modeType: null }, { mode: 1, mode_type: null }],
  ['a weekday, given as a number', { scheDate: 3 as never }, { sche_date: '3' }],
  ['no level', { modeType: undefined }, { mode_type: undefined }],
])('a stored task goes back as it came: %s', (_, task, sent) =>
  expect(toCleanUpdate(stored(task))).toEqual({
    name: 'Morning',
    start: '07:30:00',
    end: '09:00:30',
    daySpan: 0,
    repet: 3,
    sche_type: 4,
    sche_date: '1,7',
    mode: 3,
    mode_type: 2,
    carpetType: 0,
    ...sent,
  }),
);

// The user changed the name and the days, so his "1,2" wins over the "5" stored meanwhile. He left
// times and mode alone, so those come from `now`.
test('what others have changed meanwhile stays, unless the user has changed the same', () => {
  const now = { ...task, start: '21:00', end: '22:00', mode: 2, modeType: 1, scheDate: '5' };
  const form = { ...stored({}), name: 'Early', days: '1,2' };
  expect(changeTiming(now, task, [form])).toMatchObject({
    name: 'Early',
    start: '21:00:00',
    end: '22:00:00',
    sche_date: '1,2',
    mode: 2,
    mode_type: 1,
  });
  // An end that belongs to another start is none.
  const early = { ...stored({}), start: '06:00' };
  // Only the start differs, but start, end and day span are sent as one part: the end is his
  // 09:00:30, not the 22:00 stored by now.
  expect(changeTiming(now, task, [early])).toMatchObject({ start: '06:00:00', end: '09:00:30' });
});

// Going from schedule 4 to 2 and back empties `days`, as each real change does; choosing 4 while
// it is 4 changes nothing.
test('another schedule drops the days, but their sheet remembers them', () => {
  const form = stored({});
  expect(chooseSchedule(form, 4).days).toBe('1,7');
  expect(chooseSchedule(chooseSchedule(form, 2), 4)).toMatchObject({ days: '', lastDays: '1,7' });
});

// Mode 2 has levels, so its first one replaces the stored 2; mode 6 has none, so the 2 stays. Only
// mode 4 depends on `hasMopLevels`: without them it offers one level instead of two.
test('a mode brings its first level; the custom one keeps the former', () => {
  expect(chooseMode(stored({}), 2).modeType).toBe(1);
  expect(chooseMode(stored({}), 6).modeType).toBe(2);
  const counts = [true, false].map((hasMopLevels) => offeredLevels(4, hasMopLevels).length);
  expect([...counts, offeredLevels(2, false).length]).toEqual([2, 1, 2]);
});

// The first row has two faults and is told the earlier one. In the second, "07:30" gets its
// seconds before the comparison and so equals the end, which is refused unless the task ends on
// the next day.
test.each<[Partial<CloudTaskForm>, string | undefined]>([
  [{ name: ' ', repeat: 0 }, 't_please_input_task_name'],
  [{ end: '07:30:00' }, 't_execute_end_time_must_be_greater_than_begin_time'],
  [{ end: '07:30', daySpan: 1 }, undefined],
  [{ repeat: 0 }, 't_task_cycle_is_at_least_once'],
  [{ days: '' }, 't_please_select_weeks'],
  [{ days: '', scheType: 2 }, 't_select_date'],
  [{ days: '', scheType: 1 }, undefined],
])('%j is told as %s', (change, problem) =>
  expect(findFormProblem({ ...stored({}), ...change })).toBe(problem),
);
