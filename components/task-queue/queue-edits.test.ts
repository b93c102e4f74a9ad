/*
 * Checks the edits of the queue as plain functions: each takes a `QueueEdit` and returns the next,
 * so the cases can all start from the same `full` without disturbing one another.
 */
import type { PlanningDto } from '@/src/skiav1/converters/types';
import {
  addPlan,
  chooseMap,
  moveJob,
  pressJob,
  type QueueEdit,
  repeatJob,
  selectedPlanOf,
  selectNothing,
} from './queue-edits';
import type { QueueTask } from './queue-jobs';

const task: QueueTask = { taskId: 'T1', taskMode: 3, taskLevel: 1, maxSpeed: 0.8 };
const plan = (planId: string, mapId: string) =>
  ({ planId, planName: planId, planType: 2, mapId, mapName: mapId }) as PlanningDto;
const [a1, a2, b1] = [plan('a1', 'A'), plan('a2', 'A'), plan('b1', 'B')];

const empty: QueueEdit = { queue: [], mapId: 'A', jobId: '', planId: '' };
/** The plans as they run, with how often, and the plan of the selected job. */
const shown = ({ queue, jobId }: QueueEdit) => [
  queue.map(({ serialNum, planId, repetition }) => `${serialNum} ${planId} ${repetition}`).join(),
  queue.find((job) => job.jobId === jobId)?.planId,
];
/**
 * Adding selects the new job but leaves the map alone: `full` has a2 selected and still shows map
 * A, even after b1 of map B was added.
 */
const full = [a1, b1, a2].reduce((edit, each) => addPlan(edit, each, task), empty);
/**
 * The ids are made while adding, so the cases have to read them from the queue.
 */
const [first, second, third] = full.queue.map(({ jobId }) => jobId) as [string, string, string];

// Columns: name, edit, the queue as text, the plan of the selected job. For "less hands it on", a2
// goes from 3 runs to 2 and stays, yet the selection moves to the first other job, a1.
test.each<[string, QueueEdit, string, string | undefined]>([
  ['each plan once', full, '1 a1 1,2 b1 1,3 a2 1', 'a2'],
  ['a plan added again runs twice', addPlan(full, b1, task), '1 a1 1,2 b1 2,3 a2 1', 'b1'],
  ['a typed number', repeatJob(full, third, 12), '1 a1 1,2 b1 1,3 a2 12', 'a2'],
  ['more keeps the selection', repeatJob(full, third, 'more'), '1 a1 1,2 b1 1,3 a2 2', 'a2'],
  [
    'less hands it on',
    repeatJob(repeatJob(full, third, 3), third, 'less'),
    '1 a1 1,2 b1 1,3 a2 2',
    'a1',
  ],
  ['the last run takes the job away', repeatJob(full, first, 'less'), '1 b1 1,2 a2 1', 'a2'],
  ['so does a typed 0', repeatJob(full, third, 0), '1 a1 1,2 b1 1', 'a1'],
  ['a job that has gone', repeatJob(full, 'gone', 'less'), '1 a1 1,2 b1 1,3 a2 1', 'a2'],
  ['a move', moveJob(full, 0, 2), '1 b1 1,2 a2 1,3 a1 1', 'a2'],
])('%s', (_, edit, queue, selected) => expect(shown(edit)).toEqual([queue, selected]));

test('a press on a job shows its map; the next one takes the selection back', () => {
  const [, job] = full.queue;
  const pressed = pressJob(full, job!, []);
  expect(pressed).toMatchObject({ mapId: 'B', planId: 'b1', jobId: second });
  // Taking the selection back does not return to map A.
  expect(pressJob(pressed, job!, [])).toMatchObject({ mapId: 'B', planId: '', jobId: '' });
});

test('the selected plan is one of the map that shows', () => {
  const [ofA, ofB] = [[a2, a1], [b1]];
  const none = selectNothing(full, ofA);
  // Map C has no job, so the selected job stays that of a2 on map A. Its map is not C, and the
  // first plan, b1, is chosen.
  const cases: [edit: QueueEdit, plans: PlanningDto[], chosen: unknown, withoutFirst: unknown][] = [
    [full, ofA, a2, a2],
    [chooseMap(full, 'B'), ofB, b1, b1],
    [chooseMap(full, 'C'), ofB, b1, b1],
    [empty, ofA, a2, undefined],
    [none, ofA, undefined, undefined],
    [none, ofB, b1, undefined],
    [empty, [], undefined, undefined],
  ];
  // `selectNothing` remembers the very array of plans, compared by identity. So `none` holds for
  // `ofA`, while `ofB` gets its first plan again if `choosesFirst` is set.
  for (const [edit, plans, chosen, withoutFirst] of cases) {
    expect(selectedPlanOf(edit, plans, true)).toBe(chosen);
    expect(selectedPlanOf(edit, plans, false)).toBe(withoutFirst);
  }
});
