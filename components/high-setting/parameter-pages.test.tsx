/*
 * Runs the pages of single settings in the whole app against a simulated server. Most tests start
 * at the hub, open one page on top of it, change something and save or restore, then compare the
 * request bodies with what the screen shows. They cover slow, refused and lost answers, as well as
 * pages left too early. Since the simulator keeps a world of its own, a test can change the robot
 * behind the app's back and see whether the page follows.
 */
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react-native';
import { router } from 'expo-router';
import { Realtime_WS } from '@/api/realtime';
import { ValueSlider } from '@/components/robot-settings/ValueSlider';
import { openApp, pathname, press, turnSwitch } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';
import { idle } from '@/simulator/world/robots';
import { useRobotStore } from '@/stores';

const sim = launchSimulators();
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

const path = '/params/robot/101';
/**
 * The bodies in the order they arrived, refused ones included, so a test can tell what was sent
 * apart from what took effect.
 */
const written = () => sim.received.find(path).map(({ json }) => json);
const at = (path: string) => waitFor(() => expect(pathname()).toBe(path));

/**
 * The page is pushed on top of the hub once the robot is known, so closing it leads back to
 * /highSetting. A scene has to be set before the app starts, or the app would read the earlier
 * world.
 */
async function open(page: string, scene?: string) {
  if (scene) sim.reset(scene);
  await openApp(sim, '/highSetting', { account: 'demo' });
  await waitFor(() => expect(useRobotStore.getState().robotInfo).toBeTruthy());
  router.push(`/highSetting-content/${page}` as '/highSetting-content/speed');
}

/** What would be changed now is not part of the save, after which the page closes. */
const expectLocked = () => {
  for (const input of screen.queryAllByRole(/adjustable|radio/)) expect(input).toBeDisabled();
  for (const { props } of screen.queryAllByRole('switch')) expect(props.disabled).toBe(true);
};

const slider = (name: string | RegExp) => screen.findByRole('adjustable', { name });
/**
 * The sign gives the direction, so -1 is one decrement, and 0 does nothing. The slider is looked
 * up anew for each step, because a step may have rendered it again.
 */
async function move(name: string | RegExp, steps: number) {
  for (let i = 0; i < Math.abs(steps); i++) {
    const nativeEvent = { actionName: steps > 0 ? 'increment' : 'decrement' };
    fireEvent(await slider(name), 'accessibilityAction', { nativeEvent });
  }
}

// The first request for the robot's status fails, and until the retry has an answer there must be
// no Save. The level then reads 20%, or 0% where no robot exists.
test.each([
  ['the robot', undefined, '20%'],
  ['that there is none', 'no-robot', '0%'],
])('a page that the app starts with waits until it knows %s', async (_, scene, level) => {
  sim.reset(scene);
  sim.world.live = false;
  sim.answer({ path: '/device/usestatus', status: 500, times: 1 });
  await openApp(sim, '/highSetting-content/electric', { account: 'demo' });
  const retry = await screen.findByRole('button', { name: 'Reload' });
  expect(screen.queryAllByRole('button', { name: 'Save' }).length).toBe(0);
  fireEvent.press(retry);
  await screen.findAllByText(level);
});

test('battery levels go back as they came, but for what was moved', async () => {
  await open('electric');
  sim.answer({
    path: '/params/robot',
    code: 200,
    data: { lowBatteryThreshold: '0.255', autoCharge: true },
  });
  // Rounded for the eye only: '0.255' reads 26%, but goes back as 0.255. The upper level was not
  // in the answer and starts at 0%, so two steps make it 0.02.
  await screen.findByText('26%');
  await screen.findByText('0%');
  await move('Upper Level', 2);
  await turnSwitch('Auto-returning', false);
  await press('Save');
  expectLocked();
  await at('/highSetting');
  const levels = { lowBatteryThreshold: 0.255, highBatteryThreshold: 0.02 };
  expect(written()).toEqual([{ moduleType: 100, ...levels, autoCharge: false }]);
});

// The slider goes from 50 to 52 without a save. As the restore is refused, the robot still has 50,
// and the page has to show that again and not the moved value.
test('restored limits are those that the robot then has, also after a refusal', async () => {
  await open('temperatureSetting');
  await move('Low temperature safety threshold', 2);
  await screen.findByText('52');
  sim.answer({ path: '/device/temperature/recovery', code: 400, message: 'No', times: 1 });
  await press('reset');
  await screen.findByText('No');
  await screen.findByText('50');
});

// The last column leaves the page while the save is still running. The hub must show the new speed
// all the same, and the end of the save must not close a second page.
test.each([
  ['is saved', undefined, 1, 'Save', '0.6', false],
  ['is restored', 'r9arov', -1, 'reset', '0.5', false],
  ['is saved by who leaves at once', undefined, 1, 'Save', '0.6', true],
])('a speed %s, and the page closes once', async (...[, scene, steps, button, speed, leaves]) => {
  await open('speed', scene);
  await move(/m\/s/, steps);
  sim.answer({ path, delay: 60 });
  await press(button);
  expectLocked();
  // A second press during the delay of 60 ms; the single body expected at the end shows that it
  // sends nothing.
  fireEvent.press(screen.getByRole('button', { name: button }));
  if (leaves) act(() => router.back());
  await within(await screen.findByRole('button', { name: 'Moving Speed' })).findByText(
    `${speed}m/s`,
  );
  expect(pathname()).toBe('/highSetting');
  expect(written()).toEqual([{ moduleType: 1, trajOptMaxVel: speed }]);
});

test('a robot that a colleague has taken without a word keeps its speed', async () => {
  await open('speed');
  await move(/m\/s/, 1);
  // With the realtime connection gone, the app hears nothing of the new user and has to find out
  // when it saves. It then gives up the robot without writing a speed.
  Realtime_WS.disconnect();
  sim.world.robots[0]!.userOpenid = 'openid-manager';
  await press('Save');
  await waitFor(() => expect(useRobotStore.getState().usedRobotId).toBe(''));
  expect(written()).toEqual([]);
});

// Five quick changes end at 63, yet fewer than four requests may go out: values overtaken during a
// running request are skipped, but never the last. A refused step to 64 falls back to 63, the last
// volume that was accepted.
test('the newest volume is sent last; a refused one falls back', async () => {
  await open('speechVolume');
  sim.answer({ path, delay: 80 });
  await move('Volume', 3);
  await turnSwitch('Volume', false);
  await turnSwitch('Volume', true);
  await waitFor(() => expect(written().at(-1)).toMatchObject({ audioVolume: 63 }));
  expect(written().length).toBeLessThan(4);
  await waitFor(() =>
    expect([...sim.world.params.values()].some(({ audioVolume }) => audioVolume === 63)).toBe(true),
  );

  sim.answer({ path, code: 400, message: 'No' });
  await move('Volume', 1);
  await screen.findByText('No');
  await screen.findByText('63');

  await turnSwitch('Volume', false);
  await waitFor(() =>
    expect(written().at(-1)).toEqual({ moduleType: 6, audioVolume: 0, enableAudio: false }),
  );

  // Under a finger that rests when the page goes.
  const { onChange, onEnd } = screen.UNSAFE_getByType(ValueSlider).props;
  // Earlier requests are cleared so that only a late write would count. The handlers were taken
  // from the slider before, as it can't be found once the page is gone.
  sim.received.clear();
  act(() => onChange(80));
  await press('Back');
  await at('/highSetting');
  onEnd?.(80);
  // Time passes here so that a write that was merely put off would still be caught.
  await new Promise((passed) => setTimeout(passed, 600));
  expect(written()).toEqual([]);
});

// While the robot works, a press on a mode brings up a hint instead of the widths. The choices
// begin only after the store has learnt that no task is running.
test('a path width waits for the robot, and is filed under its task mode; a refused one is none', async () => {
  await open('planSweepWidth', 'z7ozi');
  await press(/^Scrubbing/);
  await screen.findByText('Tips');
  await press('Confirm');
  Object.assign(sim.world.robots[0]!, idle);
  await waitFor(() => expect(useRobotStore.getState().robotInfo?.haveTaskRunning).toBe(false));
  // The last argument is the width that the row must show afterwards. It differs from the chosen
  // one when the server refuses: 0.5 is pressed, 0.35 stays.
  const choose = async (name: string, width: number, then = width) => {
    await press(name);
    await press(`${width}m`, 'radio');
    await within(screen.getByRole('button', { name })).findByText(`${then}m`);
  };
  // Name, task mode, width before and width after. The modes do not follow the order on the page,
  // so a width filed by its position would be noticed.
  const widths = [
    ['Scrubbing', 3, 0.3, 0.35],
    ['Vacuuming', 2, 0.35, 0.2],
    ['Scrub and Vacuum', 5, 0.25, 0.5],
    ['Dust Wiping', 4, 0.45, 0.4],
  ] as const;
  for (const [name, , width] of widths) {
    within(screen.getByRole('button', { name })).getByText(`${width}m`);
  }
  for (const [name, , , width] of widths) await choose(name, width);
  expect(written()).toEqual(
    widths.map(([, modeType, , pathWidth]) => ({ moduleType: 5, pathWidth, modeType })),
  );
  sim.answer({ path, code: 400, message: 'No', times: 1 });
  await choose('Scrubbing', 0.5, 0.35);
  await screen.findByText('No');
  within(screen.getByRole('button', { name: 'Scrubbing' })).getByText('0.35m');
});

// The switch is locked while the distance is being saved, so the two requests can't cross. The
// second body holds only the switch, and its refusal turns the switch back without touching the 2m
// saved before.
test('the two self-cleaning settings never undo each other', async () => {
  await open('selfCleaning');
  sim.answer({ path, delay: 60 });
  await press(/^Reverse suction/i);
  await press('2m', 'radio');
  const suction = await screen.findByRole('switch');
  await waitFor(() => expect(suction.props.disabled).toBe(true));
  await within(screen.getByRole('button', { name: /^Reverse/ })).findByText('2m');
  sim.answer({ path, code: 400, message: 'No', times: 1 });
  await turnSwitch(suction.props.accessibilityLabel, true);
  await screen.findByText('No');
  expect(written()).toEqual([
    { moduleType: 104, finishTaskDistanceToGoal: 2, keepSuckingInReturning: false },
    { moduleType: 104, keepSuckingInReturning: true },
  ]);
  await waitFor(() => expect(screen.getByRole('switch').props.value).toBe(false));
});

const sliderAt = (name: string | RegExp, now: number) =>
  screen.findByRole('adjustable', { name, value: { now } });
const rowReads = async (name: string | RegExp, text: string) =>
  waitFor(() => within(screen.getByRole('button', { name })).getByText(text));

// Each row names a page, the path whose answer gets lost, the change to make and what must be seen
// after it. The expected values are the robot's new ones, so a page that simply fell back to its
// old state would fail.
test.each<[page: string, path: string, change: () => unknown, shown: () => unknown]>([
  ['speechVolume', path, () => turnSwitch('Volume', false), () => sliderAt('Volume', 0)],
  [
    'planSweepWidth',
    path,
    async () => {
      await press('Scrubbing');
      await press('0.5m', 'radio');
    },
    () => rowReads('Scrubbing', '0.5m'),
  ],
  [
    'selfCleaning',
    path,
    async () => {
      await press(/^Reverse/);
      await press('3m', 'radio');
    },
    () => rowReads(/^Reverse/, '3m'),
  ],
  [
    'electric',
    '/device/battery/recovery',
    async () => {
      await move('Critical Level', 2);
      await press('reset');
    },
    () => sliderAt('Critical Level', 20),
  ],
  [
    'suctionGear?type=2',
    '/device/cleanmode/recovery',
    async () => {
      await move('Suction', 2);
      await press('reset');
      await press('Confirm');
    },
    () => sliderAt('Suction', 1),
  ],
  [
    'speed',
    path,
    () => press('reset'),
    async () => {
      // The lost answer leaves the speed page open, so the test goes back by itself and reads the
      // restored speed in the hub.
      await press('Back');
      await rowReads('Moving Speed', '0.8m/s');
    },
  ],
])('%s shows what the robot did, though its answer was lost', async (page, path, ...row) => {
  const [change, shown] = row;
  // An idle robot, as the path width can't be changed during a task.
  Object.assign(sim.world.robots[0]!, idle);
  await open(page);
  // The settings below have been read.
  await sim.received.until(({ query }) => query.moduleType === '104');
  // Only the answer is dropped: the simulator has carried out the request, while the app sees a
  // network error and has to ask what came of it.
  sim.answer({ path, drop: 'answer', times: 1 });
  await change();
  await screen.findByText(/^Network connection/);
  await press('Confirm');
  await shown();
});

// The server knows none of these settings, and still the body has a value for each. One step of
// the slider is the only change made, so the rest are the page's own starting values.
test('all that concerns recognition is saved together', async () => {
  sim.answer({ path: '/params/robot', code: 200, data: {} });
  await open('aiFunction');
  await move(/./, 1);
  await press('Save');
  expectLocked();
  await at('/highSetting');
  expect(sim.received.last(path)?.json).toEqual({
    moduleType: 100,
    dryGarbageRecognition: true,
    wetGarbageRecognition: true,
    pedestrianRecognition: true,
    pedestrianStopDistance: 0.6,
    pedestrianWaitSeconds: 5,
    pedestrianDetourDistance: 0.2,
  });
});

// The first save reaches the robot though its answer is lost, so Right becomes the side it has and
// Save is locked again. Going back to Left is then a real change and sends 'true'.
test('the side for edges can be saved only when it is another one than the robot has', async () => {
  const save = () => screen.getByRole('button', { name: 'Save' });
  const path = '/device/robotConfig/101';
  await open('attachSideWay');
  await screen.findByRole('radio', { name: 'Left', checked: true });
  expect(save()).toBeDisabled();
  await press('Right', 'radio');
  sim.answer({ path, method: 'PUT', drop: 'answer', times: 1 });
  await press('Save');
  await press('Confirm');
  await waitFor(() => expect(save()).toBeDisabled());
  await press('Left', 'radio');
  await press('Save');
  expectLocked();
  await at('/highSetting');
  expect(sim.received.find(path, 'PUT').map(({ json }) => json)).toEqual([
    { moduleType: '100', attachSideWay: 'false' },
    { moduleType: '100', attachSideWay: 'true' },
  ]);
});

// The text 'false' is truthy in JavaScript; taken as it is, it would select Left.
test('a server may return the side as the text that it was sent', async () => {
  const path = '/device/robotConfig/101';
  sim.answer({ path, method: 'GET', code: 200, data: { attachSideWay: 'false' } });
  await open('attachSideWay');
  await screen.findByRole('radio', { name: 'Right', checked: true });
});
