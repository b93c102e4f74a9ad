/*
 * Runs the task list inside the whole app against a simulated server, and acts as a user by
 * pressing buttons and turning switches. `open` resets the simulated world and waits for the first
 * row; after that a test queues special answers with `sim.answer`, acts, and checks the screen,
 * the requests in `sim.received` or the route. Robot 101 owns two tasks: T1 is the morning round
 * and T2 the evening round. The world keeps T2 first, so `sim.world.tasks[0]` is the second row on
 * the screen. `Editor` writes what it was given to two module variables, which are worth reading
 * only after the route has changed.
 */
import { act, screen, waitFor } from '@testing-library/react-native';
import { router, useLocalSearchParams } from 'expo-router';
import { useFirstRobotId } from '@/components/shell/use-first-robot-id';
import { openApp, pathname, press, turnSwitch } from '@/jest/open-app';
import { readRecordParam } from '@/lib/route-record';
import { pressBack } from '@/platform/back';
import { robotRecord } from '@/simulator/fleet/device';
import { launchSimulators } from '@/simulator/in-test';
import { useRobotStore } from '@/stores';
import { useTaskStatusStorage } from '@/stores/task-status-store';

const sim = launchSimulators();
const [LIST, UPDATE, REMOVE] = ['/clean/list', '/clean/update', '/clean/remove'];
const START = '/clean/default/start';

beforeEach(() => jest.spyOn(console, 'warn').mockImplementation());
afterEach(() => jest.restoreAllMocks());

/** As the robot's next status frame does. */
const report = () =>
  useRobotStore.getState().SET_ROBOT_INFO(robotRecord(sim.world.robots[0]!, sim.world));

/** What the screen behind the list was opened with. */
let handed: unknown;
/**
 * The robot id that a screen opened from the list gets from `useFirstRobotId`. It must remain the
 * list's robot even when the store has moved on to another.
 */
let editedFor = '';
/**
 * Mounted under the editor's route. It writes both variables at each render and draws nothing, so
 * these tests depend on what is handed over and not on the form.
 */
function Editor() {
  editedFor = useFirstRobotId();
  handed = readRecordParam(useLocalSearchParams<{ item: string }>().item);
  return null;
}

/**
 * A row's label starts with the task's name and a comma. The anchor keeps the pattern from also
 * matching "Start Morning round".
 */
const MORNING = /^Morning round,/;
/**
 * The robot's record is put into the store by hand through `report`, once the app is open. Waiting
 * for the morning row means that the first load is over when a test begins.
 */
async function open(scene?: string) {
  sim.reset(scene);
  sim.world.live = false;
  const screens = { 'task-manage/add-edit-task': Editor };
  await openApp(sim, '/task-manage', { account: 'demo', screens });
  report();
  await screen.findByRole('button', { name: MORNING });
}
/**
 * The wait in between makes sure that the list has really been left; coming back then sets off its
 * load on return.
 */
async function leaveAndReturn() {
  router.push('/setting');
  await waitFor(() => expect(pathname()).toBe('/setting'));
  router.back();
}
/**
 * Only labels with a time range match, as "07:30-23:00" does at "0-2", so other buttons stay out.
 * While several tasks are being selected the rows are checkboxes, hence the role.
 */
const rows = (role: 'button' | 'checkbox' = 'button') =>
  screen.queryAllByRole(role, { name: /\d-\d/ }).map((row) => row.props.accessibilityLabel);
const boxes = () =>
  screen.getAllByRole('checkbox').map((box) => box.props.accessibilityState.checked);
const isOn = (name: string) => screen.getByRole('switch', { name }).props.value;

// The server's order is evening first, so the expected rows also prove the sorting.
test('tasks come by their start; a switch moves only with a good answer', async () => {
  await open();
  expect(rows()).toEqual([
    'Morning round, 07:30-23:00, Daily, Scrubbing',
    'Evening round, 18:30-02:00 +1, Repetition, Scrubbing',
  ]);
  expect([isOn('Morning round'), isOn('Evening round')]).toEqual([true, false]);

  // Only the first update is refused. The switch must stay off then, and the second try goes
  // through, which makes two requests in all.
  sim.answer({ path: UPDATE, code: 400, message: 'Not now', times: 1 });
  await turnSwitch('Evening round', true);
  await screen.findByText('Not now');
  expect(isOn('Evening round')).toBe(false);
  await turnSwitch('Evening round', true);
  await screen.findByText('Loading...');
  await waitFor(() => expect(isOn('Evening round')).toBe(true));
  expect(sim.received.find(UPDATE)).toHaveLength(2);
  const { form, headers } = sim.received.last(UPDATE)!;
  expect(form).toMatchObject({ id: 'T2', status: '1' });
  expect(headers['robot-id']).toBe('101');

  // By somebody else.
  Object.assign(sim.world.tasks[0]!, { name: 7, isOn: false });
  // The other user's change is seen only because the return loads the list anew. The name is the
  // number 7 here, which the row has to show like any text.
  await leaveAndReturn();
  await waitFor(() => expect(isOn('7')).toBe(false));

  // The server has done it.
  sim.answer({ path: UPDATE, drop: 'answer', times: 1 });
  // The server stores the change but its answer is lost, so the switch can get its new position
  // only from the reload that follows.
  await turnSwitch('7', true);
  await press('Confirm');
  await waitFor(() => expect(isOn('7')).toBe(true));
  sim.world.tasks.shift();
  // The row is still on the screen though its task is gone from the world. Only the read before
  // editing finds that out, and it reloads the list as well.
  await press(/^7,/);
  await press('Schedule settings');
  await screen.findByText('This task no longer exists.');
  await waitFor(() => expect(rows()).toEqual([expect.stringMatching(MORNING)]));
});

// This one can't use `open`, which would wait for a row that the refused first load never brings.
test('without any tasks there is no new name; on a return a lost answer is asked for again, and not told', async () => {
  sim.answer({ path: LIST, code: 400, message: 'Not now', times: 1 });
  await openApp(sim, '/task-manage', { account: 'demo' });
  await screen.findByText('Load failed');
  expect(screen.getByRole('button', { name: 'Create task' })).toBeDisabled();
  await press('Reload');
  await screen.findByRole('button', { name: MORNING });
  sim.answer({ path: LIST, drop: 'answer', times: 1 });
  // The new name proves that a later answer reached the screen: the first load after the return
  // has lost its own.
  sim.world.tasks[0]!.name = 'Early round';
  await leaveAndReturn();
  await screen.findByRole('button', { name: /^Early round,/ });
  expect(screen.queryByText(/^Network connection failed/)).toBeNull();
});

test('a new task gets the lowest free name, and ends on its first day; a stored one is edited or deleted', async () => {
  await open();
  // Half past eight in the evening gives a start of 22:30. The proposal must not run past
  // midnight, so it ends at 23:59 with a `daySpan` of 0.
  jest.spyOn(Date, 'now').mockReturnValue(new Date('2026-04-28T20:30:00').getTime());
  sim.world.tasks[0]!.name = 'Task002';
  sim.world.tasks[1]!.name = 'Task001';
  await leaveAndReturn();
  await screen.findByRole('button', { name: /^Task001,/ });
  // Another robot becomes the current one: the list stays with its own.
  sim.world.robots[0]!.userOpenid = '';
  // From here on robot 102 is the user's, in the world as well as in the store. The editor must
  // still be opened for 101.
  sim.world.robots[1]!.userOpenid = 'openid-demo';
  act(() => useRobotStore.getState().SET_ROBOT_INFO({ id: '102' }));
  await press('Create task');
  await waitFor(() => expect(pathname()).toBe('/task-manage/add-edit-task'));
  const proposal = { name: 'Task003', start: '22:30', end: '23:59', repeat: 1, daySpan: 0 };
  expect(handed).toEqual(proposal);
  expect(editedFor).toBe('101');
  router.back();
  await press(/^Task001,/);
  // The delay keeps the read before editing under way long enough for the loading cover to be
  // seen.
  sim.answer({ path: LIST, delay: 200, times: 1 });
  await press('Schedule settings');
  await screen.findByText('Loading...');
  await waitFor(() => expect(handed).toMatchObject({ id: 'T1', isEdit: true, repeat: 1 }));
  router.back();
  // Cancelling sends nothing, so the two rounds together leave a single removal request.
  for (const answer of ['Cancel', 'Confirm']) {
    await press(/^Task002,/);
    await press('Delete');
    await press(answer);
  }
  await waitFor(() => expect(rows()).toEqual([expect.stringMatching(/^Task001,/)]));
  expect(sim.received.find(REMOVE)).toHaveLength(1);
});

test('several tasks go at once, but not the running one; a refusal loads the list as well', async () => {
  await open();
  // One running task among the selected ones stops the whole deletion before any question or
  // request. The ticks stay, so that the next press on Delete is about the same two.
  useTaskStatusStorage.getState().setTaskBaseInfo({ taskId: 'T2' });
  await press('Select several');
  await press('Select all');
  expect(boxes()).toEqual([true, true]);
  await press('Delete');
  await screen.findByText(/can't be changed now/);
  expect(sim.received.find(REMOVE)).toEqual([]);

  // Its id begins with the same letters.
  useTaskStatusStorage.getState().setTaskBaseInfo({ taskId: 'T' });
  // Emptied so that the count of list requests below covers just the one load after the refusal.
  sim.received.clear();
  await press('Delete');
  await screen.findByText('Delete selected (2)');
  await press('Confirm');
  await screen.findByText('The task is running');
  // The ids go out in one field, joined by a comma in the order of the rows. The simulated server
  // refuses them by itself, and the reload then clears the ticks.
  expect(sim.received.last(REMOVE)?.form).toMatchObject({ id: 'T1,T2' });
  await waitFor(() => expect(boxes()).toEqual([false, false]));
  expect(sim.received.find(LIST)).toHaveLength(1);

  await press(/^Evening round/, 'checkbox');
  await press('Delete');
  await press('Confirm');
  await waitFor(() => expect(rows('checkbox')).toEqual([expect.stringMatching(MORNING)]));
});

// The first round is cancelled and must leave no trace: there is one request to end the running
// task, and none to start the new one.
test('the running task ends first, and the user is told to start again', async () => {
  await open();
  await press('Start Evening round');
  await press('Cancel');
  await press('Start Evening round');
  await screen.findByText(/End it?/);
  await press('Confirm');
  await screen.findByText(/Start again when the robot is idle/);
  expect(sim.received.find('/device/taskaction')).toHaveLength(1);
  expect(sim.received.find(START)).toEqual([]);
});

test('a start asks until the server agrees; what is covered asks no more', async () => {
  await open('idle-away');
  const reach = '/task/plan/reachable';
  // The delay leaves time to see that only the pressed row is busy. A refused check does not end
  // the start: its message stands beside a Confirm button.
  sim.answer({ path: reach, delay: 100, code: 400, message: 'The lift is out', times: 1 });
  await press('Start Evening round');
  expect(screen.getByRole('button', { name: 'Start Evening round' })).toBeBusy();
  expect(screen.getByRole('button', { name: 'Start Morning round' })).not.toBeBusy();
  await screen.findByRole('button', { name: 'Confirm' });
  screen.getByText('The lift is out');
  sim.answer({ path: START, delay: 100, times: 1 });
  await press('Confirm');
  await screen.findByText('Loading...');
  // Nobody leaves a start that has one question more.
  act(pressBack);
  await screen.findByText(/charging point first/);
  // Leaving the list takes the open question away with it, so the next start begins from its first
  // question again.
  router.push('/setting');
  await waitFor(() => expect(pathname()).toBe('/setting'));
  expect(screen.queryByText(/charging point first/)).toBeNull();
  router.back();

  // Its question comes with a refusal, too.
  sim.answer({ path: START, code: 400, message: 'Charge first?', data: 1147, times: 1 });
  await press('Start Evening round');
  await press('Confirm');
  await screen.findAllByText('Charge first?');
  // The task has started, whatever becomes of the next request.
  sim.answer({ path: '/device/usemap', delay: 500, code: 400, message: 'No map', times: 1 });
  await press('Confirm');
  await screen.findByText('Success');
  expect(sim.received.last(START)?.form).toMatchObject({ taskId: 'T2', reachChargePoint: 'true' });
  await screen.findByText('No map');
  expect(pathname()).toBe('/task-manage');

  // Clears the run that was just started, so that the next start does not meet a running task. The
  // two confirmations then answer the start itself and the charging point.
  sim.world.robots[0]!.taskSeconds = undefined;
  await press('Start Morning round');
  await press('Confirm');
  await press('Confirm');
  await waitFor(() => expect(pathname()).toBe('/realtime'));
});

test('a start leads back to the live map that the list was opened from', async () => {
  sim.reset('idle');
  sim.world.live = false;
  await openApp(sim, '/', { account: 'demo', screens: { 'realtime/index': () => null } });
  await screen.findByText('All devices');
  await act(async () => router.push('/realtime'));
  await act(async () => router.push('/task-manage'));
  for (const answer of ['Cancel', 'Confirm']) {
    await press('Start Morning round');
    await press(answer);
  }
  await waitFor(() => expect(pathname()).toBe('/realtime'));
  expect(sim.received.find(START)).toHaveLength(1);
  // A single step back from the map reaches the home screen. It would show the list or a second
  // map if the start had pushed a new screen instead of returning to the one below.
  await act(async () => router.back());
  await waitFor(() => expect(pathname()).toBe('/'));
});

// The message of the 401 answer is not shown as a reason to ask about. The one Confirm button that
// is left leads to the login.
test('whoever is signed out by the check is asked nothing more', async () => {
  await open('idle');
  sim.answer({ path: '/task/plan/reachable', code: 401, message: 'Who are you?', times: 1 });
  await press('Start Evening round');
  await screen.findByRole('button', { name: 'Confirm' });
  expect(screen.queryByText('Who are you?')).toBeNull();
  await press('Confirm');
  await waitFor(() => expect(pathname()).toBe('/login'));
});
