/*
 * Drives the map recording screen inside the whole app against a simulated robot and fleet server,
 * in many tests once for each mode: cloud goes through the server, locale straight to the robot. A
 * test opens the app on a simulated scene, settles the name and floor of a recording and presses
 * buttons as a user would. It then compares the screen, the stores and the commands that the
 * simulator received. Several tests also push frames by hand or script an answer, to fix the order
 * in which reports and answers arrive.
 */
import { setTimeout as passReally } from 'node:timers/promises';
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { type Href, router } from 'expo-router';
import { Realtime_WS } from '@/api/realtime';
import { settleRecording } from '@/components/map-info/map-info';
import { robotNow } from '@/components/robot/known';
import {
  fill,
  layOutMaps,
  openApp,
  pathname,
  press,
  pressReady,
  startAgain,
} from '@/jest/open-app';
import { expectStill, holdViews } from '@/jest/still';
import { launchSimulators } from '@/simulator/in-test';
import { mapProgress } from '@/simulator/recordings';
import {
  getLiveOverlayStore,
  useCloudLiveOverlayStore,
} from '@/src/skiav1/scene/live-overlay-store';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { MapScene } from '@/src/skiav1/view/MapScene';
import { useAppStore, useRobotStore } from '@/stores';
import { useAppAlertStore } from '@/stores/feedback/alert';
import { dismissAppToastV2 } from '@/stores/feedback/toasts';
import { useLocaleRobotStore } from '@/stores/locale';
import { RecordingCards } from './RecordingCards';
import { RecordMapScreen } from './RecordMapScreen';

const sim = launchSimulators();

/**
 * What differs between the modes for the same steps. The locale screen address ends in an open
 * parameter: the id of the map to extend goes there, and left empty it goes with a new map.
 */
const MODES = {
  cloud: {
    home: '/',
    screen: '/map-page/record-map',
    list: '/map-manage',
    command: '/device/recordmap',
    name: 'name',
  },
  locale: {
    home: '/pages-locale/home',
    screen: '/pages-locale/record-map?originMapId=',
    list: '/pages-locale/map-manage',
    command: '/map/recordMap',
    name: 'mapName',
  },
} as const;
type Mode = keyof typeof MODES;
const modes = Object.keys(MODES) as Mode[];

beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation();
});

/**
 * Ends on the recording screen with everything settled and nothing begun. An originMapId makes it
 * an extension: the id goes into the store's base info in both modes, but into the address in
 * locale mode alone.
 */
async function open(
  mode: Mode,
  { scene = 'idle', originMapId = '', name = 'Cellar', hasPile = false } = {},
) {
  // Before the app opens, so that its first requests already meet the chosen scene.
  sim.reset(scene);
  const { home, screen: address } = MODES[mode];
  await openApp(sim, home, { account: 'demo', onRobot: mode === 'locale' });
  await screen.findByText('Lobby robot');
  if (mode === 'cloud')
    await waitFor(() => expect(useRobotStore.getState().robotInfo).toBeTruthy());
  useRobotStore.getState().SET_BASE_INFO({ id: originMapId, avatar: '' } as never);
  const settings = { mapName: name, floorNum: '-2', identifyTriangle: hasPile };
  act(() => {
    settleRecording(mode, settings, originMapId !== '');
    router.push((address + (mode === 'locale' ? originMapId : '')) as Href);
  });
  await screen.findByText(name);
}

/**
 * The recording commands received, oldest first, as pairs of status and map name. Status 0 begins
 * a recording, 1 finishes it and 2 discards it, so [0, 'Cellar'], [1, 'Cellar'] is a map that was
 * begun and saved.
 */
const commands = (mode: Mode) =>
  sim.received.find(MODES[mode].command).map(({ form, query }) => {
    const sent: Record<string, string> = mode === 'cloud' ? form : query;
    return [Number(sent.status), sent[MODES[mode].name]];
  });
/**
 * The library gives up after one second by default, too early for what only a later report of the
 * robot brings.
 */
const soon = { timeout: 6000 };
const ENDED = /^The recording was ended at the robot or on another phone/;
const NO_PILE = /^Charging station is not detected/;
const pass = (ms: number) => new Promise((passed) => setTimeout(passed, ms));

/**
 * Returns once the button has turned into "Finish recording", so a caller can rely on a recording
 * that the app knows to be under way.
 */
async function record() {
  await pressReady('Start recording');
  await screen.findByRole('button', { name: 'Finish recording' }, soon);
}
const finish = () => pressReady('Finish recording');

/** In the robot's record, too, which comes less often. */
const isReported = () =>
  waitFor(() => expect(useRobotStore.getState().robotInfo?.mapRecording).toBe(true), soon);

test.each(modes)('%s: a new map is recorded, and is in the list', async (mode) => {
  await open(mode);
  await record();
  // Waits for a second map frame at least. The single digit has to follow the full-width colon
  // directly, so "Push：2" matches, but neither "Push：1" nor "Push：12" does.
  await screen.findByText(/：[2-9]$/, {}, soon);
  await press('Remote control');
  await screen.findByLabelText('Joystick');
  await finish();
  await waitFor(() => expect(pathname()).toBe(MODES[mode].list), soon);
  // Lets one more character stand between any two letters, so the name is found whether or not the
  // list puts something there.
  await screen.findByText(/^C.?e.?l.?l.?a.?r$/);
  expect(commands(mode)).toEqual([
    [0, 'Cellar'],
    [1, 'Cellar'],
  ]);
  expect(sim.world.maps.at(-1)).toMatchObject({ name: 'Cellar', floor: '-2' });
  // Nobody drives the robot any more.
  await waitFor(() => expect(sim.world.robots[0]!.steering).toBeUndefined());
});

test.each(modes)('%s: whoever drives still sees the robot once a new map begins', async (mode) => {
  await open(mode);
  await waitFor(() => {
    layOutMaps();
    expect(screen.queryByText('Map is being generated')).toBeNull();
  });
  // The scene counts in tenths of these units, so 90 here is 900 in the overlay.
  sim.world.robots[0]!.place = { x: 90, y: 0, heading: 0 };
  // Checks the place and the view together: the coordinate alone would also pass while the view
  // still looks at the spot that the robot has left.
  const isInSight = (x: number) =>
    waitFor(() => {
      const [robot] = getLiveOverlayStore(mode).getState().robots;
      expect(robot!.x).toBeCloseTo(x);
      expect(sceneManager.isInSight(robot!, 0, 232)).toBe(true);
    }, soon);
  await press('Remote control');
  await screen.findByLabelText('Joystick');
  await isInSight(900);
  // The new map starts at the robot, which therefore jumps from 900 to 0 in the overlay without
  // being driven. A view that stayed where it was would lose it.
  await record();
  await isInSight(0);
});

test.each(modes)('%s: a map that grows draws the map and its card, and no more', async (mode) => {
  await open(mode);
  await record();
  const count = async () => {
    const card = await screen.findByText(/^Push：/);
    return Number(String(card.props.children).split('：')[1]);
  };
  // From here on the pushed frames alone should count, as one more from the simulator would spoil
  // the exact sum below.
  sim.world.live = false;
  const progress = mapProgress(sim.world.mapRecordings[0]!);
  const tell = async (serial: number) => {
    if (mode === 'cloud') {
      sim.push('fleet', { type: 'recordmaps', msg: JSON.stringify({ ...progress, serial }) });
    } else {
      sim.push('robot', { type: 'REALTIME_MAPPING', content: { ...progress, timestamp: serial } });
    }
    // About one frame of a 60 Hz display, so that the pushes arrive one after the other and not as
    // a single update.
    await pass(16);
  };
  // The first frame and the half second after it let the screen settle, so that what it still
  // draws then isn't held against the frames that follow.
  await tell(1);
  await pass(500);

  const redrawn = holdViews(RecordMapScreen, MapScene, RecordingCards);
  const before = await count();
  // Serials 2 to 101 make 100 frames: a card that showed 1 before has to end at 101.
  for (let serial = 2; serial <= 101; serial++) await tell(serial);
  await waitFor(async () => expect(await count()).toBe(before + 100));
  // The figure has risen by 100, yet none of the three watched components has rendered again, so
  // it must reach its card without them.
  expect(redrawn()).toEqual([]);
  await expectStill(sim, mode === 'cloud' ? 'fleet' : 'robot');
});

test.each(modes)('%s: leaving asks, and a cancel that fails holds nobody twice', async (mode) => {
  await open(mode);
  await record();
  // Without `times` this answer holds for each later command, so the second cancel is refused like
  // the first, and the user gets away all the same.
  sim.answer({ path: MODES[mode].command, code: 400, message: 'Not now' });
  act(() => router.back());
  await press('Cancel');
  // That one is the start: "Cancel" in the question means staying, and sends nothing.
  expect(commands(mode)).toHaveLength(1);
  await press('Back');
  await press('Confirm');
  await screen.findByText('Not now');
  // In locale mode the refusal waits for a press, while in the cloud it disappears by itself.
  if (mode === 'locale') await press('Confirm');
  expect(pathname()).not.toBe(MODES[mode].list);
  await waitFor(() => expect(screen.queryByText('Not now')).toBeNull(), soon);
  act(() => router.back());
  await press('Confirm');
  await waitFor(() => expect(pathname()).toBe(MODES[mode].list));
  await waitFor(() => expect(commands(mode).map(([status]) => status)).toEqual([0, 2, 2]));
});

test('the robot is told a free name for an extension, which is finished once it is closed', async () => {
  await open('locale', { originMapId: '11', name: 'Lobby', hasPile: true });
  sim.world.live = false;
  await pressReady('Start recording');
  await sim.received.until(({ path }) => path === '/map/recordMap');
  // It tells that it records before it tells of the map.
  sim.push('robot', { type: 'ROBOT', content: { robotState: 1, mapRecording: true } });
  const button = await screen.findByRole('button', { name: 'Finish recording' }, soon);
  await screen.findByRole('header', { name: 'Lobby_Increment' });
  expect(screen.getByText('Push：0')).toBeTruthy();
  // Longer than any finish button.
  await pass(600);
  // The button was found enabled or not, since the search didn't ask. An extension keeps it
  // disabled until the robot reports the recording as closed, which happens only below.
  expect(button).toBeDisabled();
  sim.world.live = true;
  sim.world.mapRecordings[0]!.isClosed = true;
  await waitFor(() => expect(button).toBeEnabled(), soon);
  expect(sim.received.last('/map/recordMap')?.query).toMatchObject({
    method: '2',
    mapName: 'Lobby_Increment',
    originMapId: '11',
  });

  // Also after the end of the app, with all that was settled.
  await startAgain(sim, MODES.locale.home, { onRobot: true });
  await waitFor(() => expect(useLocaleRobotStore.getState().realtime.mapRecording).toBe(true));
  act(() => router.push(MODES.locale.list));
  await press('Create map');
  await screen.findByRole('header', { name: 'Lobby_Increment' }, soon);
  await finish();
  await waitFor(() => expect(pathname()).toBe(MODES.locale.list), soon);
  // identifyTriangle stems from the hasPile that was settled before the restart. It shows that the
  // settings themselves have survived, not just a name that the robot could have told.
  expect(sim.received.last('/map/recordMap')?.query).toMatchObject({
    status: '1',
    method: '2',
    mapName: 'Lobby_Increment',
    identifyTriangle: 'true',
  });
});

test('cloud: an extension keeps its name, though the robot tells of another recording', async () => {
  await open('cloud', { originMapId: '11', name: 'Lobby 2' });
  // Tells of a recording that this screen hasn't begun. The header follows it to "New wing", but
  // both commands must still carry "Lobby 2".
  const progress = { config: { origin: [0, 0] }, serial: 1, mapName: 'New wing', method: 2 };
  sim.push('fleet', { type: 'recordmaps', msg: JSON.stringify(progress) });
  await screen.findByRole('header', { name: 'New wing' });
  await record();
  sim.world.mapRecordings[0]!.isClosed = true;
  const button = screen.getByRole('button', { name: 'Finish recording' });
  await waitFor(() => expect(button).toBeEnabled(), soon);
  await finish();
  await waitFor(() => expect(pathname()).toBe('/map-manage'), soon);
  expect(commands('cloud')).toEqual([
    [0, 'Lobby 2'],
    [1, 'Lobby 2'],
  ]);
});

test.each(
  modes.flatMap((mode) => [
    [mode, 'a new map', { hasPile: true }] as const,
    [mode, 'an extension', { originMapId: '11', name: 'Lobby' }] as const,
  ]),
)('%s: %s begins once the unfinished recording is discarded', async (mode, _, settings) => {
  await open(mode, { scene: 'unfinished-map', ...settings });
  const question = /recording on the robot will be discarded/;
  await pressReady('Start recording');
  // The presence of the key decides, not its value. A new map with a charging station first gets
  // the notice about that station, and the question only at the second press; an extension gets
  // the question both times.
  if ('hasPile' in settings) {
    await screen.findByText(NO_PILE);
    expect(screen.queryByText(question)).toBeNull();
  } else {
    await screen.findByText(question);
    await press('Cancel');
  }
  await pressReady('Start recording');
  await waitFor(() => expect(commands(mode)).toHaveLength(2));
  await screen.findByText(question);
  screen.getByText('There is an unfinished recording on the robot');
  await press('Confirm');
  await waitFor(() => expect(sim.world.mapRecordings).toEqual([]));
  // Two refused starts and the discard. The start that succeeds comes after this check.
  expect(commands(mode).map(([status]) => status)).toEqual([0, 0, 2]);
  await waitFor(() => expect(screen.queryByText(NO_PILE)).toBeNull());
  await record();
});

test('an unfinished recording stays where a colleague has taken the robot unheard', async () => {
  await open('cloud', { scene: 'unfinished-map' });
  await pressReady('Start recording');
  await screen.findByText(/recording on the robot will be discarded/);
  // Cut off first, so that the change of user below isn't reported to the phone. It can find out
  // only by asking when "Confirm" is pressed, and must then go home without sending the discard.
  Realtime_WS.disconnect();
  sim.world.robots[0]!.userOpenid = 'openid-manager';
  await press('Confirm');
  await waitFor(() => expect(pathname()).toBe('/'));
  expect(commands('cloud')).toHaveLength(1);
});

// The last column is the floor sent on finishing. The settled "-2" counts only if the settled name
// is that of the running recording, "New wing". Beside "Attic" it must not be sent: the cloud gets
// an empty floor, the robot "1".
test.each([
  ['cloud', 'this phone has begun', 'New wing', '-2'],
  ['cloud', 'another phone has begun', 'Attic', ''],
  ['locale', 'another phone has begun', 'Attic', '1'],
] as const)(
  '%s: "Create map" leads to the recording that %s',
  async (mode, _, settledLast, floor) => {
    sim.reset('recording-map');
    const { home, list, command } = MODES[mode];
    await openApp(sim, home, { account: 'demo', onRobot: mode === 'locale' });
    if (mode === 'cloud') await isReported();
    else
      await waitFor(() => expect(useLocaleRobotStore.getState().realtime.mapRecording).toBe(true));
    settleRecording(mode, { mapName: settledLast, floorNum: '-2', identifyTriangle: false });
    router.push(list);
    await screen.findByText('2026-03-17 16:05:00');
    if (mode === 'cloud') await press('More');
    await press('Create map');
    await screen.findByRole('header', { name: 'New wing' }, soon);
    await finish();
    await waitFor(() => expect(pathname()).toBe(list), soon);
    expect(commands(mode)).toEqual([[1, 'New wing']]);
    const { form, query } = sim.received.last(command)!;
    expect(mode === 'cloud' ? form.floor : query.floorNum).toBe(floor);
  },
);

test.each(modes)(
  '%s: a recording can be driven and finished, though a robot that stands never tells which',
  async (mode) => {
    sim.reset('recording-map');
    await openApp(sim, MODES[mode].home, { account: 'demo', onRobot: mode === 'locale' });
    await waitFor(() => expect(robotNow(mode).isRecordingMap).toBe(true));
    // The app knows by now that the robot records, but not which map. Until the world is live
    // again, the header has to make do with the settled "Attic"; after that the reported name
    // replaces it, also in the command.
    sim.world.live = false;
    settleRecording(mode, { mapName: 'Attic', floorNum: '1', identifyTriangle: false });
    router.push(MODES[mode].screen);
    await screen.findByRole('header', { name: 'Attic' });
    const button = await screen.findByRole('button', { name: 'Finish recording' });
    expect(button).toBeDisabled();
    await waitFor(() => expect(button).toBeEnabled(), soon);
    await waitFor(() => expect(screen.queryByText('Map is being generated')).toBeNull());
    sim.world.live = true;
    await screen.findByRole('header', { name: 'New wing' });
    await finish();
    await waitFor(() => expect(commands(mode)).toEqual([[1, 'New wing']]));
  },
);

/** Finishes a recording, on a robot that then needs three seconds to save the map. */
async function finishSlowly(mode: Mode) {
  await open(mode);
  sim.world.savingTime = 3;
  await record();
  if (mode === 'cloud') await isReported();
  await finish();
  await waitFor(() => expect(pathname()).toBe(MODES[mode].list), soon);
  await screen.findByText('2026-03-17 16:05:00');
  // These three were there before. The helper thus returns while the robot is still saving, which
  // both tests that use it depend on.
  expect(sim.world.maps).toHaveLength(3);
}

test.each(modes)('%s: a map comes into the list once the robot has saved it', async (mode) => {
  await finishSlowly(mode);
  await screen.findByText(/^C.?e.?l.?l.?a.?r$/, {}, soon);
});

test.each(modes)('%s: the next recording begins once the last map is saved', async (mode) => {
  await finishSlowly(mode);
  if (mode === 'cloud') await press('More');
  await press('Create map');
  await fill('Map name', 'Attic');
  await fill('Floor', '3');
  await press('Next');
  // The settings can be made while the robot saves, but the start has to wait. The number of maps
  // just below confirms that the saving isn't over yet.
  await screen.findByRole('button', { name: 'Start recording', disabled: true });
  expect(sim.world.maps).toHaveLength(3);
  await record();
  expect(commands(mode)).toEqual([
    [0, 'Cellar'],
    [1, 'Cellar'],
    [0, 'Attic'],
  ]);
});

test.each(modes)(
  '%s: no recording begins while the robot drives home, or looks for its place',
  async (mode) => {
    await open(mode);
    // Returns when the store of the mode has the new state; a press before that would be judged by
    // the former one.
    const report = async (state: number) => {
      sim.world.robots[0]!.state = state;
      sim.tell();
      const told = () =>
        mode === 'cloud'
          ? useRobotStore.getState().robotInfo?.robotStatus
          : useLocaleRobotStore.getState().realtime.robotState;
      await waitFor(() => expect(told()).toBe(state));
    };
    await report(3);
    await pressReady('Start recording');
    await screen.findByText(/^The robot is driving by itself/);
    if (mode === 'locale') {
      await report(1);
      // Taken back after the check, or it would still stand in the way of the recording at the
      // end.
      useAppStore.getState().setLoading(true);
      await pressReady('Start recording');
      await screen.findByText(/^Locating the robot/);
      useAppStore.getState().setLoading(false);
    }
    await report(5);
    if (mode === 'cloud') {
      // It has set off since it was last heard of.
      Realtime_WS.disconnect();
      // The store still says 5, as nothing can be pushed now. The notice can therefore come only
      // from a question asked at the press.
      sim.world.robots[0]!.state = 3;
      // The notice from the first press has the same words, and would satisfy the search below if
      // it still stood.
      dismissAppToastV2();
      await pressReady('Start recording');
      await screen.findByText(/^The robot is driving by itself/);
      Realtime_WS.connect();
    }
    expect(commands(mode)).toEqual([]);
    await report(5);
    await record();
  },
);

test.each(modes)('%s: who records hears that somebody else has ended it', async (mode) => {
  await open(mode);
  await record();
  if (mode === 'cloud') await isReported();
  // Ends the recording in the simulator without any command from this phone, which is how an end
  // brought about elsewhere looks to the app.
  sim.world.mapRecordings = [];
  await screen.findByText(ENDED, {}, soon);
  await press('Confirm');
  await record();
});

test.each(modes)('%s: each command counts, though its answer is lost', async (mode) => {
  await open(mode);
  // Gathers each alert of the whole test, because one that comes and goes between two steps would
  // escape a look at the screen.
  const told = new Set<string | undefined>();
  const stopListening = useAppAlertStore.subscribe(({ currentAlert }) =>
    told.add(currentAlert?.message),
  );
  // The simulator carries out the command and loses only the answer, each time. Whether it worked
  // can be learnt only from what the robot reports afterwards.
  sim.answer({ path: MODES[mode].command, drop: 'answer' });
  const begin = async () => {
    await pressReady('Start recording');
    await press('Confirm');
    if (mode === 'cloud') await isReported();
  };
  await begin();
  await finish();
  await waitFor(() => expect(pathname()).toBe(MODES[mode].list), soon);
  if (mode === 'cloud') await screen.findByText('success');
  expect(sim.world.maps.at(-1)).toMatchObject({ name: 'Cellar' });

  act(() => {
    settleRecording(mode, { mapName: 'Attic', floorNum: '', identifyTriangle: false }, false);
    router.push(MODES[mode].screen as Href);
  });
  await begin();
  await press('Back');
  await press('Confirm');
  await waitFor(() => expect(pathname()).toBe(MODES[mode].list), soon);
  expect(commands(mode).map(([status]) => status)).toEqual([0, 1, 0, 2]);
  stopListening();
  expect(told).not.toContain('t_recording_was_ended_elsewhere');
  expect(sim.world.mapRecordings).toEqual([]);
  // "Attic" was discarded, so "Cellar" is still the newest map.
  expect(sim.world.maps.at(-1)).toMatchObject({ name: 'Cellar' });
});

test('cloud: a map counts as saved neither while the robot is out of reach nor after a cancel', async () => {
  await open('cloud');
  await record();
  await isReported();
  // Just once, so that the cancel further down gets through.
  sim.answer({ path: MODES.cloud.command, drop: true, times: 1 });
  await finish();
  await screen.findByText(/^Network connection failed/);
  await press('Confirm');
  sim.world.live = false;
  const data = { ...useRobotStore.getState().robotInfo, mapRecording: false };
  // With robotStatus 0 the false in mapRecording must not pass for a finished map: the user stays,
  // and can press "Finish recording" again.
  sim.push('fleet', { type: 'devicestatus', data: { ...data, robotStatus: 0 } });
  await waitFor(() => expect(screen.queryByText('Loading...')).toBeNull(), soon);
  expect(screen.getByRole('button', { name: 'Finish recording' })).toBeEnabled();

  // The robot reports the end before the answer comes.
  sim.answer({ path: MODES.cloud.command, delay: 500 });
  await press('Back');
  await press('Confirm');
  await sim.received.until(({ form }) => form.status === '2');
  // The same false now does mean the end, and it overtakes the answer, which takes 500 ms. The app
  // must recognize its own cancel here and raise no alert about an end elsewhere.
  sim.push('fleet', { type: 'devicestatus', data });
  await screen.findByRole('button', { name: 'Start recording' });
  await pass(100);
  expect(useAppAlertStore.getState().currentAlert).toBeNull();
  await waitFor(() => expect(pathname()).toBe('/map-manage'));
  expect(screen.queryByText('success')).toBeNull();
});

test('a robot that agrees to record, and never reports it, holds the screen for ten seconds', async () => {
  await open('cloud');
  sim.world.recordingDelay = Number.POSITIVE_INFINITY;
  // Found before the clock is replaced, because the search itself waits on timers.
  const start = await screen.findByRole('button', { name: 'Start recording', disabled: false });
  jest.useFakeTimers({ doNotFake: ['queueMicrotask', 'nextTick', 'setImmediate', 'setInterval'] });
  try {
    fireEvent.press(start);
    await sim.received.until(({ path }) => path === MODES.cloud.command);
    // Node's own promise timer isn't faked, so 300 real milliseconds pass, enough for the answer
    // to arrive and the ten seconds to start.
    await passReally(300);
    const isHeld = () => screen.queryByText('Loading...') !== null;
    // 9,900 ms lie just below the limit, and the next 200 make 10,100, so the hold has to end in
    // between.
    act(() => jest.advanceTimersByTime(9900));
    expect(isHeld()).toBe(true);
    act(() => jest.advanceTimersByTime(200));
    expect(isHeld()).toBe(false);
  } finally {
    jest.useRealTimers();
  }
});

test.each([false, true])(
  'nobody leaves, or starts again, before the robot reports the recording (no answer: %s)',
  async (isLost) => {
    await open('cloud', { scene: 'late-recording' });
    if (isLost) sim.answer({ path: MODES.cloud.command, drop: 'answer', times: 1 });
    await pressReady('Start recording');
    await waitFor(() => expect(commands('cloud')).toHaveLength(1));
    if (isLost) await pass(300);
    act(() => router.back());
    if (isLost) await press('Confirm');
    // A question about leaving would have a "Confirm" of its own. After a lost answer, the one
    // pressed above belongs to the notice about that loss.
    expect(screen.queryByText('Confirm')).toBeNull();
    await screen.findByRole('button', { name: 'Finish recording' }, soon);
    expect(commands('cloud')).toHaveLength(1);
  },
);

test.each(['short', 'long'])(
  'cloud: the map so far is there after a %s look elsewhere',
  async (look) => {
    await open('cloud');
    await record();
    const picture = () => useCloudLiveOverlayStore.getState().dynamicRaster;
    await waitFor(() => expect(picture()).not.toBeNull(), soon);
    // Stopped so that no new frame can bring the picture back: it has to return without the
    // robot's help.
    sim.world.live = false;
    act(() => router.push('/alarm-operation-list'));
    // The long look lasts until the overlay has dropped its picture, the short one goes back at
    // once.
    if (look === 'long') await waitFor(() => expect(picture()).toBeNull());
    act(() => router.back());
    await waitFor(() => expect(pathname()).toBe(MODES.cloud.screen));
    await waitFor(() => expect(picture()).not.toBeNull());
  },
);

test('cloud: a finished map is left, though nobody knows whether remote control is off', async () => {
  await open('cloud');
  await record();
  sim.answer({ path: MODES.cloud.command, code: 200, message: '' });
  sim.answer({ path: '/device/switchnavmode', drop: true });
  await finish();
  await screen.findByText('success');
  await waitFor(() => expect(pathname()).toBe('/map-manage'), soon);
  // The lost request must not keep the user on the screen, but it has to have been sent.
  const asked = sim.received.last('/device/switchnavmode');
  expect(asked?.query).toMatchObject({ id: '101', type: '2' });
});

test.each(modes)('%s: the end of the session is no unfinished recording', async (mode) => {
  await open(mode, { originMapId: '11', name: 'Lobby' });
  // A refused extension can otherwise lead to the question about an unfinished recording. Here the
  // notice about the login has to take its place, and the server's own words stay hidden.
  sim.answer({ path: MODES[mode].command, code: 503, message: 'Unknown token' });
  await pressReady('Start recording');
  await screen.findByText('You have logged out. Please log in again');
  expect(screen.queryByText('Unknown token')).toBeNull();
});

test('the robot that began is told to finish, and no other one is driven, followed or seen meanwhile', async () => {
  await open('cloud');
  await record();
  await press('Remote control');
  await screen.findByLabelText('Joystick');
  await screen.findByText(/：[2-9]$/, {}, soon);
  sim.world.live = false;
  const robots = () => useCloudLiveOverlayStore.getState().robots;
  expect(robots()).toHaveLength(1);
  // From here on the app hears of robot 102, while the recording still belongs to 101. The
  // controls must not pass over to the new one.
  sim.push('fleet', { type: 'devicestatus', data: { id: '102', navStatus: 1 } });
  await waitFor(() => expect(screen.queryByLabelText('Joystick')).toBeNull());
  expect(screen.queryByRole('button', { name: 'Remote control' })).toBeNull();
  expect(screen.getByRole('button', { name: 'Follow the robot' })).toBeDisabled();
  const place = { position: { x: 3, y: 4 }, orientation: { x: 0, y: 0, z: 0, w: 1 } };
  sim.push('fleet', { type: 'device_position', msg: JSON.stringify(place) });
  // A position of 3 is stored as 30. Only once it is there does the empty overlay prove something,
  // namely that the frame was handled and still not drawn.
  await waitFor(() => expect(useRobotStore.getState().realtime.pose.x).toBe(30));
  expect(robots()).toEqual([]);
  await finish();
  await waitFor(() => expect(commands('cloud')).toHaveLength(2));
  expect(sim.received.find(MODES.cloud.command).map(({ form }) => form.id)).toEqual(['101', '101']);
});

test('another user takes the robot: no question, and no cancel', async () => {
  await open('cloud');
  await record();
  sim.push('fleet', { type: 'has_use_device', name: 'Ann' });
  await waitFor(() => expect(pathname()).toBe('/'));
  // Just the start: the recording now belongs to the next user, so leaving must not discard it.
  expect(commands('cloud')).toHaveLength(1);

  await open('locale');
  await record();
  // At the robot itself nobody takes it.
  act(() => Realtime_WS.emit('deviceLoginOut', { name: 'Ann' }));
  // The same kind of event has changed nothing in locale mode: the screen is still there, and
  // going back asks as usual.
  act(() => router.back());
  await screen.findByText(/^An unfinished recording/);
});

test.each([
  ['refused', { code: 400, message: 'No' }, 1],
  ['not answered', { drop: true }, 0],
])('a start with a charging pile that is %s', async (_, answer, banners) => {
  await open('cloud', { hasPile: true });
  // The delay keeps the text about detecting on the screen long enough to be found.
  sim.answer({ path: MODES.cloud.command, delay: 300, ...answer });
  await pressReady('Start recording');
  await screen.findByText('Detecting the charging station...');
  await waitFor(() => expect(commands('cloud')).toHaveLength(1));
  // A start without an answer brings up a notice to confirm. It says nothing about the charging
  // station, so no banner may blame that; only the refusal shows one.
  if (!banners) await press('Confirm');
  await screen.findByRole('button', { name: 'Start recording', disabled: false }, soon);
  expect(screen.queryAllByText(NO_PILE)).toHaveLength(banners);
});
