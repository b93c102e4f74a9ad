/*
 * Checks how stored jobs become a queue, how the queue is edited, and what goes back to a robot or
 * to the fleet server. Most cases read jobs with `readQueue`, in the spelling of one of the two,
 * and compare the drafts or the body built from them. `record`, `task` and `plan` are shared by
 * the tests, so a changed value there shifts expectations in several of them.
 */
import type { CloudMapRecord } from '@/api/map';
import type { StoredTaskJob, TaskRecord } from '@/api/task';
import {
  buildTaskQueueSavePayload,
  buildTaskQueueSaveRequest,
  cloudJobs,
  createQueueJobDraftFromPlan,
  findQueueProblem,
  moveArrayItem,
  queueTaskOf,
  readLeftQueue,
  readQueue,
  resolveCurrentMapName,
  resolveSpeedUpperBound,
  robotJobs,
  stepSpeed,
  updateQueue,
} from './queue-jobs';

const record: TaskRecord = {
  taskId: 'T1',
  taskCode: 'Day',
  startTime: '08:00:00',
  endTime: '12:00:00',
  repetition: 2,
  arrangeCode: 4,
  arrangeTime: '1,7',
  taskMode: 3,
  cleanIntensity: 2,
  activated: 1,
};
/**
 * Supplies what a job lacks: mode 3 and level 2 from the record, and the speed 0.8 given here.
 * `ofTask` spells out the same values.
 */
const task = queueTaskOf(record, 'T1', 0.8);
const plan = { planId: 'p1', planName: 'Hall', planType: 2, mapId: 'm1', mapName: 'Lobby' };
const own = { jobMode: 4, jobIntensity: 1, maxVelocity: 0.5 };
const ofTask = { jobMode: 3, jobIntensity: 2, maxVelocity: 0.8 };

// Columns: name, stored job, parameters read in the robot's spelling, then in the server's. Only
// the server's looks at the text in `cleanParameter`. A text that is broken or holds null gives
// way to `cleanParameterVo`, but "5" is valid JSON without any parameters, so the task's values
// apply.
test.each<[string, StoredTaskJob, object, object]>([
  ['its own parameters', { cleanParameterVo: own }, own, own],
  ['none', {}, ofTask, ofTask],
  [
    'half of them',
    { cleanParameterVo: { jobMode: 4, maxVelocity: '1' } },
    { ...ofTask, jobMode: 4 },
    { ...ofTask, jobMode: 4 },
  ],
  ['them as text', { cleanParameter: JSON.stringify(own) }, ofTask, own],
  ['an empty text', { cleanParameter: 'null', cleanParameterVo: own }, own, own],
  ['a broken text', { cleanParameter: '{', cleanParameterVo: own }, own, own],
  ['a number as text', { cleanParameter: '5', cleanParameterVo: own }, own, ofTask],
])('a stored job with %s', (_, job, onRobot, onServer) => {
  jest.spyOn(console, 'warn').mockImplementation();
  // The id is trimmed, and the parameters carry the trimmed one, too.
  const parameters = [robotJobs, cloudJobs].map(
    (spelling) => readQueue([{ ...job, jobId: ' j ' }], task, spelling)[0]!.cleanParameterVo,
  );
  expect(parameters).toEqual([
    { ...onRobot, jobId: 'j' },
    { ...onServer, jobId: 'j' },
  ]);
});

test('a job whose ids are numbers keeps its plan', () => {
  const jobs = [{ jobId: 7, planId: 501, mapId: 11 }];
  expect(readQueue(jobs, task, cloudJobs)).toMatchObject([
    { jobId: '7', planId: '501', mapId: '11' },
  ]);
});

test('a plan that was taken out and added again is a new job', () => {
  const stored = readQueue([{ jobId: 'j1', planId: 'p1', remainingRegion: '{}' }], task, robotJobs);
  const added = [createQueueJobDraftFromPlan(plan, task)];
  // The plan is the same, but j1 is no longer in the edited queue. The draft must be saved as if
  // j1 had never been, without its `remainingRegion`.
  const [saved, fresh] = [updateQueue(added, [stored], stored), added].map(
    (queue) => buildTaskQueueSavePayload(record, queue).jobList,
  );
  expect(saved).toEqual(fresh);
});

/** A custom task, or one that scrubs or vacuums at a level. */
const timed = (taskMode: number, cleanIntensity: number) => ({
  ...record,
  taskMode,
  cleanIntensity,
});
// Columns: name, the task as it was left, the gear of its job, the task now, the gear expected. A
// job that had its task's gear follows the task: [3, 1] becomes [3, 2] with the new level. One
// that differed, [3, 2] under level 1, keeps its own as long as the mode stays.
test.each([
  ['another level', timed(3, 1), [3, 1], timed(3, 2), [3, 2]],
  ['another level, but not for a job with its own', timed(3, 1), [3, 2], timed(3, 1), [3, 2]],
  ['another mode', timed(3, 2), [3, 2], timed(2, 1), [2, 1]],
  ['no more modes for each job', timed(6, 1), [4, 2], timed(3, 1), [3, 1]],
  ['a mode for each job', timed(3, 1), [3, 2], timed(6, 1), [3, 2]],
])('a new task gets %s', (_, left, [jobMode, jobIntensity], now, gear) => {
  const job = createQueueJobDraftFromPlan(plan, task);
  const gearOfJob = { jobMode: jobMode!, jobIntensity: jobIntensity! };
  // A speed other than the task's 0.8 shows that the speed survives even where the gear is
  // replaced.
  const cleanParameterVo = { ...job.cleanParameterVo, ...gearOfJob, maxVelocity: 0.5 };
  const jobs = buildTaskQueueSavePayload(left, [{ ...job, cleanParameterVo }]);
  const [back] = readLeftQueue(jobs, queueTaskOf(now, '', 0.8), cloudJobs);
  expect(back).toMatchObject({ planId: 'p1', planType: 2, repetition: 1 });
  expect(back!.cleanParameterVo).toMatchObject({
    jobMode: gear[0],
    jobIntensity: gear[1],
    maxVelocity: 0.5,
  });
});

test('odd stored jobs: numbers as text count as missing, and two without an id stay two', () => {
  // The text '3' is no plan type, so the robot's spelling comes to `jobType` 1 and the server's to
  // `type` 7. A repetition of 0 becomes 1, 2.5 stays, and the null entry is dropped.
  const jobs = [
    { planId: 'p1', planType: '3', type: 7, jobType: 1, repetition: 0 },
    { planId: 'p1', repetition: 2.5 },
    null,
  ];
  const queue = readQueue(jobs, task, robotJobs);
  expect(queue).toMatchObject([
    { serialNum: 1, planType: 1, repetition: 1 },
    { serialNum: 2, planType: 0, repetition: 2.5 },
  ]);
  // Edits find a job by its id, so two jobs must not share one.
  expect(new Set(queue.map(({ jobId }) => jobId)).size).toBe(2);
  expect(readQueue(jobs, task, cloudJobs)[0]!.planType).toBe(7);
  expect(readQueue(null, task, cloudJobs)).toEqual([]);
});

test('the robot gets its task back with the queue in order, and keeps what it knew of each job', () => {
  const known = { reportId: 'r', status: 2, jobArea: '9', patrolJob: 1, cleanParameter: '{}' };
  // What a newer robot adds comes back, too.
  const added = { cleanParameterVo: { ...own, water: 3 }, quiet: true };
  const job = { jobId: 'j1', planId: 'p2', ...known, ...added };
  const stored = readQueue([job], task, robotJobs);
  const { mapName: name, ...unnamed } = plan;
  // This plan has no `mapName` of its own; the name has to come from `mapInfo`.
  const fresh = createQueueJobDraftFromPlan(
    { ...unnamed, mapInfo: { name } as CloudMapRecord },
    task,
  );
  expect(fresh.jobId).toMatch(/^draft_job_p1_\d+$/);
  // The new job goes first, so the stored one must be renumbered from 1 to 2.
  const saved = buildTaskQueueSavePayload(record, [fresh, ...stored]);
  expect(saved).toMatchObject(record);
  expect(saved.jobList[0]).toEqual({
    jobId: fresh.jobId,
    jobCode: '',
    reportId: null,
    taskId: 'T1',
    serialNum: 1,
    planId: 'p1',
    planName: 'Hall',
    mapId: 'm1',
    mapName: 'Lobby',
    robotId: null,
    jobType: 2,
    issuedBy: '',
    startTime: null,
    endTime: null,
    repetition: 1,
    finishedCycles: null,
    jobPoints: '',
    jobDesc: null,
    status: 0,
    deleted: 0,
    listJobPoint: [],
    remainingRegion: null,
    remainingRegionPoints: null,
    jobArea: 0,
    coverArea: 0,
    uncoveredArea: 0,
    percentCoverArea: 0,
    percentComplete: 0,
    reservedField: null,
    jobReport: null,
    cleanParameterVo: { ...ofTask, jobId: fresh.jobId },
    patrolJob: false,
    regionalJob: false,
    routeJob: false,
  });
  // Fields unknown to this code come back untouched, such as `water` and `quiet`. Known ones are
  // brought to their type: the text '9' is no area and becomes 0, and `patrolJob` 1 becomes true.
  expect(saved.jobList[1]).toMatchObject({
    ...known,
    ...added,
    serialNum: 2,
    jobArea: 0,
    patrolJob: true,
  });
});

test('the fleet server gets the timing, and of each job its plan, its runs and its parameters', () => {
  const queue = [createQueueJobDraftFromPlan(plan, task)];
  // The server's body has no `activated`, and a `taskId` only when an existing task is saved.
  const { taskId: _, activated: __, ...timing } = record;
  const body = {
    ...timing,
    daySpan: null,
    carpetType: null,
    robotId: '101',
    jobList: [
      { planId: 'p1', repetition: 1, cleanParameterVo: { ...ofTask, jobId: queue[0]!.jobId } },
    ],
  };
  expect(buildTaskQueueSaveRequest(record, queue, { robotId: '101' })).toEqual(body);
  expect(buildTaskQueueSaveRequest(record, queue, { taskId: 'T1', robotId: '101' })).toEqual({
    taskId: 'T1',
    ...body,
  });
});

const CHOOSE = 't_please_select_task_mode_and_clean_intensity';
const MIXED = 't_task_cant_use_wash_floor_and_dust_push';
// Only a task of mode 6 has its jobs checked; the same kind of gears pass under mode 3. One
// problem is told at a time: [3, 1], [4, 1], [6, 1] counts as mixed despite its last job, while
// [4, 1], [3, 3] asks for a choice, although modes 3 and 4 do not go together either.
test.each<[number, [mode: number, level: number][], string | undefined]>([
  [
    6,
    [
      [3, 1],
      [2, 2],
      [4, 1],
    ],
    MIXED,
  ],
  [
    6,
    [
      [4, 1],
      [5, 1],
    ],
    MIXED,
  ],
  [
    6,
    [
      [2, 1],
      [6, 1],
    ],
    CHOOSE,
  ],
  [
    6,
    [
      [3, 1],
      [4, 1],
      [6, 1],
    ],
    MIXED,
  ],
  [
    6,
    [
      [4, 1],
      [3, 3],
    ],
    CHOOSE,
  ],
  [
    6,
    [
      [2, 1],
      [4, 2],
    ],
    undefined,
  ],
  [6, [], undefined],
  [
    3,
    [
      [6, 1],
      [4, 1],
    ],
    undefined,
  ],
])('a task of mode %d with jobs %j: %s', (mode, gears, problem) => {
  const jobs = gears.map(([jobMode, jobIntensity]) => ({
    cleanParameterVo: { jobMode, jobIntensity },
  }));
  expect(findQueueProblem(mode, readQueue(jobs, task, robotJobs))).toBe(problem);
});

test('speeds go in steps of a tenth between 0.3 m/s and what the robot can', () => {
  // No speed, or 0, counts as unknown and gives 0.8. A known one is never taken below 0.3.
  expect([undefined, 0, 0.2, 1.2].map(resolveSpeedUpperBound)).toEqual([0.8, 0.8, 0.3, 1.2]);
  // From 1, a step down would give 0.9, which is still above the bound, so the result is 0.8.
  expect([0.3, 0.5, 1].map((speed) => stepSpeed(speed, 'decrease', 0.8))).toEqual([0.3, 0.4, 0.8]);
  // In floating point 0.7 + 0.1 falls just short of 0.8, so an exact match needs a rounded step.
  expect([0.5, 0.7, 0.8].map((speed) => stepSpeed(speed, 'increase', 0.8))).toEqual([
    0.6, 0.8, 0.8,
  ]);
});

test('moving counts the new place without the moved one; a map is named by the list, else by a job', () => {
  // Without 'a' the list is b, c, and place 2 is its end.
  expect(moveArrayItem(['a', 'b', 'c'], 0, 2)).toEqual(['b', 'c', 'a']);
  expect(moveArrayItem(['a', 'b', 'c'], 2, 0)).toEqual(['c', 'a', 'b']);
  const queue = [createQueueJobDraftFromPlan(plan, task)];
  const maps = [
    { id: 'm1', name: '' },
    { id: 'm2', name: 'Deck' },
    { id: '', name: 'None' },
  ];
  // m1 has an empty name in the list, so its job names it Lobby. m3 is in neither, and an empty id
  // finds no name, even though an entry of the list has one.
  const names = ['m1', 'm2', 'm3', ''].map((id) => resolveCurrentMapName(id, maps, queue));
  expect(names).toEqual(['Lobby', 'Deck', '', '']);
});

// Columns: name, the queues as known before, the queue here, the queue stored meanwhile, the
// result. 'A2' is plan A with two runs. A change here wins over the stored state, and what was
// left alone here follows it: from 'A1 B1', 'A2 B1' here and 'A1' there give 'A2'. In the last
// case C is in a former queue but not here, so it counts as taken out and does not come back.
test.each([
  ['one runs more often here, the other is gone there', ['A1 B1'], 'A2 B1', 'A1', 'A2'],
  [
    'one runs more often here, others are added and moved there',
    ['A1 B1'],
    'A2 B1',
    'B1 C1 A1',
    'B1 C1 A2',
  ],
  ['one is gone here, and runs more often there', ['A1 B1'], 'A1', 'A1 B3', 'A1'],
  ['they are moved here, and one is added there', ['A1 B1'], 'B1 A1', 'A1 C1 B1', 'B1 A1 C1'],
  ['a new one is moved to the begin here, one is gone there', ['A1 B1'], 'C1 A1 B1', 'A1', 'C1 A1'],
  ['the same plan is added here and there', ['A1'], 'A1 C2', 'A1 C1', 'A1 C2'],
  [
    'of two with one plan, the second runs more often here',
    ['A1 B1 A1'],
    'A1 B1 A2',
    'A1 A1',
    'A1 A2',
  ],
  ['one was stored without an answer, and is gone again', ['A1', 'A1 C1'], 'A1', 'A1 C1', 'A1'],
])('jobs of a saved queue: %s', (_, former, now, stored, kept) => {
  /** Each save gives the jobs other ids. */
  const read = (text: string, turn = '') => {
    // Takes a word apart by its characters, so a count can have one digit only. The speed equals
    // the count, so both change together.
    const jobs = text.split(' ').map(([planId, count]) => ({
      jobId: `${planId}${turn}`,
      planId,
      repetition: Number(count),
      cleanParameterVo: { maxVelocity: Number(count) },
    }));
    return readQueue(jobs, task, robotJobs);
  };
  // The stored queue has other ids than the former ones, so its jobs cannot be matched by id.
  const saved = updateQueue(
    read(now),
    former.map((queue) => read(queue)),
    read(stored, ' stored'),
  );
  expect(saved.map(({ planId, repetition }) => `${planId}${repetition}`).join(' ')).toBe(kept);
  // Whichever side a job comes from, its parameters must name the job's final id; `setUpJob` finds
  // the job by it.
  for (const { jobId, cleanParameterVo } of saved) expect(cleanParameterVo.jobId).toBe(jobId);
});
