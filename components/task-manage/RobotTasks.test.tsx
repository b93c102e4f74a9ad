/*
 * Drives the pages for a robot's own tasks through the app against a simulated robot. Each test
 * opens the list in a scene, acts on elements by their accessible names, and checks the screen,
 * the simulator's world or the requests it received. Answers prepared with `sim.answer` refuse a
 * request, lose its answer or delay it, so they have to be set before the press that triggers the
 * request. All tests share one simulator, which `open` resets first.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { fill, openApp, pathname, press, turnSwitch } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';
import { useLocaleRobotStore } from '@/stores/locale';
import { useTaskQueueDraftStore } from '@/stores/locale/task-queue-draft';

const sim = launchSimulators();
const LIST = '/pages-locale/task-manage';
const EDITOR = `${LIST}/add-or-edit-task`;
const DELETE = '/task/delTask';
const START = '/task/defaultTask';

beforeEach(() => jest.spyOn(console, 'warn').mockImplementation());
// Also gives back the real Date.now, which the test for a new task fixes to one moment.
afterEach(() => jest.restoreAllMocks());

/**
 * The name of a row starts with the task's name and a comma. Anchored like this, the patterns miss
 * other buttons that contain the task's name, such as `Start Evening round`.
 */
const [MORNING, EVENING] = [/^Morning round,/, /^Evening round,/];
/**
 * Renders nothing, as the tests need only to see that the queue page is reached and what the draft
 * store holds by then.
 */
const Queue = () => null;

async function open(scene?: string) {
  sim.reset(scene);
  sim.world.live = false;
  const screens = { 'pages-locale/task-queue/index': Queue };
  await openApp(sim, LIST, { onRobot: true, screens });
  // A set `taskSeconds` counts as a running task. The store gets this by hand from the simulated
  // world, so that the app and the robot agree when a test begins.
  const haveTaskRunning = sim.world.robots[0]!.taskSeconds !== undefined;
  useLocaleRobotStore.getState().updateRobotRealtime({ haveTaskRunning, localization: true });
  await screen.findByRole('button', { name: MORNING });
}
/**
 * Rows are found by the hyphen between the digits of their times, as in `07:30-23:00`, which
 * leaves out the other buttons. While selecting, rows have the role of a checkbox.
 */
const rows = (role: 'button' | 'checkbox' = 'button') =>
  screen.queryAllByRole(role, { name: /\d-\d/ }).map((row) => row.props.accessibilityLabel);
const isOn = (name: string) => screen.getByRole('switch', { name }).props.value;

/**
 * Changes made to `sim.world` behind an open list show only after a new load, and coming back to
 * the page causes one.
 */
async function leaveAndReturn() {
  router.push('/pages-locale/map-manage');
  await waitFor(() => expect(pathname()).not.toBe(LIST));
  router.back();
}

async function edit(name: RegExp, editor: string) {
  await press(name);
  await press(editor);
}

test('the list shows what the robot keeps; a switch follows it, and the running task stays', async () => {
  await open();
  // `+1` marks an end on the next day: this task runs from 18:30 until 02:00.
  expect(rows()).toEqual([
    'Evening round, 18:30-02:00 +1, Repetition, Scrubbing, Monday、Sunday',
    'Morning round, 07:30-23:00, Daily, Scrubbing',
  ]);
  // Holds for one request only, so the second turn of the same switch gets through.
  sim.answer({ path: '/task/activeTask', code: 400, message: 'Not now', times: 1 });
  await turnSwitch('Evening round', true);
  await screen.findByText('Not now');
  await press('Confirm');
  expect(isOn('Evening round')).toBe(false);
  await turnSwitch('Evening round', true);
  await screen.findByText('Loading...');
  await waitFor(() => expect(isOn('Evening round')).toBe(true));
  // The robot has done it.
  sim.answer({ path: '/task/inActiveTask', drop: 'answer', times: 1 });
  // The slow reload keeps the old state on the screen for 9 seconds. That leaves time to see the
  // cover go away while the switch still reads true.
  sim.answer({ path: '/task/tasks', delay: 9000, times: 1 });
  await turnSwitch('Evening round', false);
  await press('Confirm');
  await waitFor(() => expect(screen.queryByText('Loading...')).toBeNull());
  expect(isOn('Evening round')).toBe(true);
  // Has to wait longer than the 9000 ms by which the list is delayed.
  await waitFor(() => expect(isOn('Evening round')).toBe(false), { timeout: 10_000 });

  await press(MORNING);
  await screen.findByText('Loading...');
  await screen.findByText(/cannot be edited right now/);
  expect(screen.queryByRole('button', { name: 'Edit queue' })).toBeNull();
  // Takes Evening round off the robot while its row is still shown. The edit check then fails, and
  // the reload after it removes the row.
  sim.world.tasks.shift();
  await press(EVENING);
  await screen.findByText('No such task');
  await press('Confirm');
  await waitFor(() => expect(rows()).toEqual([expect.stringMatching(MORNING)]));
});

test('deleting goes on after a refusal, ends without an answer, and loads the list in any case', async () => {
  await open();
  const [first] = sim.world.tasks;
  // Copies of the first task under new ids make four in all: enough for a batch of three and one
  // to delete alone.
  sim.world.tasks.push(...['T7', 'T8'].map((id) => ({ ...first!, id, name: `Round ${id}` })));
  await leaveAndReturn();
  await screen.findByRole('button', { name: /^Round T8/ });

  await press('Select several');
  // With nothing ticked this must ask nothing and send nothing; the list of sent ids at the end
  // has no entry for it.
  await press('Delete (0)');
  // The order differs from that of the list, where Evening round stands before Morning round.
  // Deletions go out in the order of the ticks.
  for (const name of [/^Round T8/, MORNING, EVENING]) await press(name, 'checkbox');
  await press('Delete (3)');
  await press('Cancel');
  // It is gone, though the answer gets lost.
  sim.answer({ path: DELETE, drop: 'answer', times: 1 });
  await press('Delete (3)');
  await press('Confirm');
  await screen.findByText(/^Network connection failed/);
  await press('Confirm');
  await waitFor(() => expect(rows('checkbox')).toHaveLength(3));
  // The running one is refused.
  await press('Delete (2)');
  await press('Confirm');
  // The press before this one answers the question; this one closes the notice about the refusal.
  await press('Confirm');
  await waitFor(() => expect(rows()).toHaveLength(2));
  // One alone, by its own button.
  const place = rows().findIndex((name) => name.startsWith('Round T7'));
  // The delete buttons all have the same name, so the one for T7 is picked by its row's position.
  // This relies on one such button for each row, in the same order.
  fireEvent.press(screen.getAllByRole('button', { name: 'Delete' })[place]!);
  await press('Confirm');
  await waitFor(() => expect(rows()).toEqual([expect.stringMatching(MORNING)]));
  const sent = sim.received.find(DELETE).map(({ json }) => (json as { taskId: string }).taskId);
  // T8 appears once: its lost answer ended the first batch before T1 and T2 were sent. In the
  // second batch T1 is refused, yet T2 still follows. T7 comes from the single deletion.
  expect(sent).toEqual(['T8', 'T1', 'T2', 'T7']);
});

test('a task starts over the charging point, after the running one has ended', async () => {
  await open('idle-away');
  useLocaleRobotStore.getState().updateRobotRealtime({ haveTaskRunning: true });
  sim.world.robots[0]!.taskSeconds = 1;
  // Cancel comes first to show that it has no effect: after both rounds just one `/task/quit` has
  // been sent.
  for (const answer of ['Cancel', 'Confirm']) {
    await press('Start Evening round');
    await press(answer);
  }
  await screen.findByText(/Start again when the robot is idle/);
  expect(sim.received.find('/task/quit')).toHaveLength(1);
  expect(sim.received.find(START)).toEqual([]);

  // The store now says that the robot is idle, so the same button leads to the question about its
  // position.
  useLocaleRobotStore.getState().updateRobotRealtime({ haveTaskRunning: false });
  for (const answer of ['Cancel', 'Confirm']) {
    await press('Start Evening round');
    await screen.findByText(/The robot is on Lobby/);
    await press(answer);
  }
  await screen.findByText(/charging point first/);
  await press('Confirm');
  await screen.findByText('Success');
  expect(sim.world.robots[0]!.taskId).toBe('T2');
  const asked = sim.received.find(START).map(({ query }) => query);
  // Cancel has sent nothing. The first confirmation sends `false`, and agreeing to go to the
  // charging point first repeats the request with `true`.
  expect(asked).toEqual([
    { taskId: 'T2', reachChargePoint: 'false' },
    { taskId: 'T2', reachChargePoint: 'true' },
  ]);
});

test('a new task has the next name, also once its field is emptied, and goes on to its queue', async () => {
  await open();
  sim.world.tasks[0]!.name = 'Task007';
  await leaveAndReturn();
  await screen.findByRole('button', { name: /^Task007/ });
  // The default times depend on the clock: at 19:30 the form proposes 21:30 to 02:30. That end is
  // earlier than the start, so it is an error until the next-day switch is on.
  jest.spyOn(Date, 'now').mockReturnValue(new Date('2026-04-28T19:30:00').getTime());
  await press('Create task');
  await fill('Task name', '');
  expect(screen.getByLabelText('Task name').props.value).toBe('Task008');
  await press('Schedule Once');
  fireEvent.press(await screen.findByRole('radio', { name: 'Repetition' }));
  await press('Next');
  // Below its field, and where a small phone shows it, too.
  expect(await screen.findAllByText(/^End time must be later/)).toHaveLength(2);
  expect(screen.getAllByText('Please select the days of the week')).toHaveLength(2);
  fireEvent.press(screen.getByRole('switch', { name: 'End time is next day' }));
  await press('Execution days');
  await press('Monday', 'checkbox');
  await press('Sunday', 'checkbox');
  await press('Confirm');
  await press('Next');
  await waitFor(() => expect(pathname()).toBe('/pages-locale/task-queue'));
  // The switch for the next day arrives as `daySpan: 1`, and Monday with Sunday as `1,7`. The task
  // has no id yet, as nothing has been saved on the robot.
  expect(useTaskQueueDraftStore.getState().draftTaskInfo).toMatchObject({
    taskId: '',
    taskCode: 'Task008',
    startTime: '21:30:00',
    endTime: '02:30:00',
    daySpan: 1,
    arrangeCode: 4,
    arrangeTime: '1,7',
    jobList: [],
  });
});

test('a stored task is edited once it is there, and keeps its queue and its schedule', async () => {
  // Its robot switches the schedule off with each save.
  await open('loose-tasks');
  // Scrubbing has no such level.
  Object.assign(sim.world.tasks[0]!, { isOn: true, gear: { mode: 3, level: 3 } });
  // The first load of the task is refused, so the editor must offer a reload and no way to save.
  sim.answer({ path: '/task/taskDetail', code: 400, message: 'Not now', times: 1 });
  await edit(EVENING, 'Schedule settings');
  await waitFor(() => expect(pathname()).toBe(EDITOR));
  await press('Confirm');
  expect(screen.queryByRole('button', { name: 'Save' })).toBeNull();
  await press('Reload');
  // Too many on purpose: the robot ends up with 99.
  await fill('Execution count', '250');
  // Characters with a meaning in URLs, quotes and a percent sign, to show that the name arrives
  // unchanged.
  await fill('Task name', '50% "A&B" +1');
  sim.answer({ path: '/task/setTask', drop: 'answer', times: 1 });
  await press('Save');
  await press('Confirm');
  // The user may leave now.
  await waitFor(() => expect(sim.world.tasks[0]).toMatchObject({ repetition: 99, isOn: true }));
  sim.answer({ path: '/task/setTask', code: 400, message: 'Not yet', times: 1 });
  await press('Save');
  await screen.findByText('Not yet');
  await press('Confirm');
  // What it tells after the save is nothing.
  sim.answer({ path: '/task/taskDetail', code: 200, data: null, times: 1 });
  sim.answer({ path: '/task/taskDetail', delay: 1, times: 1 });
  await press('Save');
  await screen.findByRole('button', { name: /^50% "A&B" \+1,/ });
  expect(pathname()).toBe(LIST);
  // Level 3 has become 1, since mode 3 does not offer it. The save itself carries `activated: 0`,
  // so the `isOn: true` checked below has to come from a further step.
  expect(sim.received.last('/task/setTask')?.json).toMatchObject({
    taskId: 'T2',
    activated: 0,
    taskMode: 3,
    cleanIntensity: 1,
  });
  expect(sim.world.tasks[0]).toMatchObject({
    isOn: true,
    repetition: 99,
    days: '1,7',
    jobs: [{ planId: '501' }, { planId: '502' }],
  });
});
