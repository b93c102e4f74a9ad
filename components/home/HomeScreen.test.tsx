/*
 * Runs the app against in-process simulators and checks the robot's home, from finding the robot
 * and signing in to live data, reconnects and the way out. A test prepares the simulated world or
 * a canned answer, opens the app through `open`, acts by the labels on screen, and then reads the
 * screen, the stores, the requests received and the sockets still open. `sim`, `standIns` and the
 * stores are shared by the tests, so what one changes there can reach the next. Canned answers
 * with `times: 1` serve one request; the others stand until the function that `sim.answer`
 * returned is called.
 */
import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import type { ReactTestInstance } from 'react-test-renderer';
import { Realtime_WS } from '@/api-locale/realtime';
import { getHWConf } from '@/api-locale/robot';
import { ROBOT_STATE_CODE } from '@/config/robot-states';
import { fill, openApp, pathname, press } from '@/jest/open-app';
import { expectStill } from '@/jest/still';
import { standIns } from '@/platform/stand-ins';
import { launchSimulators } from '@/simulator/in-test';
import { STATE } from '@/simulator/world/robots';
import { dismissAppToastV2 } from '@/stores/feedback/toasts';
import {
  useApiConfigStore,
  useLocaleRobotStore,
  useLocaleUserStore,
  useTaskStatusStorage,
} from '@/stores/locale';
import { clearLocaleCredentials, readLocaleCredentials } from '@/stores/locale/credentials';

/**
 * A declaration for the type checker only: the global must exist at run time. The emergency stop
 * test reads it to tell how much was drawn for one pushed value.
 */
declare let renders: number;

const HOME = '/pages-locale/home';

const sim = launchSimulators();
/**
 * Counts the open sockets of one side, 'robot' or 'fleet'. A count tells a doubled connection from
 * a single one, and 0 proves that a sign-out has closed it.
 */
const socketsOf = (side: string) => sim.sockets.filter((socket) => socket.side === side).length;
/**
 * Lets time go by where something must not happen, since `waitFor` and `findBy` can only wait for
 * what does.
 */
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
/** Also below the drawer, which hides the home from a screen reader. */
const findAnywhere = (text: string) => screen.findByText(text, { includeHiddenElements: true });

/** With the sign-in on the robot that the last run has left, and one on the fleet server. */
async function open(path: string, token = '', account?: string) {
  // Goes before `openApp`, so that the app meets a robot that accepts 'valid' from its first
  // request on.
  sim.world.robotToken = 'valid';
  await openApp(sim, path, { account });
  await clearLocaleCredentials();
  // Without `hasHydrated` no robot is looked for, so every store value that a test needs early has
  // to be settled around this point.
  useApiConfigStore.setState({ hasHydrated: true });
  // 'valid' is the token that the simulated robot accepts, and the default '' stands for a user
  // who is signed out.
  useLocaleUserStore.setState({ token, hasHydrated: true });
}

/**
 * Returns only once the robot's task is on screen, so callers start from a home that has loaded.
 */
async function openSignedIn() {
  await open(HOME, 'valid');
  await screen.findByText('Morning round');
}

/**
 * Without an address that field is left alone, and the sign-in goes to whatever it already holds.
 */
async function signIn(password: string, address?: string) {
  await fill('Account', 'demo');
  await fill('Password', password);
  if (address) await fill('IP:00.00.00.00', address);
  await press('Log In');
}

test('the robot is found, signed in on, shown and followed; it learns the language', async () => {
  // Differs from the app's English, so that a request to change it is due; the end of the test
  // waits for that.
  sim.world.robotLanguage = 'zh-CN';
  await open(HOME);
  await signIn('wrong');
  await screen.findByText('Wrong account or password');
  await press('Confirm');
  // The refused password stays in its field to be corrected, and nothing of it has been stored.
  screen.getByDisplayValue('wrong');
  expect(await readLocaleCredentials()).toBeNull();

  // Fails once by the code in the answer and once by the HTTP status. Both have to end in the same
  // words, though neither brings a message of its own.
  for (const failure of [{ code: 400, message: '' }, { status: 502 }]) {
    sim.answer({ path: '/user/login', ...failure, times: 1 });
    await press('Log In');
    await screen.findByText(/^Failed to log in/);
    // The toast has to go before the next round, or the search there would find the old one and
    // pass without a new failure.
    act(() => dismissAppToastV2());
  }

  await signIn('demo');
  await screen.findByText('Morning round');
  for (const text of ['Lobby robot', '76%', 'Lobby', 'Operating', 'Product Model Q7']) {
    screen.getByText(text);
  }
  await waitFor(() => expect(screen.queryByLabelText('Password')).toBeNull());
  expect(await readLocaleCredentials()).toEqual({ account: 'demo', password: 'demo' });
  // Both entries lie in session storage alone. A copy in local storage would outlive the browser
  // session, and the `null` here rules it out.
  for (const secret of ['locale-login-credential-storage', 'locale-user-auth-storage']) {
    expect([localStorage.getItem(secret), sessionStorage.getItem(secret)]).toEqual([
      null,
      expect.stringContaining('demo'),
    ]);
  }

  // Changed in the simulated world only: nothing is pressed, so the new value has to come by the
  // live connection.
  sim.world.robots[0]!.battery = 20;
  await screen.findByText('20%');
  await sim.received.until(({ path }) => path === '/robot/language');
  expect(sim.received.last('/robot/language')?.json).toEqual({
    moduleType: 100,
    currentLanguage: 'en_US',
  });
});

test('a robot that is slow to report is not called offline, and learns the language, too', async () => {
  // No live reports come, while plain requests are still answered. That is why 'Lobby' appears
  // below and the two live values remain '--'.
  sim.world.live = false;
  sim.world.robotLanguage = '';
  await open(HOME, 'valid');
  await screen.findByText('Lobby');
  await pause(3000);
  expect(screen.getAllByText('--')).toHaveLength(2);

  sim.world.robotLanguage = 'zh-CN';
  // Pushes the language by itself, before any report of state or battery, so the app has to act on
  // this message alone.
  sim.push('robot', {
    type: 'ADVANCED_SETTINGS',
    content: { serial: sim.world.robots[0]!.serial, currentLanguage: 'zh-CN' },
  });
  sim.tell();
  await screen.findByText('Operating');
  await screen.findByText('76%');
  await sim.received.until(({ path }) => path === '/robot/language');
});

test('a stopped robot is freed, held and unlocked; only what it shows is drawn anew', async () => {
  sim.reset('emergency-stop');
  await openSignedIn();
  // The delay of 200 ms holds the request open long enough to see the button busy. Only the
  // pressed button may be so: the one for the reset is checked in the same moment.
  sim.answer({ path: '/robot/control', code: 400, message: '', delay: 200, times: 1 });
  await press('Manual');
  await screen.findByRole('button', { name: 'Manual', busy: true });
  screen.getByRole('button', { name: 'Reset emergency stop', busy: false });
  await screen.findByText(/^The request failed/);
  await press('Manual');
  await screen.findByRole('button', { name: 'Emergency Stop' });
  // Its wheels stay free while nobody hears it.
  const outOfReach = { robotState: ROBOT_STATE_CODE.ERROR };
  // Writes the error state straight into the store. The button must go on offering 'Emergency
  // Stop', or the user could no longer hold a robot whose wheels are free.
  act(() => useLocaleRobotStore.getState().updateRobotRealtime(outOfReach));
  screen.getByRole('button', { name: 'Emergency Stop' });
  await press('Emergency Stop');
  await screen.findByRole('button', { name: 'Manual' });
  await press('Reset emergency stop');
  await screen.findByText('Paused');
  // Four commands in the order of the presses: 'Manual' refused, 'Manual' again, 'Emergency Stop',
  // then the reset. The first two are alike because the refused one is simply sent anew.
  const commands = sim.received.all.filter(({ path }) => /(control|emergencyStop)$/.test(path));
  expect(commands.map(({ json }) => json)).toEqual([
    { controlType: 9, emergencyStopType: 1 },
    { controlType: 9, emergencyStopType: 1 },
    { controlType: 9, emergencyStopType: 0 },
    { emergencyStopType: 2 },
  ]);

  // The notice has to be gone before the home can be called still. After that a single battery
  // value, 59, is pushed, and `renders` has to be 1.
  await waitFor(() => expect(screen.queryByText('Reset completed')).toBeNull());
  await expectStill(sim, 'robot');
  sim.push('robot', { type: 'ROBOT', content: { chassisStatus: { batteryPercent: 59 } } });
  await screen.findByText('59%');
  expect(renders).toBe(1);
  expect(screen.queryByRole('button', { name: 'Manual' })).toBeNull();
  // State 10 brings 'Manual' back without the reset beside it, so the two buttons do not depend on
  // each other.
  sim.push('robot', { type: 'ROBOT', content: { robotState: 10, featureFlag: 0 } });
  await screen.findByRole('button', { name: 'Manual' });
  expect(screen.queryByRole('button', { name: 'Reset emergency stop' })).toBeNull();

  await press('Me');
  await press('Log out');
  await press('Confirm');
  await waitFor(() => expect(pathname()).toBe('/login'));
  // Leaving the page is not enough: the connection to the robot has to be closed as well.
  await waitFor(() => expect(socketsOf('robot')).toBe(0));
});

test('nobody looks for a robot before the stored address is known', async () => {
  // Starts at '/login' because `open` marks the address as known. The flag can then be taken back
  // before the home is there to act on it.
  await open('/login', 'valid');
  useApiConfigStore.setState({ hasHydrated: false });
  await press('Scan to connect', 'link');
  await screen.findByText('Loading robot data...');
  await pause(100);
  // After 100 ms on the loading text no request has gone out. The flag alone, set in the next
  // step, sets the search going.
  expect(sim.received.find('/robot/robotInfo')).toEqual([]);
  useApiConfigStore.setState({ hasHydrated: true });
  await screen.findByText('Morning round');
});

test('without an answer the user hears why, and can try again', async () => {
  // Only the first request is dropped. The failure is told in an alert above the drawer, so both
  // have to be closed before the reason on the home can be read.
  sim.answer({ path: '/robot/hwConf', drop: true, times: 1 });
  await open(HOME, 'valid');
  await findAnywhere('Failed to load robot data');
  await press('Confirm');
  await press('Close');
  await screen.findByText(/^Network connection/);

  // A drawer that the user closes meanwhile stays closed.
  sim.answer({ path: '/robot/hwConf', drop: true, delay: 1000, times: 1 });
  // The answer fails after 1000 ms, which leaves time to open the drawer and close it again while
  // the reload is still running.
  await press('Reload');
  await press('Log In');
  await press('Close');
  await press('Confirm');
  await screen.findByText(/^Network connection/);
  // One that is still starting answers, and knows nothing.
  const isUp = sim.answer({ path: '/robot/robotInfo', status: 404 });
  await press('Reload');
  await screen.findByText('Loading robot data...');
  await findAnywhere('Failed to load robot data');
  // Takes the standing 404 back, so the next reload finds a robot that answers.
  isUp();
  await press('Close');
  await press('Reload');
  await screen.findByText('Morning round');
  // After all these attempts there is one connection, not one for each try.
  expect(socketsOf('robot')).toBe(1);
});

test('an iPhone that has reached no robot yet may keep the app from the local network', async () => {
  // With this set, the same dropped answer leads to a question about the phone's setting and not
  // to the plain network message.
  standIns.wifi.asksForLocalNetwork = true;
  sim.answer({ path: '/robot/hwConf', drop: true, times: 1 });
  await open(HOME, 'valid');
  await screen.findByText(/^Is "Local Network" on/);
  await press('Setting');
  expect(standIns.settingsVisits).toBe(1);
  await press('Close');
  await press('Reload');
  await screen.findByText('Morning round');

  // The robot has been reached by now, so the setting cannot be the cause, and the same failure
  // gets the plain message.
  sim.answer({ path: '/robot/hwConf', drop: true, times: 1 });
  // The rejection is swallowed because the test is about what the user sees, not about the
  // promise.
  getHWConf().catch(() => {});
  await screen.findByText(/^Network connection/);
  expect(screen.queryByText(/Local Network/)).toBeNull();
  standIns.wifi.asksForLocalNetwork = false;
});

test('a robot stays live when a sign-in on another one fails', async () => {
  standIns.screenReader = true;
  await openSignedIn();
  await press('Me');
  // For Android the page itself is hidden: only iPhones go by what lies over it.
  let part: ReactTestInstance | null = await findAnywhere('Morning round');
  // Climbs from the text to the nearest ancestor marked `aria-hidden`. Reaching the root gives
  // null, which would mean that the covered page can still be read out.
  while (part && !part.props['aria-hidden']) part = part.parent;
  expect(part).not.toBeNull();
  await signIn('demo', '127.0.0.9');
  await screen.findByText(/^Network connection/);
  // The sign-in on the other address has failed. That 20% still arrives shows that the first
  // connection was not given up for it.
  sim.world.robots[0]!.battery = 20;
  await findAnywhere('20%');
  standIns.screenReader = false;
});

test('nothing of one robot is said of the next', async () => {
  await openSignedIn();
  // Set by hand so that there is something to carry over; the last line expects it to be gone.
  useLocaleRobotStore.getState().setRobotBaseInfo({ mapId: '11' });
  // Without live reports the second robot cannot overwrite old values, so anything left of the
  // first would show in place of '--'.
  sim.world.live = false;
  sim.world.localRobotId = '102';
  await press('Me');
  await signIn('demo');
  await screen.findByText('Office robot');
  for (const text of ['Offices', 'Product Model Z7Ozi', 'No cleaning task']) {
    screen.getByText(text);
  }
  expect(screen.getAllByText('--')).toHaveLength(2);
  expect(useLocaleRobotStore.getState().baseInfo.mapId).toBe('');
});

// The third column is the self-check to expect, and `undefined` means that the settings offer
// none. '230102DRZ02AA0002' has to give the model Z7Ozi and its check, '230199DRX99AA0001' the
// model Q7 and no check.
test.each([
  ['230102DRZ02AA0002', 'Product Model Z7Ozi', 'Z7Ozi'],
  ['230199DRX99AA0001', 'Product Model Q7', undefined],
])(
  'software without "/robot/hwConf": the serial number %s tells the model, and which self-check there is',
  async (serial, model, check) => {
    sim.world.robots[0]!.serial = serial;
    sim.answer({ path: '/robot/hwConf', status: 404 });
    await openSignedIn();
    screen.getByText(model);
    await press('Setting');
    // Waits for a button of the settings first. Otherwise the missing self-check could just mean
    // that the page is not there yet.
    await screen.findByRole('button', { name: 'Cleaning gear' });
    expect(screen.queryByText('Self-check') !== null).toBe(check !== undefined);
    if (check) screen.getByText(check);
  },
);

test('a robot out of reach is offline, until it tells how it is', async () => {
  await openSignedIn();
  await screen.findByText('Operating');
  const comeBack = sim.answer({ path: '/robot', status: 503 });
  // Goes through a copy, since closing a socket can change the list during the loop.
  for (const socket of [...sim.sockets]) socket.close();
  // The limit is closed in from both sides: after 5000 ms the old state still stands, after 6500
  // ms it says 'Offline'. The last battery value is kept all the while.
  await pause(5000);
  screen.getByText('Operating');
  await pause(1500);
  screen.getByText('Offline');
  screen.getByText('76%');
  comeBack();
  await screen.findByText('Operating');
});

test("a robot that answers in the first one's place is not taken for it", async () => {
  await openSignedIn();
  // Puts another robot at the same address and connects again, which is when the app can notice
  // the change.
  const meet = (id: string) => {
    sim.world.localRobotId = id;
    Realtime_WS.disconnect();
    Realtime_WS.connect();
  };
  // On the home the other robot is simply shown with its own name and model. On the settings page
  // further down, the same change ends the sign-in.
  meet('102');
  await screen.findByText('Office robot');
  await screen.findByText('Product Model Z7Ozi');

  // Its settings would be written to the other one.
  router.push('/pages-locale/system-set');
  await screen.findByText('Moving Speed');
  meet('101');
  await screen.findByText(/^You have logged out/);
  await screen.findByLabelText('Password');
  expect(pathname()).toBe(HOME);
});

test('a robot that goes on on another map is shown there, however that came', async () => {
  await openSignedIn();
  const robot = sim.world.robots[0]!;
  // The ids of the two maps between which the robot moves: where it starts, and 'Offices'.
  const [first, second] = [robot.mapId, sim.world.maps.find(({ name }) => name === 'Offices')!.id];
  await press(/Task details/);
  await waitFor(() => expect(pathname()).toBe('/pages-locale/realtime'));
  // The next plan of a queue.
  robot.mapId = second;
  await screen.findByText('Offices');

  // Ends the task. The empty `planId` shows that the app has noticed, and only then is the map
  // changed, so no plan can announce it.
  robot.taskSeconds = undefined;
  await waitFor(() => expect(useTaskStatusStorage.getState().realtime.planId).toBe(''));
  await pause(100);
  robot.mapId = first;
  router.back();
  await screen.findByText('Lobby');

  // To its charging point it may take a lift.
  robot.mapId = second;
  // Here the state changes along with the map, and in the next step `isLost` does. Both times the
  // home has to follow.
  robot.state = STATE.charging;
  await screen.findByText('Offices');
  robot.mapId = first;
  robot.isLost = true;
  await screen.findByText('Lobby');

  robot.mapId = second;
  // Nothing but the map changes this time, so a new connection has to be enough to learn of it.
  Realtime_WS.disconnect();
  Realtime_WS.connect();
  await screen.findByText('Offices');

  // What the user has chosen meanwhile is newer than the answer.
  sim.answer({ path: '/robot/robotInfo', delay: 100, times: 1 });
  // Forgets the earlier requests, or the wait below would be over at once with one of them.
  sim.received.clear();
  Realtime_WS.emit('open');
  await sim.received.until(({ path }) => path === '/robot/robotInfo');
  // Falls into the 100 ms before the answer, which still says 'Offices'. The 300 ms after it let
  // that answer arrive, and it must not undo the choice.
  useLocaleRobotStore.getState().setRobotBaseInfo({ robotMapId: first, robotMapName: 'Lobby' });
  await pause(300);
  expect(screen.queryByText('Offices')).toBeNull();
});

test('a start keeps to the stored address, and asks the user for nothing', async () => {
  Object.assign(standIns.wifi, {
    network: 'QORV',
    permission: 'open',
  });
  // The address is stored after `open` and before the link is pressed, so the search starts with
  // it.
  const start = async (address: string) => {
    await open('/login', 'valid');
    useApiConfigStore.getState().setBaseHttpUrl(address);
    await press('Scan to connect', 'link');
  };
  // It answers, as the usual one does.
  await start('localhost');
  await screen.findByText('Morning round');
  expect(useApiConfigStore.getState().baseHttpUrl).toMatch(/localhost/);

  sim.answer({ path: '/robot/robotInfo', drop: true });
  await start('127.0.0.9');
  await findAnywhere('Failed to load robot data');
  expect(useApiConfigStore.getState().baseHttpUrl).toMatch(/127.0.0.9/);
  expect(screen.queryByText('Location permission')).toBeNull();
});

test('nobody is looked for before the phone is on the Wi-Fi; the bell leads to the sign-in', async () => {
  let bind = () => {};
  // The executor of a promise runs at once, so `bind` is already the real resolver here. Until it
  // is called, the phone counts as not yet on the Wi-Fi.
  standIns.wifi.binding = new Promise((bound) => (bind = bound));
  await open(HOME);
  await press('Close');
  await pause(100);
  expect(sim.received.find('/robot/robotInfo')).toEqual([]);
  bind();
  await sim.received.until(({ path }) => path === '/robot/robotInfo');

  // Nobody is signed in, so the bell opens the drawer with the form, and the path stays that of
  // the home.
  await press('Notification');
  await screen.findByLabelText('Password');
  expect(pathname()).toBe(HOME);
});

/** Reads a code in the drawer, and agrees to join its robot. */
async function scan(serial: string) {
  Object.assign(standIns.camera, { granted: true, canAskAgain: true });
  // `joins` is emptied so that a test finds only the networks it has joined itself.
  Object.assign(standIns.wifi, { permission: 'granted', joins: [] });
  await openSignedIn();
  await press('Me');
  await press(/Scan to connect/);
  await fill('Text of the code', serial);
  await press('Read');
  await press('Connect');
}

test("another robot's code ends the sign-in; a change of mind joins no further network", async () => {
  await scan('240501QRV04CA0017');
  // `scan` ends with 'Connect', so this falls into the joining. After 1500 ms there is still just
  // the one join on record.
  await press('Cancel');
  await pause(1500);
  expect(standIns.wifi.joins).toEqual(['240501QRV04CA0017']);

  // The second change of mind comes later, while the robot is being got ready. The pause of 400 ms
  // outlasts the answer's 300, which must not end the sign-in after all.
  sim.answer({ path: '/robot/robotInfo', delay: 300, times: 1 });
  await press('Connect');
  await screen.findByText(/^Getting the robot ready/);
  await press('Cancel');
  await pause(400);
  expect(useLocaleUserStore.getState().token).toBe('valid');

  await press('Connect');
  await screen.findByText('Connected');
  // Only a connection carried through to the end costs the old sign-in, and its sockets close with
  // it.
  expect(useLocaleUserStore.getState().token).toBe('');
  await waitFor(() => expect(socketsOf('robot')).toBe(0));
  await screen.findByLabelText('Password');
});

test('the code of the robot at hand ends nothing', async () => {
  // In lower case, to show that a code is matched to the robot at hand whatever its case.
  await scan(sim.world.robots[0]!.serial.toLowerCase());
  await screen.findByText('Connected');
  expect(useLocaleUserStore.getState().token).toBe('valid');
});

test('the robot ends the sign-in, also while another screen is open', async () => {
  // Ends that follow each other at once are one.
  const later = performance.now() + 60_000;
  // Puts the clock 60 seconds ahead, clear of any end of a sign-in in an earlier test, and stops
  // it there. The two ends in this test therefore fall into the same instant and count as one.
  jest.spyOn(performance, 'now').mockReturnValue(later);
  await openSignedIn();
  await press(/Task details/);
  await waitFor(() => expect(pathname()).toBe('/pages-locale/realtime'));
  sim.world.robotToken = 'of another user';
  // Any request would do: the robot's refusal of the token is what ends the sign-in.
  getHWConf();
  await screen.findByText(/^You have logged out/);
  await screen.findByLabelText('Password');
  expect(pathname()).toBe(HOME);
  await waitFor(() => expect(socketsOf('robot')).toBe(0));

  // The next one at once: nobody is told again, and the token stays.
  useLocaleUserStore.setState({ token: 'of yesterday' });
  await press('Close');
  await press('Reload');
  await findAnywhere('Please sign in again');
  expect(socketsOf('robot')).toBe(0);
});

// The second column is the path at which the app starts. From '/' the fleet's live data is already
// running and has to stop for the robot; from the home it starts only on the way out.
test.each([
  ['an app that was opened at its home tab', '/'],
  ['an app that was opened here, and has yet to ask about its session', HOME],
])('the way out asks once, signs out and brings live data to %s', async (_, start) => {
  await open(start, 'valid', 'demo');
  if (start !== HOME) {
    await waitFor(() => expect(socketsOf('fleet')).toBe(1));
    router.push(HOME);
  }
  await screen.findByText('Morning round');
  await waitFor(() => expect(socketsOf('fleet')).toBe(0));

  // The first way back is called off and must change nothing; the second is confirmed.
  router.back();
  await press('Cancel');
  expect(pathname()).toBe(HOME);
  router.back();
  await press('Confirm');
  await waitFor(() => expect(pathname()).toBe('/'));
  // Checked as a pair, since the robot's socket has to be closed and the fleet's single one open
  // at the same time.
  await waitFor(() => expect([socketsOf('robot'), socketsOf('fleet')]).toEqual([0, 1]));
  expect(standIns.wifi.holders).toBe(0);
  expect(useTaskStatusStorage.getState().realtime.taskId).toBe('');
  expect(useLocaleUserStore.getState().token).toBe('');
  expect(sim.received.find('/account/userinfo')).toHaveLength(1);
  expect(screen.queryByText('Log out')).toBeNull();
});
