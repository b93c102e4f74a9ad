/*
 * Runs the correction screen inside the whole app against simulators of the fleet server and of a
 * robot, in both modes where they share the behaviour. The tests move the simulated time
 * themselves and push the reports, so a percentage appears at a known moment. Through sim.answer a
 * request can be refused, delayed or dropped, and sim.received shows what has arrived. The helpers
 * open, start and finish belong in this order, since each one needs the screen that the one before
 * it leaves.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { layOutMaps, openApp, pathname, press, pressReady } from '@/jest/open-app';
import { driveHome } from '@/jest/open-map-editor';
import { robotRecord } from '@/simulator/fleet/device';
import { launchSimulators } from '@/simulator/in-test';
import { retouching } from '@/simulator/robot/realtime';
import { passTime } from '@/simulator/world';
import { correctMap } from '@/simulator/world/corrections';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { MapScene } from '@/src/skiav1/view/MapScene';
import { useRobotStore } from '@/stores';

const sim = launchSimulators();
beforeEach(() => {
  sim.world.live = false;
  jest.spyOn(console, 'warn').mockImplementation();
});
// Takes back the silenced console.warn, and the spy on sceneManager whose calls one test counts.
afterEach(() => jest.restoreAllMocks());

/**
 * The app opens at home, and a correction that closes must end at page. For the cloud both are the
 * same, so open pushes page only for the robot. The side names the simulator that the socket must
 * belong to.
 */
const MODES = {
  cloud: { home: '/map-page', page: '/map-page', retouch: '/map-page/map-retouch', side: 'fleet' },
  robot: {
    home: '/pages-locale/home',
    page: '/pages-locale/map-page',
    retouch: '/pages-locale/map-retouch',
    side: 'robot',
  },
} as const;
type Mode = keyof typeof MODES;
const modes = Object.keys(MODES) as Mode[];

const itself = () => sim.world.robots[0]!;
const IMAGE = '/files/map/11.png';

/** What the backend tells by itself, after so many seconds of work. */
function report(mode: Mode, seconds = 0) {
  // Time passes first, so the frame built below shows the world after those seconds.
  passTime(sim.world, seconds);
  const frame =
    mode === 'robot'
      ? retouching(sim.world)
      : { type: 'devicestatus', data: robotRecord(itself(), sim.world) };
  // A report that does not reach exactly one socket fails here, and not later in a wait for some
  // text.
  expect(sim.push(MODES[mode].side, frame)).toBe(1);
}

const reopen = (mode: Mode, params = {}) =>
  router.push({ pathname: MODES[mode].retouch, params: { mapId: '11', ...params } });

/** The screen for map 11, with the map's page behind it. */
async function open(mode: Mode, params = {}) {
  const { home, page, retouch, side } = MODES[mode];
  await openApp(sim, home, { account: 'demo', onRobot: mode === 'robot' });
  // The socket must stand before anything is reported, or the report would have no listener.
  await waitFor(() => expect(sim.sockets.map((socket) => socket.side)).toEqual([side]));
  if (mode === 'cloud') {
    report(mode);
    await waitFor(() => expect(useRobotStore.getState().baseInfo?.id).toBe('11'));
  } else router.push(page);
  // The page behind asks for its image first, so that this request is not taken for one of the
  // correction screen's.
  await sim.received.until(({ path }) => path === IMAGE);
  reopen(mode, params);
  await waitFor(() => expect(pathname()).toBe(retouch));
}

/** How often the backend was asked to start (0), save (1) or cancel (2). */
const asked = (action: number) =>
  sim.received.find('/map/retouching').filter(({ json }) => json.status === action).length;

async function start(mode: Mode) {
  await pressReady('Start');
  await waitFor(() => expect(sim.world.corrections).toHaveLength(1));
  // Two seconds of work give 25% elsewhere in these tests and 3.2 give 40% here, so a whole run
  // takes 8. The 10 that finish adds are more than enough.
  report(mode, 3.2);
  await screen.findByText('40%');
}

async function finish(mode: Mode) {
  report(mode, 10);
  await screen.findByText('Map Preview');
}

const isBack = (mode: Mode) => waitFor(() => expect(pathname()).toBe(MODES[mode].page));
/** Of the screen in front: the one below it still shows its own. */
const mapView = () => screen.UNSAFE_getAllByType(MapScene).at(-1)!;

test.each(modes)('%s: a map is corrected, compared and saved', async (mode) => {
  await open(mode);
  await start(mode);
  await finish(mode);
  const overlay = () => mapView().props.overlayRaster?.imageSource.uri;
  expect(overlay()).toMatch(/^http.*11-corrected\.png\?v=\d+$/);
  // In the map's place, which shines through.
  const { x, y } = sim.world.maps[0]!.origin;
  expect(mapView().props.overlayRaster).toMatchObject({ origin: { x, y }, opacity: 0.55 });
  const corrected = overlay();
  await press('Original', 'tab');
  await waitFor(() => expect(overlay()).toBeUndefined());
  await press('Edited', 'tab');
  await waitFor(() => expect(overlay()).toBeTruthy());

  // The queries with which the map's own image has been asked for so far. A query that is already
  // in seen is an address that a cache may know.
  const images = () => sim.received.find(IMAGE).map(({ query }) => JSON.stringify(query));
  const seen = images();
  // Somebody may have sent the robot over the map meanwhile.
  const editorMode = mode === 'robot' ? 'locale' : mode;
  // While the robot drives home on this map, the press on "Save map" must bring the message alone.
  // That asked(1) is 1 at the end shows that this first press sent no save.
  driveHome(editorMode, true);
  await pressReady('Save map');
  await screen.findByText(/is returning to charge on this map/);
  if (mode === 'robot') await press('Confirm');
  driveHome(editorMode, false);
  await pressReady('Save map');
  await isBack(mode);
  expect(sim.world.maps[0]!.corrections).toBe(1);
  // The map's page loads the new image, at an address that no cache knows.
  await waitFor(() => expect(seen).not.toContain(images().at(-1)));
  expect(asked(1)).toBe(1);

  // So does the next correction, whose result has the same address.
  seen.push(...images());
  // No time passes here: the report only tells the app that the world has no correction running
  // any more, so that a new one can start.
  report(mode);
  reopen(mode);
  await start(mode);
  await finish(mode);
  expect(seen).not.toContain(images().at(-1));
  // The file's name is the same for both corrections, so only the version in the query can tell
  // the new result from the old one.
  expect(overlay()).not.toBe(corrected);
});

test.each(modes)('%s: 100 reports draw the progress alone, and no image again', async (mode) => {
  const showImage = jest.spyOn(sceneManager, 'setSceneImageSource');
  await open(mode);
  await start(mode);
  // An image that is still settling could draw the map again, and the reports would get the blame.
  await waitFor(() => {
    layOutMaps();
    expect(sceneManager.isImageSettled).toBe(true);
  });
  // Compared by identity further down: an element that is created again gets a new props object,
  // so the same object means that the header, the map and the button were left alone.
  const parts = () =>
    [screen.getByRole('header'), mapView(), screen.getByRole('button', { name: 'Cancel' })].map(
      ({ props }) => props,
    );
  // By then nothing of the start is left to draw.
  sim.world.corrections[0]!.percent = 30;
  // The 30 is lower than the 40% that start has waited for, so seeing it proves that this very
  // report has been drawn.
  report(mode);
  await screen.findByText('30%');
  const before = parts();
  // From 40.5 to 90 in steps of a half: the last round gives 40 + 100 / 2 = 90, the text awaited
  // below.
  for (let i = 1; i <= 100; i++) {
    sim.world.corrections[0]!.percent = 40 + i / 2;
    report(mode);
  }
  await screen.findByText('90%');
  parts().forEach((props, i) => void expect(props).toBe(before[i]));
  const ofThisScreen = showImage.mock.calls.filter(([image]) => `${image?.uri}`.includes('?v='));
  // The one call is the first showing of the map. Each further one would be an image set again
  // because of a report.
  expect(ofThisScreen).toHaveLength(1);
});

test.each(modes)('%s: a start that is refused says why, and can be tried again', async (mode) => {
  await open(mode);
  sim.answer({ path: '/map/retouching', code: 400, message: 'Too dark', times: 1 });
  await pressReady('Start');
  await screen.findByText('Too dark');
  await press('Confirm');
  // Besides the second try this checks the first: start expects exactly one correction in the
  // world, so the refused one has left none behind.
  await start(mode);
});

test('a robot that does not answer may have started', async () => {
  await open('robot');
  sim.answer({ path: '/map/retouching', drop: true, times: 1 });
  await pressReady('Start');
  await screen.findByText(/^Network connection/);
  await press('Confirm');
  // No report has been pushed, so the 0% comes from the screen itself, which takes the correction
  // as running until it hears otherwise.
  await screen.findByText('0%');
});

test('a start that is refused leaves alone what the robot has reported since', async () => {
  await open('robot');
  const refusal = { code: 400, message: 'It runs already' };
  // The delay lets the report below arrive before the refusal, which is the order this test is
  // about.
  sim.answer({ path: '/map/retouching', ...refusal, delay: 500, times: 1 });
  await pressReady('Start');
  // Begins the correction in the world itself, past the app, whose own request is still waiting
  // for its refusal.
  correctMap(sim.world, '101', '11', 0);
  report('robot', 2);
  await screen.findByText('25%');
  await screen.findByText(refusal.message);
  await press('Confirm');
  // Looked for a second time, because a refusal that simply put the screen back to its beginning
  // would have wiped out the reported progress.
  await screen.findByText('25%');
});

const AGREE = { code: 200 };
const REFUSE = { code: 400, message: 'Not now' };
const DROP = { drop: true };

// The columns are the mode, how far the correction is, the answer to the cancel, what the screen
// does then, and what the user reads. A screen that "stays once" goes with the second attempt.
test.each([
  ['cloud', 'running', REFUSE, 'goes', 'Not now'],
  ['cloud', 'running', DROP, 'stays once', /^Network connection/],
  ['cloud', 'done', AGREE, 'waits for the server', ''],
  ['cloud', 'done', AGREE, 'goes with the next press', ''],
  ['robot', 'running', AGREE, 'goes', ''],
  ['robot', 'running', DROP, 'goes', /^You left the page/],
  ['robot', 'done', REFUSE, 'stays once', 'Not now'],
] as const)('leaving, %s, %s, %j: the screen %s', async (mode, state, answer, what, told) => {
  await open(mode);
  await start(mode);
  if (state === 'done') await finish(mode);
  // Without times, so the same answer also meets the second attempt.
  sim.answer({ path: '/map/retouching', ...answer });
  const leave = async () => {
    await press('Back');
    await press('Confirm');
  };
  await leave();
  if (told) await screen.findByText(told);
  if (what === 'stays once') {
    expect(pathname()).toBe(MODES[mode].retouch);
    await press('Confirm');
    await leave();
  }
  if (what === 'waits for the server') {
    // The server has agreed to the cancel, yet in the cloud a finished correction closes only when
    // its end is told, or when the user presses "Back" once more.
    await waitFor(() => expect(asked(2)).toBe(1));
    const end = { type: 'map_retouching_result', robotId: itself().serial };
    // The end of another robot's correction must not close this screen. The 100 ms leave it time
    // to do so by mistake.
    sim.push('fleet', { ...end, robotId: '102' });
    await new Promise((passed) => setTimeout(passed, 100));
    expect(pathname()).toBe(MODES.cloud.retouch);
    sim.push('fleet', { ...end, content: 'It has ended' });
    await screen.findByText('It has ended');
  }
  if (what === 'goes with the next press') {
    await waitFor(() => expect(asked(2)).toBe(1));
    // No question follows this time, and no second cancel is sent, as the count below shows.
    await press('Back');
  }
  await isBack(mode);
  // Each confirmed attempt sends one cancel, so "stays once" makes two. The extra press on "Back"
  // adds none.
  await waitFor(() => expect(asked(2)).toBe(what === 'stays once' ? 2 : 1));

  if (answer !== AGREE) return;
  // What was rejected is not offered again.
  sim.world.corrections = [];
  if (mode === 'cloud') report(mode);
  reopen(mode);
  await screen.findByText('Start');
});

test.each(modes)(
  '%s: a running correction is cancelled, and the screen closes once',
  async (mode) => {
    await open(mode);
    await start(mode);
    for (const way of ['Back', 'Cancel']) {
      await pressReady(way);
      await screen.findByText(/^The correction isn't finished/);
      // The screen's own button is called "Cancel" too, so the last one found is the one in the
      // question.
      fireEvent.press(screen.getAllByRole('button', { name: 'Cancel' }).at(-1)!);
    }
    await press('Cancel');
    expect(asked(2)).toBe(0);
    await press('Confirm');
    await isBack(mode);
    expect(sim.world.corrections).toEqual([]);
    // A second close would go on past the map's page, so the path is looked at again after a
    // while.
    await new Promise((passed) => setTimeout(passed, 100));
    expect(pathname()).toBe(MODES[mode].page);
  },
);

test.each([
  ['11', 'Lobby'],
  ['12', 'Offices'],
])('the result for map %s waits at the server: one question, then "%s"', async (mapId, name) => {
  // Begun and finished before the app opens: 10 seconds are more than a run takes, so the server
  // already has the result.
  correctMap(sim.world, '101', mapId, 0);
  passTime(sim.world, 10);
  await open('cloud');
  await screen.findByText(/^There is an unfinished/);
  sim.answer({ path: '/map/retouchedMap', code: 500, message: 'Busy', times: 1 });
  // A report that comes while the question is open must not bring up a second one.
  report('cloud');
  await press('Confirm');
  await screen.findByText('Busy');
  // The failed attempt is not repeated by itself; the next request waits for the user's "Confirm".
  expect(sim.received.find('/map/retouchedMap')).toHaveLength(1);
  await press('Confirm');
  await screen.findByText('Map Preview');
  expect(screen.getAllByText(name).length).toBeGreaterThan(0);
  await waitFor(() => expect(screen.queryByText(/^There is an unfinished/)).toBeNull());
});

test('of another map, which the robot corrects, there is nothing to start, to save or to ask about', async () => {
  correctMap(sim.world, '101', '12', 0);
  await open('cloud');
  await screen.findByText(/unfinished correction of the map "Offices"/);
  expect(screen.queryByText('Start')).toBeNull();
  await press('Back');
  await isBack('cloud');
  // Leaving must not cancel a correction that belongs to another map.
  expect(asked(2)).toBe(0);
});

test.each(modes)('%s: a map is saved, though the answer is lost', async (mode) => {
  await open(mode);
  await start(mode);
  await finish(mode);
  // Only the answer gets lost here: the save itself is carried out, and must not be sent twice.
  // The cloud learns of it from the next report, while the robot's screen needs none pushed.
  sim.answer({ path: '/map/retouching', drop: 'answer' });
  await pressReady('Save map');
  if (mode === 'cloud') {
    await screen.findByText(/^Network connection/);
    expect(pathname()).toBe(MODES.cloud.retouch);
    report(mode);
  }
  await screen.findByText('success');
  await isBack(mode);
  expect(asked(1)).toBe(1);
});

test('a correction that is cancelled after a save without an answer is not called saved', async () => {
  await open('cloud');
  await start('cloud');
  await finish('cloud');
  sim.answer({ path: '/map/retouching', drop: true, times: 1 });
  await pressReady('Save map');
  await screen.findByText(/^Network connection/);
  await press('Confirm');
  sim.answer({ path: '/map/retouching', code: 200 });
  await press('Back');
  await press('Confirm');
  await waitFor(() => expect(asked(2)).toBe(1));
  // The robot may report the end before the server tells of it.
  sim.world.corrections = [];
  report('cloud');
  sim.push('fleet', { type: 'map_retouching_result', robotId: itself().serial });
  await isBack('cloud');
  // A correction that vanishes after an unanswered save would otherwise count as saved, as in the
  // test before. The cancel in between has to overrule that.
  expect(screen.queryByText('success')).toBeNull();
});

test('whoever loses the robot to another user is asked nothing', async () => {
  await open('cloud');
  await start('cloud');
  sim.push('fleet', { type: 'has_use_device', name: 'Robot 1' });
  await waitFor(() => expect(pathname()).toBe('/'));
  expect(screen.queryByText(/^The correction isn't finished/)).toBeNull();
  expect(asked(2)).toBe(0);
});

test('a result that was left is still to be had', async () => {
  await open('cloud');
  await start('cloud');
  await finish('cloud');
  // The cancel is refused, so the result stays at the server although the screen closes, and is
  // offered again at the next opening.
  sim.answer({ path: '/map/retouching', code: 400, message: 'Not now' });
  await press('Back');
  await press('Confirm');
  await isBack('cloud');
  reopen('cloud');
  await screen.findByText(/^There is an unfinished/);
});

const RESULT = { mapUrl: '/files/map/11-corrected.png' };

// The last column counts the "Edited" tabs. With an image of the result there is one; with none
// there is nothing to compare, but saving must still work.
test.each([
  // An id may come as a number.
  ['the image before it', { mapId: 11, retouchedMapConfig: RESULT }, 1],
  ['any image', null, 0],
])('a finished correction can be kept where the server lacks %s', async (_, data, tabs) => {
  await open('cloud');
  await start('cloud');
  sim.answer({ path: '/map/retouchedMap', code: 200, data });
  await finish('cloud');
  expect(screen.queryAllByRole('tab', { name: 'Edited' })).toHaveLength(tabs);
  await pressReady('Save map');
  await isBack('cloud');
});

test.each([
  ['its progress', { refineProgress: undefined }, 1],
  ['an image', { retouchedMapConfig: undefined }, 0],
])('so it can where a robot tells the end alone, without %s', async (_, left, tabs) => {
  await open('robot');
  await start('robot');
  passTime(sim.world, 10);
  const { type, content } = retouching(sim.world);
  // The frame of a finished run, set back to 99, so that the screen still counts it as running
  // before the end is told.
  sim.push('robot', { type, content: { ...content, refineProgress: 99 } });
  await screen.findByText('99%');
  // The spread of left comes after content and blanks one field of it: first the progress, then
  // the image. Either frame alone must be enough to end the correction.
  sim.push('robot', { type, content: { ...content, ...left, mapId: 11 } });
  await screen.findByText('Map Preview');
  expect(screen.queryAllByRole('tab', { name: 'Edited' })).toHaveLength(tabs);
  await pressReady('Save map');
  await isBack('robot');
});

test.each([
  ['this map', '11'],
  ['another one', '12'],
])('whoever goes on with the correction of %s follows it, and saves that map', async (_, id) => {
  correctMap(sim.world, '101', id, 0);
  passTime(sim.world, 2);
  // With isMine the screen follows the running correction at once, and neither asks about it nor
  // holds it off as another map's.
  await open('cloud', { isMine: 'true' });
  await screen.findByText('25%');
  await finish('cloud');
  await pressReady('Save map');
  await isBack('cloud');
  // The route names map 11 in both rows, so for 12 this proves that the save goes to the map being
  // corrected.
  expect(sim.world.maps.find((map) => map.id === id)!.corrections).toBe(1);
});

test.each([
  ['no', () => null],
  ['another', () => robotRecord(sim.world.robots[1]!, sim.world)],
])('with %s robot in its place nothing is saved, and nothing is lost', async (_, next) => {
  await open('cloud');
  await start('cloud');
  await finish('cloud');
  // Set in the store directly, as if the robot had been exchanged while the result was on the
  // screen.
  useRobotStore.getState().SET_ROBOT_INFO(next());
  await pressReady('Save map');
  await screen.findByText(/^Map correction failed/);
  expect([pathname(), asked(1)]).toEqual([MODES.cloud.retouch, 0]);
});

test('an answer that comes after the user has gone is told in passing', async () => {
  await open('cloud');
  sim.answer({ path: '/map/retouching', code: 400, message: 'Too dark', delay: 300 });
  await pressReady('Start');
  await press('Back');
  await isBack('cloud');
  await screen.findByText('Too dark');
  // The reason appears without the heading of a failed correction, and the path stays at the map's
  // page.
  expect(screen.queryByText(/^Map correction failed/)).toBeNull();
  expect(pathname()).toBe(MODES.cloud.page);
});
