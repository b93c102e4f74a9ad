/*
 * Drives the screen that records a route through the whole app, against a simulated robot and
 * fleet server. All tests but one begin with `open`, which resets the simulated world, so changes
 * to that world must come after it. `record` then starts a recording, `driveTo` moves the
 * simulated robot, and `drawn` waits until the scene has that many points. What the app has sent
 * is read back through `commands` and `statuses`. Most cases run once per mode, because the two
 * differ in paths, in payloads and in how failures are told.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { getRecordPlan } from '@/api-locale/map';
import { robotNow } from '@/components/robot/known';
import { openApp, pathname, press, pressReady } from '@/jest/open-app';
import { mapIsThere } from '@/jest/open-map-editor';
import { writeTextParam } from '@/lib/route-record';
import { launchSimulators } from '@/simulator/in-test';
import { planRecord } from '@/simulator/plan-record';
import { addPlan, linePlan } from '@/simulator/world/plans';
import { startRouteRecording } from '@/simulator/world/route-recordings';
import { PLAN_TYPE } from '@/src/skiav1/graphics/plan-types';
import type { LineGraphic } from '@/src/skiav1/graphics/types';
import { useCloudLiveOverlayStore } from '@/src/skiav1/scene/live-overlay-store';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { usePlanningStore } from '@/src/skiav1/scene/stores';
import { useRobotStore } from '@/stores';
import { useEditPlanStore } from '@/stores/edit-plan-store';
import { dismissAppToastV2 } from '@/stores/feedback/toasts';
import { useLocaleRobotStore } from '@/stores/locale';

const sim = launchSimulators();

/**
 * Only the cloud mode has a `planId`: its plan exists before the recording, under the id that
 * `open` gives to the plan it adds. At the robot the page is opened without one.
 */
const MODES = {
  cloud: { home: '/', path: '/map-page', command: '/device/recordplan', planId: '507' },
  locale: { home: '/pages-locale/home', path: '/pages-locale', command: '/map/recordPlan' },
} as const;
type Mode = keyof typeof MODES;
const modes = Object.keys(MODES) as Mode[];

beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation();
});

/** From the home of a mode, for a plan that has just been named. */
async function open(
  mode: Mode,
  { scene = 'idle', planName = 'Evening 50%', isLost = false, isRecording = false } = {},
) {
  // The plan and the lost robot are put in after the reset and before the app opens, so that its
  // first requests already find them.
  sim.reset(scene);
  sim.world.plans.push(linePlan('507', '11', planName, []));
  sim.world.robots[0]!.isLost = isLost;
  // The leading `planId: undefined` gives both modes the key, so it can be read below without a
  // check of the mode; the cloud's own value overrides it.
  const { home, path, ...params } = { planId: undefined, ...MODES[mode] };
  await openApp(sim, home, { account: 'demo', onRobot: mode === 'locale' });
  await screen.findByText('Lobby robot');
  const isLocated = () =>
    mode === 'cloud'
      ? useRobotStore.getState().robotInfo?.location
      : useLocaleRobotStore.getState().realtime.localization;
  // `toBe(false)` isn't met by undefined, so for a lost robot too this waits for a real report. A
  // start pressed earlier could meet a position that is merely not known yet.
  await waitFor(() => expect(isLocated()).toBe(!isLost));
  useRobotStore.getState().SET_BASE_INFO({ id: '11', avatar: '' } as never);
  const { planId } = params;
  // The default name holds a bare percent sign, which is no valid escape in a URL.
  // `writeTextParam` has to carry it through the route, and the first test checks it in the
  // editor's header.
  const address = { mapId: '11', planType: 1, planName: writeTextParam(planName) };
  act(() =>
    router.push({
      pathname: `${path}/record-plan`,
      params: { ...address, ...(planId && { planId }) },
    }),
  );
  const name = isRecording ? 'Finish recording' : 'Start recording';
  await waitFor(() => expect(screen.getByRole('button', { name })).toBeEnabled(), soon);
}

/**
 * The path of a command is also asked with GET, so only POSTs count. The fleet server gets its
 * fields in the query, as strings, and the robot gets them as JSON; hence the `Number` in
 * `statuses`, where 0 starts, 1 finishes and 2 cancels.
 */
const commands = (mode: Mode) =>
  sim.received
    .find(MODES[mode].command)
    .filter(({ method }) => method === 'POST')
    .map(({ json, query }) => (mode === 'cloud' ? query : json));
const statuses = (mode: Mode) => commands(mode).map(({ status }) => Number(status));

/** The robot stands where it has been driven to. */
const driveTo = (x: number) => {
  sim.world.robots[0]!.place = { x, y: 0, heading: 0.5 };
};
/**
 * The route is looked up anew at each try, since the scene may replace the graphic. `soon` is
 * declared further down, which works because it is read only when a test runs.
 */
const drawn = (count: number) => waitFor(() => expect(route()?.points).toHaveLength(count), soon);
const route = () => sceneManager.planningGraphics[0] as LineGraphic | undefined;
const soon = { timeout: 6000 };

async function record() {
  // Both waits are needed: the text shows that the page counts itself as recording, the enabled
  // button that a finish can be pressed next.
  await pressReady('Start recording');
  await screen.findByText(/^Recording Minimum/);
  await screen.findByRole('button', { name: 'Finish recording', disabled: false });
}

test.each(modes)(
  '%s: the driven points come one by one, and are those in the editor',
  async (mode) => {
    await open(mode);
    const spacing = screen.getByLabelText('Minimum point spacing');
    fireEvent.changeText(spacing, '0,3');
    fireEvent(spacing, 'blur');
    expect(spacing).toHaveProp('value', '0.3');
    // No blur follows this time, so the start itself has to settle the value: 0.333 becomes 0.33,
    // and that is also the interval sent.
    fireEvent.changeText(spacing, '0.333');
    await record();
    expect(spacing).toHaveProp('value', '0.33');
    await press('Remote control');
    await screen.findByLabelText('Joystick');
    // The first point is where the robot stands before it is driven. Each later move waits for its
    // point, because a second move made too early could replace a place that was not recorded yet.
    await drawn(1);
    for (let count = 1; count <= 5; count++) {
      driveTo(count);
      await drawn(count + 1);
    }
    const recorded = route()!;
    // The angle in the scene has the opposite sign of the robot's heading: 0.5 in `driveTo` is
    // drawn as -0.5.
    expect(recorded.data?.vertexMeta?.at(-1)?.angle).toBeCloseTo(-0.5);

    // Only a plan of the fleet server exists already, whatever a robot calls its recording.
    if (mode === 'locale') sim.world.routeRecordings[0]!.plan.id = '900';
    await press('Finish recording');
    await waitFor(() => expect(pathname()).toBe(`${MODES[mode].path}/planning-edit`), soon);
    await mapIsThere();
    await waitFor(() => expect(route()?.points).toEqual(recorded.points));
    // The cloud route keeps the id of its plan. The other gets an id made in the app, and not the
    // 900 that the robot has just been given for it.
    expect(route()?.id).toMatch(mode === 'cloud' ? '507' : /^planningId_/);
    expect(usePlanningStore.getState().recordPlanGraphicId).toBeNull();
    await screen.findByRole('header', { name: 'Evening 50%' });
    expect(statuses(mode)).toEqual([0, 1]);
    expect(commands(mode)[0]).toMatchObject(
      mode === 'cloud'
        ? { id: '507', robotId: '101', interval: '0.33' }
        : { mapId: '11', planName: 'Evening 50%', planType: 1, interval: 0.33 },
    );
    // The fleet server has it by now, else this phone alone.
    await press('Back');
    if (mode === 'locale') await press('Confirm & Leave');
    await waitFor(() => expect(pathname()).toBe(MODES[mode].home));
    // Six vertices are the point at the start and the five moves. In the other mode the plan added
    // by `open` stays as empty as it was.
    const stored = sim.world.plans.find(({ id }) => id === '507');
    expect(stored?.vertices).toHaveLength(mode === 'cloud' ? 6 : 0);
  },
);

test.each(modes)('%s: leaving asks, and a cancel that fails holds nobody twice', async (mode) => {
  await open(mode);
  // Edited before, but not made on the way here.
  useEditPlanStore.getState().setRecordPlanDraft(planRecord(sim.world.plans.at(-1)!, ''));
  await record();
  // Without `times` the refusal holds until `undo`, so the first cancel fails and the second one
  // gets through.
  const undo = sim.answer({ path: MODES[mode].command, code: 400, message: 'Not now' });
  // Leaving by navigation has to ask just as the Back button does, and choosing to keep recording
  // must send nothing.
  act(() => router.back());
  await press('Keep recording');
  await press('Back');
  await press('Cancel recording');
  await screen.findByText('Not now');
  if (mode === 'locale') await press('Confirm');
  expect(pathname()).toMatch(/record-plan$/);
  undo();
  await press('Back');
  await press('Cancel recording');
  await waitFor(() => expect(pathname()).toBe(MODES[mode].home));
  await screen.findByText('Recording canceled');
  // The two cancels are the refused one and the accepted one. The plan itself must outlive them,
  // so no removal may have been sent either.
  expect(statuses(mode)).toEqual([0, 2, 2]);
  expect(sim.received.find('/maps/plan/remove')).toEqual([]);
  expect(usePlanningStore.getState().recordPlanGraphicId).toBeNull();
});

test.each(modes)('%s: a refused start and a refused finish leave all as before', async (mode) => {
  await open(mode);
  const refuse = () =>
    sim.answer({ path: MODES[mode].command, code: 400, message: 'Not now', times: 1 });
  // With a button the message stays until it is pressed; without one it has to go by itself.
  // Waiting for it to vanish keeps the next refusal from being mistaken for this one.
  const isTold = async (button?: string) => {
    await screen.findByText('Not now');
    if (button) await press(button);
    await waitFor(() => expect(screen.queryByText('Not now')).toBeNull(), soon);
  };
  refuse();
  // The robot still knows the last route.
  const data = { planId: '900', points: [], status: 1 };
  // A look at the robot after the refused start finds route 900, which is not the one wanted here.
  // Taking it for the new recording would draw it, and that is checked below.
  const undo = sim.answer({ path: MODES[mode].command, method: 'GET', code: 200, data });
  await pressReady('Start recording');
  await isTold(mode === 'cloud' ? 'Cancel' : 'Confirm');
  expect(route()).toBeUndefined();
  undo();
  await record();
  await drawn(1);
  refuse();
  await press('Finish recording');
  await isTold(mode === 'locale' ? 'Confirm' : undefined);
  // A point that still arrives after the refused finish shows that the recording goes on.
  driveTo(3);
  await drawn(2);
  await press('Finish recording');
  await waitFor(() => expect(pathname()).toMatch(/planning-edit$/), soon);
});

/** What the next command does happens, but nobody hears of it. */
const loseAnswer = (mode: Mode) =>
  sim.answer({ path: MODES[mode].command, method: 'POST', drop: 'answer', times: 1 });
const noNetwork = async () => {
  await screen.findByText(/^Network connection failed/);
  await press('Confirm');
};

test.each(modes)('%s: a start and a finish count, though their answers are lost', async (mode) => {
  await open(mode);
  loseAnswer(mode);
  await pressReady('Start recording');
  await noNetwork();
  await drawn(1);
  driveTo(3);
  await drawn(2);
  const recorded = route()!;

  loseAnswer(mode);
  await pressReady('Finish recording');
  // The finish must have reached the simulator before GET is cut off below. Its status is in the
  // body or in the query, depending on the mode; a request with neither gives NaN and doesn't
  // match.
  await sim.received.until(({ json, query }) => Number(json?.status ?? query.status) === 1);
  // The robot itself can't be asked either.
  const undo = sim.answer({ path: MODES[mode].command, method: 'GET', drop: true });
  await noNetwork();
  undo();
  // The robot has finished already, so this second press must lead to the editor with the recorded
  // points rather than report a missing route.
  await press('Finish recording');
  await waitFor(() => expect(pathname()).toMatch(/planning-edit$/), soon);
  await mapIsThere();
  await waitFor(() => expect(route()?.points).toEqual(recorded.points));
  expect(screen.queryByText(/No route/)).toBeNull();
});

test.each(modes)('%s: a cancel counts, though its answer is lost', async (mode) => {
  await open(mode);
  await record();
  loseAnswer(mode);
  await press('Back');
  await press('Cancel recording');
  // In the cloud mode the lost answer is told and the user cancels again. At the robot the first
  // press is enough.
  if (mode === 'cloud') {
    await noNetwork();
    await press('Back');
    await press('Cancel recording');
  }
  await waitFor(() => expect(pathname()).toBe(MODES[mode].home));
  await screen.findByText('Recording canceled');
  expect(screen.queryByText(/No route/)).toBeNull();
});

test('cloud: a recording that was left running can be discarded', async () => {
  await open('cloud', { scene: 'recording-route' });
  await pressReady('Start recording');
  await screen.findByText('A route is being recorded already');
  // Pushes a progress frame with no points, whose `msg` is JSON within the frame, and waits until
  // the scene has taken the id over.
  const tell = async (planId: string) => {
    const msg = JSON.stringify({ planId, mapId: '11', points: [], status: 0 });
    sim.push('fleet', { type: 'planrecord', msg });
    await waitFor(() => expect(route()?.id).toBe(planId));
  };
  // The dialog is still open and hides the page from queries, so the text below it is found only
  // with this option.
  const below = { includeHiddenElements: true };
  // 900 is not the plan of this page, which therefore stays ready to record. With 507, its own
  // plan, the page turns to recording while the same dialog is still open.
  await tell('900');
  await screen.findByText(/^Ready to record/, below);
  // It is the user's own after all.
  await tell('507');
  await screen.findByText(/^Recording Minimum/, below);
  await press('Confirm');
  await screen.findByText('Recording canceled');
  expect(route()).toBeUndefined();
  await record();
});

test('a robot neither drops a recording, nor begins one or looks for its place, once the user has another one', async () => {
  await open('cloud', { scene: 'recording-route' });
  await pressReady('Start recording');
  await screen.findByText('A route is being recorded already');
  sim.world.live = false;
  const isTold = async () => {
    await screen.findByText('Not done: you no longer use that device.');
    // Dismissed at once, so that the next call finds a message of its own and not this one.
    dismissAppToastV2();
  };
  // The robot is exchanged while the dialog is open, so the confirmation still concerns the former
  // one. Robot 102 has no location here, which leads the next start to the question about its
  // position.
  act(() => useRobotStore.getState().SET_ROBOT_INFO({ id: '102' }));
  await press('Confirm');
  await isTold();
  await press('Start recording');
  await screen.findByText('Robot position unknown');
  await press('Confirm');
  await isTold();
  act(() => useRobotStore.getState().SET_ROBOT_INFO({ id: '102', location: true }));
  await press('Start recording');
  await isTold();
  // The one request is that of the first start. Neither the confirmations nor the later start may
  // add another.
  expect(sim.received.find(MODES.cloud.command)).toHaveLength(1);
  expect(sim.received.find('/device/mapinit')).toEqual([]);
});

test('the robot is followed to where neither the card nor the joystick covers it', async () => {
  await open('cloud');
  await press('Remote control');
  await screen.findByLabelText('Joystick');
  // The card ends at 12 + 76 = 88 px, which is the height taken off at the head of the map below.
  // The event is fired by hand because the test renderer lays nothing out.
  const layout = { x: 12, y: 12, width: 240, height: 76 };
  fireEvent(screen.getByText(/^Ready to record/), 'layout', { nativeEvent: { layout } });
  const follow = jest.spyOn(sceneManager, 'followTarget');
  await screen.findByRole('button', { name: 'Follow the robot', disabled: false });
  await press('Follow the robot');
  // 232 px at the foot of the map, 88 at its head.
  await waitFor(() =>
    expect(follow).toHaveBeenCalledWith(expect.anything(), expect.closeTo(232 - 88, 0)),
  );
});

test.each([
  [500, 1],
  [200, 0],
])('a robot at %i of 600 px moves up %i times while the joystick covers it', async (at, times) => {
  await open('cloud');
  await mapIsThere();
  await screen.findByRole('button', { name: 'Follow the robot', disabled: false });
  const [robot] = useCloudLiveOverlayStore.getState().robots;
  // At scale 1 without rotation, the robot's place plus the translation is its place on screen,
  // here (200, `at`). With 232 of 600 px covered at the foot, everything below 368 is hidden: 500
  // has to move, 200 does not.
  const view = { scale: 1, rotation: 0, translateX: 200 - robot!.x, translateY: at - robot!.y };
  act(() => sceneManager.setSceneTransform(view));
  // Spying again on a method that is already spied on returns the same mock with its calls, so the
  // count is cleared before the joystick opens.
  const follow = jest.spyOn(sceneManager, 'followTarget').mockClear();
  await press('Remote control');
  await screen.findByLabelText('Joystick');
  expect(follow).toHaveBeenCalledTimes(times);
  await press('Remote control');
  await waitFor(() => expect(screen.queryByLabelText('Joystick')).toBeNull());
  // Closing the joystick has to bring back the exact view from before, whether or not the robot
  // was moved up.
  await waitFor(() => expect(sceneManager.getSceneTransform()).toEqual(view));
});

test('at the robot: a route that it has lost can be recorded again', async () => {
  await open('locale');
  await record();
  // The simulated robot forgets its recording, so the finish fails for good. The page must then
  // offer a start again instead of staying in a recording that nobody can end.
  sim.world.routeRecordings = [];
  await press('Finish recording');
  await screen.findByText('Failed to finish recording');
  await record();
});

test('at the robot: what became of one recording says nothing of the next', async () => {
  await open('locale');
  await record();
  // The cancel takes effect, but its answer is lost and GET is cut off as well, so the page can't
  // learn that the recording is over.
  loseAnswer('locale');
  const undo = sim.answer({ path: MODES.locale.command, method: 'GET', drop: true });
  await press('Back');
  await press('Cancel recording');
  await noNetwork();
  undo();
  await press('Finish recording');
  await record();
  // The first recording ended although its command seemed to fail. If that outcome were carried
  // over, this refusal would pass for a finish and the page would move on to the editor.
  sim.answer({ path: MODES.locale.command, method: 'POST', code: 400, message: 'Not now' });
  await press('Finish recording');
  await screen.findByText('Not now');
  expect(pathname()).toMatch(/record-plan$/);
});

test('the robot that began is told to finish, and no other one is driven meanwhile', async () => {
  await open('cloud');
  await record();
  sim.world.live = false;
  sim.push('fleet', { type: 'devicestatus', data: { id: '102', navStatus: 1 } });
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Remote control' })).toBeNull());
  expect(screen.queryByLabelText('Joystick')).toBeNull();
  await press('Finish recording');
  await waitFor(() => expect(statuses('cloud')).toEqual([0, 1]));
  // The user's robot is 102 by the time of the finish, yet the command must go to 101, which began
  // the route.
  expect(commands('cloud').map(({ robotId }) => robotId)).toEqual(['101', '101']);
});

test.each(modes)('%s: a robot that does not know its place finds it first', async (mode) => {
  await open(mode, { isLost: true });
  await pressReady('Start recording');
  await screen.findByText('Robot position unknown');
  await press('Cancel');
  await pressReady('Start recording');
  await screen.findByText('Robot position unknown');
  // Declining the question must not start a search for the position.
  expect(sim.world.locating.size).toBe(0);
  await press('Confirm');
  await screen.findByText(/^Locating the robot/);
  await waitFor(() => expect(sim.world.robots[0]!.isLost).toBe(false), soon);
  await waitFor(() => expect(screen.queryByText(/^Locating the robot/)).toBeNull(), soon);
  // Finding the position doesn't start the recording by itself; the user has to press again, as
  // `record` does.
  expect(commands(mode)).toEqual([]);
  await record();
});

test.each(modes)('%s: no route is recorded while the robot drives home', async (mode) => {
  await open(mode);
  const report = async (state: number) => {
    sim.world.robots[0]!.state = state;
    sim.tell();
    await waitFor(() => expect(robotNow(mode).state).toBe(state));
  };
  // State 3 stops the start before any command is sent, while state 5 below lets it through.
  await report(3);
  await pressReady('Start recording');
  await screen.findByText(/^The robot is driving by itself/);
  expect(commands(mode)).toEqual([]);
  await report(5);
  await record();
});

test('the robot itself goes on with the route that it records, also after a gap in the connection', async () => {
  // The page is opened for one plan while the robot records another. It waits for the finish
  // button, as the recording is running already, and then shows the robot's name for it.
  await open('locale', { scene: 'recording-route', isRecording: true });
  await screen.findByRole('header', { name: 'Night round' });
  await drawn(1);
  driveTo(3);
  await drawn(2);

  // Closing the sockets alone would let the app reconnect at once; the 503 keeps it away while two
  // more points are made. With those at the start and at 3, they give the four expected after
  // `restore`.
  const restore = sim.answer({ path: '/robot', status: 503 });
  for (const socket of sim.sockets) socket.close();
  for (const x of [5, 7]) {
    driveTo(x);
    await new Promise((passed) => setTimeout(passed, 500));
  }
  restore();
  await drawn(4);

  // The answer after a former gap comes only after that of the next one.
  const data = { ...(await getRecordPlan()).data, points: [] };
  const looks = () => sim.received.find('/map/recordPlan').length;
  // Counted only now, so that the test's own `getRecordPlan` above is not taken for a look by the
  // page.
  const before = looks();
  // Only the first look gets this late answer without points; the second is answered normally.
  // Applied on arrival, the late one would wipe out the four points, so the test outwaits it
  // before counting again.
  sim.answer({ path: '/map/recordPlan', code: 200, data, delay: 10_000, times: 1 });
  for (const count of [1, 2]) {
    for (const socket of sim.sockets) socket.close();
    await waitFor(() => expect(looks()).toBe(before + count), soon);
  }
  await new Promise((passed) => setTimeout(passed, 10_000));
  await drawn(4);
});

test('cloud: points that come after the answer to the finish belong to the route', async () => {
  await open('cloud');
  await record();
  await drawn(1);
  sim.world.live = false;
  await press('Finish recording');
  await sim.received.until(({ query }) => query.status === '1');
  const vertices = [1, 2, 3, 4].map((x) => ({ x, y: 0, heading: 0 }));
  // Each frame carries the whole route so far, three vertices and then four, and the pauses let
  // them come after the answer. The stored plan has to end with the last of them.
  for (const count of [3, 4]) {
    await new Promise((passed) => setTimeout(passed, 700));
    const plan = { ...sim.world.plans.at(-1)!, vertices: vertices.slice(0, count) };
    sim.push('fleet', { type: 'planrecord', msg: JSON.stringify(planRecord(plan, '')) });
  }
  await waitFor(() => expect(pathname()).toMatch(/planning-edit$/), soon);
  expect(sim.world.plans.at(-1)!.vertices).toHaveLength(4);
});

test('cloud: a route whose recording has outlived the app is finished from the list of plans', async () => {
  sim.reset('idle');
  const plan = { mapId: '11', name: 'Evening', type: PLAN_TYPE.RECORD_LINE };
  const { id: planId } = addPlan(sim.world, '11', plan.name, plan.type);
  // The recording starts and gets its first move before the app is opened, so the page can know it
  // only from what it is told, including the spacing of 0.3 shown later.
  startRouteRecording(sim.world, sim.world.robots[0]!, { ...plan, planId, interval: 0.3 });
  driveTo(1);
  await openApp(sim, '/map-page', { account: 'demo' });
  await screen.findByText('Lobby');
  await press('Plans');
  await pressReady('Edit Evening');
  await pressReady('Start recording');
  await screen.findByText(/^To continue it/);
  // Closing this dialog leaves the recording running, so the next move still adds to it.
  await press('Cancel');
  driveTo(3);
  await screen.findByText(/^Recording Minimum point spacing:\s0.3/);
  const { length } = route()!.points;
  expect(length).toBeGreaterThan(1);

  // The points are refused once as the recording finishes. The editor must open with them all the
  // same, and a later save must store as many as were drawn.
  sim.answer({ path: '/maps/plan/point/updateall', code: 400, message: 'Not now', times: 1 });
  await press('Finish recording');
  await waitFor(() => expect(pathname()).toBe('/map-page/planning-edit'), soon);
  await mapIsThere();
  await press('Back');
  await press('Continue editing');
  await press('Save');
  await screen.findByRole('radio', { name: /^Evening/ });
  expect(sim.world.plans.find(({ id }) => id === planId)?.vertices).toHaveLength(length);
});

test('cloud: what is driven under another screen is not lost', async () => {
  await open('cloud');
  await record();
  await drawn(1);
  act(() => router.push('/alarm-operation-list'));
  // The scene drops the route while the other screen is on top, so the return has to restore the
  // first point as well as the one made meanwhile.
  await waitFor(() => expect(route()).toBeUndefined());
  driveTo(3);
  await new Promise((passed) => setTimeout(passed, 500));
  sim.world.live = false;
  act(() => router.back());
  await drawn(2);
});
