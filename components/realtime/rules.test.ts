/*
 * Checks the rules that turn raw robot and server values into what the realtime screen shows. Rows
 * of inputs run through the metric builders, the progress reader and the choice of buttons.
 * Metrics are first folded into one string of text, tone and emphasis, so a row compares all three
 * together.
 */
import { taskStateOf } from '@/config/robot-states';
import { readCloudProgress } from './cloud-progress';
import { buildRealtimeDeviceMetrics, buildRealtimeTaskMetrics } from './metrics';
import { resolveRealtimeActionItems } from './task-actions';

/** What the user sees of a value: its text, its tone, and "!" for emphasis. */
const look = ({
  value,
  valueKey,
  tone,
  emphasize,
}: ReturnType<typeof buildRealtimeDeviceMetrics>[0]) =>
  [valueKey ?? value, tone, emphasize && '!'].filter(Boolean).join(' ');

// One level goes to all three figures. Text such as '80' counts as 0, not 80. Emphasis follows the
// rounded battery figure: 10.4 shows as 10% with it, 10.5 as 11% without.
test.each([
  [undefined, 't_low_warning danger !', 't_medium', '0% !'],
  ['80', 't_low_warning danger !', 't_medium', '0% !'],
  [1, 't_low_warning danger !', 't_low', '1% !'],
  [1.01, 't_low warning', 't_low', '1% !'],
  [10.4, 't_low warning', 't_low', '10% !'],
  [10.5, 't_low warning', 't_low', '11%'],
  [24, 't_low warning', 't_low', '24%'],
  [24.5, 't_medium', 't_low', '25%'],
  [36.5, 't_medium', 't_medium', '37%'],
  [72, 't_medium', 't_high warning', '72%'],
  [74, 't_high', 't_high warning', '74%'],
  [99, 't_high', 't_high_warning danger !', '99%'],
  [120, 't_high', 't_high_warning danger !', '100%'],
])('tanks and battery at %p', (level, ...looks) => {
  const levels = { freshWater: level, sewageWater: level, battery: level };
  expect(buildRealtimeDeviceMetrics(levels).map(look)).toEqual(looks);
});

// A record whose levels are missing, as in the first row above, does raise the alarm, because they
// count as 0.
test('a robot that has not reported yet raises no alarm', () => {
  expect(buildRealtimeDeviceMetrics(null).map(look)).toEqual(['--', '--', '--']);
});

// 90,061 seconds are 25 hours, one minute and one second: hours run past 24, while the percentage
// stops at 100.
test.each([
  [null, ['--', '--', '--']],
  [0, ['0m²', '0%', '00:00:00']],
  [99.5, ['99.5m²', '100%', '00:01:39']],
  [90_061, ['90061m²', '100%', '25:01:01']],
])('progress of %p', (figure, texts) => {
  const progress = { cleanArea: figure, percentage: figure, workingTime: figure };
  expect(buildRealtimeTaskMetrics(progress).map(look)).toEqual(texts);
});

// The first readable name decides, so a reclean of -1 outweighs a true isReclean. A null percent
// is read as 0, but a null flag is passed over.
test.each([
  ['the first readable name', { percent: 'abc', progress: ' 40 ', area: 7 }, 40, 7, false],
  ['null is a figure', { percent: null, progress: 40 }, 0, null, false],
  ['a list is no record', [{ percent: 40 }], null, null, false],
  ['nothing', null, null, null, false],
  ['a flag as text', { additionalTask: 'yes', reclean: 'TRUE ' }, null, null, true],
  ['a flag as number', { reclean: null, isReclean: 2 }, null, null, true],
  ['a flag below zero', { reclean: -1, isReclean: true }, null, null, false],
])('the fleet server on a task: %s', (_, clean, percentage, cleanArea, isReclean) => {
  expect(readCloudProgress(clean)).toMatchObject({ percentage, cleanArea, isReclean });
});

// An unlisted code such as 42 gets the buttons of a working robot only where there is a task.
test.each([
  [0, false, ['startCharge']],
  [1, false, ['startCharge']],
  [2, true, ['pauseClean', 'stopClean', 'startCharge']],
  [3, false, ['stopClean']],
  [4, true, ['startClean', 'stopClean', 'startCharge']],
  [9, false, ['chargingPoint']],
  [10, true, ['startCharge']],
  [42, false, ['startCharge']],
  [42, true, ['pauseClean', 'stopClean', 'startCharge']],
  [undefined, true, ['pauseClean', 'stopClean', 'startCharge']],
])('what can be done in state %s (with a task: %s)', (state, hasTask, keys) => {
  const items = resolveRealtimeActionItems(taskStateOf(state, hasTask));
  expect(items.map(({ key }) => key)).toEqual(keys);
});
