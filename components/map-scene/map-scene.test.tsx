/*
 * Runs `useMapScene` inside real router screens against simulated servers, and judges it by what
 * lands in the scene's stores and by the requests that come in. Test and screen share module
 * variables: a test writes `options`, calls `redraw` or navigates, and reads the outcome from
 * `scene`. `open` logs in and mounts the router, `settle` waits until the scene has the expected
 * state, and `asked` then counts requests and clears the record. So the order of calls matters: a
 * count covers what has come in since the record was last cleared.
 */
import { render, screen, waitFor } from '@testing-library/react-native';
import { ExpoRoot, type Href, router, Stack } from 'expo-router';
import { getMockContext } from 'expo-router/testing-library';
import { useReducer, useState } from 'react';
import { getDeviceUsemapApi } from '@/api/device';
import { layOutMaps, press } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';
import {
  type DynamicDrivingPath,
  getLiveOverlayStore,
  type MapRecordingStatusSnapshot,
} from '@/src/skiav1/scene/live-overlay-store';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useGraphicsStore, useMapStore, usePointStore } from '@/src/skiav1/scene/stores';
import { useRobotStore, useUserStore } from '@/stores';
import { useLocaleUserStore } from '@/stores/locale/user-store';
import { MapPanel } from './MapPanel';
import { cloudMaps, robotMaps, SHOWN_POINTS } from './map-sources';
import { type MapSceneState, useMapScene } from './use-map-scene';

const sim = launchSimulators();

/**
 * `source` goes to the hook; the two paths are those its requests arrive under at the simulator,
 * where `asked` counts them and tests delay or break them.
 */
const MODES = {
  cloud: { source: cloudMaps, zones: '/map/shape', points: '/map/mapPoint' },
  robot: { source: robotMaps, zones: '/map/shapes', points: '/map/points' },
};
type Mode = keyof typeof MODES;
const modes = Object.keys(MODES) as Mode[];

afterEach(() => jest.restoreAllMocks());

type Options = Parameters<typeof useMapScene>[0];

/** What the screens ask for; a change shows after `redraw`. */
let options: Omit<Options, 'load'> & Partial<Options>;
/**
 * React does not notice a change of the plain variable `options`, so this forces a render of the
 * `MapScreen` that rendered last.
 */
let redraw: () => void;

/** What the screen in front was given last. */
let scene: MapSceneState;

/**
 * Builds a new object at each render, as a screen with an inline `load` does: the hook must not
 * load again because of that.
 */
const everything = (): Options['load'] => ({ image: 'fresh', zones: true, points: SHOWN_POINTS });

function MapScreen(own: Partial<Options>) {
  [, redraw] = useReducer((count: number) => count + 1, 0);
  // Later spreads win: a `load` in `options` replaces the default one whole, and what a screen
  // sets itself, such as `followsFocus`, cannot be overridden by a test.
  scene = useMapScene({ load: everything(), ...options, ...own });
  return <MapPanel scene={scene} mapName="Lobby" />;
}

const MapPage = () => <MapScreen followsFocus />;
/**
 * Its mode tells the tests whose scene stands: "selectPoint" is the editor's, "navigate" that of a
 * page, which has no `setUp`.
 */
const Editor = () => <MapScreen setUp={(manager) => manager.setMode('selectPoint')} />;

/** Screens of which the former still stands when the next begins. */
let relay: (screens: string[]) => void;
const Relay = () => {
  const [screens, setScreens] = useState(['first']);
  relay = setScreens;
  // no
  return screens.map((name) => <MapScreen key={name} />);
};

async function open(path: string, mode: Mode) {
  options = { source: MODES[mode].source, mapId: '11' };
  await useUserStore.getState().login({ username: 'demo', password: btoa('demo') });
  await useLocaleUserStore.getState().login({ account: 'demo', password: 'demo' });
  // `readCloudMap` renews this opened record, and falls back to it when the server's list lacks
  // the map.
  const { data } = await getDeviceUsemapApi({ id: '101' });
  useRobotStore.getState().SET_BASE_INFO(data.mapinfo!);
  // The robot has dropped out.
  for (const record of [{ id: '101' }, null]) useRobotStore.getState().SET_ROBOT_INFO(record);
  const routes = {
    _layout: () => <Stack />,
    index: () => null,
    page: MapPage,
    editor: Editor,
    relay: Relay,
    alarm: () => null,
  };
  process.env.EXPO_ROUTER_IMPORT_MODE = 'sync';
  render(<ExpoRoot context={getMockContext(routes)} location={path} />);
}

/** Waits until nothing is on its way. */
const settle = (expected: Partial<MapSceneState> = { zones: 'ready', points: 'ready' }) =>
  waitFor(() => {
    // Repeated at each attempt, because a new visit may have brought a new map view since the last
    // one.
    layOutMaps();
    // What a caller passes replaces both defaults: `{ zones: 'loading' }` leaves the state of the
    // points unchecked.
    expect(scene).toMatchObject({ isReady: true, isLoading: false, ...expected });
    expect(sceneManager.isImageSettled).toBe(true);
  });

const go = async (move: () => void) => {
  move();
  // Real time, enough for the next screen to render but short of the end of the transition: the
  // first test still finds the covered map right after a push.
  await new Promise((moved) => setTimeout(moved, 50));
};
const push = (path: string) => go(() => router.push(path as Href));
const back = () => go(() => router.back());

const zones = () => useGraphicsStore.getState().graphics.map(({ id }) => id);
const points = () => usePointStore.getState().points;

/** How often each request came in since the last call. */
function asked(mode: Mode) {
  // These paths hide the helpers `zones` and `points` above. The result is in the order zones,
  // points, image, and counts the image of map 11 alone.
  const { zones, points } = MODES[mode];
  const count = [zones, points, '/files/map/11.png'].map((path) => sim.received.find(path).length);
  sim.received.clear();
  return count;
}

test.each(modes)('%s: each screen has its own scene, also after others', async (mode) => {
  await open('/page', mode);
  await settle();
  expect([zones().length, points().length]).toEqual([4, 4]);
  // Read before `asked` clears the requests. The cloud source fills in the current robot's id,
  // while the robot's own request carries none.
  const { robotId } = sim.received.last(MODES[mode].points)!.query;
  expect(robotId).toBe(mode === 'cloud' ? '101' : undefined);
  expect(asked(mode)).toEqual([1, 1, 1]);

  // The map is seen until the next page has slid over it.
  await push('/alarm');
  expect([scene.isReady, zones().length]).toEqual([true, 4]);
  await waitFor(() => expect([scene.isReady, zones().length]).toEqual([false, 0]));
  await back();
  await settle();
  expect(asked(mode)).toEqual([1, 1, 1]);

  // An editor keeps its edits while a page without a map lies above it.
  await push('/editor');
  await settle();
  expect([sceneManager.mode, asked(mode)]).toEqual(['selectPoint', [1, 1, 1]]);
  // This edit lives in the scene alone and is never saved, so x = 7 shows that the scene was kept,
  // and the server's -80 that it was built anew.
  sceneManager.updateBusinessPoint('801', { x: 7 });
  await push('/alarm');
  await back();
  await settle();
  expect(points()[0]).toMatchObject({ pointId: '801', x: 7 });

  // A map screen above it takes the scene: it is built anew.
  expect(asked(mode)).toEqual([0, 0, 0]);
  await push('/page');
  await settle();
  expect(sceneManager.mode).toBe('navigate');
  // Discards the counts of the page, so that the next ones are the editor's alone.
  asked(mode);
  await back();
  await settle();
  expect([sceneManager.mode, points()[0]!.x, asked(mode)]).toEqual(['selectPoint', -80, [1, 1, 1]]);

  sim.world.zones = sim.world.zones.filter(({ id }) => id === '702');
  await back();
  // Both modes rebuild the page that the editor had covered, but just the cloud source has
  // `showsReturn`, which brings the loading card back.
  expect(scene.isLoading).toBe(mode === 'cloud');
  await settle();
  expect([sceneManager.mode, zones(), asked(mode)]).toEqual(['navigate', ['702'], [1, 1, 1]]);
});

test('a map that was corrected after its list had loaded lies where it is now', async () => {
  await open('/page', 'cloud');
  await settle();
  const correct = (x: number, y: number) => Object.assign(sim.world.maps[0]!, { origin: { x, y } });
  // The origin in the scene and the one in the opened record: both must move, or the image and the
  // record would disagree about where the map lies.
  const places = () => {
    const { x, y } = useRobotStore.getState().baseInfo!.original;
    return [useMapStore.getState().mapOrigin, { x, y }];
  };
  correct(-10.2, -7);
  await push('/editor');
  await settle();
  expect(places()).toEqual([sim.world.maps[0]!.origin, sim.world.maps[0]!.origin]);
  // Some servers tell ids as numbers.
  const origin = { x: -11, y: -6 };
  // `readCloudMap` compares ids as strings and keeps the asked one, so 11 matches "11" and the
  // record's id stays a string.
  const data = [{ id: 11, original: origin }] as object[];
  sim.answer({ path: '/map/availableMaps', code: 200, data });
  await back();
  await settle();
  expect([...places(), useRobotStore.getState().baseInfo!.id]).toEqual([origin, origin, '11']);

  // What the user saves of the map while it loads is newer.
  const { baseInfo, SET_BASE_INFO } = useRobotStore.getState();
  // The push takes 50 ms and the list 100, so the save below falls in between. It replaces the
  // record that `readCloudMap` began with, which then leaves the newer one alone.
  sim.answer({ path: '/map/availableMaps', delay: 100 });
  await push('/editor');
  SET_BASE_INFO({ ...baseInfo!, name: 'North wing' });
  await settle();
  expect(useRobotStore.getState().baseInfo!.name).toBe('North wing');
});

test('a screen that ends after the next one has begun leaves the scene to it', async () => {
  await open('/relay', 'cloud');
  await settle();
  relay(['first', 'second']);
  await settle();
  // The first screen cleans up now, but its claim has passed to the second: were its
  // `disposeScene` to run all the same, the four zones would be gone.
  relay(['second']);
  await settle();
  expect(zones()).toHaveLength(4);
});

test.each(modes)('%s: what comes late for an earlier map is dropped', async (mode) => {
  const { zones: path } = MODES[mode];
  const warn = jest.spyOn(console, 'warn').mockImplementation();
  // Once: the request for map 11 is held up, that for map 12 is answered straight away.
  sim.answer({ path, delay: 400, times: 1 });
  await open('/editor', mode);
  await sim.received.until((request) => request.path === path);
  // Kept from the first set-up, as a late answer would keep it; called after the next set-up, it
  // must change nothing.
  const { run } = scene;
  options = { ...options, mapId: '12' };
  redraw();
  await settle();
  // Outlasts the delay of 400 ms, so that the late answer has had its chance to do harm.
  await new Promise((passed) => setTimeout(passed, 500));
  expect(zones()).toEqual(['705']);
  run(() => sceneManager.setGraphics([]));
  expect(zones()).toEqual(['705']);
  // A load that was given up is no failure: `fill` logs an error just while its load is still
  // wanted.
  expect(warn).not.toHaveBeenCalled();
});

test('an image that comes late leaves the map of the next screen as it is', async () => {
  sim.answer({ path: '/map/mapInfo', delay: 400, times: 1 });
  await open('/editor', 'robot');
  await sim.received.until(({ path }) => path === '/map/mapInfo');
  options = { ...options, mapId: '12' };
  await push('/page');
  await settle();
  await new Promise((passed) => setTimeout(passed, 500));
  // Had the late answer for map 11 still been shown, its image would stand here.
  expect(useMapStore.getState().imageSource?.uri).toMatch(/12\.png/);
});

test.each(modes)('%s: what fails is missing, and can be loaded again', async (mode) => {
  jest.spyOn(console, 'warn').mockImplementation();
  const { zones: zonesPath, points: pointsPath } = MODES[mode];
  const refuse = () => sim.answer({ path: zonesPath, code: 400, message: 'No', times: 1 });
  refuse();
  sim.answer({ path: pointsPath, drop: true, times: 1 });
  // Fails at every request until `repair` is called, unlike the two answers above, which fail
  // once.
  const repair = sim.answer({ path: '/files/map/11.png', status: 500 });
  await open('/editor', mode);
  await settle({ zones: 'failed', points: 'failed' });
  refuse();
  // The points arrive this time but the zones are refused again, and `reload` gives true just when
  // both are ready.
  expect(await scene.reload()).toBe(false);
  await settle({ zones: 'failed', points: 'ready' });
  sim.answer({ path: zonesPath, delay: 200, times: 1 });
  const loaded = scene.reload();
  // `settle` also demands that `isLoading` is false: a reload of the layers runs without the
  // loading card.
  await settle({ zones: 'loading' });
  expect(await loaded).toBe(true);
  await settle();
  expect([zones().length, scene.pointRecords.length]).toEqual([4, 4]);

  // The image says so by itself.
  const NO_IMAGE = 'Failed to load the map';
  asked(mode);
  await press(NO_IMAGE);
  await settle();
  screen.getByText(NO_IMAGE);
  repair();
  await press(NO_IMAGE);
  await settle();
  expect(screen.queryByText(NO_IMAGE)).toBeNull();
  // Two presses, two requests for the image; zones and points are left as they are.
  expect(asked(mode)).toEqual([0, 0, 2]);

  scene.restart();
  // Without this wait `settle` could pass on the state from before the restart.
  await waitFor(() => expect(scene.isLoading).toBe(true));
  await settle();
  expect(asked(mode)).toEqual([1, 1, 1]);
});

test.each(modes)('%s: a live map asks once more for what it lacks', async (mode) => {
  jest.spyOn(console, 'warn').mockImplementation();
  const { zones: path } = MODES[mode];
  sim.answer({ path, drop: true, times: 1 });
  // Starts on a page without a map, since the overlay is read when a scene is set up and must be
  // in `options` before that.
  await open('/alarm', mode);
  options.liveOverlay = mode === 'cloud' ? 'cloud' : 'locale';
  await push('/page');
  await settle({ zones: 'failed', points: 'ready' });
  // The retry comes 5000 ms after the failure, hence a limit above that.
  await waitFor(() => expect(zones()).toHaveLength(4), { timeout: 6000 });

  await back();
  sim.answer({ path, drop: true });
  sim.received.clear();
  await push('/page');
  // Time for three retries at 5 s each, yet there is one per visit: the first request and one more
  // make two.
  await new Promise((passed) => setTimeout(passed, 16_000));
  expect(sim.received.find(path)).toHaveLength(2);
});

test('a map without an image shows its zones, and one that nobody knows yet asks for nothing', async () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation();
  await open('/alarm', 'cloud');
  // With no opened record, what is known of the map comes from the server's list alone.
  useRobotStore.getState().SET_BASE_INFO(null);
  options.mapId = '';
  await push('/page');
  expect(scene).toMatchObject({ isReady: false, isLoading: true });
  expect(asked('cloud')).toEqual([0, 0, 0]);

  // No address gives an empty URI, which counts as an image that is missing, not as one that
  // failed.
  const withoutImage = [{ id: 11, avatar: null }] as object[];
  sim.answer({ path: '/map/availableMaps', code: 200, data: withoutImage, times: 1 });
  options.mapId = '11';
  redraw();
  await settle();
  expect([zones().length, sceneManager.rasterMetrics?.width]).toEqual([4, 280]);

  options.mapId = '12';
  options.setUp = () => {
    throw new Error('Odd setting');
  };
  redraw();
  await settle();
  expect(zones()).toHaveLength(1);
  // The failing `setUp` is logged once and the zones load regardless, because the scene is claimed
  // before `setUp` runs. The missing image of map 11 logged nothing.
  expect(warn.mock.calls).toEqual([['[map-scene] Odd setting']]);
});

test('a map shows its image as soon as its robot is known', async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  await open('/alarm', 'cloud');
  // With neither a robot nor a record, no list is asked for and the image fails, while zones and
  // points need just the map's id.
  useRobotStore.setState({ lastRobot: null, baseInfo: null });
  await push('/page');
  await settle();
  expect(asked('cloud')).toEqual([1, 1, 0]);
  options.robotId = '101';
  redraw();
  // The robot's id restarts the image alone. Each attempt clears the counts, so it passes on the
  // one that finds the image's request.
  await waitFor(() => expect(asked('cloud')).toEqual([0, 0, 1]));
});

test('an image of the screen comes and goes, and is loaded once for equal records', async () => {
  // A new but equal object at each call. The hook compares images by their JSON, in which the
  // undefined y becomes null; it ends up as 0.
  const image = () => ({ address: '/files/map/11.png', origin: [1, undefined], version: 3 });
  const show = async (next: ReturnType<typeof image> | null) => {
    options = { ...options, load: { ...everything(), image: next } };
    redraw();
    await settle();
  };
  await open('/editor', 'robot');
  await settle();
  asked('robot');
  await show(image());
  expect(useMapStore.getState()).toMatchObject({
    mapOrigin: { x: 1, y: 0 },
    imageSource: { uri: expect.stringMatching(/^http.*11\.png\?v=3$/) },
  });
  await show(image());
  // Two equal images in a row made one request.
  expect(asked('robot')).toEqual([0, 0, 1]);
  await show(null);
  expect(useMapStore.getState().imageSource).toBeNull();
  await show(image());
  // Once taken away, the image is requested again although its version is the same; the zones
  // stayed throughout.
  expect([asked('robot'), zones().length]).toEqual([[0, 0, 1], 4]);

  // The map's own image, of which the robot tells when it is no longer wanted.
  sim.answer({ path: '/map/mapInfo', delay: 200, times: 1 });
  options = { ...options, load: everything() };
  redraw();
  await sim.received.until(({ path }) => path === '/map/mapInfo');
  await show(image());
  // Outlasts the delayed answer about the map's own image, which was given up when the screen's
  // image took its place.
  await new Promise((passed) => setTimeout(passed, 300));
  expect(useMapStore.getState().imageSource?.uri).toMatch(/v=3$/);
});

test.each(['locale', 'cloud'] as const)(
  'the %s overlay shows while its screen is open',
  async (liveOverlay) => {
    const overlay = () => getLiveOverlayStore(liveOverlay).getState();
    const snapshot = { mapName: 'New' } as MapRecordingStatusSnapshot;
    await open('/alarm', 'cloud');
    overlay().setMapRecordingStatusSnapshot(snapshot);
    overlay().setDynamicDrivingPath({} as DynamicDrivingPath);
    // The overlay is emptied both at the beginning and at the end of a scene: the driving path
    // goes, the recording snapshot is put back.
    const left = { dynamicDrivingPath: null, mapRecordingStatusSnapshot: snapshot };
    options.liveOverlay = liveOverlay;
    await push('/page');
    await settle();
    expect(overlay()).toMatchObject({ ...left, visible: true });
    await back();
    expect(overlay()).toMatchObject({ ...left, visible: false });
  },
);
