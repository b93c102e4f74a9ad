/*
 * Checks what counts as a task, how its figures are limited and how they are written.
 */
import { createHomeRunningTask, formatSpeed, formatWorkingTime } from './running-task';

// A speed alone is no sign of a task. Just the fields named in a row are compared.
test.each([
  ['nothing reported', {}, null],
  ['the speed alone', { speed: 0.4 }, null],
  ['only the flag', { haveTaskRunning: true }, { taskCode: '', progress: 0, speed: 0 }],
  ['a blank name', { taskCode: ' ', taskId: ' T1 ' }, { taskCode: 'T1' }],
  ['too much', { taskCode: ' Hall ', progress: 150 }, { taskCode: 'Hall', progress: 100 }],
  ['fractions', { progress: 33.5, speed: -1 }, { progress: 33.5, speed: 0 }],
])('a task out of %s', (_, input, task) => {
  const shown = createHomeRunningTask(input);
  if (task) expect(shown).toMatchObject(task);
  else expect(shown).toBeNull();
});

// Minutes are cut, not rounded, and hours may pass 99: 6000 / 60 gives "100:00".
test('figures as the card shows them', () => {
  expect([59.9, 60, 6000, -1, Number.NaN].map(formatWorkingTime)).toEqual([
    '00:59',
    '01:00',
    '100:00',
    '00:00',
    '00:00',
  ]);
  expect([0.04, 0.6, -1].map(formatSpeed)).toEqual(['0.0m/s', '0.6m/s', '0.0m/s']);
});
