/*
 * Plays commands against simulated servers and robots, whose answers `sim.answer` delays, drops or
 * refuses. The tests switch a brush, leave with `letGo` or lock the phone, then look at the
 * simulated robot's gear, at a request's abort signal or at how the command's promise ends. Those
 * at the end go through the live screen, on both ways to a robot. What is in hand and the robot's
 * state outlive a test, so `beforeEach` sets them anew.
 */
import { screen, waitFor } from '@testing-library/react-native';
import { type Href, router } from 'expo-router';
import { planIssuedApi } from '@/api/task';
import { Realtime_WS as Robot_WS } from '@/api-locale/realtime';
import { taskAction } from '@/api-locale/task';
import { playReturns } from '@/jest/come-back';
import { openApp, press } from '@/jest/open-app';
import { CanceledRequestError } from '@/lib/http';
import type { Order } from '@/lib/order';
import { launchSimulators } from '@/simulator/in-test';
import { STATE } from '@/simulator/world/robots';
import { useRobotStore, useUserStore } from '@/stores';
import { useLocaleRobotStore, useLocaleUserStore } from '@/stores/locale';
import { addressee, command, switchGear } from './command';
import { letGo, useInHand } from './in-hand';
import type { Kind } from './kinds';
import type { Hand } from './orders';

const sim = launchSimulators();
const GEAR = '/device/cleanmode/curupdate';
const wait = (ms = 50) => new Promise((resolve) => setTimeout(resolve, ms));
const robot = () => sim.world.robots[0]!;

beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation();
  // Tries that an earlier test left running end with this, too: `held()` no longer finds what they
  // were to stop.
  useInHand.setState(useInHand.getInitialState(), true);
  sim.world.sessions.set('token', 'openid-demo');
  useUserStore.setState({ token: 'token', userInfo: { openid: 'openid-demo' } as never });
  Object.assign(robot(), { state: 1, taskSeconds: undefined });
  useRobotStore.getState().SET_ROBOT_INFO({ id: '101', haveTaskRunning: false });
});
afterEach(() => jest.restoreAllMocks());

/**
 * Gives undefined in place of a rejection, so a test may leave a start unawaited though it is
 * cancelled later.
 */
const turn = (level: number, isOn = true) =>
  switchGear(addressee('cloud'), { mode: 2, level }, isOn).then(
    ({ code }) => code,
    () => undefined,
  );

test('a brush that its robot has refused to end hears it once more as the phone locks', async () => {
  const leaveApp = playReturns();
  await turn(1);
  sim.answer({ path: GEAR, code: 400, times: 1 });
  letGo('cloud');
  await wait();
  expect(robot().gear).toMatchObject({ level: 1 });
  // A locked phone soon sleeps.
  sim.answer({ path: '/device/usestatus', delay: 60_000 });
  // A try would first wait for `link.look`. After a refusal, the end of the page fills `known`
  // from the last word instead, so the stop goes out at once.
  leaveApp();
  await waitFor(() => expect(robot().gear).toBeNull());
});

const start = () =>
  command(addressee('cloud'), 'start', (order) =>
    planIssuedApi(
      { reachChargePoint: false, planId: '501', taskMode: 1, cleanIntensity: 1, toRobotId: '101' },
      order,
    ),
  );

test.each<[string, () => Promise<unknown>]>([
  [
    'a former visit, and another one was refused',
    async () => {
      // The new start calls off the running end. Its refusal then has to put the former start back
      // in hand, or `letGo` would find nothing to stop.
      const restore = sim.answer({ path: GEAR, drop: true });
      letGo('cloud');
      await wait();
      restore();
      sim.answer({ path: GEAR, code: 400, times: 1 });
      await turn(2);
    },
  ],
  [
    'a stop whose answer comes only then',
    async () => {
      // The first stop's answer must not clear the start that follows: `isNewer` finds that
      // start's `at` later than the stop's.
      sim.answer({ path: GEAR, delay: 500, code: 200, times: 1 });
      const late = turn(1, false);
      await turn(1, false);
      await wait();
      await turn(1);
      await late;
    },
  ],
  [
    'a stop that the robot has not done',
    async () => {
      // Code 200 is not enough: with `data` false `isFollowed` says no, and the brush stays in
      // hand.
      sim.answer({ path: GEAR, code: 200, data: false, times: 1 });
      await turn(1, false);
    },
  ],
  [
    'a start that ended with a question',
    async () => {
      sim.answer({ path: '/task/planIssued', code: 200, data: 1146 });
      await start();
    },
  ],
])('a brush that turns after %s ends when its user leaves', async (_, happen) => {
  await turn(1);
  await happen();
  // Without this the last check would also pass for a brush that had stopped before its user left.
  expect(robot().gear).toMatchObject({ level: 1 });
  letGo('cloud');
  await waitFor(() => expect(robot().gear).toBeNull());
});

/** Frames may have been missed: the server is asked first whose robot it is. */
const missFrames = () => useRobotStore.setState({ heardIn: -1 });
/**
 * Its request never touches the simulator, so a test sees just whether `command` lets it out.
 */
const goOn = () => {
  const request = jest.fn(async () => ({ code: 200, message: '', data: null }));
  return { request, answer: command(addressee('cloud'), 'go', request) };
};

// At 5.5 s the start is unanswered and counts as "maybe", so one successful stop doesn't settle
// it. `end` repeats the stop until one succeeds more than 10 s (`LATEST_START`) after the press,
// and so catches the start that arrives at 7 s.
test('a brush whose start reaches the robot only after its stop is stopped once more', async () => {
  sim.answer({ path: GEAR, delay: 7000, times: 1 });
  turn(1);
  await wait(5500);
  await turn(1, false);
  await wait(10_000);
  expect(robot().gear).toBeNull();
});

// In the first case nothing is in hand yet, and `takeBack` alone has to keep the start from going
// out. In the second it is on its way, so stops are repeated past `LATEST_START`; the wait of 12 s
// covers that.
test.each([
  ['still waits', '/device/usestatus', 300],
  ['reaches the robot late', GEAR, 7000],
])('a brush whose start %s when its user leaves turns no more', async (_, path, delay) => {
  missFrames();
  sim.answer({ path, delay, times: 1 });
  turn(1);
  await wait();
  letGo('cloud');
  await wait(delay + 5000);
  expect(robot().gear).toBeFalsy();
});

test.each<[Kind, Kind, Hand | undefined]>([
  ['drive', 'go', undefined],
  ['drive', 'start', undefined],
  ['stop', 'start', undefined],
  ['off', 'set', 'gear'],
  ['off', 'drive', 'drive'],
])('"%s" takes back a "%s" that hangs', async (later, earlier, hand) => {
  const request = jest.fn((_: Order) => new Promise<never>(() => {}));
  const options = { hand, gear: { mode: 2, level: 1 } };
  command(addressee('cloud'), earlier, request, options);
  await waitFor(() => expect(request).toHaveBeenCalled());
  // Not awaited on purpose: the abort has to happen before the first `await` in `command`, in the
  // very moment of the press.
  command(addressee('cloud'), later, request, options);
  expect(request.mock.calls[0]![0].signal.aborted).toBe(true);
});

// The "go" itself doesn't reach the simulator, so it is `endGear` that stops the brush.
test('a brush that turns by hand ends with the way home', async () => {
  await turn(1);
  goOn();
  await waitFor(() => expect(robot().gear).toBeNull());
});

// With a report every 50 ms and an answer after 100 ms, reports come in while `command` still
// waits for the server.
test('a robot whose reports say something else than its server can be told to go on', async () => {
  missFrames();
  sim.answer({ path: '/device/usestatus', delay: 100 });
  const reports = setInterval(() => useRobotStore.getState().SET_ROBOT_INFO({ id: '101' }), 50);
  const { request } = goOn();
  await waitFor(() => expect(request).toHaveBeenCalled());
  clearInterval(reports);
});

// `whyNotOwn` demands an id for `cloud` only, so a `locale` robot can be told things before its
// number is known. The stop is addressed after that number came, and still has to find the earlier
// "go".
test('a stop takes back what the robot was told while nobody knew its number yet', async () => {
  await useLocaleUserStore.getState().login({ account: 'demo', password: 'demo' });
  const { setRobotBaseInfo } = useLocaleRobotStore.getState();
  setRobotBaseInfo({ robotBatch: '' });
  useLocaleRobotStore.setState({ heardIn: Robot_WS.gaps });
  sim.answer({ path: '/task/action', delay: 60_000, times: 1 });
  const answer = command(addressee('locale'), 'go', (order) => taskAction({ type: 0 }, order));
  setRobotBaseInfo({ robotBatch: 'S1' });
  command(addressee('locale'), 'stop', (order) => taskAction({ type: 1 }, order));
  await expect(answer).rejects.toThrow(CanceledRequestError);
});

// The "go" is still waiting for the server as the phone locks; the check after that wait must end
// it before its request is made.
test('what still waits when the phone is locked sets no robot off as it is unlocked', async () => {
  const leaveApp = playReturns();
  missFrames();
  sim.answer({ path: '/device/usestatus', delay: 100, times: 1 });
  const { request, answer } = goOn();
  leaveApp();
  await expect(answer).rejects.toThrow(CanceledRequestError);
  expect(request).not.toHaveBeenCalled();
});

const MODES = [
  ['over the fleet server', '/', '/realtime', 'demo'],
  ['on its own network', '/pages-locale/home', '/pages-locale/realtime', undefined],
] as const;

/** The live screen of a robot whose task is paused. */
async function openLive(home: string, live: string, account?: string) {
  // Set before the app opens, so that the live screen finds a paused task to continue.
  Object.assign(robot(), { state: STATE.paused, taskSeconds: 60 });
  await openApp(sim, home, { account, onRobot: !account });
  await screen.findByText('Lobby robot');
  router.push(live as Href);
  await screen.findByText('Continue task');
}

test.each(MODES)(
  '%s "Terminate task" takes back a "Continue task" that hangs',
  async (_, ...place) => {
    await openLive(...place);
    for (const path of ['/device/taskaction', '/task/action']) sim.answer({ path, delay: 60_000 });
    const { calls } = jest.spyOn(globalThis, 'fetch').mock;
    await press('Continue task');
    const findContinue = () => calls.find(([url]) => /task\/?action\?.*type=0/.test(String(url)));
    // `waitFor` tries again as long as its callback rejects, so this lasts until the request has
    // gone out.
    const [, request] = await waitFor(() => findContinue() ?? Promise.reject());
    expect(request!.signal!.aborted).toBe(false);
    await press('Terminate task');
    await press('Confirm');
    // Waits for the command to arrive, not for its answer, which may be delayed by 60 s as well.
    await sim.received.until(({ path, query }) => path === '/task/quit' || query.type === '2');
    expect(request!.signal!.aborted).toBe(true);
  },
);

test.each(MODES)(
  '%s a command that nobody answers after a gap ends with a word to its user',
  async (_, ...place) => {
    // The paths are dropped before the sockets close, so neither a new connection nor a question
    // to the server can clear up the gap.
    await openLive(...place);
    for (const path of ['/websocketapp', '/robot', '/device/usestatus', '/robot/robotInfo']) {
      sim.answer({ path, drop: true });
    }
    for (const socket of sim.sockets) socket.close();
    await wait();
    await press('Continue task');
    await screen.findByText(/^Network connection/);
  },
);
