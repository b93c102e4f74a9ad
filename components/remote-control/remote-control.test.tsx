/*
 * Drives the remote control tool in the running app against simulated servers, once by way of the
 * fleet server and once on the robot's own network. The helpers open the screen, play the finger
 * by calling the gesture's handlers, push reports and cut the connection; the tests then read from
 * the simulator's record what the robot was told. Two things matter throughout: speed commands on
 * the socket, and switch requests, where 1 begins and 2 ends remote control. Most tests begin with
 * openTool, which silences the robot's own reports and clears that record, so that what is counted
 * later belongs to the test.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { type Href, router } from 'expo-router';
import { useState } from 'react';
import { AppState, type AppStateStatus, Button, Dimensions } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { Realtime_WS } from '@/api/realtime';
import { Realtime_WS as Robot_WS } from '@/api-locale/realtime';
import { getHWConf } from '@/api-locale/robot';
import { MapPanel } from '@/components/map-scene/MapPanel';
import type { MapSceneState } from '@/components/map-scene/use-map-scene';
import { links } from '@/components/robot/links';
import type { RemoteControlCommand } from '@/components/robot/steering';
import { SheetWindow } from '@/components/widgets/SheetWindow';
import { openApp, pathname, press, tap } from '@/jest/open-app';
import { standIns } from '@/platform/stand-ins';
import type { AnswerRule } from '@/simulator/exchange';
import { launchSimulators } from '@/simulator/in-test';
import { useRobotStore, useUserStore } from '@/stores';
import { showAppAlert } from '@/stores/feedback/alert';
import { showLoading } from '@/stores/feedback/loading';
import { useLocaleRobotStore } from '@/stores/locale';
import { fitJoystick } from './knob';
import { RemoteControlTool } from './RemoteControlTool';

/**
 * A global counter: the test of a steering finger sets it to 0 and expects it to be 0 still after
 * the drag.
 */
declare let renders: number;

const sim = launchSimulators();

/** As the screens lay it out, over a map, and with a sheet of theirs. */
const toolOf = (scope: 'cloud' | 'locale') => () => {
  const [isOpen, setOpen] = useState(false);
  // "Reload" flips it: one press covers the map and the next uncovers it, so the same press can
  // begin and end a halt.
  const [isLoading, setLoading] = useState(false);
  return (
    <MapPanel scene={{ view: {} } as MapSceneState} isLoading={isLoading} isCardBelow>
      <RemoteControlTool scope={scope}>
        {({ remoteToggleButton, remotePanel }) => (
          <>
            {remoteToggleButton}
            {remotePanel}
          </>
        )}
      </RemoteControlTool>
      <Button title="More" onPress={() => setOpen(true)} />
      <SheetWindow visible={isOpen} onClose={() => setOpen(false)} />
      <Button title="Reload" onPress={() => setLoading(!isLoading)} />
    </MapPanel>
  );
};
/**
 * Each component is made once, here. Made anew while rendering, it would be another type each
 * time, and React would mount the tool afresh.
 */
const screens = {
  'realtime/index': toolOf('cloud'),
  'pages-locale/realtime/index': toolOf('locale'),
};

const MODES = {
  cloud: {
    home: '/',
    tool: '/realtime',
    switchPath: '/device/switchnavmode',
    socketPath: '/websocketapp',
  },
  locale: {
    home: '/pages-locale/home',
    tool: '/pages-locale/realtime',
    switchPath: '/robot/navigation',
    socketPath: '/robot',
  },
};
type Mode = keyof typeof MODES;

/**
 * No test here fakes the clock, so this takes real time.
 */
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
/** The joystick sends or repeats a command every 800 ms. */
const aCommandLater = () => wait(1000);

/**
 * Serves as the battery level, so that each report has a value of its own by which its arrival can
 * be told. It runs on from test to test.
 */
let reports = 0;
/** The fleet server tells of the current robot, and the app has heard it. */
async function report(navStatus: number, record: object = {}) {
  const data = { id: '101', navStatus, battery: ++reports, ...record };
  sim.push('fleet', { type: 'devicestatus', data });
  // The counter is read at each check instead of being kept from above. When several reports go
  // out together, the first levels may be overwritten before anybody looks, and each call then
  // waits for the newest.
  await waitFor(() => expect(useRobotStore.getState().robotInfo?.battery).toBe(reports));
}

const toggle = () => screen.findByRole('button', { name: 'Remote control' });
/**
 * Asks without waiting, and gives false instead of throwing when there is none.
 */
const hasJoystick = () => screen.queryByLabelText('Joystick') !== null;

/** Opens a screen with the tool above the home of its mode. From now on the robot reports nothing itself. */
async function openTool(mode: Mode = 'cloud') {
  const { home, tool } = MODES[mode];
  await openApp(sim, home, { account: 'demo', onRobot: mode === 'locale', screens });
  await screen.findByText('Lobby robot');
  // A report that is pushed before the socket stands would reach nobody.
  await waitFor(() => expect(sim.sockets).toHaveLength(1));
  // Must come before the next line: a report of the robot's own could otherwise overwrite the
  // state that the test sets.
  sim.world.live = false;
  // Mode 2 with state 1: the button can be pressed, and no joystick is shown.
  await tell(mode, 2, 1);
  router.push(tool as Href);
  await waitFor(async () => expect(await toggle()).toBeEnabled());
  // The screen that a former test has left open still ends remote control.
  sim.received.clear();
}

/** What the robot was told: 1 begins remote control, 2 ends it. */
const switches = (mode: Mode = 'cloud') =>
  sim.received.find(MODES[mode].switchPath).map(({ query }) => Number(query.type));

type AppStateListener = (state: AppStateStatus) => void;
const appStateListeners = new Set<AppStateListener>();
/** The system tells the app where it is now. */
const moveApp = (...states: AppStateStatus[]) => {
  for (const state of states) {
    // Set before the listeners run, so that one that reads the current state finds the new one.
    AppState.currentState = state;
    // Goes through a copy: a listener that is added meanwhile is not called for this state, as it
    // would be on the set itself.
    for (const listener of [...appStateListeners]) listener(state);
  }
};
beforeEach(() => {
  // Has to come first, since it would undo the spy below as well. It also takes back what single
  // tests have replaced, such as Math.random and fetch.
  jest.restoreAllMocks();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((type, listener) => {
    // Whoever listens for something else still gets a subscription that can be removed.
    if (type !== 'change') return { remove: () => {} };
    appStateListeners.add(listener);
    return { remove: () => appStateListeners.delete(listener) };
  });
});

type Handlers = Record<
  'onBegin' | 'onUpdate' | 'onTouchesDown' | 'onFinalize',
  (e: object) => void
>;
/**
 * The gesture's callbacks are called directly, with no recognizer in between, so even a disabled
 * joystick gets these touches. Each call looks up the last detector on the screen and throws if
 * there is none.
 */
const finger = (): Handlers =>
  screen.UNSAFE_getAllByType(GestureDetector).at(-1)!.props.gesture.handlers;

/** Of a finger, where the joystick's own top is so far down in the window. */
const touchAt = (y: number, top = 400) => ({ x: 132, y, absoluteX: 150, absoluteY: top + y });

/** Takes the knob, and moves it up by so many px, one by one. */
function pullUp(distance = 72) {
  // On a ring of 200 px the middle lies at 132.24, so the finger lands on the knob. The usual 72
  // px go beyond the travel radius of 68; the knob then stands at about 69.5, which is cut to a
  // full deflection: speed 0.4.
  finger().onBegin(touchAt(132));
  for (let y = 1; y <= distance; y++) finger().onUpdate(touchAt(132 - y));
}
/**
 * The first step outside the dead zone goes out at once, but full speed may wait until 800 ms have
 * passed since then.
 */
const isAtFullSpeed = () => sim.received.until(({ json }) => json?.speed === 0.4);

/** Switches remote control on. */
async function takeOver() {
  await press('Remote control');
  await screen.findByLabelText('Joystick');
}

function switchOffInVain() {
  // Refuses just the next switch; those after it are answered as usual.
  sim.answer({ path: MODES.cloud.switchPath, code: 400, times: 1 });
  return press('Remote control');
}

async function endByItself() {
  // The 1 is needed: after a switch, a 2 that comes before the first 1 is taken for old news and
  // ends nothing.
  await report(1);
  await report(2);
}

const CHANNELS = { cloud: Realtime_WS, locale: Robot_WS };

/** Cuts the connection, and the app has heard it. */
async function cut(mode: Mode) {
  sim.sockets[0]!.close();
  await waitFor(() => expect(CHANNELS[mode].connected).toBe(false));
}

async function connect(mode: Mode) {
  CHANNELS[mode].connect();
  await waitFor(() => expect(CHANNELS[mode].connected).toBe(true));
}

/** The robot tells its mode, and its states one right after the other; the app has heard them. */
async function tell(mode: Mode, navStatus: number, ...states: (number | string)[]) {
  if (mode === 'cloud') {
    // Each call of report pushes before it first waits, so the states leave in one go, with no
    // pause in which the app could deal with the first alone.
    await Promise.all(states.map((robotStatus) => report(navStatus, { robotStatus })));
    return;
  }
  // States may be given as text, as the fleet server may send them; the robot itself sends
  // numbers.
  const contents = states.map((state) => ({ navStatus, robotState: Number(state) }));
  for (const content of contents) sim.push('robot', { type: 'ROBOT', content });
  // Waits for the last state, so at least one has to be given.
  await waitFor(() =>
    expect(useLocaleRobotStore.getState().realtime).toMatchObject(contents.at(-1)!),
  );
}

const both = (
  name: string,
  end: (mode: Mode) => unknown,
  leaves = false,
): [string, Mode, () => unknown, boolean][] =>
  (['cloud', 'locale'] as const).map((mode) => [name, mode, () => end(mode), leaves]);

/**
 * The last value says whether the robot must also be told to end remote control. Where it is
 * false, the robot is stopped but gets no switch.
 */
const endings: [string, Mode, end: () => unknown, leaves: boolean][] = [
  // First: for a while after one such end the app takes no notice of the next.
  [
    'the sign-in on the robot ends',
    'locale',
    () => {
      sim.answer({ path: '/robot/hwConf', code: 504 });
      return getHWConf();
    },
    false,
  ],
  ['the finger is lifted', 'cloud', () => finger().onFinalize({}), false],
  [
    'the window changes its size',
    'cloud',
    () => Dimensions.set({ window: { ...Dimensions.get('window'), height: 500 } }),
    false,
  ],
  ['the joystick moves from under it', 'cloud', () => finger().onUpdate(touchAt(260, 200)), false],
  ['a second finger comes', 'cloud', () => finger().onTouchesDown({ numberOfTouches: 2 }), false],
  [
    'another mouse button is pressed',
    'cloud',
    () =>
      fireEvent(screen.getByLabelText('Joystick'), 'pointerMove', { nativeEvent: { buttons: 3 } }),
    false,
  ],
  ['it is to be switched off, even in vain', 'cloud', switchOffInVain, true],
  ['the robot ends it', 'cloud', endByItself, false],
  ...both('the screen closes', () => router.back(), true),
  [
    'its home closes with the screen',
    'locale',
    () => {
      // Leaving the robot's own network asks for a confirmation first; the screens close after
      // that.
      router.dismissTo('/');
      return press('Confirm');
    },
    true,
  ],
  [
    'a tapped notice covers it with its page',
    'cloud',
    () => standIns.notifications.tap({ id: '1', data: { openid: 'openid-demo' } }),
    false,
  ],
  ['another page covers it', 'locale', () => router.push('/language-management'), false],
  ...both('the control centre covers the app', () => moveApp('inactive')),
  ...both('the app goes to the background', () => moveApp('inactive', 'background'), true),
  ...both('the connection is lost and comes back', async (mode) => {
    // Waits until the loss is heard, since a connection that came back unnoticed would end
    // nothing.
    await cut(mode);
    await connect(mode);
  }),
  ...both('somebody presses the emergency stop', (mode) => tell(mode, 1, 10)),
  ...both('it was out of reach for a moment', (mode) => tell(mode, 1, 0, 8)),
  ...both('an alert comes up', () => showAppAlert({ message: 'Brush stuck' })),
  ...both('the app is covered while it loads', () => showLoading()),
  ...both('a sheet comes up', () => press('More')),
  ...both('its map is covered while that loads', () => press('Reload')),
  ['the session ends', 'cloud', () => sim.push('fleet', { type: 'otherlogin' }), false],
  [
    'another user takes the robot',
    'cloud',
    () => sim.push('fleet', { type: 'has_use_device', name: 'Ann' }),
    true,
  ],
  ['the robot drops out', 'cloud', () => sim.push('fleet', { type: 'devicesoffline' }), false],
  ['another robot takes its place', 'cloud', () => report(1, { id: '102' }), true],
];

test.each(['cloud', 'locale'] as const)('%s: two taps begin or end it once', async (mode) => {
  await openTool(mode);
  // The first pair of taps must leave the joystick shown, the second must leave it hidden.
  for (const isOn of [true, false]) {
    await wait(1000);
    await tap('Remote control', { pageX: 360, pageY: 500 });
    await wait(400);
    // The same spot 400 ms later: this tap must not take back what the first one did.
    await tap('Remote control', { pageX: 360, pageY: 500 });
    await wait(400);
    expect(hasJoystick()).toBe(isOn);
  }
  // Four taps, two switches.
  expect(switches(mode)).toEqual([1, 2]);
});

test.each(endings)(
  'the robot stops, and goes on no more, when %s (%s)',
  async (_, mode, end, leaves) => {
    await openTool(mode);
    await takeOver();
    pullUp();
    await isAtFullSpeed();

    // Kept from before the end, because the joystick may be gone afterwards while its finger still
    // moves.
    const { onUpdate } = finger();
    const ended = Date.now();
    await end();
    const stop = await sim.received.until(({ json }) => json?.speed === 0);
    // Less than the 800 ms between commands: a stop must not wait for its turn.
    expect(stop.at - ended).toBeLessThan(500);
    // The finger may still be down.
    onUpdate(touchAt(80));
    await aCommandLater();
    const commands = sim.received.frames().filter((frame) => 'speed' in frame);
    const stops = commands.filter(({ speed, angle }) => speed === 0 && angle === 0);
    // The stops have to be the tail of what was sent. After 0.065, 0.4, 0, 0 there are two, and
    // the last two commands match; a 0.4 after a stop would break this. At least one stop has been
    // seen by now, so the slice is never the whole list by way of -0.
    expect(stops).toEqual(commands.slice(-stops.length));
    // On the fleet server's socket a command names its robot. Even when robot 102 has taken the
    // place, the stop must still go to 101.
    expect(
      commands.every(({ robotid }) => robotid === (mode === 'cloud' ? '101' : undefined)),
    ).toBe(true);
    expect(switches(mode)).toEqual(leaves ? [1, 2] : [1]);
  },
);

test('React has nothing to do with a finger that steers, and few commands go', async () => {
  await openTool();
  await takeOver();
  // Lets the renders settle that come from switching on, before counting begins.
  await wait(500);
  renders = 0;
  pullUp();
  await wait(3000);
  finger().onFinalize({});
  await aCommandLater();
  expect(renders).toBe(0);
  // The first step, and where the finger came to rest; the others are repeats.
  const speeds = sim.received.frames('padjoy').map(({ speed }) => speed);
  // With the finger down at 0 ms: 0.065 at once, 0.065 again and 0.4 at about 800, 0.4 at 1600 and
  // at 2400, and 0 on lifting at 3000. That makes six commands with three different speeds.
  expect([new Set(speeds).size, speeds.length]).toEqual([3, 6]);
});

test.each(['cloud', 'locale'] as const)(
  '%s: a slow line cuts no drive short; what goes into a dead one moves nobody once it lives again',
  async (mode) => {
    await openTool(mode);
    // Both kinds of heartbeat are slowed down, so the same lines serve both modes.
    for (const frame of ['ping', 'HEARTBEAT']) sim.answer({ frame, delay: 2000 });
    await takeOver();
    pullUp();
    await isAtFullSpeed();
    // Leaves out frames without a speed but keeps a speed of 0, which a check for truth would
    // lose.
    const speeds = () => sim.received.frames().flatMap(({ speed }) => speed ?? []);
    await wait(5000);
    expect(speeds()).not.toContain(0);
    const live = ['ping', 'HEARTBEAT'].map((frame) => sim.answer({ frame, drop: true }));
    await wait(6000);
    // The finger is still down; the missing answers alone must lead to the stop.
    expect(speeds().at(-1)).toBe(0);
    sim.received.clear();
    for (const undo of live) undo();
    await wait(2000);
    // Not even repeats may come: the drive has ended, and the finger that still lies there doesn't
    // begin it again.
    expect(speeds()).toEqual([]);
  },
);

const joystick = () => screen.getByLabelText('Joystick');

/**
 * Changes the simulated world without pushing a message, so the app can learn of it only by
 * asking.
 */
const colleagueTakesIt = () => {
  sim.world.robots[0]!.userOpenid = 'openid-manager';
};
const somebodyEndsIt = () => {
  Object.assign(sim.world.robots[0]!, { steering: undefined, state: 1 });
};
/** Of the phone. */
const colleagueSignsIn = async () => {
  colleagueTakesIt();
  await useUserStore.getState().logout();
  await useUserStore.getState().login({ username: 'manager', password: btoa('manager') });
};
const leavesReach = () => {
  const robot = sim.world.robots[0]!;
  robot.state = 0;
  // The robot is back 6 s after the network, well within the 12 s for which the test then listens.
  setTimeout(() => Object.assign(robot, { state: 8 }), AWAY + 6000);
};
const anotherAnswers = () => {
  sim.world.localRobotId = '102';
};
const comeBack = async () => {
  router.push('/realtime');
  await screen.findByLabelText('Joystick');
};
/** Without a network, in ms. */
const AWAY = 15_000;
const whileItIsAsked = () => {
  // An answer takes 5 s, so a question may still be open when the user returns 6 s after the
  // network. Once he is back, a late answer must not lead to a stop or a switch.
  sim.answer({ path: '/device/usestatus', delay: 5000 });
  setTimeout(comeBack, AWAY + 6000);
};
/** A restarted server may take a while. */
const answerLater = () => {
  for (const path of ['/device/usestatus', '/robot/robotInfo']) {
    // The rule holds from now on. What the timer calls is its undo function, so the 502s end 5 s
    // after the network is back.
    setTimeout(sim.answer({ path, status: 502 }), AWAY + 5000);
  }
};
const STOP = { speed: 0, angle: 0 };
/**
 * Text, because it is compared with the query of a request. The rows must use this very object,
 * since the test looks for it by identity.
 */
const OFF = { type: '2' };
test.each<[Mode, string, () => unknown, told: object[]]>([
  ['cloud', 'hears of it later', () => {}, [STOP, OFF]],
  ['locale', 'hears of it later', () => {}, [STOP, OFF]],
  ['cloud', 'hears of it once the server answers', answerLater, [STOP, OFF]],
  ['locale', 'hears of it once it answers', answerLater, [STOP, OFF]],
  ['cloud', 'hears of it once it is in reach itself', leavesReach, [STOP, OFF]],
  ['cloud', 'is let alone once a colleague has it', colleagueTakesIt, []],
  ['cloud', 'is let alone once a colleague has it and the phone', colleagueSignsIn, []],
  ['cloud', 'is let alone once somebody has ended it', somebodyEndsIt, []],
  ['locale', 'is let alone once somebody has ended it', somebodyEndsIt, []],
  ['locale', 'is not taken for another one', anotherAnswers, []],
  ['cloud', 'stays with a user who comes back', comeBack, [STOP]],
  ['cloud', 'stays with a user who comes back a little later', whileItIsAsked, []],
])('%s: a robot that is left while there is no network %s', async (mode, _, change, told) => {
  await openTool(mode);
  await takeOver();
  await tell(mode, 1, 8);
  const { switchPath, socketPath } = MODES[mode];
  // The fleet server is asked again after 4, 13 and 31 s, unless somebody is in a hurry.
  jest.spyOn(Math, 'random').mockReturnValue(0.99);
  // Besides the switch and the socket, both ways of asking after the robot are cut, so nothing can
  // be found out before the network returns.
  const paths = [switchPath, socketPath, '/device/usestatus', '/robot/robotInfo'];
  const restore = paths.map((path) => sim.answer({ path, drop: true }));
  // The line is dead before the screen closes, so the robot cannot hear the first attempt to leave
  // it.
  await cut(mode);
  router.back();
  await change();
  await wait(AWAY);
  for (const undo of restore) undo();
  // What was tried in vain during the outage doesn't count; from here on things arrive.
  sim.received.clear();
  sim.world.live = true;
  await wait(12_000);
  // Speeds are compared with undefined because a stop has the speed 0.
  const commands = sim.received.all.filter(
    ({ path, json }) => path === switchPath || json?.speed !== undefined,
  );
  expect(commands.map(({ json, query }) => json ?? query)).toMatchObject(told);
  expect(commands).toHaveLength(told.length);
  if (told.includes(OFF)) expect(sim.world.robots[0]!.steering).toBeUndefined();
});

test.each([
  ['is still his', false],
  ['was taken by a colleague without a word', true],
])('a robot that %s hears no command after a gap before that is known', async (_, isTaken) => {
  await openTool();
  await takeOver();
  await tell('cloud', 1, 8);
  // The connection will come back, but the question whose robot it is stays unanswered until the
  // rule is undone.
  const answerAgain = sim.answer({ path: '/device/usestatus', drop: true });
  await cut('cloud');
  if (isTaken) colleagueTakesIt();
  await connect('cloud');
  await wait(5000);
  expect(joystick()).toBeDisabled();
  // Goes past the disabled state straight to the gesture, which has to refuse the finger by
  // itself.
  pullUp();
  await aCommandLater();
  answerAgain();
  if (isTaken) {
    await waitFor(() => expect(hasJoystick()).toBe(false), { timeout: 6000 });
    expect(pathname()).toBe('/');
    // Leaves time for a belated switch: the colleague's robot must not be told to end anything.
    await wait(9000);
  } else await waitFor(() => expect(joystick()).toBeEnabled(), { timeout: 6000 });
  expect(switches()).toEqual([1]);
  // Stops are allowed, as they move nobody.
  expect(sim.received.frames('padjoy').filter(({ speed }) => speed !== 0)).toEqual([]);
});

test('a colleague who has taken the robot while the phone slept keeps it', async () => {
  await openTool();
  moveApp('background');
  // The socket seems open but gives no answer, so the tap must not switch the robot on the
  // strength of what was known before the sleep.
  sim.answer({ frame: 'ping', drop: true });
  colleagueTakesIt();
  moveApp('active');
  await wait(1000);
  await press('Remote control');
  await waitFor(() => expect(pathname()).toBe('/'));
  // Not even a 1 that is taken back later: the colleague notices nothing.
  expect(switches()).toEqual([]);
});

test('whoever ends remote control does not wait until it is known whose robot it is', async () => {
  await openTool();
  await takeOver();
  await tell('cloud', 1, 8);
  sim.answer({ frame: 'ping', drop: true });
  Realtime_WS.ask();
  colleagueTakesIt();
  await wait(1000);
  await press('Remote control');
  // The 2 goes out although a colleague has the robot by now. Beginning waits for certainty,
  // ending doesn't.
  await waitFor(() => expect(switches()).toEqual([1, 2]));
});

test.each([
  ['cloud', 'heard', {}, [1, 2]],
  ['locale', 'heard', {}, [1, 2]],
  ['cloud', 'lost', { drop: true }, [1, 2, 2]],
  ['locale', 'lost', { drop: true }, [1, 2, 2]],
  ['cloud', 'not answered', { delay: 20_000 }, [1, 2, 2]],
] as const)(
  '%s: remote control ends at once when the app goes to the background, though that is %s; then it can begin again',
  async (mode, _, answer, expected) => {
    await openTool(mode);
    await takeOver();
    await tell(mode, 1, 8);
    // Only the first request to end is lost or late, so a second one gets through. That is the
    // further 2 in the expected lists.
    sim.answer({ path: MODES[mode].switchPath, times: 1, ...answer });
    const send = jest.spyOn(globalThis, 'fetch');
    moveApp('inactive');
    // Covering the app is not leaving it; the robot is told to end remote control only in the
    // background.
    expect(send).not.toHaveBeenCalled();
    moveApp('background');
    // Checked with no await in between: the request must go out within the event itself, since the
    // system may suspend the app right afterwards.
    expect(send).toHaveBeenCalledWith(
      expect.stringContaining(MODES[mode].switchPath),
      expect.anything(),
    );
    moveApp('active');
    // Until it is clear that remote control has ended, it can't be switched again.
    expect(await toggle()).toBeDisabled();
    // On its own network only the robot tells whether it has heard.
    sim.world.live = mode === 'locale' && expected.length > 2;
    await waitFor(() => expect(hasJoystick()).toBe(false), { timeout: 9000 });
    expect(switches(mode)).toEqual(expected);
    sim.world.live = true;
    await waitFor(async () => expect(await toggle()).toBeEnabled(), { timeout: 3000 });
    await takeOver();
    expect(switches(mode)).toEqual([...expected, 1]);
  },
);

/**
 * A name, what begins the halt and what ends it.
 */
const halts: [string, (mode: Mode) => unknown, (mode: Mode) => unknown][] = [
  [
    'out of reach',
    cut,
    async (mode) => {
      await connect(mode);
      // A connection alone is not enough: the robot has to report again that it is ready.
      await tell(mode, 1, 8);
    },
  ],
  ['in an emergency stop', (mode) => tell(mode, 1, 10), (mode) => tell(mode, 1, 8)],
  ['that the loading map hides', () => press('Reload'), () => press('Reload')],
];
test.each(halts.flatMap((halt) => [['cloud', ...halt] as const, ['locale', ...halt] as const]))(
  '%s: a robot %s takes no touch, and sets off only with one that comes afterwards',
  async (mode, _, begin, end) => {
    await openTool(mode);
    await takeOver();
    await begin(mode);
    await waitFor(() => expect(joystick()).toBeDisabled());
    // This finger isn't lifted before the halt is over, so it still lies there when the joystick
    // is enabled again.
    pullUp();
    await aCommandLater();
    await end(mode);
    await waitFor(() => expect(joystick()).toBeEnabled());
    // The same finger moves on. It did not take the knob in the present turn, so it must not set
    // the robot off.
    finger().onUpdate(touchAt(60));
    await aCommandLater();
    const speeds = () => sim.received.frames().flatMap(({ speed }) => speed ?? []);
    // Stops are filtered out; a speed other than 0 would be a drive.
    expect(speeds().filter(Boolean)).toEqual([]);
    finger().onFinalize({});
    await aCommandLater();
    pullUp();
    await isAtFullSpeed();
  },
);

test('a robot that tells no state can be driven', async () => {
  await openTool('locale');
  // The tool was opened with state 1. The store is set back to 0, and the report that follows
  // names no state that could replace it.
  useLocaleRobotStore.getState().updateRobotRealtime({ robotState: 0 });
  sim.push('robot', { type: 'ROBOT', content: { navStatus: 1 } });
  await waitFor(() => expect(joystick()).toBeEnabled());
  pullUp();
  await isAtFullSpeed();
});

test('a touch that is heard of only after the app has left the foreground drives nothing', async () => {
  await openTool();
  await takeOver();
  pullUp();
  // No await stands after the drag, so what the finger has scheduled is heard only when the app
  // has already left. The joystick must then turn down the touch, and not even a stop goes out.
  moveApp('inactive');
  await aCommandLater();
  expect(sim.received.frames('padjoy')).toEqual([]);
});

test.each([
  [
    'cloud',
    1024,
    { robotid: '101', mode: '1', type: 'padjoy', uuid: expect.stringMatching(/^\d+-\w+$/) },
  ],
  ['locale', 256, {}],
] as const)(
  '%s: no command waits behind more than %i bytes, but for a stop',
  (mode, limit, address) => {
    const { channel, steer } = links[mode];
    const sendCommand = (steering: RemoteControlCommand) => steer('101', steering);
    const sent: object[] = [];
    // At the limit both commands go, one byte above it just the stop, and with an unknown amount
    // both again: 0.001, 0, then 0, then 0.001, 0.
    for (const bufferedAmount of [limit, limit + 1, undefined]) {
      const send = (text: string) => sent.push(JSON.parse(text));
      channel.websocket = {
        readyState: WebSocket.OPEN,
        bufferedAmount,
        send,
      } as unknown as WebSocket;
      // The smallest turn that is left after rounding to three decimals, and still no stop.
      sendCommand({ speed: 0, angle: 0.001 });
      sendCommand({ speed: 0, angle: 0 });
    }
    // Without a socket even a stop is dropped quietly instead of throwing. This also leaves no
    // false socket behind in the shared channel.
    channel.websocket = null;
    sendCommand({ speed: 0, angle: 0 });
    expect(sent).toEqual([0.001, 0, 0, 0.001, 0].map((angle) => ({ ...address, speed: 0, angle })));
  },
);

test('a switch holds until the robot reports it, and no longer', async () => {
  await openTool();
  await takeOver();
  const shown: boolean[] = [];
  for (const navStatus of [2, 2, 1, 2]) {
    await report(navStatus);
    shown.push(hasJoystick());
  }
  // The first two reports of 2 may have been under way before the switch, so they change nothing.
  // The 1 confirms it, and from then on a 2 counts.
  expect(shown).toEqual([true, true, true, false]);
  expect(switches()).toEqual([1]);

  // After a gap in the connection nobody knows what came first.
  sim.answer({ path: '/device/usestatus', drop: true });
  await takeOver();
  await cut('cloud');
  await connect('cloud');
  expect(hasJoystick()).toBe(true);
  await wait(3000);
  // Unlike above, no 1 has come since the switch, yet after the gap this 2 ends it at once.
  await report(2);
  expect(hasJoystick()).toBe(false);
});

test.each(['cloud', 'locale'] as const)(
  '%s: the robot says whether it can be switched, and whether it is on',
  async (mode) => {
    await openTool(mode);
    const seen: boolean[][] = [];
    for (const [navStatus, state] of [
      [2, 1],
      [3, 1],
      [2, '10'],
      [1, 8],
      [1, 10],
    ] as const) {
      await tell(mode, navStatus, state);
      // First whether the button can be pressed, then whether the joystick is shown. The two are
      // independent: in an emergency stop the joystick stays, but the button is disabled.
      seen.push([!(await toggle()).props.accessibilityState.disabled, hasJoystick()]);
    }
    expect(seen).toEqual([
      [true, false],
      [false, false],
      [false, false],
      [true, true],
      [false, true],
    ]);
    // The app merely follows the reports and sends no switch of its own.
    expect(switches(mode)).toEqual([]);
  },
);

const answers: [string, AnswerRule, switches: number[]][] = [
  ['accepted', {}, [1, 2]],
  ['refused', { code: 400, message: 'No' }, [1, 2]],
  ['not answered', { drop: true }, [1, 2]],
];
test.each(answers)(
  'nobody is left in a remote control that is %s after the screen has closed',
  async (_, answer, expected) => {
    await openTool();
    // The delay keeps the first switch under way while the screen closes. Whatever its answer, a 2
    // must follow, since a refusal or silence doesn't prove that the robot has not switched.
    sim.answer({ path: MODES.cloud.switchPath, delay: 100, times: 1, ...answer });
    const button = await toggle();
    fireEvent.press(button);
    // A second press while the first is under way must add no switch.
    fireEvent.press(button);
    router.back();
    await waitFor(() => expect(switches()).toEqual(expected));
    // Twice the delay of the answer, so that a further switch would show.
    await wait(200);
    expect(switches()).toEqual(expected);
  },
);

test('after a refusal the robot can still be taken over, and turns where the finger goes', async () => {
  await openTool();
  sim.answer({ path: MODES.cloud.switchPath, code: 400, message: 'Not now', times: 1 });
  await press('Remote control');
  await screen.findByText('Not now');
  expect(hasJoystick()).toBe(false);
  await takeOver();
  // Beside the knob there is nothing to drag.
  finger().onBegin({ x: 132, y: 180 });
  // The finger landed about 48 px below the middle, but the knob is taken only within 26 + 12 = 38
  // px, so this move has nothing to drag. These touches carry no window position; the comparison
  // with NaN is false and never lets go.
  finger().onUpdate({ x: 132, y: 100 });
  finger().onFinalize({});
  finger().onBegin({ x: 132, y: 132 });
  finger().onUpdate({ x: 60, y: 132 });
  await sim.received.until(({ json }) => json?.type === 'padjoy');
  // To the left.
  expect(sim.received.frames('padjoy')).toMatchObject([{ speed: 0, angle: 0.8 }]);
});

test.each([
  ['on a phone', 390, 293, 200],
  ['in a split screen', 390, 240, 155],
  ['beside cards', 174, 290, 131],
  ['where hardly any room is left', 390, 100, 120],
])('%s the joystick has the size that it needs', (_, width, height, size) => {
  // A ring of 200 px needs 264.48 px in width, and 232.24 in height below the 60 px kept free. For
  // 390 by 240 that is 180 / 232.24 = 0.775, so 155; for a width of 174 it is 0.658, so 131. The
  // last row would give 34 and is raised to 120.
  expect(fitJoystick({ width, height })).toBe(size);
});
