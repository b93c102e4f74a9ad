/*
 * Drives the advanced settings page in the rendered app against a simulated robot and checks both
 * sides: what the screen shows and what the robot received. A test queues special replies with
 * `sim.answer`, opens a section by its address, acts through accessible roles, then reads
 * `sim.received` or `sim.world`. A reply has to be queued before the step that causes its request,
 * or the simulator's ordinary answer is used. The simulator is shared by the whole file, so some
 * tests clear `sim.received` halfway to count only later requests.
 */
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react-native';
import type { RobotHardwareConfig } from '@/config/robots/hardware';
import { openApp, press, turnSwitch } from '@/jest/open-app';
import { expectStill } from '@/jest/still';
import { launchSimulators } from '@/simulator/in-test';
import { hardware } from '@/simulator/world/hardware';
import { useLocaleRobotStore } from '@/stores/locale';
import { takeHardware } from '@/stores/locale/session';

const sim = launchSimulators();
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

const path = '/robot/param';
/**
 * Reads and writes share one path, so only the PUT bodies are kept, in the order of their arrival.
 * Without any write it is an empty list.
 */
const written = () =>
  sim.received
    .find(path)
    .filter(({ method }) => method === 'PUT')
    .map(({ json }) => json);

/**
 * Without a section the address opens the menu alone.
 */
const open = (section = '') =>
  openApp(sim, `/pages-locale/advanced-setting?section=${section}`, { onRobot: true });

/**
 * The sign of `steps` gives the direction, its size the number of single actions; 0 does nothing.
 * It does not wait for a write that the steps may cause.
 */
async function move(name: string, steps: number) {
  for (let i = 0; i < Math.abs(steps); i++) {
    const nativeEvent = { actionName: steps > 0 ? 'increment' : 'decrement' };
    fireEvent(await screen.findByRole('adjustable', { name }), 'accessibilityAction', {
      nativeEvent,
    });
  }
}

test('the address opens a section, again for new features, but never over another one', async () => {
  await open('temperature');
  const title = (name: string) => screen.queryAllByRole('header', { name }).length;
  await waitFor(() => expect(title('Temperature')).toBe(1));
  // Goes straight into the store, as news from the robot would; `act` lets the effects run before
  // the test looks.
  const report = (featureFlag: number) =>
    act(async () => useLocaleRobotStore.getState().updateRobotRealtime({ featureFlag }));
  await report(1);
  expect(title('Temperature')).toBe(1);
  // Several windows can each have a Back button; the last one in the tree is taken.
  fireEvent.press(screen.getAllByRole('button', { name: 'Back' }).at(-1)!);
  await waitFor(() => expect(title('Temperature')).toBe(0));
  await press('Battery');
  // The address still says temperature, but the user has chosen Battery since. Another new flag
  // must leave that section alone.
  await report(3);
  await waitFor(() => expect(title('Battery')).toBe(1));
});

test('battery levels are saved in order, and not before they were read', async () => {
  // Only the first read is refused, so that Reload gets the ordinary answer.
  sim.answer({ path, method: 'GET', code: 400, message: 'No', times: 1 });
  await open('battery');
  await screen.findByText('No');
  await press('Confirm');
  expect(screen.queryAllByRole('adjustable')).toEqual([]);
  await press('Reload');
  await screen.findByText('20%');
  await turnSwitch('Auto-returning', true);
  // The switch sends its own key alone; the thresholds are not sent along.
  await waitFor(() => expect(written()).toEqual([{ moduleType: 100, autoCharge: true }]));
  sim.received.clear();

  // The levels lie one step apart. One step up makes 0.49 into 0.50, equal to the high level, and
  // that Save must send nothing. One step down restores 0.49, so the single write expected below
  // holds exactly these values.
  const data = { lowBatteryThreshold: 0.49, highBatteryThreshold: 0.5 };
  sim.answer({ path, method: 'GET', code: 200, data, times: 1 });
  await open('battery');
  await move('Critical Level', 1);
  await press('Save');
  await move('Critical Level', -1);
  // Holds the write back long enough to see the slider disabled while it runs.
  sim.answer({ path, method: 'PUT', delay: 60 });
  await press('Save');
  expect(screen.getByRole('adjustable', { name: 'Critical Level' })).toBeDisabled();
  await waitFor(() => expect(written()).toEqual([{ moduleType: 100, ...data }]));
});

test.each([
  // A good answer that holds nothing is none.
  ['battery', path, 200],
  ['temperature', path, 1121],
  ['self-cleaning', path, 200],
  ['voice-control', path, 1121],
  ['network', '/wifi/wifiStatus', 1121],
  ['gateway', '/telCall/telCallConfig', 1121],
  ['apn', '/wifi/apnConf', 1121],
])('what could not be read shows no value, and is read again: %s', async (section, path, code) => {
  // Which parts the APN section has to offer depends on the robot's hardware, so it is set before
  // the page opens.
  takeHardware(hardware(sim.world.robots[0]!) as RobotHardwareConfig);
  sim.answer({ path, method: 'GET', code, times: 1 });
  await open(section);
  // The network section is read again through its WLAN row, the others through Reload.
  const again = await screen.findByRole('button', { name: /Reload|^WLAN/ });
  // The hotspot switch is left out because its value comes from another request than the one that
  // fails here.
  expect(screen.queryAllByRole('switch', { name: /^(?!Robot hotspot)/ })).toEqual([]);
  expect(screen.queryAllByRole('adjustable')).toEqual([]);
  expect(screen.queryAllByRole('button', { name: /^Save/ })).toEqual([]);
  sim.received.clear();
  fireEvent.press(again);
  // One press makes exactly one request.
  await waitFor(() => expect(sim.received.find(path)).toHaveLength(1));
  await waitFor(() => expect(again).not.toBeOnTheScreen());
});

const isSwitch = (name: string, checked: boolean) => screen.findByRole('switch', { name, checked });

const writes = { path, method: 'PUT' };

// Each row names the section, the request whose answer gets lost, the user's change, and what must
// be on screen afterwards.
test.each<[section: string, request: object, change: () => unknown, shown: () => unknown]>([
  [
    'battery',
    writes,
    () => turnSwitch('Auto-returning', false),
    () => isSwitch('Auto-returning', false),
  ],
  [
    'temperature',
    writes,
    async () => {
      // The three steps are entered but not saved. The lost request is the one of the reset, and
      // the 50°C at the end shows that the entered 47 no longer covers the robot's value.
      await move('Low temperature safety threshold', -3);
      await press('reset');
      await press('Confirm');
    },
    () => screen.findByText('50°C'),
  ],
  [
    'self-cleaning',
    writes,
    async () => {
      await press(/^Reverse/);
      await press('3 m', 'radio');
    },
    async () => within(await screen.findByRole('button', { name: /^Reverse/ })).findByText('3 m'),
  ],
  ['voice-control', writes, () => press('Sound', 'switch'), () => isSwitch('Sound', false)],
  [
    'network',
    { path: '/wifi/controlWifi' },
    () => turnSwitch('WLAN', false),
    () => isSwitch('WLAN', false),
  ],
])('%s shows what the robot did, though its answer was lost', async (...row) => {
  const [section, request, change, shown] = row;
  await open(section);
  // With `drop: 'answer'` the robot carries the request out and only its reply is lost, so the
  // screen has to end on the new value.
  sim.answer({ ...request, drop: 'answer', times: 1 });
  await change();
  await screen.findByText(/^Network connection/);
  await press('Confirm');
  await shown();
});

test('a sound that nobody knows after a lost answer is not shown; the user hears of it once', async () => {
  await open('voice-control');
  await isSwitch('Sound', true);
  sim.answer({ ...writes, drop: 'answer', times: 1 });
  // The read that follows the lost answer fails too, so neither the old nor the new value is
  // certain.
  sim.answer({ path, method: 'GET', drop: true, times: 1 });
  await press('Sound', 'switch');
  await press('Confirm');
  const reload = await screen.findByRole('button', { name: 'Reload' });
  expect(screen.queryByRole('switch')).toBeNull();
  // The message about the write was confirmed above; the failed read must not add a second one.
  expect(screen.queryByText(/^Network connection|^Failed to get/)).toBeNull();
  fireEvent.press(reload);
  await isSwitch('Sound', false);
});

test('a section that is opened again while its save runs shows what was saved', async () => {
  await open('battery');
  await move('Critical Level', 1);
  // Keeps the save running while the section is closed and opened again.
  sim.answer({ path, method: 'PUT', delay: 200, times: 1 });
  await press('Save');
  fireEvent.press(screen.getAllByRole('button', { name: 'Back' }).at(-1)!);
  await press('Battery');
  await screen.findByText('21%');
  await press('Save');
  await waitFor(() => expect(written()).toHaveLength(2));
  // The second save, made without touching anything, repeats the first. A form that had reopened
  // with the old 20% would send that instead.
  expect(written()[1]).toEqual(written()[0]);
});

test('temperatures are restored after a question', async () => {
  await open('temperature');
  await move('Low temperature safety threshold', -3);
  await press('Save');
  await screen.findByText('47°C');
  await waitFor(() => expect(screen.getByRole('button', { name: 'reset' })).toBeEnabled());
  await press('reset');
  // Cancel must send nothing: after the first save exactly one more write is expected.
  await press('Cancel');
  await press('reset');
  await press('Confirm');
  await screen.findByText('50°C');
  expect(written().slice(1)).toEqual([
    { moduleType: 102, lowTemperatureThreshold: 50, highTemperatureThreshold: 70 },
  ]);
});

test('the distance and the suction are never sent with an old value of the other', async () => {
  // Looked up at each call, because props taken earlier would not show a later state.
  const suction = () => screen.getByRole('switch', { name: /suction/i }).props;
  await open('self-cleaning');
  sim.answer({ path, method: 'PUT', delay: 60, times: 1 });
  await press(/^Reverse/);
  await press('3 m', 'radio');
  // Both values travel in one write. The switch is locked until the distance is stored, so the
  // second write carries 3 and not the former distance.
  await waitFor(() => expect(suction().disabled).toBe(true));
  await waitFor(() => expect(suction().disabled).toBe(false));
  await turnSwitch(suction().accessibilityLabel, true);
  await waitFor(() =>
    expect(written()).toEqual([
      { moduleType: 104, finishTaskDistanceToGoal: 3, keepSuckingInReturning: false },
      { moduleType: 104, finishTaskDistanceToGoal: 3, keepSuckingInReturning: true },
    ]),
  );
});

test('a volume is sent once it is let go, and falls back when it is refused', async () => {
  await open('voice-control');
  await screen.findByText('60');
  await move('Volume', 1);
  await waitFor(() =>
    expect(written()).toEqual([{ moduleType: 6, audioVolume: 61, enableAudio: true }]),
  );
  sim.answer({ path, method: 'PUT', code: 400, message: 'No', times: 1 });
  await move('Volume', 1);
  await screen.findByText('No');
  await press('Confirm');
  // The refused 62 gives way to 61, the last value the robot accepted.
  await screen.findByText('61');

  // What is let go or pressed while the first one is on its way follows it, in its order.
  sim.answer({ path, method: 'PUT', delay: 60 });
  // The first step sends 62. The steps to 63 and 64 fall into its delay, and only the last of them
  // is sent, so 63 never reaches the robot.
  await move('Volume', 3);
  screen.getByText('64');
  await press('Sound', 'switch');
  expect(screen.getByRole('switch', { name: 'Sound' })).toBeDisabled();
  const volume = (audioVolume: number) => ({ moduleType: 6, audioVolume, enableAudio: true });
  // The first two writes, 61 and the refused 62, are skipped.
  await waitFor(() =>
    expect(written().slice(2)).toEqual([
      volume(62),
      volume(64),
      { moduleType: 6, enableAudio: false },
    ]),
  );
  // With the sound off the volume shows as 0, while the robot keeps its 64.
  await screen.findByText('0');
  expect(sim.world.params.get('101 6')).toMatchObject({ audioVolume: 64, enableAudio: false });
});

test('the sound can be set, also when the robot does not tell its build', async () => {
  // Without a build name the reminder is written as `enableWorkingRemind`, and the failed request
  // is not reported to the user.
  sim.answer({ path: '/system/profileName', drop: true });
  await open('voice-control');
  await turnSwitch('Sound while working', true);
  await waitFor(() => expect(written()).toEqual([{ moduleType: 6, enableWorkingRemind: true }]));
  expect(screen.queryByText(/^Network connection/)).toBeNull();
});

test('a volume that still waits for the one before it shows when the page is opened again', async () => {
  await open('voice-control');
  await screen.findByText('60');
  sim.answer({ path, method: 'PUT', delay: 100 });
  // 61 is on its way while 62 and 63 are entered. The page closes with 63 still waiting, yet must
  // show it on reopening; two writes cover the three steps.
  await move('Volume', 3);
  fireEvent.press(screen.getAllByRole('button', { name: 'Back' }).at(-1)!);
  await waitFor(() => expect(screen.queryByText('63')).toBeNull());
  await press('Sound');
  await screen.findByText('63');
  expect(written()).toHaveLength(2);
});

test('a thumb that ends where it was sends nothing; the build decides what a reminder is called', async () => {
  const data = { audioVolume: 100, enableAudio: false };
  sim.answer({ path, method: 'GET', code: 200, data, times: 1 });
  // This build turns the key of the same switch into `enableWorkingBeep`.
  sim.answer({ path: '/system/profileName', code: 200, data: 'ploma' });
  await open('voice-control');
  expect(await screen.findByRole('switch', { name: 'Sound' })).not.toBeChecked();
  screen.getByText('0');
  // This step leaves no trace: the sound stays off, and the reminder below is the only write.
  await move('Volume', 1);
  expect(screen.getByRole('switch', { name: 'Sound' })).not.toBeChecked();
  await turnSwitch('Sound while working', true);
  await waitFor(() => expect(written()).toEqual([{ moduleType: 6, enableWorkingBeep: true }]));
});

test('what the robot sends meanwhile draws no setting anew', async () => {
  await open();
  const sections = ['Battery', 'Temperature', 'Self cleaning', 'Sound', 'Network'];
  for (const title of sections) {
    await press(title);
    await screen.findByRole('header', { name: title });
    await expectStill(sim, 'robot');
    fireEvent.press(screen.getAllByRole('button', { name: 'Back' }).at(-1)!);
    await waitFor(() => expect(screen.queryByRole('header', { name: title })).toBeNull());
  }
  // Once more with every section closed, for the menu itself.
  await expectStill(sim, 'robot');
});
