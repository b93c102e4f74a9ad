/*
 * Drives the form for a new map in the opened app against the simulated server: what it refuses,
 * what it hands to the recording, and how it deals with a running task first. Arrival at the
 * recording is read from the path, and an ended task from the simulator's robot as well as from
 * the requests.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { fill, openApp, pathname, press } from '@/jest/open-app';
import { watchRecording } from '@/jest/watch-recording';
import { launchSimulators } from '@/simulator/in-test';
import { useRobotStore } from '@/stores';
import { dismissAppToastV2 } from '@/stores/feedback/toasts';

const sim = launchSimulators();
const FORM = '/map-manage/new-build-map';
const RECORDING = '/map-page/record-map';
const ACTION = '/device/taskaction';

beforeEach(() => {
  sim.world.live = false;
  jest.spyOn(console, 'warn').mockImplementation();
});

/**
 * Leaves a form that is valid as it stands, so a test changes only what it is about. The store and
 * the simulator hold the task separately.
 */
async function open(haveTaskRunning = false) {
  await openApp(sim, FORM, { account: 'demo' });
  useRobotStore.getState().SET_ROBOT_INFO({ id: '101', haveTaskRunning });
  await fill('Map name', 'Cellar');
  await fill('Floor', '-2');
}
const pause = (ms: number) => act(() => new Promise((passed) => setTimeout(passed, ms)));

test('what is missing is told one by one; the rest is handed to the recording', async () => {
  await open();
  await fill('Map name', '');
  // The first round has no name, which is told before the missing floor. The name is filled in at
  // the end of a round, so the second one gets to the floor. '-0' counts as 0, and a bare minus is
  // no number.
  for (const [floor, problem] of [
    ['', 'Please enter map name'],
    ['', 'Please enter the floor number'],
    ['-0', 'Floor cannot be set to 0!'],
    ['-', /must be less than 1000/],
  ] as const) {
    await fill('Floor', floor);
    await press('Next');
    await screen.findByText(problem);
    await fill('Map name', 'Cellar');
  }
  await fill('Floor', '-2');
  const handed = watchRecording('cloud');
  // The keyboard's submit key on the last field must do the same as "Next".
  fireEvent(screen.getByLabelText('Floor'), 'submitEditing');
  await waitFor(() => expect(pathname()).toBe(RECORDING));
  expect(handed()).toMatchObject({
    mapName: 'Cellar',
    floorNum: -2,
    identifyTriangle: 0,
    recordMapMethod: 0,
  });
  expect(sim.received.find(ACTION)).toEqual([]);
});

test('the running task ends first; whoever leaves meanwhile records nothing', async () => {
  await open(true);
  const undo = sim.answer({ path: ACTION, code: 400, message: 'Not now' });
  // Only the second answer sends a request: the one that is counted below, and refused.
  for (const answer of ['Cancel', 'Confirm']) {
    await press('Next');
    await press(answer);
  }
  await screen.findByText('Not now');
  expect(sim.received.find(ACTION)).toHaveLength(1);
  undo();

  await press('Next');
  await press('Confirm');
  await waitFor(() => expect(sim.world.robots[0]!.taskSeconds).toBeUndefined());
  // The task has ended, but the form is still there: the recording opens only some time later.
  expect(pathname()).toBe(FORM);
  await waitFor(() => expect(pathname()).toBe(RECORDING));

  // Gives the simulator and the store a running task again, so that the question comes once more.
  sim.world.robots[0]!.taskSeconds = 1;
  useRobotStore.getState().SET_ROBOT_INFO({ id: '101', haveTaskRunning: true });
  router.back();
  await press('Next');
  await press('Confirm');
  await waitFor(() => expect(sim.world.robots[0]!.taskSeconds).toBeUndefined());
  router.push('/message');
  // Leaves the recording the time to open, if leaving the form had not called it off.
  await pause(2200);
  expect(pathname()).toBe('/message');
});

test('nothing is recorded, and no task ended, once the user has another robot', async () => {
  await open(true);
  await press('Next');
  act(() => useRobotStore.getState().SET_ROBOT_INFO({ id: '102', haveTaskRunning: true }));
  await press('Confirm');
  await screen.findByText('Not done: you no longer use that device.');
  // Otherwise the old toast would satisfy the next search for the same text.
  dismissAppToastV2();
  // The form was opened for 101, so with 102 in its place the press is refused without a question.
  await press('Next');
  await screen.findByText('Not done: you no longer use that device.');
  expect(pathname()).toBe(FORM);
  expect(sim.received.find(ACTION)).toEqual([]);
});
