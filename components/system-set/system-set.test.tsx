/*
 * Drives the settings page in the opened app against simulated robots and checks both what is
 * shown and what reached the robot. Answers are delayed, refused or dropped on purpose, to see how
 * each row settles when a write or a read fails. Most tests start with `open`, which leaves the
 * robot idle, and then compare the switches with the requests received or the state of the
 * simulated world.
 */
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react-native';
import { openApp, press, turnSwitch } from '@/jest/open-app';
import { expectStill } from '@/jest/still';
import { launchSimulators } from '@/simulator/in-test';
import { paramsOf } from '@/simulator/world/params';
import { STATE } from '@/simulator/world/robots';
import { useToastV2Store } from '@/stores/feedback/toasts';
import { useLocaleRobotStore } from '@/stores/locale';

const sim = launchSimulators();
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

const path = '/robot/param';
/**
 * The same path is read with GET, so the method has to be filtered. The exact lists expected below
 * count on no earlier writes being in here.
 */
const written = () =>
  sim.received
    .find(path)
    .filter(({ method }) => method === 'PUT')
    .map(({ json }) => json);
/**
 * Throws where there is no such switch, so it also proves that the row is a switch at that moment
 * and not a button for reading again.
 */
const shown = (label: string) => screen.getByRole('switch', { name: label }).props.value;
/**
 * Puts the task state straight into the store, as if the robot had just reported it; `act` lets
 * the page redraw before the test goes on.
 */
const report = (haveTaskRunning: boolean) =>
  act(async () => useLocaleRobotStore.getState().updateRobotRealtime({ haveTaskRunning }));

async function open() {
  // Must come before the app opens, so that the page never sees a running task, which would block
  // many of the settings.
  Object.assign(sim.world.robots[0]!, { state: STATE.idle, taskSeconds: undefined });
  await openApp(sim, '/pages-locale/system-set', { onRobot: true });
  await screen.findByRole('switch', { name: 'Re-clean' });
  await report(false);
}

test('two switches at once are written each for itself; a refused one falls back alone, an accepted one stays', async () => {
  await open();
  // The delay keeps the first write under way while the second switch is turned.
  sim.answer({ path, method: 'PUT', delay: 60 });
  await turnSwitch('Re-clean', true);
  await turnSwitch('Edge Cleaning', false);
  await waitFor(() =>
    expect(written()).toEqual([
      { moduleType: 100, toExecAdditionalTasks: true },
      { moduleType: 100, needAttachSide: false },
    ]),
  );
  await waitFor(() => expect([shown('Re-clean'), shown('Edge Cleaning')]).toEqual([true, false]));

  // A plain refusal: the message is shown, "Re-clean" returns to on, and "Edge Cleaning" keeps the
  // off that was accepted before.
  sim.answer({ path, method: 'PUT', code: 400, message: 'No', times: 1 });
  await turnSwitch('Re-clean', false);
  await screen.findByText('No');
  await press('Confirm');
  await waitFor(() => expect([shown('Re-clean'), shown('Edge Cleaning')]).toEqual([true, false]));

  // The write gets through and just its answer is lost. The page must end on what the robot holds,
  // which is the new value, and not fall back to the old one.
  sim.answer({ path, method: 'PUT', drop: 'answer', times: 1 });
  await turnSwitch('Re-clean', false);
  await press('Confirm');
  await waitFor(() => expect([shown('Re-clean'), shown('Edge Cleaning')]).toEqual([false, false]));

  // Where the robot can't be asked either, nobody knows.
  sim.answer({ path, method: 'PUT', drop: 'answer', times: 1 });
  // With the read lost as well, the row turns into something to press. Pressing it reads again and
  // finds the true that had been written.
  sim.answer({ path, method: 'GET', drop: true, times: 1 });
  await turnSwitch('Re-clean', true);
  await press('Confirm');
  await press(/^Re-clean/);
  await waitFor(() => expect(shown('Re-clean')).toBe(true));

  // Here the write is accepted and a read fails, which must not undo the accepted value.
  sim.answer({ path, method: 'GET', status: 500, times: 1 });
  await turnSwitch('Edge Cleaning', true);
  await waitFor(() => expect(shown('Edge Cleaning')).toBe(true));
});

test('a task that begins during the question still refuses the change', async () => {
  await open();
  await turnSwitch('Dropping Area', true);
  // The task begins after the question has appeared, so a check made only when the switch was
  // touched would let the change through.
  await report(true);
  await press('Confirm');
  await screen.findByText(/is executing a task/);
  await press(/^Time zone/);
  await press('GMT+1:00', 'radio');
  expect(written()).toEqual([]);
  // The time zone has a request of its own that `written` doesn't cover, so the simulated world is
  // asked instead.
  expect(sim.world.timeZone).toBe('Etc/GMT-8');
  await report(false);
  await press(/^Time zone/);
  await press('GMT+1:00', 'radio');
  await waitFor(() => expect(sim.world.timeZone).toBe('Etc/GMT-1'));
});

test('what is no parameter reaches the robot, too, and then shows as the robot has it', async () => {
  await open();
  const { featureFlag } = sim.world.robots[0]!;
  // The flags have to be in the store for the elevator row to be listed.
  act(() => useLocaleRobotStore.getState().updateRobotRealtime({ featureFlag }));
  await turnSwitch('Obstacle avoidance in remote control', true);
  await waitFor(() =>
    expect(sim.received.last('/robot/control')?.json).toEqual({ controlType: 8, useEba: true }),
  );
  // The switch follows what the chassis reports, so the report is sent by hand here.
  act(() => {
    useLocaleRobotStore.getState().updateRobotRealtime({ chassisStatus: { ebaControl: true } });
  });
  expect(shown('Obstacle avoidance in remote control')).toBe(true);
  const choose = async (row: RegExp, option: string) => {
    await press(row);
    await press(option, 'radio');
  };
  // Looks inside the row alone, because the same text may also stand in the list of options.
  const reads = async (row: RegExp, option: string) =>
    within(await screen.findByRole('button', { name: row })).findByText(option);
  await choose(/^Elevator Control/, 'Up Elevators');
  await reads(/^Elevator Control/, 'Up Elevators');
  await choose(/^Time zone/, 'GMT+1:00');
  await reads(/^Time zone/, 'GMT+1:00');
  // The zone is set but the answer is lost; after the failure is confirmed, the row has to show
  // the zone that the robot now has.
  sim.answer({ path: '/robot/timeZones', method: 'POST', drop: 'answer', times: 1 });
  await choose(/^Time zone/, 'GMT+2:00');
  await press('Confirm');
  await reads(/^Time zone/, 'GMT+2:00');
  expect(sim.received.last('/robot/elevatorManufacturer')?.query).toEqual({
    manufacturerIdentification: '2',
  });
});

test('a path width is written for its task mode, while the others wait', async () => {
  await open();
  await press('Path Width');
  await press('Scrubbing');
  // Keeps the write open long enough to see that the other task modes are disabled meanwhile.
  sim.answer({ path, method: 'PUT', delay: 60 });
  await press('0.35 m', 'radio');
  expect(screen.getByRole('button', { name: 'Moving' })).toBeDisabled();
  screen.getByText('0.4 m');
  await waitFor(() => expect(written()).toEqual([{ moduleType: 5, modeType: 3, pathWidth: 0.35 }]));
  // Set only after the first write has arrived, so that it meets the second one. That write takes
  // effect without an answer, and 0.5 m must still appear.
  sim.answer({ path, method: 'PUT', drop: 'answer', times: 1 });
  await waitFor(() => expect(screen.getByRole('button', { name: 'Moving' })).toBeEnabled());
  await press('Moving');
  await press('0.5 m', 'radio');
  await press('Confirm');
  await within(await screen.findByRole('button', { name: 'Moving' })).findByText('0.5 m');
  // More than one page in the stack can have such a button; the last belongs to the one on top.
  fireEvent.press(screen.getAllByRole('button', { name: 'Back' }).at(-1)!);
  await waitFor(() => expect(screen.queryAllByText('Scrubbing').length).toBe(0));
});

test('modules that could not be read are told once, and read again by a press', async () => {
  const undo = sim.answer({ path, method: 'GET', drop: true });
  // Keyed by id, because the store reports its whole list on each change and one message would
  // otherwise be counted repeatedly. The listener starts before the app opens so that no early
  // message is missed.
  const told = new Map<number, unknown>();
  const stop = useToastV2Store.subscribe(({ toasts }) => {
    for (const { id, title } of toasts) told.set(id, title);
  });
  Object.assign(sim.world.robots[0]!, { state: STATE.idle, taskSeconds: undefined });
  await openApp(sim, '/pages-locale/system-set', { onRobot: true });
  await press('Confirm');
  await screen.findByRole('button', { name: /^Edge Cleaning/ });
  stop();
  expect([...told.values()]).toEqual(['Failed to get data']);
  // The switch that is left is the one for remote control, the only toggle that `moduleOf` ties to
  // no module.
  expect(screen.queryAllByRole('switch').length).toBe(1);

  undo();
  // Another module, which answers later, has a value of its own.
  paramsOf(sim.world, sim.world.robots[0]!, 103)!.needAttachSide = false;
  // Module 103 now claims false, but the setting belongs to module 100, whose true has to win.
  await press(/^Edge Cleaning/);
  await waitFor(() => expect(shown('Edge Cleaning')).toBe(true));
});

test('a time zone and the elevator vendors that could not be read are read again by a press', async () => {
  const [robot] = sim.world.robots;
  sim.world.vendorOf.set(robot!.id, 2);
  // The failures last until their ends are called below, so both rows stay at "--" until then. For
  // the elevators the missing list is enough: without it there is nothing to choose from.
  const undo = ['/robot/timeZones', '/robot/elevatorManufacturer'].map((path) =>
    sim.answer({ path, status: 500 }),
  );
  await open();
  const { featureFlag } = robot!;
  act(() => useLocaleRobotStore.getState().updateRobotRealtime({ featureFlag }));
  await waitFor(() => expect(screen.getAllByText('--')).toHaveLength(2));
  for (const end of undo) end();
  for (const [name, value] of [
    [/^Time zone/, 'GMT+8:00'],
    [/^Elevator Control/, 'Up Elevators'],
  ] as const) {
    // The first press on such a row reads again instead of opening a choice.
    await press(name);
    await within(await screen.findByRole('button', { name })).findByText(value);
  }
});

test('an elevator vendor can be chosen, also when the robot does not tell its own', async () => {
  // Only the robot's own vendor fails and the list still arrives, so the row shows "--" and yet
  // opens the choice.
  sim.answer({ path: '/robot/currentElevatorManufacturer', status: 500, times: 1 });
  await open();
  const { featureFlag } = sim.world.robots[0]!;
  act(() => useLocaleRobotStore.getState().updateRobotRealtime({ featureFlag }));
  await screen.findByText('--');
  await press(/^Elevator Control/);
  await press('Up Elevators', 'radio');
  await waitFor(() => expect(sim.world.vendorOf.get('101')).toBe(2));
});

test('what the robot sends meanwhile draws nothing anew', async () => {
  await open();
  await expectStill(sim, 'robot');
  // Checked a second time with the path widths open, since that view has to stay still as well.
  await press('Path Width');
  await screen.findByText('Scrubbing');
  await expectStill(sim, 'robot');
});
