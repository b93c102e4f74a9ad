/*
 * Feeds frames, as JSON text, through the real socket handler and checks what they leave in the
 * stores, on the map overlay and in alerts and toasts. The connection is opened once to get hold
 * of that handler and then ended, so frames come only from the tests and are handled
 * synchronously. The stores outlive a test, which is why they are reset before each one. The tests
 * of the running plan also need the simulator's HTTP side, since a task frame makes the app fetch
 * the plan it names.
 */
import { waitFor } from '@testing-library/react-native';
import { Realtime_WS } from '@/api-locale/realtime';
import { isFeatureEnabled } from '@/config/feature-flags';
import { pause } from '@/lib/pause';
import { i18n } from '@/locales';
import { launchSimulators } from '@/simulator/in-test';
import { DEFAULT_STYLE } from '@/src/skiav1/graphics/styles';
import type { LineGraphic } from '@/src/skiav1/graphics/types';
import { useLiveOverlayStore } from '@/src/skiav1/scene/live-overlay-store';
import { usePlanningStore } from '@/src/skiav1/scene/stores';
import { useAppStore } from '@/stores/app-store';
import { useAppAlertStore } from '@/stores/feedback/alert';
import { dismissAppToastV2, useToastV2Store } from '@/stores/feedback/toasts';
import {
  useBaseStation,
  useLocaleRobotStore,
  useLocaleUserStore,
  useTaskStatusStorage,
} from '@/stores/locale';
import { useMapRetouchStore } from '@/stores/retouch-store';

const sim = launchSimulators();
const robot = () => useLocaleRobotStore.getState();
const overlay = () => useLiveOverlayStore.getState();

let deliver: WebSocket['onmessage'];

/** As the robot sends it, and handled before the next line. */
const receive = (type: string, content?: unknown) => take(JSON.stringify({ type, content }));
/**
 * The handler is called without a real socket; a frame has nothing but its data.
 */
const take = (data: string) => deliver?.call({} as WebSocket, { data } as MessageEvent);

beforeAll(async () => {
  const opened = new Promise<void>((resolve) => Realtime_WS.on('open', resolve));
  Realtime_WS.connect();
  await opened;
  // The handler has to be taken while the socket exists, before end() closes the connection.
  deliver = Realtime_WS.websocket!.onmessage;
  Realtime_WS.end();
});

// Among the mocks is a performance.now that stands still, which must not last into the next test.
afterEach(() => jest.restoreAllMocks());

beforeEach(() => {
  sim.world.live = false;
  robot().resetRobotRealtime();
  useTaskStatusStorage.getState().resetTaskStatus();
  useBaseStation.getState().reset();
  useMapRetouchStore.getState().resetMapRetouchingData();
  overlay().clear();
  dismissAppToastV2();
});

test('a status keeps what it does not name, but empties records', () => {
  // The fields are read from the nested status: robotState beside it is passed over and stays 0.
  // The speed in it is kept apart in extraRealtime, while the realtime speed stays 0.
  receive('ROBOT', {
    status: { serial: 'S1', chassisStatus: { electricity: 70 }, featureFlag: 2 ** 33, speed: 0.4 },
    robotState: 2,
  });
  expect(robot().realtime).toMatchObject({
    serial: 'S1',
    robotState: 0,
    chassisStatus: { electricity: 70 },
    speed: 0,
  });
  expect(robot().meta.extraRealtime).toEqual({ speed: 0.4 });
  // 2 ** 33 lies beyond 32 bits, where JavaScript's & would give 0, so the flag must not be tested
  // with that operator.
  expect(isFeatureEnabled(robot().realtime.featureFlag, 'SELF_CLEAN_SUPPORT')).toBe(true);

  // Without a nested status the content itself is read. Text is converted (' 9 ' to 9, 'TRUE' to
  // true), the serial stays, and the chassis record that isn't named becomes null.
  receive('ROBOT', { robotState: ' 9 ', wifiStatusVo: { wifiStatus: 'TRUE' } });
  expect(robot().realtime).toMatchObject({
    serial: 'S1',
    robotState: 9,
    chassisStatus: null,
    networkStatus: true,
  });
});

test('the robot moves in the store, and on the map while that shows it', () => {
  // Equal z and w are a quarter turn about the vertical axis. On the map y points down, so the
  // heading becomes -π/2, and (1, 2) metres become (10, -20).
  const position = { position: { x: 1, y: 2 }, orientation: { z: Math.SQRT1_2, w: Math.SQRT1_2 } };
  receive('ROBOT_GESTURE', { serial: 'S1', speed: 0.6, ...position });
  const { realtime } = robot();
  expect(realtime).toMatchObject({ serial: 'S1', speed: 0.6, pose: { x: 10, y: -20 } });
  expect(realtime.pose!.angle).toBeCloseTo(-Math.PI / 2);
  expect(overlay().robots).toEqual([]);

  overlay().setVisible(true);
  receive('ROBOT_GESTURE', { serial: 'S1', speed: 0.6, ...position });
  // toBe asks for the same object: a frame that changes nothing must not replace it, though the
  // map, visible by now, still gets its robot.
  expect(robot().realtime).toBe(realtime);
  expect(overlay().robots).toMatchObject([{ id: 'S1', x: 10, y: -20 }]);
});

// Case and the kind of separator don't matter, and what follows the region is dropped: 'pt_br_x'
// gives 'pt_BR'.
test.each([
  ['zh-cn', 'zh_CN'],
  ['EN', 'en'],
  ['pt_br_x', 'pt_BR'],
])('the robot speaks "%s": %s', (language, expected) => {
  receive('ADVANCED_SETTINGS', { serial: 'S1', currentLanguage: language });
  expect(robot().meta.extraRealtime).toEqual({ robotSerial: 'S1', robotLanguage: expected });
});

test('a report of the base station replaces the last one', () => {
  receive('BASE_STATION_STATUS', { running: true });
  receive('BASE_STATION_STATUS', { status: { addWater: '1' } });
  receive('BASE_STATION_BUSINESS_STATUS', { businessStatus: 3, mainValve: 1 });
  const { status, businessStatus } = useBaseStation.getState();
  // The first report said that it was running; the second doesn't mention it, so that value is
  // gone instead of being merged in.
  expect(status).toMatchObject({ running: undefined, addWater: true });
  expect(businessStatus).toMatchObject({ mainValve: true, bluetoothStatus: 0 });
});

test('a task is followed until a frame names none, or the robot has none', () => {
  const task = () => useTaskStatusStorage.getState().realtime;
  receive('TASK_STATUS', { taskStatusVo: { taskId: 'T', percentage: '37.5', jobList: [1] } });
  receive('TASK_STATUS', { taskId: 'T', cleanArea: 12 });
  // Both shapes, nested in taskStatusVo and flat, add up to one task as long as the id is the
  // same.
  expect(task()).toMatchObject({ taskId: 'T', percentage: 37.5, cleanArea: 12, jobList: [1] });
  receive('TASK_STATUS', { taskId: null, cleanArea: 13 });
  // Losing the id resets the whole task, so the 13 that came in the same frame isn't kept either.
  expect(task()).toMatchObject({ taskId: '', cleanArea: 0, jobList: null });

  // A task that has just begun may be told before the robot has one.
  receive('TASK_STATUS', { taskId: 'T' });
  // The first false comes before the robot has reported a running task and ends nothing, nor does
  // a frame without the field. Only the false after a true does, as the last frame shows.
  for (const haveTaskRunning of [false, true, undefined]) {
    receive('ROBOT', { haveTaskRunning });
    expect(task().taskId).toBe('T');
  }
  receive('ROBOT', { haveTaskRunning: false });
  expect(task().taskId).toBe('');
});

describe('the running plan', () => {
  // An empty taskId ends the task, which the tests use to start afresh or to interrupt a fetch.
  const follow = (taskId: string, planId = '501') => receive('TASK_STATUS', { taskId, planId });
  const drawn = () => overlay().areas.map(({ planId }) => planId);
  const settle = () => waitFor(() => expect(drawn()).toEqual(['501']));

  beforeEach(async () => {
    sim.reset();
    sim.world.live = false;
    follow('');
    overlay().setVisible(true);
    await useLocaleUserStore.getState().login({ account: 'demo', password: 'demo' });
  });

  test('is fetched once, and again for the next map screen', async () => {
    // These 50 frames come while the plan is still being fetched, the next 50 after it has been
    // drawn; neither batch may cause a second request.
    for (let i = 0; i < 50; i++) follow('T');
    await settle();
    for (let i = 0; i < 50; i++) follow('T');
    const asked = ['/map/planDetail', '/map/virtualWall', '/map/plan/path'];
    expect(asked.map((path) => sim.received.find(path).length)).toEqual([1, 1, 1]);
    expect(overlay().areas[0]?.points[0]).toEqual({ x: -90, y: 50 });
    expect([overlay().walls.length, overlay().areaPaths[0]?.pathWidth]).toEqual([1, 0.5]);

    // Clearing the overlay and showing it again is what a new map screen amounts to. The same task
    // must then bring its plan back.
    overlay().clear();
    overlay().setVisible(true);
    follow('T');
    await settle();
  });

  test('is of no interest while no map shows it', async () => {
    overlay().setVisible(false);
    follow('T');
    // A request would need a moment to reach the simulator, so its absence is checked only after
    // 50 ms.
    await new Promise((resolve) => setTimeout(resolve, 50));
    expect(sim.received.find('/map/planDetail')).toEqual([]);
  });

  test('is not drawn after its task has ended', async () => {
    const path = '/map/virtualWall';
    // Only the first answer is held back for 60 ms, which leaves time to end the task in the
    // middle of the fetch.
    sim.answer({ path, code: 200, data: [], delay: 60, times: 1 });
    follow('T');
    await sim.received.until((r) => r.path === path);
    follow('');
    // Twice the delay, so the late answer has arrived and could have been drawn.
    await new Promise((resolve) => setTimeout(resolve, 120));
    expect(drawn()).toEqual([]);
    // An interrupted fetch doesn't count as done: the same task is fetched and drawn when it is
    // followed again.
    follow('T');
    await settle();
  });

  test('stays away without a word when the robot refuses', async () => {
    const warnings = jest.spyOn(console, 'warn').mockImplementation(() => {});
    sim.answer({ path: '/map/planDetail', code: 500, message: 'Busy', times: 1 });
    follow('T');
    // Two warnings in the log are all that comes of the refusal; the user sees no alert.
    await waitFor(() => expect(warnings).toHaveBeenCalledTimes(2));
    expect(useAppAlertStore.getState().currentAlert).toBeNull();
    // After a failure the next attempt is held back for a while. Moving the clock 30 seconds ahead
    // replaces the waiting.
    const later = performance.now() + 30_000;
    jest.spyOn(performance, 'now').mockReturnValue(later);
    follow('T');
    await settle();
  });
});

test('a map grows on the screen that records it', () => {
  // Nothing is showing a recording yet, so the image is left out.
  receive('REALTIME_MAPPING', { bytes: [137] });
  expect(overlay().dynamicRaster).toBeNull();
  useLiveOverlayStore.setState({ showsRecording: true });
  // Path and area points are metres and grow tenfold with y reversed. The wall has no width and is
  // dropped, the byte 300 wraps to 44 (300 - 256), and the origin is taken even as text.
  receive('REALTIME_MAPPING', {
    path: [
      { x: 1, y: 2 },
      { x: 3, y: 4 },
    ],
    areas: [{ id: 'A1', points: [{ posX: 1, posY: 1 }] }],
    walls: [{ width: 0, height: 2 }],
    bytes: [137, 80, 300],
    config: { origin: ['-12.5', 3] },
    identifyTriangle: true,
    floorNum: 2,
  });
  expect(overlay()).toMatchObject({
    dynamicDrivingPath: {
      points: [
        { x: 10, y: -20 },
        { x: 30, y: -40 },
      ],
    },
    dynamicRaster: { originX: -12.5, originY: 3, imageBitmap: Uint8Array.of(137, 80, 44) },
    areas: [{ id: 'A1', planId: 'A1', points: [{ x: 10, y: -10 }] }],
    walls: [],
  });
  receive('REALTIME_MAPPING', { mapName: ' Hall ' });
  // The snapshot is built anew from each frame, so floorNum is gone, but identifyTriangle is
  // carried over from the one before.
  expect(overlay().mapRecordingStatusSnapshot).toMatchObject({
    mapName: 'Hall',
    identifyTriangle: true,
    closedLoopStatus: false,
    floorNum: undefined,
  });
  // A frame without an image leaves the last one in place.
  expect(overlay().dynamicRaster).not.toBeNull();
});

test('a route grows by what the robot records, each place once and with its heading', () => {
  const { setGraphics, setRecordPlanGraphicId } = usePlanningStore.getState();
  const route = () => usePlanningStore.getState().graphics[0] as LineGraphic;
  setGraphics([{ id: 'R', type: 'line', points: [], style: DEFAULT_STYLE, layer: 2 }]);
  receive('STRUCTURED_POINT', [{ x: 1, y: 2, angle: 0.5 }]);
  // No route is being recorded, so the point goes nowhere.
  expect(route().points).toEqual([]);

  setRecordPlanGraphicId('R');
  receive('STRUCTURED_POINT', [{ x: 1, y: 2, angle: 0.5 }]);
  // The place is known already: neither a second point nor the new angle is taken, and 0.50
  // remains.
  receive('STRUCTURED_POINT', [{ x: 1, y: 2, angle: 1.5 }]);
  // A heading given as a quaternion is turned into the map's direction, -1.57, whereas a plain
  // angle is kept as sent. Without either it is 0.
  const orientation = { x: 0, y: 0, z: Math.SQRT1_2, w: Math.SQRT1_2 };
  receive('STRUCTURED_POINT', { points: [{ position: { x: 3, y: 4 }, orientation }] });
  receive('STRUCTURED_POINT', [{ position: { x: 5, y: 4 } }]);
  expect(route().points).toEqual([
    { x: 10, y: -20 },
    { x: 30, y: -40 },
    { x: 50, y: -40 },
  ]);
  const headings = route().data?.vertexMeta?.map(({ angle }) => angle.toFixed(2));
  expect(headings).toEqual(['0.50', '-1.57', '0.00']);

  // The next screen has emptied the scene.
  setGraphics([]);
  usePlanningStore.getState().resetEditState();
  // With no graphic left to extend, a late point must not select one or begin a drawing.
  receive('STRUCTURED_POINT', [{ x: 5, y: 6, angle: 0 }]);
  expect(usePlanningStore.getState()).toMatchObject({ selectedId: null, drawingGraphicId: null });
  setRecordPlanGraphicId(null);
});

test('the result of a correction stays, its progress is rounded', () => {
  const state = () => useMapRetouchStore.getState();
  receive('MAP_RETOUCHING', { status: 3, progress: 42.456, mapId: 'M' });
  expect(state()).toMatchObject({ refineProgress: 42.46, mapRetouchingMapId: 'M' });
  const retouchedMapConfig = { mapUrl: '/half.png' };
  // Status 4 below 100 percent is not the result yet, so '/half.png' must not block the real one.
  receive('MAP_RETOUCHING', { status: 4, progress: 99, retouchedMapConfig });
  const done = { status: 4, progress: 100, retouchedMapConfig: { mapUrl: '/new.png' } };
  receive('MAP_RETOUCHING', done);
  // Once a result is stored, a later frame can't replace it.
  receive('MAP_RETOUCHING', { ...done, retouchedMapConfig: { mapUrl: '/other.png' } });
  expect(state().retouchedMapConfig).toEqual({ mapUrl: '/new.png' });
});

test.each([
  ['relocalising begins', { code: 3005, message: 'Wait' }, true, ['info Wait']],
  ['and ends', { code: 3001 }, false, []],
  ['a fault', { type: 3, message: 'Stuck' }, false, ['error Stuck']],
  ['one that the app has told', { type: 0, message: 'Saved', data: 1 }, false, []],
  ['one for nobody', { code: 8012, message: 'No' }, false, []],
])('a notice: %s', (_, content, isLoading, toasts) => {
  // The loading state isn't among the things that beforeEach resets.
  useAppStore.getState().setLoading(false);
  receive('NOTICE', content);
  expect(useAppStore.getState().isLoading).toBe(isLoading);
  const shown = useToastV2Store.getState().toasts;
  expect(shown.map(({ type, title }) => `${type} ${title}`)).toEqual(toasts);
});

test('a robot that is lost, or tells no more of it for a minute, is not relocalising any more', async () => {
  const isLocating = () => useAppStore.getState().isLoading;
  receive('NOTICE', { code: 3005 });
  Realtime_WS.emit('close');
  expect(isLocating()).toBe(false);

  receive('NOTICE', { code: 3005 });
  await pause(50_000);
  // This notice starts the minute again: at 100 seconds only 50 have passed since it, at 111 there
  // are 61.
  receive('NOTICE', { code: 3005 });
  await pause(50_000);
  expect(isLocating()).toBe(true);
  await pause(11_000);
  expect(isLocating()).toBe(false);
});

test('without a way back the user has to know, in his language', async () => {
  await i18n.changeLanguage('zh_CN');
  receive('NOTICE', { code: 5023, message: 'x' });
  // The text is the app's own translation, not the 'x' that the robot sent; the second notice
  // shows that it needs no message at all.
  expect(useAppAlertStore.getState().currentAlert?.message).toBe('返航地图无法到达，无法返航');
  await i18n.changeLanguage('en_US');
  receive('NOTICE', { code: 5023 });
  expect(useAppAlertStore.getState().currentAlert?.message).toMatch(/can't return$/);
});

test('no frame can do harm, and the next one counts', () => {
  const warnings = jest.spyOn(console, 'warn').mockImplementation(() => {});
  // HEARTBEAT and 'unknown' have no entry in the handler map, so frames without a handler are
  // covered too.
  const types = [
    'ADVANCED_SETTINGS',
    'BASE_STATION_BUSINESS_STATUS',
    'BASE_STATION_STATUS',
    'MAP_RETOUCHING',
    'NOTICE',
    'REALTIME_MAPPING',
    'ROBOT',
    'ROBOT_GESTURE',
    'ROBOT_MALFUNCTION',
    'STRUCTURED_POINT',
    'TASK_STATUS',
    'HEARTBEAT',
    'unknown',
  ];
  const odd = [null, 5, '', [], [null], {}, { position: 1 }, { points: 'x' }, { status: [] }];
  const nested = ['areas', 'lines', 'walls', 'areaPaths', 'path', 'config', 'points', 'taskId'];
  // The 9 odd values stand alone and under each of 8 keys, which makes 81 contents for each of the
  // 13 types.
  const contents = [...odd, ...nested.flatMap((key) => odd.map((value) => ({ [key]: value })))];
  for (const type of types) {
    for (const content of contents) receive(type, content);
    // Cutting off the last nine characters leaves JSON that can't be parsed.
    const half = JSON.stringify({ type, content: contents }).slice(0, -9);
    take(half);
  }
  expect(warnings).not.toHaveBeenCalled();
  // An ordinary frame after all these shows that the handler is still working.
  receive('ROBOT', { serial: 'S2' });
  expect(robot().realtime.serial).toBe('S2');
});
