/*
 * Drives the cleaning mode tool against simulators, over the fleet server and on the robot's own
 * network, and compares three views of one gear: the button shown as selected, the toasts, and
 * what the simulated robot holds. Each test opens the tool with a realtime mode, presses buttons
 * by name and waits for the outcome. The simulated world and the app's stores are shared by all
 * tests, and the outer hook resets only the gear in hand and the toasts. A gear can therefore
 * outlive the test that started it.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { renderRouter } from 'expo-router/testing-library';
import { useEffect } from 'react';
import { Realtime_WS } from '@/api/realtime';
import { useInHand } from '@/components/robot/in-hand';
import { hearOfRobot } from '@/components/robot/links';
import { myServerUrlObj } from '@/config/servers';
import { playReturns } from '@/jest/come-back';
import { tap } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';
import { useRobotStore, useUserStore } from '@/stores';
import { dismissAppToastV2, useToastV2Store } from '@/stores/feedback/toasts';
import { useLocaleRobotStore, useLocaleUserStore } from '@/stores/locale';
import { forgetRobot } from '@/stores/locale/session';
import { CleanModeTool } from './CleanModeTool';
import { cloudRealtime } from './cloud-mode';
import type { RealtimeMode } from './mode';
import { robotRealtime } from './robot-mode';

const sim = launchSimulators();
/**
 * Titles of the toasts in the store at the moment of the call, so a dismissed one no longer
 * counts.
 */
const told = () => useToastV2Store.getState().toasts.map(({ title }) => title);
/**
 * What the simulated robot really runs, read anew at each call; null once it has been stopped.
 */
const gear = () => sim.world.robots[0]!.gear;
/**
 * The async act lets effects and promise callbacks run, but an answer from the simulator may come
 * later, hence the waitFor calls after it.
 */
const press = (name: string, role: 'button' | 'tab' = 'button') =>
  act(async () => void fireEvent.press(screen.getByRole(role, { name })));
/**
 * The name filter keeps other selected buttons out of the count; an empty list means no gear on
 * the open tab is marked.
 */
const atWork = () => screen.queryAllByRole('button', { selected: true, name: /Standard|Power/ });

/** The robot's, which may close with the tool and comes first. */
function Home() {
  // Returned as the cleanup, so the robot is forgotten on unmount, not on mount. The tool has to
  // send its stop before this runs.
  useEffect(() => forgetRobot, []);
  return null;
}

/**
 * Real timers must be on before the first press, as the simulator's delays and the waits in the
 * tests run on real time.
 */
async function open(mode: RealtimeMode) {
  renderRouter({
    index: () => (
      <>
        <Home />
        <CleanModeTool mode={mode} />
      </>
    ),
  });
  jest.useRealTimers();
  await press('Cleaning mode');
}

beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation();
  // The true replaces the whole state instead of merging, so nothing a former test had in hand is
  // left over.
  useInHand.setState(useInHand.getInitialState(), true);
  dismissAppToastV2();
});

describe('over the fleet server', () => {
  const PATH = '/device/cleanmode/curupdate';
  // Only the forms sent to the switch path, so other traffic, such as status requests, does not
  // disturb the counts.
  const sent = () => sim.received.find(PATH).map(({ form }) => form);

  beforeEach(() => {
    // The simulator's session and the user store have to agree: the token is the key, and the
    // openid behind it is the robot user's.
    sim.world.sessions.set('token', 'openid-demo');
    useUserStore.setState({ token: 'token', userInfo: { openid: 'openid-demo' } as never });
    useRobotStore.getState().SET_ROBOT_INFO({ id: '101', sn: '230101DRQ00AA0001' });
  });

  test('a gear is put to work, and stopped with the same button', async () => {
    await open(cloudRealtime);
    expect(atWork()).toHaveLength(0);
    await press('Vacuuming', 'tab');
    await press('Power');
    await waitFor(() => expect(atWork()).toHaveLength(1));
    // The Vacuuming tab gives mode 2 and the Power button level 2. They go out as type and strong,
    // with status 1 to start and 0 to stop.
    expect([gear(), told()]).toEqual([{ mode: 2, level: 2 }, ['Success']]);
    await press('Power');
    await waitFor(() => expect(atWork()).toHaveLength(0));
    expect(gear()).toBeNull();
    expect(sent()).toMatchObject([
      { id: '101', type: '2', strong: '2', status: '1', openid: 'openid-demo' },
      { status: '0' },
    ]);
  });

  test('two taps on the gear at work leave it stopped', async () => {
    const pass = (ms: number) => act(() => new Promise<void>((end) => setTimeout(end, ms)));
    await open(cloudRealtime);
    // Three taps: the first starts the gear, the second, 1400 ms later, stops it, and the third
    // follows after only 400 ms. It must send nothing, or a double tap would start the gear again.
    for (const ms of [400, 1400, 400]) {
      await pass(ms);
      await tap('Power', { pageX: 200, pageY: 700 });
    }
    await pass(400);
    expect(sent().map(({ status }) => status)).toEqual(['1', '0']);
  });

  test('a gear whose start has no answer yet is off as soon as its stop is answered', async () => {
    // Only the first request is held back for 8 seconds. The button has to show as selected within
    // 6, so the wait ends before the answer comes and the stop can be pressed.
    sim.answer({ path: PATH, delay: 8000, times: 1 });
    await open(cloudRealtime);
    await press('Power');
    await waitFor(() => expect(atWork()).toHaveLength(1), { timeout: 6000 });
    await press('Power');
    await waitFor(() => expect(told()).toEqual(['Success']));
    expect(atWork()).toHaveLength(0);
  });

  test('a refusal changes nothing, and only one request runs at a time', async () => {
    // The 30 ms leave time to see the busy button before the refusal arrives. With times at 1, the
    // later press on Standard is answered normally.
    sim.answer({ path: PATH, code: 400, message: 'Tank missing', delay: 30, times: 1 });
    await open(cloudRealtime);
    await press('Power');
    screen.getByRole('button', { name: 'Power', busy: true });
    expect(screen.getByRole('button', { name: 'Standard' })).toBeDisabled();
    await press('Standard');
    await waitFor(() => expect(told()).toEqual(['Tank missing']));
    // The press on Standard during the wait has sent nothing: one request in all, and no gear
    // marked after the refusal.
    expect([atWork().length, sent().length]).toEqual([0, 1]);
    await press('Standard');
    await waitFor(() => expect(atWork()).toHaveLength(1));

    // Nobody knows what another robot cleans with.
    act(() => useRobotStore.getState().SET_ROBOT_INFO({ id: '102' }));
    expect(atWork()).toHaveLength(0);
  });

  test('after a gap in the connection a gear is put to work only in a robot that is still his', async () => {
    await open(cloudRealtime);
    // While the connection is down the robot passes to someone else, and the app has not heard of
    // it.
    Realtime_WS.disconnect();
    sim.world.robots[0]!.userOpenid = 'openid-manager';
    sim.received.clear();
    await press('Power');
    await waitFor(() => expect(useRobotStore.getState().usedRobotId).toBe(''));
    // The status request alone went out: ownership is asked first, and the gear is not sent once
    // the answer names another user.
    expect(sim.received.all.map(({ path }) => path)).toEqual(['/device/usestatus']);
  });

  test('a gear at work stops as soon as there is a network, if there was none when the user left', async () => {
    Object.assign(sim.world.robots[0]!, { state: 1, taskSeconds: undefined });
    await open(cloudRealtime);
    await press('Power');
    await waitFor(() => expect(atWork()).toHaveLength(1));
    // With the socket, the status and the switch all dropped, the stop sent on leaving has no way
    // to the robot.
    const answers = ['/websocketapp', '/device/usestatus', PATH].map((path) =>
      sim.answer({ path, drop: true }),
    );
    screen.unmount();
    await new Promise((resolve) => setTimeout(resolve, 5000));
    // Five seconds on, the gear still runs, which shows that the stop really did not get through.
    expect(gear()).toMatchObject({ level: 2 });
    // Each call to answer returned a function that takes the drop back. Nothing is pressed from
    // here on: the pending stop has to arrive by itself.
    for (const undo of answers) undo();
    Realtime_WS.connect(`${myServerUrlObj.baseWsUrl}/openid-demo/token`);
    await waitFor(() => expect(gear()).toBeNull());
    Realtime_WS.end();
  });

  test.each([
    [
      'stops when a colleague takes the robot',
      () => useRobotStore.getState().loseRobot(),
      undefined,
    ],
    ['is his once he has it unheard', () => hearOfRobot({ silent: true }), 2],
  ])('a gear at work %s', async (_, lose, level) => {
    // Both rows change the owner in the simulator and then leave the tool; they differ in how the
    // app learns of the loss.
    await open(cloudRealtime);
    await press('Power');
    await waitFor(() => expect(atWork()).toHaveLength(1));
    sim.world.robots[0]!.userOpenid = 'openid-manager';
    await act(async () => void (await lose()));
    screen.unmount();
    await new Promise((resolve) => setTimeout(resolve, 200));
    // In the first row the gear is null, so its level reads undefined. In the second, level 2 must
    // still run after leaving. The 200 ms before give a stop time to arrive.
    expect(gear()?.level).toBe(level);
  });

  test.each([
    ['robot', () => useRobotStore.getState().clearRobot(), 'Please select a device'],
    ['sign-in', () => useUserStore.setState({ token: '' }), expect.stringMatching(/log in/i)],
  ])('without a %s there is nothing to send', async (_, lose, reason) => {
    // Runs before the tool opens, so the press finds no robot or no token from the start.
    lose();
    await open(cloudRealtime);
    // The former test has left a gear at work.
    sim.received.clear();
    await press('Power');
    // The reason is told as a toast, and no request leaves the app.
    expect([told(), sent()]).toEqual([[reason], []]);
  });
});

test('on its own network the robot tells which gear is at work', async () => {
  // Mode 3 and level 2 stay the same in both reports; only the flag says whether they are at work.
  const report = (cleanDeviceOpened: boolean) =>
    act(() =>
      useLocaleRobotStore.getState().updateRobotRealtime({
        cleanDeviceOpened,
        currentApplyMode: 3,
        currentApplyCleanIntensity: 2,
      }),
    );
  sim.world.robotToken = 'valid';
  useLocaleUserStore.setState({ token: 'valid' });
  report(false);
  await open(robotRealtime);
  await press('Power');
  await waitFor(() => expect(told()).toEqual(['Success']));
  expect(gear()).toEqual({ mode: 3, level: 2 });
  // The simulator does not write into the store here, so the test reports the new state itself.
  // The next press on Power then counts as a stop.
  report(true);
  expect(atWork()).toHaveLength(1);
  await press('Power');
  await waitFor(() => expect(gear()).toBeNull());

  dismissAppToastV2();
  // A code of 200 with false as its data is no success. The test waits for the request and 30 ms
  // more, and expects no toast.
  sim.answer({ path: '/robot/param', code: 200, message: 'Later', data: false });
  await press('Standard');
  await sim.received.until(({ path }) => path === '/robot/param');
  await act(() => new Promise((resolve) => setTimeout(resolve, 30)));
  expect(told()).toEqual([]);
});

// Two transports times two ways of leaving. Each row first leaves during a task, when the gear
// must go on, and then without one, when it must stop.
test.each([
  ['over the fleet server', 'screen', cloudRealtime],
  ['on its own network', 'screen', robotRealtime],
  ['over the fleet server', 'app', cloudRealtime],
  ['on its own network', 'app', robotRealtime],
])(
  '%s what was put to work for a drive by hand stops when the user leaves the %s',
  async (_, what, mode) => {
    const leaveApp = playReturns();
    const robot = sim.world.robots[0]!;
    // Writes the same task state to both stores, so one helper serves either transport. The gear
    // is copied from the simulated robot, as the robot's own report would tell it.
    const hasTask = (haveTaskRunning: boolean) => {
      useRobotStore
        .getState()
        .SET_ROBOT_INFO({ id: '101', sn: '230101DRQ00AA0001', haveTaskRunning });
      useLocaleRobotStore.getState().updateRobotRealtime({
        haveTaskRunning,
        cleanDeviceOpened: Boolean(robot.gear),
        currentApplyMode: robot.gear?.mode,
        currentApplyCleanIntensity: robot.gear?.level,
      });
    };
    sim.world.sessions.set('token', 'openid-demo');
    useUserStore.setState({ token: 'token', userInfo: { openid: 'openid-demo' } as never });
    sim.world.robotToken = 'valid';
    useLocaleUserStore.setState({ token: 'valid' });
    hasTask(true);
    await open(mode);
    await press('Power');
    await waitFor(() => expect(gear()).toMatchObject({ level: 2 }));
    await waitFor(() => expect(told()).toEqual(['Success']));
    // It may be out of reach by then.
    act(() => useRobotStore.getState().SET_ROBOT_INFO(null));
    screen.unmount();
    await new Promise((resolve) => setTimeout(resolve, 200));
    // A task was running when the tool closed, so the gear is untouched, although the robot has
    // since left the store.
    expect(robot.gear).toMatchObject({ level: 2 });

    hasTask(false);
    await open(mode);
    // Nothing was pressed after reopening: the gear started earlier has to be recognised as still
    // at work.
    expect(atWork()).toHaveLength(1);
    // Leaving the app keeps the tool mounted, so in those rows the stop cannot come from its
    // unmount cleanup.
    if (what === 'app') leaveApp();
    else screen.unmount();
    await waitFor(() => expect(robot.gear).toBeNull());
  },
);
