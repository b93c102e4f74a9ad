/*
 * Drives the app against a simulated robot backend and checks two sides of the advanced settings:
 * what the rows show, and which bodies arrived at the simulator. Most tests go through open, which
 * brings the first robot into a known state and waits for its record in the store. They then press
 * rows as a user would and compare the screen with written(). Failures are arranged beforehand
 * with sim.answer, so an answer has to be set up before the press that needs it.
 */
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react-native';
import { router } from 'expo-router';
import { openApp, press, turnSwitch } from '@/jest/open-app';
import { expectStill } from '@/jest/still';
import { launchSimulators } from '@/simulator/in-test';
import { idle, STATE } from '@/simulator/world/robots';
import { useRobotStore } from '@/stores';
import { useAppLoadingStore } from '@/stores/feedback/loading';

const sim = launchSimulators();
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

/**
 * Writes go to this path, while reads ask '/params/robot' with a moduleType. An answer prepared
 * for one therefore leaves the other alone.
 */
const path = '/params/robot/101';
const written = () => sim.received.find(path).map(({ json }) => json);
/**
 * Looks inside the named button, so the same value in another row doesn't count, and retries until
 * it is there.
 */
const reads = (name: string, value: string) =>
  waitFor(() => within(screen.getByRole('button', { name })).getByText(value));
/**
 * Waits for the switch to exist, but reads its value once. A value that is still to change needs a
 * waitFor around this.
 */
const isOn = async (name: string) => (await screen.findByRole('switch', { name })).props.value;
const isCovered = () => useAppLoadingStore.getState().visible;
/**
 * Passes at once when the cover is already down, so it belongs after a press that has raised it.
 */
const isDone = () => waitFor(() => expect(isCovered()).toBe(false));

async function open({ works = false } = {}) {
  // Has to happen before the app opens: switches do nothing while the robot works, and the first
  // status should already say that it is idle.
  if (!works) Object.assign(sim.world.robots[0]!, idle);
  await openApp(sim, '/highSetting', { account: 'demo' });
  // The screen's check for a running task reads this record from the store, so no test may press
  // before it is there.
  await waitFor(() => expect(useRobotStore.getState().robotInfo).toBeTruthy());
}

/**
 * Changes the store directly, without the simulator, so the new state holds from the very next
 * line. The other fields of the record are kept.
 */
const setTask = (haveTaskRunning: boolean) =>
  act(() => {
    const { robotInfo, SET_ROBOT_INFO } = useRobotStore.getState();
    SET_ROBOT_INFO({ ...robotInfo, haveTaskRunning });
  });

test('each kind of row sends its parameter to its module, and shows it', async () => {
  await open();
  await reads('Moving Speed', '0.5m/s');

  await turnSwitch('TOF sensor(upper)', false);
  await isDone();
  expect(await isOn('TOF sensor(upper)')).toBe(false);

  await press('Route of Cleaning Area');
  await screen.findByText('Please select');
  // The dialog isn't told the present value, so neither of the two options is marked.
  expect(screen.getAllByRole('radio', { checked: false })).toHaveLength(2);
  await press('Square spiral path', 'radio');
  await reads('Route of Cleaning Area', 'Square spiral path');

  await press('Minimum edge distance');
  await press('3cm', 'radio');
  await reads('Minimum edge distance', '3cm');

  await press('Replenish water');
  await press('Water tank', 'radio');
  await reads('Replenish water', 'Water tank');

  await press('Water volume alarm return time');
  await press('5min', 'radio');
  await press('Save');
  await reads('Water volume alarm return time', '5min');

  await press('Scheduled system restart time');
  await press('Hour 05');
  await press('Confirm');
  await reads('Scheduled system restart time', '05:00:00');

  // This parameter is stored the other way round: turning the switch off sends closeReboot: true,
  // and the row with the restart time goes away.
  await turnSwitch('System restart', false);
  await waitFor(() => expect(screen.queryAllByText('05:00:00').length).toBe(0));
  expect(await isOn('System restart')).toBe(false);

  // Bodies in the order of the presses. Values are in stored units: 3cm becomes 0.03 and 5min
  // becomes 300 seconds.
  expect(written()).toEqual([
    { moduleType: 103, tofUp: false },
    { moduleType: 5, coveragePathPlanning: 0 },
    { moduleType: 1, attachExtraDistance: 0.03 },
    { moduleType: 104, addWaterSetting: 1 },
    { moduleType: 100, exceptionWaitSeconds: 300 },
    { moduleType: 100, rebootCron: '05:00:00' },
    { moduleType: 100, closeReboot: true },
  ]);
});

test('switches wait for the end of a task, also of one that begins while a question is open', async () => {
  await open({ works: true });
  // The robot is still at work, so the switch sends nothing. The choice after it has no such check
  // and is the one body written.
  await turnSwitch('Edge Cleaning', false);
  await screen.findByText(/^Unable to change/);
  await press('Route of Cleaning Area');
  await press('Square spiral path', 'radio');
  await reads('Route of Cleaning Area', 'Square spiral path');
  expect(written()).toEqual([{ moduleType: 5, coveragePathPlanning: 0 }]);

  // The task now ends in the simulated world. The store must have heard of it before the next
  // press, or the switch would still be refused.
  sim.world.live = false;
  Object.assign(sim.world.robots[0]!, { state: STATE.idle, taskSeconds: undefined });
  act(() => sim.tell());
  await waitFor(() => expect(useRobotStore.getState().robotInfo?.haveTaskRunning).toBe(false));
  await turnSwitch('Dropping Area', true);
  // The task begins after the question was asked. Confirm checks once more and sends nothing,
  // which the count of 1 below proves.
  setTask(true);
  await press('Confirm');
  setTask(false);
  await turnSwitch('Dropping Area', true);
  await press('Cancel');
  expect(written()).toHaveLength(1);
  await turnSwitch('Dropping Area', true);
  await press('Confirm');
  await waitFor(async () => expect(await isOn('Dropping Area')).toBe(true));
  await turnSwitch('Dropping Area', false);
  // The robot is gone from the store while the question is open. Confirming brings a message, and
  // the last check finds no body for this switching off.
  act(() => useRobotStore.getState().loseRobot());
  await press('Confirm');
  await screen.findByText(/^Not done/);
  expect(written().slice(1)).toEqual([{ moduleType: 1, hybridPlannerUseAntiFallOnlyInZone: true }]);
});

test('a module that failed is read again by a press, and is no software that is too old', async () => {
  sim.reset('old-software');
  sim.answer({ path: '/params/robot', code: 400, message: 'No', times: 4 });
  await open();
  await reads('Moving Speed', '--');
  // Pressing one unread row reads the failed modules again, so Moving Speed recovers as well
  // without a press of its own.
  await press(/^Edge Cleaning/);
  await waitFor(async () => expect(await isOn('Edge Cleaning')).toBe(true));
  await reads('Moving Speed', '0.5m/s');
  // The module was read but lacks this parameter, which is what the message about the version
  // stands for. Nothing is written.
  await turnSwitch('High Cleaning Efficient Mode', true);
  await screen.findByText(/version is too low/);
  expect(written()).toEqual([]);
});

test('a vendor that is refused leaves the list open', async () => {
  await open();
  await press('Elevator Control');
  // Refuses once, so the same option succeeds when pressed a second time. That press is possible
  // because the list stayed open.
  sim.answer({
    path: '/elevator/robotManufacturer',
    method: 'POST',
    code: 400,
    message: 'No',
    times: 1,
  });
  await press('Up Elevators', 'radio');
  await screen.findByText('No');
  await press('Up Elevators', 'radio');
  await reads('Elevator Control', 'Up Elevators');
  expect(screen.queryAllByRole('radio').length).toBe(0);
});

test('what the robot did shows, though its answer was lost', async () => {
  await open();
  sim.answer({ path, drop: 'answer', times: 1 });
  sim.answer({ path: '/elevator/robotManufacturer', method: 'POST', drop: 'answer', times: 1 });
  await reads('Moving Speed', '0.5m/s');
  // Slows the reading that follows the lost answer, so that the row can be seen without its switch
  // in between.
  sim.answer({ path: '/params/robot', delay: 500, times: 1 });
  await turnSwitch('Anti-drop function', false);
  await press('Confirm');
  expect(screen.queryByRole('switch', { name: 'Anti-drop function' })).toBeNull();
  await waitFor(async () => expect(await isOn('Anti-drop function')).toBe(false));

  // Where that can't be asked either, nobody knows.
  sim.answer({ path, drop: 'answer', times: 1 });
  // Now the reading after the change fails too. The row turns into one that reads again when
  // pressed, and that shows the value did arrive.
  sim.answer({ path: '/params/robot', drop: true, times: 1 });
  await turnSwitch('Anti-drop function', true);
  await press('Confirm');
  await press(/^Anti-drop function/);
  await waitFor(async () => expect(await isOn('Anti-drop function')).toBe(true));

  await press('Elevator Control');
  await press('Up Elevators', 'radio');
  await reads('Elevator Control', 'Up Elevators');
  await press('Confirm');

  // The user hears once that nobody answers.
  const vendor = { path: '/elevator/robotManufacturer', times: 1 };
  sim.answer({ ...vendor, method: 'POST', drop: 'answer' });
  sim.answer({ ...vendor, method: 'GET', drop: true, delay: 100 });
  await press('Lift & Co', 'radio');
  await press('Confirm');
  await reads('Elevator Control', '--');
  expect(screen.queryByText(/^Network connection/)).toBeNull();
  // Reading again finds the new vendor: the request had reached the simulator and merely its
  // answer was lost.
  await press(/^Elevator Control/);
  await reads('Elevator Control', 'Lift & Co');
});

test('a change covers the app no longer than the screen is there', async () => {
  await open();
  // Holds back the answer to the write, so the screen is left in the middle of the change.
  sim.answer({ path, delay: 500 });
  await turnSwitch('Edge Cleaning', false);
  await waitFor(() => expect(isCovered()).toBe(true));
  act(() => router.replace('/setting'));
  await waitFor(() => expect(isCovered()).toBe(false));
  // Leaving lifts the cover but doesn't take the change back: the parameter still arrives.
  await waitFor(() => expect(sim.world.params.get('101 100')?.needAttachSide).toBe(false));
});

test('settings ask once for each thing, and rest while the robot reports', async () => {
  await openApp(sim, '/', { account: 'demo' });
  await sim.received.until((request) => request.path === '/device/usestatus');
  await waitFor(() => expect(useRobotStore.getState().robotInfo).toBeTruthy());
  await press('More');
  // Forgets what the start of the app asked for, so that the list below holds the requests of the
  // settings alone.
  sim.received.clear();
  await press('Advanced settings');
  await reads('Moving Speed', '0.5m/s');
  // Gives a late second request time to show up.
  await new Promise((passed) => setTimeout(passed, 1000));
  // Sorted before comparing, as the order of arrival doesn't matter. A thing asked for twice would
  // appear twice and fail the test.
  const asked = sim.received.all
    .filter(({ method }) => method !== 'FRAME')
    .map(({ path, query }) => [path, query.moduleType].filter(Boolean).join(' '));
  expect(asked.sort()).toEqual([
    '/device/hardwareConfig',
    '/elevator/manufacturer/list',
    '/elevator/robotManufacturer',
    '/params/robot 1',
    '/params/robot 100',
    '/params/robot 103',
    '/params/robot 104',
    '/params/robot 5',
  ]);
  await expectStill(sim, 'fleet');

  await press('Moving Speed');
  const slider = await screen.findByRole('adjustable');
  // Moves the slider by one step, from 0.5 to 0.6, without a drag.
  fireEvent(slider, 'accessibilityAction', { nativeEvent: { actionName: 'increment' } });
  await expectStill(sim, 'fleet');
  await press('Save');
  // The row on the page above must take over the speed that was saved on the page below.
  await reads('Moving Speed', '0.6m/s');
});
