/*
 * Tests the task editor from the user's side: `open` goes through the list, so the editor gets its
 * task and its robot the way the app hands them over. The edited task is the evening round, T2 of
 * robot 101, which the world keeps at index 0. `follow` changes the robot in the store without
 * touching the one that the list is about. The tests check the draft passed on to the queue, the
 * update requests, and where the user ends up after refusals, lost answers and departures.
 */
import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { Realtime_WS } from '@/api/realtime';
import { fill, openApp, pathname, press } from '@/jest/open-app';
import { writeRecordParam } from '@/lib/route-record';
import { launchSimulators } from '@/simulator/in-test';
import { useRobotStore } from '@/stores';
import { useTaskQueueDraftStore } from '@/stores/task-queue-draft';
import { useTaskStatusStorage } from '@/stores/task-status-store';

const sim = launchSimulators();
const EDITOR = '/task-manage/add-edit-task';
const UPDATE = '/clean/update';

beforeEach(() => jest.spyOn(console, 'warn').mockImplementation());

/**
 * The queue's route draws nothing here; the tests need only its address and the draft in the
 * store.
 */
const Queue = () => null;

/** From the list, as a user gets there. */
async function open(action: 'create' | 'edit', scene?: string) {
  sim.reset(scene);
  sim.world.live = false;
  await openApp(sim, '/task-manage', { account: 'demo', screens: { 'task-queue/index': Queue } });
  await screen.findByRole('button', { name: /^Evening round,/ });
  if (action === 'create') await press('Create task');
  else {
    await press(/^Evening round,/);
    await press('Schedule settings');
  }
  await waitFor(() => expect(pathname()).toBe(EDITOR));
}
/**
 * Puts another record into the store, as a change of the current robot would. A save must not take
 * its robot from there.
 */
const follow = (id: string, haveTaskRunning = false) =>
  useRobotStore.getState().SET_ROBOT_INFO({ id, haveTaskRunning, sn: 'SN0000000020000' });

test('a new task goes on to its queue with what was entered', async () => {
  await open('create');
  // Quotes, a percent sign, "&" and "+" all have a meaning in addresses, so the name shows whether
  // it reaches the draft unchanged.
  await fill('Task name', '50% "A&B" +1');
  // An empty field counts as 0, which stops the user at Next with a message.
  await fill('Execution count', '');
  await press('+1', 'checkbox');
  await press('Next');
  await screen.findByText(/more than once/);
  await fill('Execution count', '3');
  await press('Once');
  await press('Repetition');
  await press('Execution days');
  await press('Monday', 'checkbox');
  await press('Sunday', 'checkbox');
  await press('Confirm');
  // The button's label carries the chosen days. Cancelling the sheet must leave them alone, as
  // "1,7" in the draft shows: Monday is 1 and Sunday 7.
  await press('Execution days Monday, Sunday');
  await press('Cancel');
  await press('Next');
  await waitFor(() => expect(pathname()).toBe('/task-queue'));
  expect(useTaskQueueDraftStore.getState().draftTaskInfo).toMatchObject({
    taskCode: '50% "A&B" +1',
    daySpan: 1,
    repetition: 3,
    arrangeCode: 4,
    arrangeTime: '1,7',
    taskMode: 3,
    cleanIntensity: 1,
  });
});

test('a save is for the robot of the list, and says once why it fails', async () => {
  await open('edit');
  // The current robot changes and then disappears altogether. The request still has to carry 101.
  follow('102');
  useRobotStore.getState().SET_ROBOT_INFO(null);
  sim.answer({ path: UPDATE, code: 400, message: 'Not now', times: 1 });
  await press('Save');
  expect(await screen.findAllByText('Not now')).toHaveLength(1);
  expect(pathname()).toBe(EDITOR);

  await press('Execution days Monday, Sunday');
  await press('Saturday', 'checkbox');
  await press('Confirm');
  sim.answer({ path: '/clean/list', code: 200, data: null, times: 1 });
  await press('Save');
  await waitFor(() => expect(pathname()).toBe('/task-manage'));
  const { form, headers } = sim.received.last(UPDATE)!;
  expect(headers['robot-id']).toBe('101');
  expect(form).toMatchObject({ id: 'T2', sche_date: '1,6,7', start: '18:30:00', mode_type: '1' });
});

test('what may be stored, though no answer came, can be taken back', async () => {
  await open('edit');
  await fill('Execution count', '3');
  // The server stores the count of 3, but the editor never hears of it. The second save has to
  // send 1 all the same, and not take the count for unchanged.
  sim.answer({ path: UPDATE, drop: 'answer', times: 1 });
  await press('Save');
  await press('Confirm');
  expect(sim.world.tasks[0]!.repetition).toBe(3);
  await fill('Execution count', '1');
  await press('Save');
  await waitFor(() => expect(sim.world.tasks[0]!.repetition).toBe(1));
});

test('the running task is not saved; another one is, whose id is longer', async () => {
  await open('edit');
  follow('101', true);
  useTaskStatusStorage.getState().setTaskBaseInfo({ taskId: 'T2' });
  await press('Save');
  await screen.findByText(/can't be changed now/);
  expect(sim.received.find(UPDATE)).toEqual([]);
  // The running id is only the beginning of "T2", so the save must go through.
  useTaskStatusStorage.getState().setTaskBaseInfo({ taskId: 'T' });
  await press('Save');
  await waitFor(() => expect(pathname()).toBe('/task-manage'));
});

test('a task that became custom goes on to its queue, unless the user has left', async () => {
  await open('edit', 'z7ozi');
  follow('101');
  await press('Scrubbing');
  // It drops out: the task keeps the modes of its model.
  useRobotStore.getState().SET_ROBOT_INFO(null);
  await press('Customization');
  // The customized mode offers no gear levels, so the whole field goes away.
  await waitFor(() => expect(screen.queryByText('Cleaning gear')).toBeNull());
  // Gives the user time to leave before the answer. The task is stored meanwhile, but the question
  // about its queue waits until the editor is in front again.
  sim.answer({ path: UPDATE, delay: 200, times: 1 });
  await press('Save');
  router.push('/setting');
  await waitFor(() => expect(sim.world.tasks[0]!.gear.mode).toBe(6));
  expect(pathname()).toBe('/setting');
  router.back();
  await press('Confirm');
  await waitFor(() => expect(pathname()).toBe('/task-queue'));
});

test('a colleague who takes the robot during a save leads the user home', async () => {
  await open('edit');
  sim.answer({ path: UPDATE, delay: 300, times: 1 });
  await press('Save');
  await screen.findByText('Loading...');
  // The event comes while the save is still waiting for its answer. The late answer must not move
  // the user away from the home screen.
  act(() => Realtime_WS.emit('deviceLoginOut', {}));
  await waitFor(() => expect(pathname()).toBe('/'));
});

test('an address that names no task opens a new one', async () => {
  // The added letter spoils the param. The form then starts from its defaults, and Next appears,
  // which a stored task does not have.
  await openApp(sim, `${EDITOR}?item=${writeRecordParam({})}x`, { account: 'demo' });
  await screen.findByRole('button', { name: 'Next' });
  await screen.findByRole('button', { name: 'End time 23:59' });
});
