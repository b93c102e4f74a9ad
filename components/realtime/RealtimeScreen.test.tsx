/*
 * Drives the live screen of a robot within the whole app, against simulated servers, both for a
 * robot reached through the fleet and for one on its own network. A test changes the simulated
 * world, has it reported with sim.tell or sim.push, and then checks the screen, the stores or the
 * requests that came in. The world and the log of requests are shared by the helpers, so the order
 * of steps matters: a change that is not told has to be found out by the app's own questions, and
 * reading the map requests empties the log.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { type Href, router } from 'expo-router';
import { layOutMaps, openApp, params, pathname, press, tap } from '@/jest/open-app';
import { holdViews } from '@/jest/still';
import { robotRecord } from '@/simulator/fleet/device';
import { launchSimulators } from '@/simulator/in-test';
import { STATE } from '@/simulator/world/robots';
import { getLiveOverlayStore } from '@/src/skiav1/scene/live-overlay-store';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useGraphicsStore } from '@/src/skiav1/scene/stores';
import { useRobotStore } from '@/stores';
import { RealtimeInfoSection } from './RealtimeInfoSection';
import { RealtimeScreen } from './RealtimeScreen';

/**
 * Only declared here, so no variable comes into being: the counter is a global. The test about
 * following sets it to 0 and reads it again after the poses.
 */
declare let renders: number;

const sim = launchSimulators();
const USEMAP = '/device/usemap';
const NO_NETWORK = 'Network connection failed. Please try later';

beforeEach(() => {
  sim.world.live = false;
  jest.spyOn(console, 'warn').mockImplementation();
});
// Besides the muted warnings this takes back the spies that single tests put on Math.random and
// sceneManager.followTarget, which would otherwise reach into the next test.
afterEach(() => jest.restoreAllMocks());

const wait = (ms = 50) => new Promise((resolve) => setTimeout(resolve, ms));
const isThere = (text: string) => screen.queryByText(text) !== null;
/**
 * The pause gives a navigation or a report time to take effect before the next look. Functions
 * such as router.back are handed over uncalled.
 */
const go = async (move: () => void) => {
  move();
  await wait();
};

/** The robots whose maps were asked for since the last call. */
function askedFor() {
  // These are ids of robots, not of maps. The clearing covers the whole log, so commands sent
  // before this call are also gone from what sent() returns.
  const ids = sim.received.find(USEMAP).map(({ form }) => form.id);
  sim.received.clear();
  return ids;
}

/** Opens a screen, by way of another, and waits until a robot has reported on it. */
async function open(path: string, home: string, account = 'demo', onRobot = false) {
  await openApp(sim, home, { account, onRobot });
  // The report needs an open socket to travel on, so telling any earlier could be lost.
  await waitFor(() => expect(sim.sockets).toHaveLength(1));
  sim.tell();
  router.push(path as Href);
  await screen.findByText('Pause task');
}
const openCloud = () => open('/realtime', '/setting');
/**
 * The account has to be given here: if it were undefined, the default 'demo' would step in.
 */
const openRobot = () => open('/pages-locale/realtime', '/pages-locale/home', '', true);

/**
 * The number of graphics tells the maps apart: 4 belong to Lobby, map 11, and 1 to Offices, map
 * 12. The layout is repeated at each try because the map may be mounted only after the first.
 */
const mapShown = (zones: number) =>
  waitFor(() => {
    layOutMaps();
    expect(isThere('Map loading')).toBe(false);
    expect(useGraphicsStore.getState().graphics).toHaveLength(zones);
  });

const ACTION = /^\/(device\/taskaction|task\/(action|quit))$/;
/**
 * Commands in the order of arrival, as strings: '1' pauses, '0' continues, '3' sends to the
 * charger. Ending a task gives '2' over the fleet and 'false' on the robot's own network, where
 * the query has no type and autoReturn is read instead.
 */
const sent = () =>
  sim.received.all
    .filter(({ path }) => ACTION.test(path))
    .map(({ query }) => query.type ?? query.autoReturn);

test.each([
  ['cloud', openCloud, '2'],
  ['robot', openRobot, 'false'],
])('%s: a task is paused, continued and ended', async (_, open, end) => {
  await open();
  // Each mode uses one of the two paths, so both are slowed and the same test serves both.
  for (const path of ['/device/taskaction', '/task/action']) {
    sim.answer({ path, delay: 200, times: 1 });
  }
  // The first press is not awaited, so the second follows at once. Only one '1' may go out, and
  // the 200 ms until the answer leave time to see the busy button.
  press('Pause task');
  await press('Pause task');
  await screen.findByRole('button', { name: 'Pause task', busy: true });
  await waitFor(() => expect(sent()).toEqual(['1']));
  // Outlasts the 200 ms of the answer, so that the command is done before the report of the pause
  // comes.
  await wait(300);
  sim.tell();
  await press('Continue task');
  await waitFor(() => expect(sent()).toEqual(['1', '0']));
  await wait();
  sim.tell();

  // What ends the task asks first.
  await screen.findByText('Pause task');
  // Cancelling must send nothing: the list checked after the next Confirm has no '3' in it.
  await press('Return to Charge');
  await press('Cancel');
  await press('Terminate task');
  await press('Confirm');
  await waitFor(() => expect(sent()).toEqual(['1', '0', end]));
  await wait();
  sim.tell();
  await waitFor(() => expect(isThere('Terminate task')).toBe(false));
  // No question comes this time. The robot has reported the end of its task, so going to the
  // charger ends nothing.
  await press('Return to Charge');
  await waitFor(() => expect(sent()).toEqual(['1', '0', end, '3']));

  await press('Remote control');
  await screen.findByLabelText('Joystick');
  expect(isThere('Return to Charge')).toBe(false);
});

test.each([
  ['cloud', openCloud],
  ['robot', openRobot],
])('%s: a robot that has set off can be paused, however late it answers', async (_, open) => {
  const [robot] = sim.world.robots;
  await open();
  robot!.state = STATE.paused;
  sim.tell();
  for (const path of ['/device/taskaction', '/task/action']) {
    sim.answer({ path, delay: 5000, times: 1 });
  }
  await press('Continue task');
  await waitFor(() => expect(sent()).toEqual(['0']));
  // The report is what frees the buttons here: the answer to Continue has most of its 5 s still to
  // go when Pause is pressed.
  robot!.state = STATE.working;
  sim.tell();
  await press('Pause task');
  await waitFor(() => expect(sent()).toEqual(['0', '1']));
});

test('a gear can be stopped though the robot on its own network has yet to report it', async () => {
  await openRobot();
  await press('Cleaning mode');
  await press('Power');
  await screen.findByRole('button', { name: 'Power', selected: true }, { timeout: 6000 });
  // Nothing was told since the screen opened, so the button is selected without a report. This
  // second press must nevertheless switch the gear off, not set it once more.
  await press('Power');
  await waitFor(() => expect(sim.world.robots[0]!.gear).toBeNull());
});

test('who would stop a robot that a colleague has just stopped does not send it on', async () => {
  await openCloud();
  await wait(600);
  sim.world.robots[0]!.state = STATE.paused;
  sim.tell();
  await screen.findByText('Continue task');
  // What lies where it was can be pressed at once.
  await tap('Return to Charge', { pageX: 320, pageY: 800 });
  await press('Cancel');
  // The waits add up: the taps fall at about 300, 900 and 2000 ms after the Cancel. The first two
  // send nothing although Continue is already where Pause was, and the third goes out as '0'.
  for (const ms of [300, 600, 1100]) {
    await wait(ms);
    expect(sent()).toEqual([]);
    await tap('Continue task', { pageX: 70, pageY: 800 });
  }
  await waitFor(() => expect(sent()).toEqual(['0']));
});

/** Requests that reach the robot, and are never answered. */
const hang = () =>
  ['/device/taskaction', '/task/action', '/task/quit'].map((path) =>
    sim.answer({ path, delay: 60_000 }),
  );

test.each([
  ['cloud', openCloud],
  ['robot', openRobot],
])('%s: whatever hangs, a stop goes out, and again for whoever presses again', async (_, open) => {
  const [robot] = sim.world.robots;
  await open();
  hang();
  await press('Return to Charge');
  await press('Confirm');
  await waitFor(() => expect(sent()).toEqual(['3']));
  await press('Pause task');
  // This repeat does not go out at once: the list still has a single '1' just after it.
  await press('Pause task');
  await waitFor(() => expect(sent()).toEqual(['3', '1']));
  await press('Terminate task');
  await press('Confirm');
  await waitFor(() => expect(sent()).toHaveLength(3));
  // No Confirm follows, because a command under way is not asked about again. Even so, this press
  // and the second one on Pause each lead to one more request within the 3.5 s.
  await press('Terminate task');
  await wait(3500);
  // The code for ending differs between the modes, so the fifth entry is compared with the third
  // instead of a fixed value.
  expect(sent()).toEqual(['3', '1', sent()[2], '1', sent()[2]]);

  // A second of these could arrive after a pause.
  robot!.state = STATE.paused;
  sim.tell();
  await press('Continue task');
  await wait(3100);
  // Unlike the stops above, Continue stays locked while its answer is due, even after 3.1 s, and
  // is not sent again.
  expect(screen.getByRole('button', { name: 'Continue task' })).toBeDisabled();
  await press('Terminate task');
  await press('Confirm');
  // Five requests from before, one Continue and one confirmed end make seven. The end gets out
  // although Continue still hangs.
  await waitFor(() => expect(sent()).toHaveLength(7));
  await screen.findByText(/Request timeout/, {}, { timeout: 20_000 });
  expect(screen.queryByRole('button', { name: 'Confirm' })).toBeNull();
});

test.each([
  ['cloud', '/', '/realtime', 'demo'],
  ['robot', '/pages-locale/home', '/pages-locale/realtime', undefined],
])(
  '%s: without the live channel a robot can be paused, and sent on',
  async (_, home, path, account) => {
    // Both live channels are refused, so whatever the screen learns must come from its own
    // questions. This path shadows the parameter of the same name, which is used again below for
    // the navigation.
    for (const path of ['/websocketapp', '/robot']) sim.answer({ path, status: 503 });
    const [robot] = sim.world.robots;
    Object.assign(robot!, { state: STATE.idle });
    await openApp(sim, home, { account, onRobot: !account });
    await screen.findByText('Lobby robot');
    router.push(path as Href);
    await screen.findByText('Return to Charge');
    robot!.state = STATE.working;
    // Nobody tells of the change of state, so the screen gets 7 s to find it out by asking.
    await wait(7000);
    // Nor does a stop wait for the question whose robot it is.
    const answer = sim.answer({ path: '/device/usestatus', delay: 60_000 });
    await press('Pause task');
    await screen.findByText('Continue task');
    expect(robot!.state).toBe(STATE.paused);
    // What sim.answer returns withdraws the rule, so the status is answered normally again from
    // here on.
    answer();
    await press('Continue task');
    await screen.findByText('Pause task');
    expect(robot!.state).toBe(STATE.working);
  },
);

test.each(['demo', undefined])(
  'loaded anew, the live screen of a robot finds it by itself (fleet account: %s)',
  async (account) => {
    await openApp(sim, '/pages-locale/realtime', { account, onRobot: true });
    // Even with a fleet account there is just one socket, and it goes to the robot.
    await waitFor(() => expect(sim.sockets.map(({ side }) => side)).toEqual(['robot']));
    sim.tell();
    await screen.findByText('Pause task');
    // No other screen was opened before this one, yet going back has to lead to the robot's home.
    await go(router.back);
    expect(pathname()).toBe('/pages-locale/home');
  },
);

test('more functions lead to the screens of the robot, and let it find its place', async () => {
  await openCloud();
  const choose = async (name: string) => {
    await press('More');
    await press(name);
  };
  for (const [name, path] of [
    ['Maps', '/map-manage'],
    ['Tasks', '/task-manage'],
    ['Cleaning Record', '/clean-record'],
  ]) {
    await choose(name!);
    await waitFor(() => expect(pathname()).toBe(path));
    await go(router.back);
  }

  // Also of a robot that has just dropped out.
  useRobotStore.getState().SET_ROBOT_INFO(null);
  // The store has no robot any more, and still both requests, and the address of the opened
  // screen, have to carry the id 101.
  for (const [name, request] of [
    ['Cleaning Record', '/clean/logslist'],
    ['Consumables &\u00a0maintenance', '/device/material/get'],
  ]) {
    await choose(name!);
    await sim.received.until(({ path }) => path === request);
    expect(sim.received.last(request!)?.form.id).toBe('101');
    expect(params().id).toBe('101');
    await go(router.back);
  }
  sim.world.robots[0]!.state = 4; // paused
  await go(sim.tell);
  await screen.findByText('Continue task');

  await choose('Locate robot');
  await press('Confirm');
  await press('Stop locating');
  // One request starts the locating and the other stops it.
  await waitFor(() => expect(sim.received.find('/device/mapinit')).toHaveLength(2));
});

test('the map is loaded anew for another robot, and after another map screen', async () => {
  await openCloud();
  await mapShown(4);
  expect(askedFor()).toEqual(['101']);
  await screen.findByText('Lobby');

  // The alarms have a picture of the map, for which they ask themselves.
  await press('Warning');
  await waitFor(() => expect(pathname()).toBe('/alarm-operation-list'));
  // This request is the alarm screen's own. askedFor empties the log, so the check after going
  // back counts only what the live screen asks.
  await waitFor(() => expect(askedFor()).toEqual(['101']));
  const drawn = useGraphicsStore.getState().graphics;
  useRobotStore.getState().SET_ROBOT_INFO(null);
  await go(sim.tell);
  await go(router.back);
  // The robot dropped out and came back meanwhile, but it is the same one on the same map: no new
  // request, and the same graphics.
  expect([askedFor(), useGraphicsStore.getState().graphics]).toEqual([[], drawn]);

  // The page of a map takes the scene.
  await go(() => router.push('/map-page'));
  await waitFor(() => expect(askedFor()).toEqual(['101']));
  await go(router.back);
  await mapShown(4);
  // The page of the map had its own request, taken from the log above. This one comes from the
  // live screen, which has to draw its map again.
  expect(askedFor()).toEqual(['101']);

  // Under another screen nothing changes.
  await go(() => router.push('/language-management'));
  // The user passes from robot 101 to robot 102. While another screen is in front the old four
  // graphics stay and nothing is asked for, and only the way back brings a request for 102.
  sim.world.robots[0]!.userOpenid = '';
  sim.world.robots[1]!.userOpenid = 'openid-demo';
  await go(sim.tell);
  await wait(200);
  expect([askedFor(), useGraphicsStore.getState().graphics.length]).toEqual([[], 4]);
  await go(router.back);
  await screen.findByText('Offices');
  await mapShown(1);
  expect(askedFor()).toEqual(['102']);
});

test('the map is that of the floor to which the robot goes, whether its status names that or not', async () => {
  await openCloud();
  await mapShown(4);
  const robot = sim.world.robots[0]!;
  /** The server hears of it after the screen. */
  const answerLate = (id: string, name: string) =>
    sim.answer({ path: USEMAP, code: 200, data: { mapinfo: { id, name } }, times: 1 });
  answerLate('11', 'Lobby');
  robot.mapId = '12';
  sim.tell();
  await screen.findByText('Offices');
  await mapShown(1);
  // One request came from opening the screen. The second got the late answer, which still named
  // map 11, so a third was needed to learn of map 12.
  expect(askedFor()).toEqual(['101', '101', '101']);

  // Under another screen nothing changes.
  await go(() => router.push('/language-management'));
  // Here the word of the change comes as a separate switch_map message, and again the first answer
  // after the return is out of date. That makes two requests: the first names Offices, the second
  // Lobby.
  sim.push('fleet', {
    type: 'devicestatus',
    data: { ...robotRecord(robot, sim.world), mapId: '' },
  });
  sim.push('fleet', { type: 'switch_map' });
  robot.mapId = '11';
  await wait(200);
  expect(askedFor()).toEqual([]);
  answerLate('12', 'Offices');
  await go(router.back);
  await screen.findByText('Lobby');
  await mapShown(4);
  expect(askedFor()).toEqual(['101', '101']);
});

test('a robot that goes to another floor where the phone has no network is told of once', async () => {
  await openCloud();
  await mapShown(4);
  const restore = sim.answer({ path: USEMAP, drop: true });
  sim.world.robots[0]!.mapId = '12';
  sim.tell();
  // Together 9.5 s in which the failure stays unmentioned. The search after the loop also proves
  // that it is told of once, since findByText fails on more than one match.
  for (const ms of [500, 3000, 6000]) {
    await wait(ms);
    expect(isThere(NO_NETWORK)).toBe(false);
  }
  await screen.findByText(NO_NETWORK);
  restore();
});

test('the robot may leave its map while the screen asks for that', async () => {
  await openApp(sim, '/setting', { account: 'demo' });
  await waitFor(() => expect(sim.sockets).toHaveLength(1));
  const robot = sim.world.robots[0]!;
  const data = { ...robotRecord(robot, sim.world), mapId: '' };
  sim.push('fleet', { type: 'devicestatus', data });
  const former = { mapinfo: { id: '11', name: 'Lobby' } };
  sim.answer({ path: USEMAP, code: 200, data: former, delay: 300, times: 1 });
  router.push('/realtime');
  // The change has to fall between the request and its answer 300 ms later. Without this wait the
  // push could come before the request, and the outdated answer would not be put to the test.
  await sim.received.until(({ path }) => path === USEMAP);
  sim.push('fleet', { type: 'switch_map' });
  robot.mapId = '12';
  await screen.findByText('Offices');
});

test('without a connection nothing is said of the robot, until it reports again', async () => {
  await openCloud();
  const isAlive = () => screen.queryByRole('button', { name: 'Operating' }) !== null;
  await wait(7000);
  // The server is asked again after 3, 9, 21, 45 and 69 s; if nobody looked, not before 93 s.
  jest.spyOn(Math, 'random').mockReturnValue(0.5);
  const restore = sim.answer({ path: '/websocketapp', status: 503 });
  sim.sockets[0]!.close();
  // The information outlasts a short break: it is still there 5 s after the close and gone after 7
  // s.
  await wait(5000);
  expect(isAlive()).toBe(true);
  await wait(2000);
  expect(isAlive()).toBe(false);
  // That makes 50 s since the close, so the tries at 3, 9, 21 and 45 s have failed. The next 25 s
  // lead to 75 s, past the try at 69 s but short of 93 s, so an open socket then proves that the
  // shorter delays were kept.
  await wait(43_000);
  restore();
  await wait(25_000);
  expect(sim.sockets).toHaveLength(1);
  sim.tell();
  await waitFor(() => expect(isAlive()).toBe(true));
});

test('a robot that has nothing to report stays, and one that a colleague has taken without a word goes', async () => {
  await openCloud();
  await wait(1000);
  sim.received.clear();
  await wait(70_000);
  // Silence alone must not end the visit: the app asks for the status twice in 70 s and stays,
  // since the robot is still the user's.
  expect(sim.received.find('/device/usestatus')).toHaveLength(2);
  expect(pathname()).toBe('/realtime');
  // No report follows, so the app can learn of the new user only by asking. The limit of 31 s
  // leaves room for its next question.
  sim.world.robots[0]!.userOpenid = 'openid-manager';
  await waitFor(() => expect(pathname()).toBe('/'), { timeout: 31_000 });
  screen.getByText(/another user/i);
});

test('a yes reaches no robot once the user has another one', async () => {
  await openCloud();
  await press('Terminate task');
  sim.world.robots[0]!.userOpenid = '';
  sim.world.robots[1]!.userOpenid = 'openid-demo';
  sim.tell();
  // The question must still be open when the store learns of the other robot. Confirming any
  // earlier would send the command to the first robot, as it should.
  await waitFor(() => expect(useRobotStore.getState().lastRobot?.id).toBe('102'));
  await press('Confirm');
  await screen.findByText('Not done: you no longer use that device.');
  expect(sent()).toEqual([]);
});

test('a late map is nothing to the next robot; without a map all else works', async () => {
  sim.answer({ path: USEMAP, delay: 300, times: 1 });
  await openCloud();
  sim.world.robots[0]!.userOpenid = '';
  sim.world.robots[1]!.userOpenid = 'openid-demo';
  // The slowed request for the first robot is already on its way and keeps its answer. This
  // refusal meets the requests that come after it.
  const restore = sim.answer({ path: USEMAP, code: 400, message: 'No map for you' });
  sim.tell();
  await screen.findByText('No map for you');
  // Outlasts the 300 ms of the first answer, so that the map of the former robot has arrived and
  // had its chance to do harm.
  await wait(400);
  expect(['Map loading', 'Lobby', 'Office robot'].map(isThere)).toEqual([false, false, true]);
  expect(sceneManager.imageSource).toBeNull();
  await press('Pause task');
  await waitFor(() => expect(sent()).toEqual(['1']));
  await wait(10_000);
  restore();
  // The notice of the failure is itself what loads the map again.
  await press('Failed to load the map');
  await screen.findByText('Offices');
});

test.each([
  ['cloud', openCloud, '/map-page'],
  ['robot', openRobot, '/pages-locale/map-page'],
])(
  "%s: a robot that stands still, and isn't reported again, stays on the map",
  async (mode, open, page) => {
    await open();
    await mapShown(4);
    // The scope on the robot's own network is called 'locale', while the test's row says 'robot'.
    const { getState } = getLiveOverlayStore(mode === 'cloud' ? 'cloud' : 'locale');
    const [robot] = getState().robots;
    expect(robot).toMatchObject({ id: sim.world.robots[0]!.serial });
    await go(() => router.push(`${page}?mapId=11` as Href));
    await go(router.back);
    await mapShown(4);
    // Nothing was told since the robot was read, so its place must have been kept. Only the time
    // of the update may differ.
    expect(getState().robots).toEqual([{ ...robot, updatedAt: expect.any(Number) }]);

    // On another map it may stand anywhere.
    Object.assign(sim.world.robots[0]!, { state: STATE.idle, taskSeconds: undefined });
    sim.tell();
    await go(() => router.push(page.replace('map-page', 'map-manage') as Href));
    await press(/^Offices/);
    await press('Use map');
    await press('Confirm');
    await screen.findByText('Selected');
    await go(router.back);
    // Two screens lie on top by now, the list of maps and the page of Offices.
    await go(router.back);
    await screen.findByText('Offices');
    await mapShown(1);
    // The last report was from before the change of map, so the old position must not show up on
    // the new one.
    expect(getState().robots).toEqual([]);
  },
);

test('a robot bears its new name as soon as it reports it', async () => {
  await openCloud();
  await screen.findByText('Lobby');
  sim.world.robots[0]!.name = 'Hall robot';
  sim.tell();
  await screen.findByText('Hall robot');
});

test('a robot whose names and map come as records can be paused, and its map is not asked for without end', async () => {
  const odd = { id: {}, name: {} };
  sim.answer({ path: USEMAP, code: 200, data: { robot_name: {}, mapinfo: odd } });
  await openCloud();
  // The battery differs in each of the ten messages, so none equals the one before. Fewer than
  // four map requests for ten reports shows that unreadable ids do not cause one each.
  for (let battery = 50; battery < 60; battery++) {
    const data = { ...robotRecord(sim.world.robots[0]!, sim.world), battery, name: {}, mapId: {} };
    sim.push('fleet', { type: 'devicestatus', data });
    await wait();
  }
  expect(askedFor().length).toBeLessThan(4);
  await press('Pause task');
  await waitFor(() => expect(sent()).toEqual(['1']));
});

test('the plan goes with its task, and the robot stays', async () => {
  await openCloud();
  await mapShown(4);
  // The plan has to come, go and come again with taskSeconds, while the count of robots stays 1
  // throughout.
  for (const [taskSeconds, plans] of [
    [1, 1],
    [undefined, 0],
    [1, 1],
  ]) {
    sim.world.robots[0]!.taskSeconds = taskSeconds;
    sim.tell();
    await waitFor(() => {
      const { areas, robots } = getLiveOverlayStore('cloud').getState();
      expect([areas.length, robots.length]).toEqual([plans, 1]);
    });
  }
});

test('the map follows the robot, but not under another screen', async () => {
  await openCloud();
  await mapShown(4);
  const follow = jest.spyOn(sceneManager, 'followTarget');
  const drive = (metres: number) => {
    sim.world.robots[0]!.driven = metres;
    sim.tell();
  };
  // Counts all calls since the spy was set, so the numbers below only grow: a repeated number
  // means that nothing moved.
  const moved = (times: number) => waitFor(() => expect(follow).toHaveBeenCalledTimes(times));
  drive(1);
  await screen.findByRole('button', { name: 'Follow the robot', disabled: false });
  await press('Follow the robot');
  await moved(1);
  drive(2);
  await moved(2);
  await go(() => router.push('/language-management'));
  drive(3);
  await wait(200);
  await moved(2);
  router.back();
  // The robot drove on under the other screen, and a single move on the way back makes up for it.
  await moved(3);
  // A second press ends the following, so the next drive leaves the count at 3.
  await press('Follow the robot');
  drive(4);
  await wait(200);
  await moved(3);

  // In the middle of what the joystick leaves of the map, which is 600 px high.
  await press('Remote control');
  await screen.findByLabelText('Joystick');
  await press('Follow the robot');
  await moved(4);
  const { x, y } = getLiveOverlayStore('cloud').getState().robots[0]!;
  await waitFor(() => {
    // The joystick takes 232 of the 600 px, so the middle of the rest is at (195, 184). The 0 in
    // closeTo is a number of digits, not a coordinate: the scene point may be off by less than
    // 0.5.
    const { sceneX, sceneY } = sceneManager._screenToScene(390 / 2, (600 - 232) / 2);
    expect([sceneX, sceneY]).toEqual([expect.closeTo(x, 0), expect.closeTo(y, 0)]);
  });
});

test('whoever drives sees the robot also after a map has come late', async () => {
  await openCloud();
  await mapShown(4);
  await press('Remote control');
  await screen.findByLabelText('Joystick');
  Object.assign(sim.world.robots[0]!, { mapId: '12', place: { x: 90, y: 0, heading: 0 } });
  sim.tell();
  await screen.findByText('Offices');
  // The robot is reported on the new map while that is still loading, because layOutMaps has not
  // run for it yet. Moving the view has to wait until mapShown lets the map finish.
  const follow = jest.spyOn(sceneManager, 'followTarget');
  sim.tell();
  await waitFor(() => expect(getLiveOverlayStore('cloud').getState().robots).toHaveLength(1));
  await wait(200);
  expect([isThere('Map loading'), follow.mock.calls.length]).toEqual([true, 0]);
  await mapShown(1);
  await waitFor(() => expect(follow).toHaveBeenCalledTimes(1));
});

// The modes wrap a pose differently: the fleet sends it as JSON text in msg, the robot as an
// object in content. Each row brings its own way to tell it.
test.each([
  [
    'cloud',
    openCloud,
    (pose: object) => sim.push('fleet', { type: 'device_position', msg: JSON.stringify(pose) }),
  ],
  ['robot', openRobot, (content: object) => sim.push('robot', { type: 'ROBOT_GESTURE', content })],
])(
  '%s: a robot is followed past React, and its battery draws the information alone',
  async (_, open, tellPose) => {
    await open();
    await mapShown(4);
    sim.tell();
    await screen.findByRole('button', { name: 'Follow the robot', disabled: false });
    await press('Follow the robot');
    await wait(500);
    const slide = screen.getByRole('button', { name: 'Operating' });
    // The slide gets its width by hand, as nothing is laid out in a test. Its figures are looked
    // for only after that.
    fireEvent(slide, 'layout', { nativeEvent: { layout: { width: 390 } } });
    await screen.findByText('76%');
    const redrawn = holdViews(RealtimeScreen, RealtimeInfoSection);
    const follow = jest.spyOn(sceneManager, 'followTarget');
    const robot = sim.world.robots[0]!;
    // Set to zero only once the screen has come to rest. After that, each of the 100 poses must
    // move the view, and none may render anything.
    renders = 0;
    for (let x = 0; x < 100; x++) {
      const orientation = { x: 0, y: 0, z: 0, w: 1 };
      tellPose({ serial: robot.serial, position: { x, y: 0 }, orientation });
    }
    await waitFor(() => expect(follow).toHaveBeenCalledTimes(100));
    await wait(500);
    expect(renders).toBe(0);

    // Ten steps take the battery from 76% to 66%. Waiting for the last figure makes sure that the
    // reports were drawn before the views are checked.
    for (let i = 0; i < 10; i++) {
      robot.battery -= 1;
      sim.tell();
    }
    await screen.findByText('66%');
    expect(redrawn()).toEqual([]);
  },
);

test('who may only look sees the robot, and no way to command it', async () => {
  await openApp(sim, '/', { account: 'viewer' });
  await waitFor(() => expect(sim.sockets).toHaveLength(1));
  await press(/Office robot/);
  await waitFor(() => expect(pathname()).toBe('/realtime/userMap'));
  await mapShown(1);
  sim.tell();
  await waitFor(() =>
    expect(getLiveOverlayStore('cloud').getState()).toMatchObject({
      robots: [{ id: sim.world.robots[1]!.serial }],
      areas: [{ id: '503' }],
    }),
  );
  const names = screen.getAllByRole('button').map(({ props }) => props.accessibilityLabel);
  // The list is exact, so a button for pausing, ending, driving or cleaning modes would fail it.
  // Buttons without a label are dropped first.
  expect(names.filter(Boolean)).toEqual([
    'Back',
    'Warning',
    'Operating',
    'Morning round',
    'Follow the robot',
  ]);
  await go(router.back);
  expect(getLiveOverlayStore('cloud').getState()).toMatchObject({ robots: [], areas: [] });

  // An answer for a screen that has gone changes nothing.
  sim.answer({ path: USEMAP, delay: 200 });
  await press(/Lobby robot/);
  await waitFor(() => expect(pathname()).toBe('/realtime/userMap'));
  router.back();
  // Outlasts the 200 ms of the answer. The name is still that of the map seen before, so the late
  // one was not taken over.
  await wait(400);
  expect(useRobotStore.getState().mapName).toBe('Offices');

  // The other robot is not on this one's map.
  await press(/Lobby robot/);
  await mapShown(4);
  expect(getLiveOverlayStore('cloud').getState().robots).toEqual([]);
});

test('who may only look asks for a robot that nobody reports to him, as long as its screen is in front', async () => {
  const STATUS = '/device/usestatus';
  const robot = sim.world.robots[1]!;
  await openApp(sim, '/', { account: 'viewer' });
  await press(/Office robot/);
  await screen.findByRole('button', { name: 'Operating' });
  robot.state = STATE.paused;
  await screen.findByRole('button', { name: 'Paused' }, { timeout: 6000 });
  // One question on opening and one after it, which brought the pause, as nothing was told here.
  expect(sim.received.find(STATUS).map(({ form }) => form.robotId)).toEqual(['102', '102']);

  // Reports make that needless.
  for (let i = 0; i < 4; i++) {
    sim.tell();
    await wait(2000);
  }
  // Four reports at intervals of 2 s cover about 8 s, longer than the 6 s allowed for a question
  // above, and no question was added.
  expect(sim.received.find(STATUS)).toHaveLength(2);

  // The last question is still under way.
  sim.answer({ path: STATUS, delay: 500, times: 1 });
  await waitFor(() => expect(sim.received.find(STATUS)).toHaveLength(3), { timeout: 6000 });
  await go(() => router.push('/language-management'));
  // The answer arrives after the screen has gone to the back, and must not set off another
  // question.
  await wait(11_000);
  expect(sim.received.find(STATUS)).toHaveLength(3);
});
