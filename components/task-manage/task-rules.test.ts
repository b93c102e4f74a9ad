/*
 * These tests cover the rules for tasks kept by the robot itself: reading its list, filling the
 * form, checking it and merging a save with what is stored by then. The last one turns to the
 * tables of the fleet server. Default times depend on the clock, so tests that name them, or
 * compare with them, set it first. Where a translator is needed, a function that returns its key
 * stands in, and errors can be compared as keys.
 */
import type { TaskRecord } from '@/api/task';
import { getTaskScheTypeObj, offeredTaskModes, taskModeObj } from './cloud-tables';
import {
  buildTaskEditorForm,
  buildTaskSavePayload,
  changeTask,
  chooseArrangeCode,
  createDefaultTaskEditorForm,
  normalizeTaskListPayload,
  type TaskEditorForm,
  validateTaskForm,
} from './robot-task';
import { createDefaultTimeRange, normalizeTimeText, readDates, readWeekdays } from './schedule';

// Otherwise a clock set by one test would still hold in the next.
afterEach(() => jest.useRealTimers());
/**
 * The text has no zone, so it is read as local time. `advanceTimers` lets the set clock run on
 * with the real one.
 */
const itIs = (time: string) =>
  jest.useFakeTimers({ now: new Date(`2026-04-28T${time}`) as never, advanceTimers: true });

// Spaces around a time are dropped, but an hour of one digit or a fraction of a second makes it no
// time at all.
test.each([
  ['08:30', '08:30:00'],
  [' 08:30:15 ', '08:30:15'],
  ['8:30', ''],
  ['08:30:15.5', ''],
])('the time %j is sent as %j', (text, sent) => expect(normalizeTimeText(text)).toBe(sent));

test('day lists keep only what their schedule means, in order', () => {
  // The empty entry, 8, 12 and "Mon" are no weekdays, and the second 1 is a duplicate.
  expect(readWeekdays('5, 1,,8,1,12,Mon')).toEqual(['1', '5']);
  // Dates written in full sort correctly as text; "1" and "2025-3-2" don't have that form and are
  // left out.
  expect(readDates('2025-03-15, 2025-03-01,1,2025-3-2')).toEqual(['2025-03-01', '2025-03-15']);
  const weekly = { ...createDefaultTaskEditorForm(), arrangeCode: 4, arrangeTime: '1,5' };
  // Choosing 4 again keeps the weekdays. Under 2 the list would have to hold dates, so it is
  // emptied.
  const days = [4, 2].map((code) => chooseArrangeCode(weekly, code).arrangeTime);
  expect(days).toEqual(['1,5', '']);
});

// Two hours after 19:30:05 is 21:30:05, and seven hours after is 02:30:05. Compared as text, the
// start is the later one, so the form is refused until `daySpan` is set.
test('a new task in the evening ends before it starts, until its end is on the next day', () => {
  itIs('19:30:05');
  const form = { ...createDefaultTaskEditorForm(), taskCode: 'Night' };
  expect(form).toMatchObject({ startTime: '21:30:05', endTime: '02:30:05', taskMode: 3 });
  expect(validateTaskForm(form, (key) => key).errors.endTime).toBe(
    't_task_manage_end_time_day_span_error',
  );
  expect(validateTaskForm({ ...form, daySpan: true }, (key) => key).isValid).toBe(true);
});

test('the list of a robot comes plain or within a record; a number as text counts as missing', () => {
  // None of these values has the type its field needs: the text "3" becomes 1 run, `true` becomes
  // a span of 0, and the missing mode becomes 1, moving.
  const odd = { taskId: 'T1', repetition: '3', daySpan: true, taskMode: null, jobList: null };
  const row = {
    taskId: 'T1',
    taskCode: '',
    startTime: '',
    endTime: '',
    repetition: 1,
    arrangeCode: 0,
    arrangeTime: '',
    taskMode: 1,
    cleanIntensity: 1,
    daySpan: 0,
    activated: 0,
    jobList: [],
  };
  expect(normalizeTaskListPayload([null, 5, odd])).toEqual([row]);
  expect(normalizeTaskListPayload({ tasks: [odd] })).toEqual([row]);
  expect(normalizeTaskListPayload({ tasks: null })).toEqual([]);
  // Ids and names are the exception: numbers there are kept and turned into text.
  const numbered = { ...odd, taskId: 5, taskCode: 7 };
  expect(normalizeTaskListPayload([numbered])).toEqual([{ ...row, taskId: '5', taskCode: '7' }]);
});

// "7:00" is no valid time, so the form shows a default start instead. That counts as a change and
// sends the whole time part, which is why the end gains its seconds. All else comes from the
// stored record, even the code as text, the spaces in the name and the field `quiet`, which the
// form doesn't know.
test('a stored task goes back as it came, but for a time that is none and its activation', () => {
  itIs('08:00:00');
  const record: TaskRecord = {
    taskId: 'T4',
    taskCode: ' Night ',
    startTime: '7:00',
    endTime: '22:00',
    daySpan: 1,
    repetition: 150,
    arrangeCode: '4' as never,
    arrangeTime: '1,7',
    taskMode: 6,
    cleanIntensity: 2,
    activated: 1,
    autoReturn: 1,
    quiet: true,
    jobList: [{ jobId: 'J1' }],
  };
  const form = buildTaskEditorForm(record);
  expect(form).toMatchObject({ arrangeCode: 4, arrangeTime: '1,7' });
  expect(changeTask(record, record, [form])).toMatchObject({
    ...record,
    startTime: createDefaultTimeRange().startTime,
    endTime: '22:00:00',
    activated: 0,
  });
  // The 150 runs pass through `changeTask` because they are untouched; only the check of the form
  // refuses them.
  expect(validateTaskForm(form, (key) => key).errors.repetition).toBe(
    't_task_manage_repetition_max',
  );
});

test('a save changes what its user has changed, also back to what it was before a lost answer', () => {
  const opened = { ...buildTaskSavePayload(createDefaultTaskEditorForm()), taskCode: 'Day' };
  const form = buildTaskEditorForm(opened);
  // Somebody else has meanwhile changed the end, the runs and the jobs; a save that only renames
  // the task must keep all three.
  const stored = { ...opened, endTime: '23:00:00', repetition: 3, jobList: [{ jobId: 'J1' }] };
  const named = { ...form, taskCode: 'Night' };
  expect(changeTask(stored, opened, [named])).toEqual({ ...stored, taskCode: 'Night' });
  // An answer without a job list doesn't empty it: the jobs known when the task was opened are
  // used.
  const { jobList } = changeTask({ ...stored, jobList: undefined }, stored, [named]);
  expect(jobList).toEqual(stored.jobList);
  const now = { ...stored, taskCode: 'Night' };
  // The first save stored "Night", though its answer was lost, and the user then went back to
  // "Day". Compared with the opened task alone, "Day" would be no change and "Night" would stay;
  // the earlier try in the list makes it one.
  expect(changeTask(now, opened, [named, form])).toEqual(stored);
  // An end that belongs to another start is none.
  const late = { ...form, startTime: '23:30:00', endTime: '23:40:00' };
  expect(changeTask(stored, opened, [late])).toEqual({
    ...stored,
    startTime: '23:30:00',
    endTime: '23:40:00',
  });
});

// An empty number of runs parses to NaN, which the check for at least 1 refuses as well. "08:00"
// equals the start once it has seconds. "late" is no time, so the two are not compared and no
// error is told.
test.each<[Partial<TaskEditorForm>, object]>([
  [{ taskCode: ' ' }, { taskCode: 't_please_input_task_name' }],
  [{ repetition: '' }, { repetition: 't_task_manage_repetition_min' }],
  [{ repetition: '0' }, { repetition: 't_task_manage_repetition_min' }],
  [{ repetition: '99' }, {}],
  [{ endTime: '08:00' }, { endTime: 't_task_manage_end_time_day_span_error' }],
  [{ endTime: 'late' }, {}],
  [{ arrangeCode: 2 }, { arrangeTime: 't_select_date' }],
  [{ arrangeCode: 4, arrangeTime: ' ' }, { arrangeTime: 't_please_select_weeks' }],
  [{ arrangeCode: 1 }, {}],
  [
    { taskCode: '', repetition: 'x' },
    { taskCode: 't_please_input_task_name', repetition: 't_task_manage_repetition_min' },
  ],
])('a form with %j is told %j', (fields, told) => {
  // Valid as it stands, so each error comes from the fields of its row.
  const form: TaskEditorForm = {
    ...createDefaultTaskEditorForm(),
    taskCode: 'Day',
    startTime: '08:00:00',
    endTime: '12:00:00',
    ...fields,
  };
  const { errors, isValid } = validateTaskForm(form, (key) => key);
  // Fields without an error hold "", and are dropped so that a row need only name the others.
  expect(Object.fromEntries(Object.entries(errors).filter(([, text]) => text))).toEqual(told);
  expect(isValid).toBe(Object.keys(told).length === 0);
});

// The first model lacks modes 5 and 6, whose `isAdd` doesn't name it. The order is that of
// `taskModeList`, not of the codes.
test('the fleet server’s tasks: modes by model, and labels also of what nobody can choose', () => {
  const offered = (model: string) => offeredTaskModes(model).map(({ value }) => value);
  expect(['Q7', 'Z7Ozi', 'R9Arov'].map(offered)).toEqual([
    [3, 2, 4],
    [3, 2, 5, 4, 6],
    [3, 2, 5, 4, 6],
  ]);
  expect(taskModeObj[1]).toBe('t_moving');
  // Code 3 can't be chosen but has a label; 5 is no known schedule and gets an empty one.
  expect([3, 5].map(getTaskScheTypeObj)).toEqual([
    { value: 3, label: 't_legal_workday' },
    { value: 5, label: '' },
  ]);
});
