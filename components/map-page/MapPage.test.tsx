/*
 * Runs the page of one map in a simulated app, in most tests both over the fleet server ('cloud')
 * and on the robot itself ('locale'). `openCloud` and `openLocale` bring the page to a known map
 * and robot; from there a test presses what the user sees and compares the route, the stores, the
 * words on the screen and the requests that the simulator received. The simulator and its world
 * are shared: a test changes `sim.world` directly to act as somebody else, and `sim.answer` to
 * delay, refuse or lose an answer. Such an answer has to be set before the press that sends the
 * request.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import type { LocalRobotInfo } from '@/api-locale/robot';
import {
  fill,
  layOutMaps,
  openApp,
  pathname,
  press,
  pressReady,
  turnSwitch,
} from '@/jest/open-app';
import { mapIsThere } from '@/jest/open-map-editor';
import { expectStill } from '@/jest/still';
import { watchRecording } from '@/jest/watch-recording';
import { robotRecord } from '@/simulator/fleet/device';
import { mapRecord } from '@/simulator/fleet/map';
import { launchSimulators } from '@/simulator/in-test';
import { reportsOf } from '@/simulator/reports';
import { findMap } from '@/simulator/world/maps';
import { idle } from '@/simulator/world/robots';
import { MapScene } from '@/src/skiav1/view/MapScene';
import { useRobotStore } from '@/stores';
import { useAppAlertStore } from '@/stores/feedback/alert';
import { dismissAppToastV2 } from '@/stores/feedback/toasts';
import { useLocaleRobotStore } from '@/stores/locale';
import { takeRobotInfo } from '@/stores/locale/session';
import { readRobot } from '@/stores/robot-store';
import { useTaskStatusStorage } from '@/stores/task-status-store';

/**
 * Tests rename maps and change robots in this world, while others look for 'Lobby' and 'Offices'
 * again, so each test counts on beginning with a fresh one.
 */
const sim = launchSimulators();
const UPDATE = '/maps/update';

beforeEach(() => {
  sim.world.live = false;
  jest.spyOn(console, 'warn').mockImplementation();
});

/** As the map list leaves it. */
function choose(mapId: string) {
  const { world, fleet } = sim;
  // Drops the path of the simulator's address and keeps scheme, host and port, from which the
  // record is made.
  const { origin } = new URL(fleet.url);
  const record = mapRecord(findMap(world, mapId)!, world.robots[0]!, { origin });
  useRobotStore.getState().SET_BASE_INFO(record);
}

/**
 * What a test may set about the first robot. Left out, it is in state 1 without a task.
 */
interface Robot {
  state?: number;
  hasTask?: boolean;
}

/**
 * Opens the page first and fills the stores afterwards, as a user does who comes from the list.
 * `change` is laid over the robot's record last, so it can replace any field,
 * `mapRetouchingStatus` for one.
 */
async function openCloud(mapId: string, { state = 1, hasTask = false }: Robot = {}, change = {}) {
  await openApp(sim, '/map-page', { account: 'demo' });
  const record = robotRecord(sim.world.robots[0]!, sim.world);
  const robot = { ...record, robotStatus: state, haveTaskRunning: hasTask, ...change };
  // The map has to be chosen before the robot's own map is loaded, since `loadRobotMap` makes that
  // one the page's where none is chosen yet.
  choose(mapId);
  useTaskStatusStorage.getState().setTaskBaseInfo({ taskId: hasTask ? 'T1' : '' });
  useRobotStore.getState().SET_ROBOT_INFO(readRobot(robot));
  await sim.received.until(({ path }) => path === '/map/mapPoint');
  // The new robot in the store starts `loadRobotMap`, which ends by setting this id. Without the
  // wait a test could press 'Use map' before the page knows that the robot is on map 11.
  await waitFor(() => expect(useRobotStore.getState().robotMapId).toBe('11'));
}

/**
 * Here the map comes from the link, and the robot's state is written straight into its store: it
 * is on map 11, whichever map the page shows.
 */
async function openLocale(mapId: string, { state = 1, hasTask = false }: Robot = {}) {
  await openApp(sim, `/pages-locale/map-page?mapId=${mapId}`, { onRobot: true });
  const store = useLocaleRobotStore.getState();
  const { serial: robotBatch } = sim.world.robots[0]!;
  store.setRobotBaseInfo({ robotBatch, robotMapId: '11', robotMapName: 'Lobby' });
  store.updateRobotRealtime({ robotState: state, haveTaskRunning: hasTask });
  await waitFor(() => {
    layOutMaps();
    const isThere = (text: string) => screen.queryByText(text) !== null;
    const { name } = findMap(sim.world, mapId)!;
    // Both have to hold at once. 'Map loading' is also absent before the page is drawn, so its
    // absence alone would end the wait too early.
    expect([isThere(name), isThere('Map loading')]).toEqual([true, false]);
  });
}

const modes = { cloud: openCloud, locale: openLocale };
type Mode = keyof typeof modes;

const WORKING = { state: 2, hasTask: true };
const RETURNING = { state: 3 };
/**
 * For the editors state 5 still counts as returning, as the table below shows, but it does not
 * keep the robot from being given another map, as a later test does.
 */
const STOPPED_RETURNING = { state: 5 };
const works = /is working on this map/;
const returns = /is returning to charge on this map/;

// The last column decides what is expected: a string is the route that opens, a pattern the words
// of the refusal. The robot is on map 11, so it blocks the editors of 11 but not those of 12.
// Plans are the exception: the cloud guards them as well, while 'locale' opens them on map 11 even
// during work.
test.each<[Mode, Robot, string, string, string | RegExp]>([
  ['cloud', WORKING, '11', 'Point Position', works],
  ['cloud', WORKING, '11', 'Expand map', works],
  ['cloud', WORKING, '12', 'Point Position', '/map-page/point-edit'],
  ['cloud', RETURNING, '11', 'Plans', returns],
  ['cloud', STOPPED_RETURNING, '12', 'Plans', '/map-page/planning-page'],
  ['cloud', {}, '11', 'Advanced mapping', '/map-page/shape-edit'],
  ['locale', WORKING, '11', 'Point Position', works],
  ['locale', WORKING, '11', 'Plans', '/pages-locale/planning-page'],
  ['locale', WORKING, '11', 'Sketchpad', works],
  ['locale', WORKING, '12', 'Advanced mapping', '/pages-locale/shape-edit'],
  ['locale', STOPPED_RETURNING, '11', 'Expand map', returns],
  ['locale', {}, '12', 'Auto Map Correction', '/pages-locale/map-retouch'],
])('%s: a robot in %j, its map being 11, and map %s: %s', async (mode, robot, mapId, name, end) => {
  await modes[mode](mapId, robot);
  await press(name);
  if (typeof end === 'string') await waitFor(() => expect(pathname()).toBe(end));
  else {
    await screen.findByText(end);
    // A refusal leaves the user where he was; the pattern fits the route of either mode.
    expect(pathname()).toMatch(/\/map-page$/);
  }
});

const IMAGE = '/files/map/11.png';

test.each([
  ['cloud', 'fleet', ['/map/shape', '/map/mapPoint', IMAGE]],
  ['locale', 'robot', ['/map/mapInfo', '/map/shapes', '/map/points', IMAGE]],
] as const)(
  '%s: each return from an editor loads the map once; reports draw nothing anew, there as here',
  async (mode, side, paths) => {
    await modes[mode]('11');
    // Loaded means three things in turn: the image was asked for, the map stands on the screen,
    // and the loading text is gone.
    const isLoaded = async () => {
      await sim.received.until(({ path }) => path === IMAGE);
      await mapIsThere();
      await waitFor(() => expect(screen.queryByText('Map loading')).toBeNull());
    };
    await isLoaded();
    for (const name of ['Point Position', 'Advanced mapping', 'Plans']) {
      await press(name);
      await waitFor(() => expect(pathname()).not.toMatch(/map-page$/));
      await mapIsThere();
      await expectStill(sim, side);
      await press('Back');
      await isLoaded();
      // The expected count is one in all three rounds, so what is compared is the load after this
      // return and not a running total. A second request for any of the paths fails the test.
      expect(paths.map((path) => [path, sim.received.find(path).length])).toEqual(
        paths.map((path) => [path, 1]),
      );
      // A second scene would mean that the editor's drawing is still mounted beneath the page.
      expect(screen.UNSAFE_getAllByType(MapScene)).toHaveLength(1);
    }

    await expectStill(sim, side);
    reportsOf({ simulators: sim })[side](101, true);
    // A real pause of 100 ms lets the reports arrive. That they did is proved by the refusal
    // below: the page was opened with a robot that had no task.
    await new Promise((passed) => setTimeout(passed, 100));
    await press('Use map');
    await screen.findByText(/^A task is running/);
  },
);

test('without an answer about names or the task nothing opens, and the button works again', async () => {
  await openCloud('12', WORKING);
  // Used up by one request. 'Expand map' needs this answer for the new name and so gives up, with
  // the words of the server.
  sim.answer({ path: '/map/availableMaps', code: 400, message: 'Not now', times: 1 });
  await press('Expand map');
  await screen.findByText('Not now');
  sim.answer({ path: '/clean/queue/list', drop: true, times: 1 });
  await press('Plans');
  await screen.findByText(/^Network connection/);
  await press('Confirm');
  // The dropped answer was for one request only, so the same button now leads on; a press that
  // failed must not leave it blocked.
  await press('Plans');
  await waitFor(() => expect(pathname()).toBe('/map-page/planning-page'));
});

test.each([
  [0, undefined],
  [4, 'true'],
])('a correction in state %i is opened with isMine %s', async (mapRetouchingStatus, isMine) => {
  await openCloud('11', {}, { mapRetouchingStatus });
  const push = jest.spyOn(router, 'push');
  await press('Auto Map Correction');
  // Only an unfinished correction asks first. State 4 is one, and 'Confirm' then gives `isMine:
  // 'true'`; state 0 opens at once with empty params.
  if (isMine) await press('Confirm');
  await waitFor(() => expect(pathname()).toBe('/map-page/map-retouch'));
  expect(push).toHaveBeenCalledWith(expect.objectContaining({ params: isMine ? { isMine } : {} }));
});

// The cloud cuts 'Lobby_Increment003' back to 'Lobby_Increment' and looks for a free number: 001
// and 003 are taken by the two maps, so 002 is next.
test.each([
  ['cloud', '/map-page/record-map', 'Lobby_Increment002'],
  ['locale', '/pages-locale/record-map', 'Lobby_Increment003'],
] as const)('%s: a recording that extends the map is handed over', async (mode, path, mapName) => {
  const [lobby, offices] = sim.world.maps;
  Object.assign(lobby!, { name: 'Lobby_Increment003', floor: '-1', identifyTriangle: false });
  offices!.name = 'Lobby_Increment001';
  await modes[mode]('11');
  // The watch begins before the press, because the page settles the recording just before it
  // pushes the next route.
  const handed = watchRecording(mode);
  await press('Expand map');
  await waitFor(() => expect(pathname()).toBe(path));
  expect(handed()).toMatchObject({
    mapName,
    floorNum: -1,
    identifyTriangle: false,
    recordMapMethod: 2,
  });
});

/**
 * What the fleet server was told about maps, in order and without the login fields. The values are
 * read from the query, so numbers and booleans appear as strings, `is_use: 1` as '1'.
 */
const updates = () =>
  sim.received.find(UPDATE).map(({ query: { openid, token, ...query } }) => query);

test('the fleet server hears of a new use, return map and name; all show at once', async () => {
  Object.assign(sim.world.robots[0]!, idle);
  await openCloud('12');
  // The cancelled question must send nothing: the list of updates below has a single `is_use`.
  for (const answer of ['Cancel', 'Confirm']) {
    await press('Use map');
    await press(answer);
  }
  await screen.findByText('Selected');
  // Plans are recorded and tasks are made on this one from now on.
  const { robotMapId, robotMapName } = useRobotStore.getState();
  expect([robotMapId, robotMapName]).toEqual(['12', 'Offices']);
  // Somebody renames the map behind the page's back. The name is read again after the user
  // confirms, so the next update carries 'East wing' and does not bring 'Offices' back.
  sim.world.maps[1]!.name = 'East wing';
  await turnSwitch('Set as return map', true);
  await press('Confirm');
  await waitFor(() => expect(screen.getByRole('switch')).toBeChecked());
  // A return map can be replaced by another but not switched off here, so this press is refused
  // without a request.
  await turnSwitch('Set as return map', false);
  await screen.findByText('This map is already the return map');

  await press('East wing');
  // What is typed is tidied before it goes out: the spaces around the name fall away, and the
  // floor '1-2' is sent as '12'.
  await fill('Map name', ' North wing ');
  await fill('Floor', '1-2');
  await press('Save');
  await press('Confirm');
  await press('North wing');
  expect(updates()).toEqual([
    { robot_id: '101', id: '12', name: 'Offices', is_use: '1' },
    { robot_id: '101', id: '12', name: 'East wing', is_navback: '1' },
    { robotId: '101', id: '12', name: 'North wing', identifyTriangle: 'false', floor: '12' },
  ]);
  expect(sim.world.robots[0]).toMatchObject({ mapId: '12', returnMapId: '12' });
});

test('the robot itself hears of them, and keeps the kind of the map', async () => {
  // The form has no field for the kind of the map, so a save that forgot it would show in the last
  // check of `type`.
  sim.world.maps[1]!.type = 3;
  Object.assign(sim.world.robots[0]!, idle);
  await openLocale('12');
  expect(useLocaleRobotStore.getState().baseInfo.robotMapName).toBe('Lobby');
  await press('Use map');
  await press('Confirm');
  await screen.findByText('Selected');
  await turnSwitch('Set as return map', true);
  await press('Confirm');
  await waitFor(() => expect(screen.getByRole('switch')).toBeChecked());

  await press('Offices');
  await fill('Map name', 'North wing');
  sim.answer({ path: '/map/updateMap', code: 400, message: 'Not now', times: 1 });
  await press('Save');
  await screen.findByText('Not now');
  await press('Confirm');
  // After a refused save the form has to stay open with what was typed; this throws if it does
  // not, and the second 'Save' needs no new input.
  screen.getByDisplayValue('North wing');
  await press('Save');
  await press('Confirm');
  await press('North wing');
  await screen.findByDisplayValue('North wing');
  expect(sim.world.maps[1]).toMatchObject({ name: 'North wing', floor: '2', type: 3 });
  expect(sim.world.robots[0]).toMatchObject({ mapId: '12', returnMapId: '12' });

  await press('Point Position');
  await waitFor(() => expect(pathname()).toBe('/pages-locale/point-edit'));
  // The robot's map was 'Lobby' at the start, so its name has to follow both the change of map and
  // the renaming.
  expect(useLocaleRobotStore.getState().baseInfo).toMatchObject({
    robotMapName: 'North wing',
    mapId: '12',
    mapName: 'North wing',
    identifyTriangle: false,
  });
});

// The link carries '12' as a string and the robot answers with the number 12. A strict comparison
// of the two would never show 'Selected'.
test('a robot that tells ids as numbers is at its own map', async () => {
  await openLocale('12');
  const map = { mapId: 12, mapName: 'Cellar' } as object;
  sim.answer({ path: '/map/mapInfo', code: 200, data: map });
  // The store changes outside of a press here, so `act` is needed for the mounted page to be drawn
  // again before the test goes on.
  act(() => takeRobotInfo({ map } as LocalRobotInfo));
  await screen.findByText('Selected');
  router.push('/pages-locale/map-manage');
  sim.answer({ path: '/map/maps', code: 200, data: [map] });
  await press(/Cellar/);
  await screen.findByText('Selected');
  screen.getByText('Cellar');
});

test.each(['cloud', 'locale'] as const)(
  '%s: a robot that works or drives home keeps its map',
  async (mode) => {
    await modes[mode]('12', WORKING);
    // Closes the refusal as well, which is an alert with a button on the robot and a toast in the
    // cloud; left open, its words could be found again by the next step.
    const refused = async (words: RegExp) => {
      await screen.findByText(words);
      if (mode === 'locale') await press('Confirm');
      else dismissAppToastV2();
    };
    // What is left out falls back to state 1 without a task, so `report(RETURNING)` also ends the
    // task that the test began with.
    const report = ({ state: robotStatus = 1, hasTask: haveTaskRunning = false }: Robot) =>
      act(() => {
        const { robotInfo, SET_ROBOT_INFO } = useRobotStore.getState();
        if (mode === 'cloud') SET_ROBOT_INFO({ ...robotInfo, robotStatus, haveTaskRunning });
        const store = useLocaleRobotStore.getState();
        store.updateRobotRealtime({ robotState: robotStatus, haveTaskRunning });
      });
    await press('Use map');
    await refused(/^A task is running/);
    report(RETURNING);
    await press('Use map');
    await refused(/^The robot is driving by itself/);
    report(STOPPED_RETURNING);
    await press('Use map');
    await screen.findByText('Cancel');
    // It is sent on during the question.
    report(RETURNING);
    // The check before the question passed in state 5. The refusal comes from a second one, made
    // when the command is about to go out.
    await press('Confirm');
    await screen.findByText(/^The robot is driving by itself/);
    // Looks for the request of either mode, so one line proves that none of the three tries
    // reached a robot or server.
    expect([UPDATE, '/robot/robotMap'].flatMap((path) => sim.received.find(path))).toEqual([]);
  },
);

test.each([
  ['cloud', UPDATE, UPDATE],
  ['locale', '/robot/robotMap', '/robot/param'],
] as const)(
  '%s: what the robot does with the map shows, though the answer was lost',
  async (mode, used, returned) => {
    Object.assign(sim.world.robots[0]!, idle);
    await modes[mode]('12');
    const confirmLost = async (path: string) => {
      // The command is carried out and only its answer gets lost. The method limits this to the
      // command, so that a read of the same path is still answered.
      sim.answer({ path, method: mode === 'cloud' ? 'POST' : 'PUT', drop: 'answer', times: 1 });
      await press('Confirm');
      await screen.findByText(/^Network connection failed/);
      await press('Confirm');
    };
    await press('Use map');
    await confirmLost(used);
    // No answer came, so this can only show because the page reads the map again after the
    // failure.
    await screen.findByText('Selected');
    await turnSwitch('Set as return map', true);
    await confirmLost(returned);
    await waitFor(() => expect(screen.getByRole('switch')).toBeChecked());
    // The refusal proves that the robot's own map id was brought up to date too, not just the mark
    // on this map.
    await press('Use map');
    await screen.findByText(/already in use/);
  },
);

test.each(['cloud', 'locale'] as const)(
  '%s: who changes the floor keeps the name that somebody has given meanwhile',
  async (mode) => {
    await modes[mode]('12');
    const map = findMap(sim.world, '12')!;
    // The page still shows 'Offices', but the form is filled by a fresh read and thus begins with
    // 'Annex'. A save sends all fields, so an old name in the form would undo the renaming.
    map.name = 'Annex';
    await press('Offices');
    await fill('Floor', '3');
    await press('Save');
    await press('Confirm');
    expect(map).toMatchObject({ name: 'Annex', floor: '3' });
  },
);

test('what is saved under another screen is not told there', async () => {
  await openCloud('12');
  await press('Offices');
  await fill('Map name', 'North wing');
  // The delay keeps the save under way while the user goes to another screen.
  sim.answer({ path: UPDATE, delay: 300 });
  await press('Save');
  router.push('/setting');
  // The store takes the new name once the save is accepted, even though another screen is in
  // front; the alert about it must not appear there.
  await waitFor(() => expect(useRobotStore.getState().baseInfo?.name).toBe('North wing'));
  expect([pathname(), useAppAlertStore.getState().visible]).toEqual(['/setting', false]);
  router.back();
  await press('North wing');
});

test('a form that is opened again during its save begins with that, and the save leaves it alone', async () => {
  await openCloud('12');
  await press('Offices');
  await fill('Map name', 'North wing');
  sim.answer({ path: UPDATE, delay: 300 });
  await press('Save');
  // The page and the form each have a 'Back' button; the last one belongs to the form, which is
  // drawn on top.
  fireEvent.press(screen.getAllByRole('button', { name: 'Back' }).at(-1)!);
  await press('Offices');
  await screen.findByDisplayValue('North wing');
  await fill('Map name', 'West wing');
  // Closes the alert of the first save. That save may close only the opening it came from, so the
  // second form and its 'West wing' stay.
  await press('Confirm');
  screen.getByDisplayValue('West wing');
});

test.each([
  ['cloud', '/map-manage', UPDATE],
  ['locale', '/pages-locale/map-manage', '/map/updateMap'],
] as const)(
  '%s: who leaves a map during its save finds what was saved',
  async (mode, list, path) => {
    await modes[mode]('12');
    await press('Offices');
    await fill('Map name', 'Annex');
    sim.answer({ path, delay: 500 });
    await press('Save');
    // The request has to be out before the page is replaced; otherwise the test would be about a
    // save that never began.
    await sim.received.until((request) => request.path === path);
    router.replace(list);
    // The list may put a word joiner (U+2060) between the letters of a name, so the pattern allows
    // one after each letter but the last.
    const [name] = await screen.findAllByText(/^A\u2060?n\u2060?n\u2060?e\u2060?x$/);
    fireEvent.press(name!);
    await waitFor(() => expect(pathname()).toMatch(/map-page$/));
    await press('Annex');
    await screen.findByDisplayValue('Annex');
  },
);

test.each([
  ['has another one', () => useRobotStore.getState().SET_ROBOT_INFO({ id: '102' })],
  ['has lost it, but stays for his edits', () => useRobotStore.getState().loseRobot()],
])(
  'the pages of a map stay with its robot, which hears nothing once its user %s',
  async (_, end) => {
    Object.assign(sim.world.robots[0]!, idle);
    await openCloud('13');
    end();
    // Else the server's next report gives it back to him.
    const { usedRobotId } = useRobotStore.getState();
    // Makes the simulated ownership agree with the store: just the robot in use, if there is one,
    // belongs to the demo user.
    for (const robot of sim.world.robots) {
      robot.userOpenid = robot.id === usedRobotId ? 'openid-demo' : '';
    }
    await turnSwitch('Set as return map', true);
    await press('Confirm');
    await screen.findByText('Not done: you no longer use that device.');
    dismissAppToastV2();
    // Each row is a button of the page and the presses that lead up to its command. The pages
    // behind them have to refuse as well, since they were opened for the robot that is gone.
    for (const [way, ...presses] of [
      ['Use map', 'Confirm'],
      ['Plans', 'Start Lower deck', 'Confirm'],
      ['Expand map', 'Start recording'],
    ] as const) {
      await press(way);
      for (const name of presses) await pressReady(name);
      await screen.findByText('Not done: you no longer use that device.');
      dismissAppToastV2();
      router.dismissTo('/map-page');
      await waitFor(() => expect(pathname()).toBe('/map-page'));
    }
    // The plans were still asked for with robot 101: the pages keep the robot they were opened
    // for.
    expect(sim.received.last('/maps/plan/list')?.form.robotId).toBe('101');
    const commands = [UPDATE, '/task/planIssued', '/device/recordmap'];
    expect(commands.flatMap((path) => sim.received.find(path))).toEqual([]);
  },
);

test('late answers leave alone the robot and the map that were chosen meanwhile', async () => {
  await openCloud('12');
  const [first, second] = sim.world.robots.map((robot) => robotRecord(robot, sim.world));
  const path = '/device/usemap';
  // Holds back the answer about the second robot's map until the first robot is in use again.
  // `loadRobotMap` must then drop it, so `robotMapId` stays '11'.
  sim.answer({ path, delay: 100, times: 1 });
  useRobotStore.getState().SET_ROBOT_INFO(second!);
  await sim.received.until((request) => request.path === path && request.form.id === second!.id);
  useRobotStore.getState().SET_ROBOT_INFO(first!);
  sim.answer({ path: UPDATE, delay: 200 });
  await turnSwitch('Set as return map', true);
  await press('Confirm');
  await sim.received.until(({ path }) => path === UPDATE);
  // The update for map 12 is still under way. Its success is told, but its `is_navback` must not
  // be laid over map 13.
  choose('13');
  await screen.findByText('Success');
  expect(useRobotStore.getState()).toMatchObject({
    robotMapId: '11',
    baseInfo: { id: '13', is_navback: false },
  });
});

test('a map that the robot has not told yet is asked for again', async () => {
  // Without `times` the refusal lasts until `undo`, so no retry in between can succeed.
  const undo = sim.answer({ path: '/map/mapInfo', code: 400, message: 'Not now' });
  await openApp(sim, '/pages-locale/map-page?mapId=12', { onRobot: true });
  await press('Confirm');
  undo();
  // With no name known the page shows '-', and pressing it reads the map once more.
  await press('-');
  await screen.findByDisplayValue('Offices');
});

// No map was chosen here and no load can bring one, so the page has to end in words and not in a
// spinner.
test.each([
  ['/map-page/point-edit?mapId=11', 'Failed to load the map'],
  ['/pages-locale/shape-edit?mapId=11', 'Failed to load the map'],
  ['/pages-locale/map-page', 'Failed to load the map'],
  ['/map-page', 'No data now'],
])('a link to %s loads nothing for ever where no map was chosen', async (path, words) => {
  await openApp(sim, path, { account: 'demo', onRobot: true });
  await screen.findByText(words);
  expect(screen.queryByText(/loading/i)).toBeNull();
});

test('the map of the robot that a link leads to can be asked for again', async () => {
  const undo = sim.answer({ path: '/device/usemap', code: 400, message: 'Not now' });
  await openApp(sim, '/map-page', { account: 'demo' });
  // Unlike in `openCloud` no map is chosen, so the page depends on `loadRobotMap` to supply the
  // robot's own; 'Reload' runs that load again.
  useRobotStore.getState().SET_ROBOT_INFO(robotRecord(sim.world.robots[0]!, sim.world));
  await screen.findByText('Failed to load the map');
  undo();
  await press('Reload');
  await screen.findByText('Lobby');
});
