/*
 * Runs the planning page inside the whole app against simulated servers, mostly once for the cloud
 * and once for a robot on its own network. A test sets up the simulated world, opens the page,
 * presses what a user would press, and then checks the screen, the stores, the requests received
 * and the world itself. Answers are delayed, refused or dropped on purpose to reach the moments
 * between a press and its result. A prepared answer must be set before the press that asks for it,
 * and robot status reaches the stores through `report`.
 */
import { act, screen, waitFor } from '@testing-library/react-native';
import { type Href, router } from 'expo-router';
import { fill, openApp, params, pathname, press, pressReady } from '@/jest/open-app';
import { mapIsThere } from '@/jest/open-map-editor';
import { expectStill } from '@/jest/still';
import { readTextParam } from '@/lib/route-record';
import { pressBack } from '@/platform/back';
import { robotRecord } from '@/simulator/fleet/device';
import { launchSimulators } from '@/simulator/in-test';
import { planRecord } from '@/simulator/plan-record';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { usePlanningStore } from '@/src/skiav1/scene/stores';
import { MapScene } from '@/src/skiav1/view/MapScene';
import { useRobotStore } from '@/stores';
import { useEditPlanStore } from '@/stores/edit-plan-store';
import { useAppLoadingStore } from '@/stores/feedback/loading';
import { dismissAppToastV2 } from '@/stores/feedback/toasts';
import { useLocaleRobotStore } from '@/stores/locale';
import { useTaskStatusStorage as useLocaleTask } from '@/stores/locale/task-status-store';
import { useTaskStatusStorage } from '@/stores/task-status-store';

const sim = launchSimulators();

beforeEach(() => {
  // With this off, the tests bring the robot's status themselves by calling `report`. The test
  // that follows a started plan to the home tab switches it on.
  sim.world.live = false;
  // Several tests provoke failures, whose warnings would fill the output.
  jest.spyOn(console, 'warn').mockImplementation();
});

type Mode = 'cloud' | 'robot';
const MODES = ['cloud', 'robot'] as const;

/** The robot's status, as a frame brings it. */
function report(mode: Mode) {
  const robot = sim.world.robots[0]!;
  // Compared with undefined and not by truth, so a task with 0 seconds still counts as running.
  const haveTaskRunning = robot.taskSeconds !== undefined;
  const taskId = haveTaskRunning ? 'T1' : '';
  // The two modes read different stores. The cloud takes a whole robot record, the robot's own
  // network single flags, where being lost is the reverse of `localization`.
  if (mode === 'cloud') {
    useRobotStore.getState().SET_ROBOT_INFO(robotRecord(robot, sim.world));
    useTaskStatusStorage.getState().setTaskBaseInfo({ taskId });
  } else {
    const localization = !robot.isLost;
    useLocaleRobotStore.getState().updateRobotRealtime({ haveTaskRunning, localization });
    useLocaleTask.getState().updateTaskStatus({ taskId });
  }
}

interface Situation {
  hasTask?: boolean;
  isLost?: boolean;
}

/** The plans of the lobby, whose robot stands away from its charging point. */
async function open(mode: Mode, { hasTask = false, isLost = false }: Situation = {}) {
  const taskSeconds = hasTask ? 540 : undefined;
  // Set before the app opens, so that its first requests already meet this state. An undefined
  // `taskSeconds` also clears a task that the robot had.
  Object.assign(sim.world.robots[0]!, { state: 1, driven: 12, isLost, taskSeconds });
  const path = mode === 'cloud' ? '/map-page' : '/pages-locale';
  await openApp(sim, `${path}/planning-page?mapId=11`, { account: 'demo', onRobot: true });
  // The robot's map has to equal the `mapId` of the address, or the page would treat the robot as
  // standing on another map. Both stores get it, so the same helper serves both modes.
  useRobotStore.getState().SET_ROBOT_MAP_ID('11');
  useLocaleRobotStore.getState().setRobotBaseInfo({ robotMapId: '11', robotMapName: 'Lobby' });
  report(mode);
  // The tests start with a loaded list; without this wait their first press could come before the
  // rows exist.
  await screen.findByText('Entrance hall');
}

const drawn = () => usePlanningStore.getState().graphics.map(({ id }) => id);
/**
 * One entry for each group, so the length counts the groups. The entry is the second item of the
 * group's first path, or undefined for a group without paths.
 */
const coverage = () => usePlanningStore.getState().areaPathGroups.map(({ paths }) => paths[0]?.[1]);
/**
 * The name is matched at its start only, since the radio's label goes on with the plan's type and
 * time. The role keeps it apart from the row's other buttons.
 */
const show = (name: string) => press(new RegExp(`^${name}`), 'radio');

const REACH = '/task/plan/reachable';
const START = '/task/planIssued';
/**
 * The request that asks the robot to find its position, as path and exact body for each mode. The
 * body is compared with `toEqual`, so an additional field fails the test too.
 */
const LOOK_UP = {
  cloud: [
    '/device/mapinit',
    { openid: 'openid-demo', token: expect.any(String), id: '101', type: '1', status: '1' },
  ],
  robot: [
    '/robot/initPoint',
    { position: { x: 0, y: 0, z: 0 }, orientation: { x: 0, y: 0, z: 0, w: 1 } },
  ],
} as const;

// Each row holds the mode, the robot's state, the answers to the questions in turn, the
// `reachChargePoint` of each expected start, and the number of look-ups. Two times "Confirm" gives
// [false, true]: the first start goes out after the first question, the second after the question
// about the charging point. A lost robot gets a look-up in place of that second start.
test.each(
  MODES.flatMap((mode) => [
    [mode, {}, ['Confirm', 'Confirm'], [false, true], 0] as const,
    [mode, { isLost: true }, ['Confirm', 'Confirm'], [false], 1] as const,
    [mode, {}, ['Cancel'], [], 0] as const,
    [mode, {}, ['Confirm', 'Cancel'], [false], 0] as const,
  ]),
)('%s: a start by a robot in %j, answered with %j', async (mode, robot, answers, starts, looks) => {
  await open(mode, robot);
  await press('Start Entrance hall');
  await press('Vacuuming', 'tab');
  await press('Power');
  // The coverage has to be drawn before the requests are counted, else a late path request would
  // look like one caused by the reports.
  await waitFor(() => expect(coverage()).toHaveLength(1));
  const lists = () =>
    ['/maps/plan/list', '/map/plans', '/map/plan/path'].flatMap((path) => sim.received.find(path));
  const before = lists().length;
  // Status comes in again and again while the page is open. It replaces objects in the stores, and
  // none of that may load the plans or their paths again.
  for (let i = 0; i < 3; i++) report(mode);
  await new Promise((passed) => setTimeout(passed, 50));
  expect(lists()).toHaveLength(before);

  await press('Confirm');
  const questions = [/^The robot is on Lobby/, /charging point first/];
  // The index ties answer and question together: the first answer belongs to the robot's map, the
  // second to the charging point. A "Cancel" is the last answer in its row, as no question comes
  // after it.
  for (const [i, answer] of answers.entries()) {
    await screen.findByText(questions[i]!);
    await press(answer);
  }
  // Nothing is to follow a "Cancel".
  if (answers.some((answer) => answer === 'Cancel')) {
    // The `waitFor` below would be content at its first look, so a start sent wrongly after the
    // "Cancel" needs this time to show up.
    await new Promise((passed) => setTimeout(passed, 100));
  }
  const [lookUp, body] = LOOK_UP[mode];
  await waitFor(() => {
    expect(sim.received.find(START)).toHaveLength(starts.length);
    const sent = sim.received.find(lookUp).map(({ form, json }) => json ?? form);
    // With 0 look-ups the expected array is empty, which also proves that a robot that knows its
    // place is not asked to locate itself.
    expect(sent).toEqual(Array(looks).fill(body));
  });
  // A robot on its own network tells that by itself.
  if (looks > 0 && mode === 'cloud') await screen.findByText(/^Locating the robot/);
  const sent = sim.received.find(START).map(({ json }) => json);
  // What was chosen in the dialog has to be in each start, also in the one sent again after the
  // second question.
  const gear = { taskMode: 2, cleanIntensity: 2 };
  expect(sent).toMatchObject(
    starts.map((reachChargePoint) => ({ ...gear, planId: '501', reachChargePoint })),
  );
  // Only a start with `reachChargePoint` true succeeds here. After it the map is cleared;
  // otherwise the plan's two graphics stay drawn.
  const hasStarted = starts.some(Boolean);
  if (hasStarted) await screen.findByText('Success');
  await waitFor(() => expect(drawn()).toHaveLength(hasStarted ? 0 : 2));
  expect(sim.world.robots[0]!.job?.planId).toBe(hasStarted ? '501' : undefined);
});

test('a yes starts and locates no robot once the user has another one', async () => {
  await open('cloud');
  await press('Start Entrance hall');
  await press('Confirm');
  await screen.findByText(/^The robot is on Lobby/);
  await press('Confirm');
  await screen.findByText(/charging point first/);
  // The robot changes while the second question is open, so the "Confirm" that follows was meant
  // for the former one.
  act(() => useRobotStore.getState().SET_ROBOT_INFO({ id: '102' }));
  await press('Confirm');
  await screen.findByText('Not done: you no longer use that device.');
  // This one start went out after the first question, when the robot was still the same.
  expect(sim.received.find(START)).toHaveLength(1);
  expect(sim.received.find(LOOK_UP.cloud[0])).toEqual([]);
});

test.each(MODES)(
  '%s: a running task ends first, and only one start runs at a time',
  async (mode) => {
    await open(mode, { hasTask: true });
    await press('Start Entrance hall');
    await press('Confirm');
    await screen.findByText(/Start again when the robot is idle/);
    // The first "Confirm" only ended the task. The user has to start again, and the empty START
    // list at the end shows that nothing was started for him.
    expect(sim.world.robots[0]!.taskSeconds).toBeUndefined();
    // The stores still hold the ended task until a new status comes in.
    report(mode);
    // The delay keeps the first check under way while the second "Confirm" is pressed. The refusal
    // then ends the attempt before any question or start.
    sim.answer({ path: REACH, code: 400, message: 'No way there', delay: 100 });
    await press('Start Along the windows');
    await press('Confirm');
    await press('Confirm');
    await screen.findByText('No way there');
    // One request in the whole test: the second "Confirm" added none, and neither did the first
    // attempt, which stopped at the running task.
    expect(sim.received.find(REACH)).toHaveLength(1);
    expect(sim.received.find(START)).toEqual([]);
  },
);

test.each(MODES)(
  '%s: whoever closes the dialog is not asked about its plan later',
  async (mode) => {
    await open(mode);
    await press('Start Entrance hall');
    sim.answer({ path: REACH, delay: 100, times: 1 });
    await press('Confirm');
    // The dialog must close while the check is already on its way, not before it was sent.
    await sim.received.until(({ path }) => path === REACH);
    act(pressBack);
    await press('Start Along the windows');
    // Longer than the delay of 100, so the late answer has arrived when the question is looked
    // for.
    await new Promise((passed) => setTimeout(passed, 300));
    expect(screen.queryByText(/^The robot is on Lobby/)).toBeNull();
  },
);

test.each(MODES)('%s: nobody leaves a start that has one question more', async (mode) => {
  await open(mode);
  await press('Start Entrance hall');
  await press('Confirm');
  await screen.findByText(/^The robot is on Lobby/);
  sim.answer({ path: START, delay: 100, times: 1 });
  await press('Confirm');
  // The loading cover tells that the start is under way; a back press before that would close the
  // dialog instead of testing the cover.
  await waitFor(() => expect(useAppLoadingStore.getState().visible).toBe(true));
  act(pressBack);
  await screen.findByText(/charging point first/);
});

test('cloud: the map shows the last choice, with the coverage of the chosen task mode', async () => {
  await open('cloud');
  // The robot goes offline: its plans stay.
  act(() => useRobotStore.getState().SET_ROBOT_INFO(null));
  await show('Entrance hall');
  await waitFor(() =>
    expect([drawn(), coverage()]).toEqual([['501', '5011'], [expect.anything()]]),
  );
  const [vacuumed] = coverage();
  await show('Entrance hall');
  // Choosing the same plan again is answered with the path that is already there.
  expect(sim.received.find('/map/plan/path')).toHaveLength(1);

  const list = '/maps/plan/list';
  sim.received.clear();
  // The first filter request gets an empty list, and late. By then the filter has changed twice,
  // so this answer must not replace the newer list.
  sim.answer({ path: list, delay: 200, times: 1, code: 200, data: [] });
  await press('Scrubbing');
  // Wait until the slow answer is taken: it is good for one request, and the next press must not
  // get it.
  await sim.received.until(({ path }) => path === list);
  await screen.findByText(/^Loading/);
  await press('Scrubbing');
  await waitFor(() => expect(coverage()[0]).toEqual(vacuumed));
  await press('Scrubbing');
  await waitFor(() =>
    expect([drawn(), coverage()[0] === vacuumed]).toEqual([['501', '5011'], false]),
  );
  // Outlasts the delay of 200. If the late empty list were accepted, the row looked for next would
  // be gone.
  await new Promise((passed) => setTimeout(passed, 250));
  expect(screen.getByText('Along the windows')).toBeTruthy();
  // One request for each of the three presses, in their order.
  expect(sim.received.find(list).map(({ form }) => form.modeType)).toEqual(['3', '', '3']);
});

test('robot: the map shows the last choice, and a second press hides it', async () => {
  await open('robot');
  // Slows down the first plan's data, so it arrives after the second plan was chosen and must not
  // be drawn over it.
  sim.answer({ path: '/map/virtualWall', delay: 200, times: 1 });
  await show('Entrance hall');
  await show('Along the windows');
  await new Promise((passed) => setTimeout(passed, 300));
  expect([drawn(), coverage()]).toEqual([['502'], []]);
  await show('Along the windows');
  await waitFor(() => expect(drawn()).toEqual([]));
});

// Without a type it is the first: an area that the user draws.
test.each([
  ['cloud', '', '/map-page/planning-edit'],
  ['cloud', 'Area Record', '/map-page/record-plan'],
  ['robot', '', '/pages-locale/planning-edit'],
  ['robot', 'Area Record', '/pages-locale/record-plan'],
] as const)('%s: a new plan (%s) leads to %s', async (mode, type, path) => {
  await open(mode);
  await press('Create cleaning area');
  await screen.findByDisplayValue('Planning001');
  if (type) {
    await press(type, 'radio');
    await screen.findByRole('radio', { name: type, checked: true });
  }
  // A name of blanks alone counts as none.
  await fill('Cleaning area name', ' ');
  await press('Next');
  await screen.findByText('Please enter plan name');
  // The percent sign and the ampersand have a meaning of their own in an address, so this name
  // shows whether it is encoded and decoded properly on the way to the next page.
  await fill('Cleaning area name', '50% & more');
  // Only the cloud creates the plan at this press, so only there can it fail: by a refusal, by a
  // success that brings no id, and by a lost answer. The dialog has to stay usable after each.
  if (mode === 'cloud') {
    sim.answer({ path: '/maps/plan/add', code: 400, message: 'Too many plans', times: 1 });
    await press('Next');
    await screen.findByText('Too many plans');
    sim.answer({ path: '/maps/plan/add', code: 200, data: {}, times: 1 });
    await press('Next');
    await screen.findByText('Failed to add');
    sim.answer({ path: '/maps/plan/add', drop: 'answer', times: 1 });
    await press('Next');
    await screen.findByText(/^Network connection failed/);
    await press('Confirm');
  }
  await press('Next');
  await waitFor(() => expect(pathname()).toBe(path));
  expect(readTextParam(params().planName)).toBe('50% & more');

  const created = sim.world.plans.filter(({ name }) => name === '50% & more');
  // In the cloud "Next" was pressed four times with this name, yet one plan exists, and the next
  // page got its id. On the robot there is none so far.
  expect(created.map(({ id }) => id)).toEqual(mode === 'cloud' ? [params().planId] : []);
  if (mode === 'cloud') {
    const { recordPlanDraft } = useEditPlanStore.getState();
    expect(recordPlanDraft).toMatchObject({
      planId: params().planId,
      points: [],
      virtualWalls: [],
    });
  }
});

test.each(MODES)('%s: only an idle robot records a plan, and on its own map', async (mode) => {
  // Else its row has the name of the type that is chosen below.
  sim.world.plans[1]!.type = 1;
  await open(mode, { hasTask: true });
  const recording = () => screen.queryByRole('radio', { name: 'Area Record' });
  await press('Create cleaning area');
  // One that is drawn needs no robot.
  await press('Path Draw', 'radio');
  await screen.findByRole('radio', { name: 'Path Draw', checked: true });
  await press('Area Record', 'radio');
  await press('Confirm');
  await waitFor(() => expect(sim.world.robots[0]!.taskSeconds).toBeUndefined());
  // Agreeing to end the task does not choose the type as well: the user has to press it again.
  expect(recording()).not.toBeChecked();
  // Changes both stores, so the same steps hold for either mode.
  const moveTo = (robotMapId: string) =>
    act(() => {
      useRobotStore.getState().SET_ROBOT_MAP_ID(robotMapId);
      useLocaleRobotStore.getState().setRobotBaseInfo({ robotMapId });
    });
  // The page shows map 11. On map 12 the robot cannot record for it, and the choice disappears.
  moveTo('12');
  expect(recording()).toBeNull();
  // An id may come as a number.
  moveTo(11 as never);
  expect(recording()).toBeOnTheScreen();
  // `getBy` throws if nothing is found: the dialog and its name have outlived the changes of map.
  screen.getByDisplayValue('Planning001');
});

test.each(MODES)('%s: whoever comes back while a plan is deleted finds it gone', async (mode) => {
  await open(mode);
  const [page, remove, list] = {
    cloud: ['/map-page', '/maps/plan/remove', '/maps/plan/list'],
    robot: ['/pages-locale', '/map/plan', '/map/plans'],
  }[mode];
  // Long enough for the page to be left and opened again before the removal is answered.
  sim.answer({ path: remove, delay: 1000 });
  await press('Delete Entrance hall');
  await press('Confirm');
  await sim.received.until(({ path }) => path === remove);
  // Else the first visit's list request would end the wait for the second one's.
  sim.received.clear();
  router.back();
  router.push(`${page}/planning-page?mapId=11` as Href);
  await sim.received.until(({ path }) => path === list);
  await screen.findByText('Along the windows');
  expect(screen.queryByText('Entrance hall')).toBeNull();
});

test('cloud: a plan that was not recorded is no plan', async () => {
  async function record() {
    await pressReady('Start recording');
    await screen.findByRole('button', { name: 'Finish recording', disabled: false });
  }
  await open('cloud');
  const plans = sim.world.plans.length;
  sim.answer({ path: '/maps/plan/remove', delay: 200 });
  // Four ways to leave a recording without a plan. The plan already exists on the server once the
  // recording page opens, so each way has to end with its removal.
  for (const way of ['not begun', 'cancelled', 'cancelled, and nobody heard of it', 'lost']) {
    const isBegun = way !== 'not begun';
    await press('Create cleaning area');
    await press('Area Record', 'radio');
    await press('Next');
    await waitFor(() => expect(pathname()).toBe('/map-page/record-plan'));
    expect(sim.world.plans).toHaveLength(plans + 1);
    if (isBegun) await record();
    // The server no longer knows the recording, so the first cancel is answered with an error; the
    // user goes back and cancels once more below.
    if (way === 'lost') {
      sim.world.routeRecordings = [];
      await press('Back');
      await press('Cancel recording');
      await screen.findByText(/^No route/);
    }
    await press('Back');
    // Here the cancel loses its answer. The second try, shared with the other ways, has to clear
    // up whether or not the first one took effect.
    if (way.endsWith('heard of it')) {
      sim.answer({ path: '/device/recordplan', drop: 'answer', times: 1 });
      await press('Cancel recording');
      await screen.findByText(/^Network connection failed/);
      await press('Confirm');
      sim.answer({ path: '/device/recordplan', delay: 200 });
      await press('Back');
    }
    if (isBegun) await press('Cancel recording');
    await screen.findByText('Entrance hall');
    // Checked without waiting: when the list is on the screen, the plan must already be removed,
    // even though the removal is slow.
    expect(sim.world.plans).toHaveLength(plans);
    expect(screen.queryByText('Planning001')).toBeNull();
  }
  // From here on a recording is finished, which must not remove the plan. The count is compared
  // once the editor is open.
  const removals = sim.received.find('/maps/plan/remove').length;
  await press('Create cleaning area');
  await press('Area Record', 'radio');
  await press('Next');
  await record();
  await press('Back');
  await press('Keep recording');
  await press('Finish recording');
  await waitFor(() => expect(pathname()).toBe('/map-page/planning-edit'));
  await screen.findByRole('header', { name: 'Planning001' });
  expect(sim.received.find('/maps/plan/remove')).toHaveLength(removals);

  await mapIsThere();
  await press('Back');
  // The finished recording was not saved, so leaving the editor drops the plan after all.
  await press('Confirm & Leave');
  await screen.findByText('Entrance hall');
  await waitFor(() => expect(sim.world.plans).toHaveLength(plans));
  expect(screen.queryByText('Planning001')).toBeNull();
});

test('cloud: a new plan goes when its editor is left without a save, if the server holds nothing of it', async () => {
  await open('cloud');
  const [hall, route] = sim.world.plans;
  // An older plan without vertices looks just like a new one that was left empty. It is edited and
  // left further down, and must survive.
  route!.vertices = [];
  const ids = sim.world.plans.map(({ id }) => id);
  const leave = async () => {
    await waitFor(() => expect(pathname()).toBe('/map-page/planning-edit'));
    await mapIsThere();
    await press('Back');
    await screen.findByText('Entrance hall');
  };
  const create = async () => {
    const { length } = sim.world.plans;
    await press('Create cleaning area');
    await press('Next');
    await waitFor(() => expect(sim.world.plans).toHaveLength(length + 1));
  };
  // Something comes over the page before the editor does.
  sim.answer({ path: '/maps/plan/add', delay: 300, times: 1 });
  const created = create();
  await waitFor(() => expect(sim.received.find('/maps/plan/add')).toHaveLength(1));
  // The page is covered while the creation is still on its way, so no editor opens, and the plan
  // has to go when the user returns.
  act(() => router.push('/setting'));
  await created;
  act(() => router.back());
  await waitFor(() => expect(sim.world.plans.map(({ id }) => id)).toEqual(ids));

  await create();
  // The list lacks it once, and the user begins another one.
  sim.answer({ path: '/maps/plan/list', code: 200, data: [planRecord(hall!, '')], times: 1 });
  await leave();
  await create();
  // An id may come as a number.
  const data = sim.world.plans.map((plan) => ({
    ...planRecord(plan, ''),
    planId: Number(plan.id),
  }));
  sim.answer({ path: '/maps/plan/list', code: 200, data, times: 1 });
  await leave();
  await waitFor(() => expect(sim.world.plans.map(({ id }) => id)).toEqual(ids));
  expect(screen.queryByText('Planning001')).toBeNull();

  await press(`Edit ${route!.name}`);
  await leave();
  await screen.findByText(route!.name);

  // The new one shows then, not the one that was tapped before.
  await show('Entrance hall');
  await create();
  // Stands for a save: the server now holds vertices for the new plan, so it has to stay.
  sim.world.plans.at(-1)!.vertices = hall!.vertices;
  await leave();
  const row = await screen.findByRole('radio', { name: 'Planning001', checked: true });
  // A new plan comes first in the list, although the server holds it last.
  expect(screen.getAllByRole('radio')[0]).toBe(row);
  expect(drawn()).toEqual([sim.world.plans.at(-1)!.id]);
  // One for the plan whose editor never opened and two for those left empty. The older plan
  // without vertices and the saved one caused none.
  expect(sim.received.find('/maps/plan/remove')).toHaveLength(3);
});

test.each(MODES)('%s: a plan that the robot works on stays as it is', async (mode) => {
  await open(mode, { hasTask: true });
  await press('Delete Entrance hall');
  await screen.findByText(/can't be changed now/);
  // The robot mode gives the message in a dialog, the cloud in a toast, so each is closed in its
  // own way.
  if (mode === 'robot') await press('Confirm');
  else act(() => dismissAppToastV2());
  // The same words are expected again below; a message still open from the deletion would satisfy
  // that check.
  await waitFor(() => expect(screen.queryByText(/can't be changed now/)).toBeNull());
  await press('Edit Entrance hall');
  await screen.findByText(/can't be changed now/);
  expect(pathname()).toMatch(/planning-page$/);
});

test.each([
  ['cloud', 'Delete this plan?', '/maps/plan/remove'],
  // It names how many tasks use the plan.
  ['robot', /"Along the windows".* 1\.$/, '/map/plan'],
] as const)('%s: a plan is there until its deletion is agreed to', async (mode, question, path) => {
  await open(mode, { hasTask: mode === 'robot' });
  const remove = async (answer = 'Confirm') => {
    await press('Delete Along the windows');
    await screen.findByText(question);
    await press(answer);
  };
  await remove('Cancel');
  sim.answer({ path, code: 400, message: 'Not now', times: 1 });
  await remove();
  await screen.findByText('Not now');
  // On the robot the refusal is a dialog as well and has to be closed before the next press.
  if (mode === 'robot') await press('Confirm');
  expect(screen.getByText('Along the windows')).toBeTruthy();
  await remove();
  await waitFor(() => expect(screen.queryByText('Along the windows')).toBeNull());
  expect(sim.world.plans.some(({ id }) => id === '502')).toBe(false);
  // One refused and one carried out; the cancelled attempt sent nothing.
  expect(sim.received.find(path)).toHaveLength(2);
});

test.each(MODES)('%s: a plan that is listed as deleted is in no list', async (mode) => {
  const path = { cloud: '/maps/plan/list', robot: '/map/plans' }[mode];
  // The index serves as the mark: the first plan gets 0 and stays, the second gets 1 and has to be
  // left out.
  const data = sim.world.plans.map((plan, i) => ({ ...planRecord(plan, ''), deleted: i }));
  sim.answer({ path, code: 200, data });
  await open(mode);
  expect(screen.queryByText('Along the windows')).toBeNull();
});

test.each(MODES)('%s: a plan that went without an answer leaves the list', async (mode) => {
  await open(mode);
  const path = { cloud: '/maps/plan/remove', robot: '/map/plan' }[mode];
  sim.answer({ path, drop: 'answer', times: 1 });
  await press('Delete Along the windows');
  await press('Confirm');
  await screen.findByText(/^Network connection failed/);
  // Without an answer the page cannot know whether the plan was deleted. It loads the list again,
  // and that list decides.
  await waitFor(() => expect(screen.queryByText('Along the windows')).toBeNull());
});

const IMAGE = '/files/map/11.png';

/** As the user gets there, with the records of the map that this leaves. */
async function openByMap(mode: Mode) {
  sim.reset('idle');
  // Set once more, as the reset comes after the `beforeEach`.
  sim.world.live = false;
  const start = { cloud: '/map-page', robot: '/pages-locale/home' }[mode];
  await openApp(sim, start, { account: 'demo', onRobot: true });
  if (mode === 'robot') {
    await press('Maps');
    await press(/Lobby/);
  }
  report(mode);
  await screen.findByText('Lobby');
  await press('Plans');
  await screen.findByText('Entrance hall');
}

test.each([
  ['cloud', 'fleet', ['/maps/plan/list', '/map/shape', IMAGE]],
  ['robot', 'robot', ['/map/plans', '/map/mapInfo', '/map/shapes', '/map/points', IMAGE]],
] as const)(
  '%s: each return from the editor loads once, and reports draw no plan anew',
  async (mode, side, paths) => {
    await openByMap(mode);
    // Twice, as something left over from the first visit to the editor may only show at the second
    // return.
    for (let i = 0; i < 2; i++) {
      await press('Edit Entrance hall');
      await waitFor(() => expect(pathname()).toMatch(/planning-edit$/));
      await mapIsThere();
      await press('Area Draw');
      // Leaves a selection behind in the shared scene manager, which the list page must cope with
      // after the return.
      act(() => sceneManager.setSelectedPlanningControlPoint('point_0'));
      await expectStill(sim, side);
      await press('Back');
      await screen.findByRole('radio', { name: /Entrance hall/ });
      await sim.received.until(({ path }) => path === IMAGE);
      await mapIsThere();
      await waitFor(() => expect(screen.queryByText('Map loading')).toBeNull());
      // Path and count are compared as pairs, so a failure names the request that was sent too
      // often or not at all.
      expect(paths.map((path) => [path, sim.received.find(path).length])).toEqual(
        paths.map((path) => [path, 1]),
      );
      // A scene of the editor that stayed mounted would be a second one here.
      expect(screen.UNSAFE_getAllByType(MapScene)).toHaveLength(1);
    }

    await show('Entrance hall');
    await waitFor(() => expect(coverage()).toHaveLength(1));
    await expectStill(sim, side);
  },
);

test('a plan that is started is the task that the home tab leads to', async () => {
  await openByMap('cloud');
  // The start has to travel on to the home tab as robot status, which needs the simulated world to
  // run.
  sim.world.live = true;
  await press('Start Along the windows');
  await press('Confirm');
  await screen.findByText(/^The robot is on Lobby/);
  // The delay makes the busy state last long enough to be seen.
  sim.answer({ path: START, delay: 200, times: 1 });
  await press('Confirm');
  // The page takes no other press until the robot has answered.
  await waitFor(() =>
    expect(screen.getByRole('button', { name: 'Start Along the windows' })).toBeBusy(),
  );
  await waitFor(() =>
    expect(sim.world.robots[0]).toMatchObject({ state: 2, job: { planId: '502' } }),
  );
  await press('Back');
  await press('Back');
  await screen.findByText('Operating');
  await press(/Lobby robot/);
  await screen.findByRole('button', { name: 'Along the windows' });
});

test.each(MODES)('%s: a new plan gets no name before the others are known', async (mode) => {
  await open(mode);
  sim.world.plans[0]!.name = 'Planning001';
  const path = mode === 'cloud' ? '/maps/plan/list' : '/map/plans';
  await press('Edit Entrance hall');
  await waitFor(() => expect(pathname()).toMatch(/planning-edit$/));
  // Two failures: one for the return from the editor, one for the request that the "Create" press
  // makes. The third request gets the true list.
  sim.answer({ path, code: 400, message: 'Busy', times: 2 });
  router.back();
  await screen.findAllByText('Busy');
  if (mode === 'robot') await press('Confirm');
  const failed = sim.received.find(path).length;
  await press('Create cleaning area');
  await waitFor(() => expect(sim.received.find(path)).toHaveLength(failed + 1));
  if (mode === 'robot') await press('Confirm');
  expect(screen.queryByDisplayValue(/^Planning/)).toBeNull();
  await press('Create cleaning area');
  // Planning001 is taken by the renamed plan, so the next free number is 002. A name suggested
  // without the list would have been a duplicate.
  await screen.findByDisplayValue('Planning002');
});

test('without a robot there are no plans to wait for', async () => {
  await openApp(sim, '/map-page/planning-page', { account: 'demo' });
  await screen.findByText('No data now');
});

test('robot: an answer without a list holds no plans', async () => {
  await open('robot');
  // Has no limit in times, so a repeated request gets the same answer without a list.
  sim.answer({ path: '/map/plans', code: 200, data: {} });
  await press('Edit Entrance hall');
  await waitFor(() => expect(pathname()).toMatch(/planning-edit$/));
  router.back();
  await screen.findByText('No data now');
});

test('after an edit the list is another one, and a late answer opens nothing', async () => {
  await open('cloud');
  await press('Edit Entrance hall');
  await waitFor(() => expect(pathname()).toBe('/map-page/planning-edit'));
  expect(useEditPlanStore.getState().recordPlanDraft).toMatchObject({ planId: '501' });
  sim.answer({ path: '/maps/plan/list', delay: 200, times: 1 });
  sim.world.plans[0]!.name = 'Planning007';
  router.back();
  await screen.findByText(/^Loading/);
  // The former list must not stay visible while the new one loads, or an edit could begin with
  // outdated data.
  expect(screen.queryByText('Entrance hall')).toBeNull();
  await press('Create cleaning area');
  await screen.findByDisplayValue('Planning001');
  // The dialog opened before the list was there and suggested 001. With Planning007 in the list
  // the suggestion becomes 7 + 1 = 008.
  await screen.findByDisplayValue('Planning008');

  sim.answer({ path: '/maps/plan/add', delay: 200 });
  await press('Next');
  await sim.received.until(({ path }) => path === '/maps/plan/add');
  // What comes of it would open by itself.
  await press('Cancel');
  // "Cancel" has no effect while the creation is under way: the dialog is still open with its
  // name.
  screen.getByDisplayValue('Planning008');
  router.push('/alarm-operation-list');
  // Twice the delay of 200. The answer comes in by then, and it must not open the editor over the
  // page the user has gone to.
  await new Promise((passed) => setTimeout(passed, 400));
  expect(pathname()).toBe('/alarm-operation-list');
});

test('cloud: an edit begins with the plan as others have left it, unless they have deleted it', async () => {
  await open('cloud');
  const [hall] = sim.world.plans;
  hall!.name = 'Hall';
  hall!.vertices.pop();
  await press('Edit Entrance hall');
  await screen.findByRole('header', { name: 'Hall' });
  // The list page still had the old shape, so three points prove that the editor took the plan
  // from the server, without the vertex removed above.
  await waitFor(() =>
    expect(usePlanningStore.getState().graphics[0]).toMatchObject({ points: { length: 3 } }),
  );
  router.back();
  await screen.findByRole('button', { name: 'Edit Hall' });
  sim.world.plans.shift();
  await press('Edit Hall');
  await screen.findByText('This plan no longer exists.');
  // The page loads the list again after the message, and the row of the deleted plan goes.
  await waitFor(() => expect(screen.queryByText('Hall')).toBeNull());
});
