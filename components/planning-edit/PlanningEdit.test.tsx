/*
 * Drives the planning editor through the app's own pages, against simulated servers, once as the
 * cloud shows it and once as the robot does. In cloud mode changes gather in the editor until Save
 * sends them together; in robot mode each Done or confirmed deletion is stored by itself. A test
 * opens the editor, draws through the scene manager, and then compares the requests and the plans
 * in `sim.world` with what should have been stored. `sim.answer` replaces an answer by a refusal,
 * a lost connection or odd data, and much of the file is about pressing again after that without
 * storing anything twice.
 */
import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { fill, openApp, params, pathname, press } from '@/jest/open-app';
import { mapIsThere } from '@/jest/open-map-editor';
import { readTextParam, writeTextParam } from '@/lib/route-record';
import { robotRecord } from '@/simulator/fleet/device';
import { launchSimulators } from '@/simulator/in-test';
import { planRecord, wallRecord } from '@/simulator/plan-record';
import { linePlan, type Wall } from '@/simulator/world/plans';
import { cloudPlanConverters } from '@/src/skiav1/converters/plans';
import type { RectGraphic, ScenePoint, VertexGraphic } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { usePlanningStore } from '@/src/skiav1/scene/stores';
import { insertPlanVertex } from '@/src/skiav1/scene/vertices';
import { MapScene } from '@/src/skiav1/view/MapScene';
import { useRobotStore } from '@/stores';
import { useEditPlanStore } from '@/stores/edit-plan-store';
import { useAppLoadingStore } from '@/stores/feedback/loading';

const sim = launchSimulators();

beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation();
});

type Mode = 'cloud' | 'robot';
const MODES = ['cloud', 'robot'] as const;
const PATHS = { cloud: '/map-page', robot: '/pages-locale' } as const;

/** The planning page of the lobby, whose robot reports nothing by itself. */
async function openPlans(mode: Mode) {
  // Set before the app opens, so that no report comes in between; the robot's record is then put
  // into the store by hand.
  sim.world.live = false;
  await openApp(sim, `${PATHS[mode]}/planning-page?mapId=11`, { account: 'demo', onRobot: true });
  useRobotStore.getState().SET_ROBOT_INFO(robotRecord(sim.world.robots[0]!, sim.world));
  await screen.findByText(sim.world.plans[0]!.name);
}

async function isOpen() {
  await waitFor(() => expect(pathname()).toMatch(/planning-edit$/));
  await mapIsThere();
  // Forgets the requests that led here, so `sent()` starts empty with an open editor. Coming back
  // to the editor through this helper clears the list again.
  sim.received.clear();
}

async function edit(mode: Mode, name: string) {
  await openPlans(mode);
  await press(`Edit ${name}`);
  await isOpen();
}

/** A new plan, which the user is to draw. */
async function create(mode: Mode, name: string) {
  await openPlans(mode);
  await press('Create cleaning area');
  await fill('Cleaning area name', name);
  await press('Next');
  await isOpen();
}

/** Straight from a drive along the windows, before anything of it is stored. */
async function openRecorded(mode: Mode) {
  await openPlans(mode);
  const plan = linePlan('507', '11', 'Driven', [
    { x: 1, y: 2 },
    { x: 4, y: 2 },
  ]);
  const params = { mapId: '11', planType: 1, planName: writeTextParam('Driven') };
  // The cloud already knows a recorded plan by its id, though without vertices, and the route
  // names that id. For the robot there is nothing but a draft with a provisional id, and the route
  // carries none. Each mode also keeps its draft in a store of its own.
  const isCloud = mode === 'cloud';
  if (isCloud) {
    sim.world.plans.push({ ...plan, vertices: [] });
    useEditPlanStore.getState().setNewPlan({ ...planRecord(plan, ''), virtualWalls: [] });
  } else {
    const draft = { ...planRecord(plan, ''), planId: 'planningId_1' };
    usePlanningStore.getState().setRecordPlanDraft(draft);
  }
  router.push({
    pathname: `${PATHS[mode]}/planning-edit`,
    params: { ...params, fromRecordPlan: '1', ...(isCloud && { planId: '507' }) },
  });
  await isOpen();
}

const items = () => sceneManager.planningGraphics;
/**
 * The plan comes first and its walls follow, with a newly drawn wall at the end.
 */
const ids = () => items().map(({ id }) => id);
const inHand = () => sceneManager.selectedPlanningGraphic;
const take = (id: string) => act(async () => sceneManager.setSelectedPlanningId(id));
const addVertices = (points: ScenePoint[]) =>
  act(async () => {
    for (const point of points) sceneManager.addPlanningPointToDrawing(point);
  });
const askToRemoveWall = async () => {
  // The scene asks for the deletion through this prop, so it is called directly. The last scene is
  // the one on top, as pages below it may still be mounted.
  screen.UNSAFE_getAllByType(MapScene).at(-1)!.props.onRequestDeleteWall?.();
  await press('Confirm');
};
/**
 * For deletions that succeed. A test that refuses one uses `askToRemoveWall`, because the wall
 * then stays in hand and this would wait in vain.
 */
const removeWall = async () => {
  await askToRemoveWall();
  await waitFor(() => expect(inHand()).toBeUndefined());
};
/** The one in hand, by a quarter. */
const turnWall = () => {
  // The angle is set, not added: turning the same wall twice leaves it as after the first time.
  const { id, transform } = inHand() as RectGraphic;
  const turned = { ...transform!, rotation: Math.PI / 2 };
  return act(async () => sceneManager.updatePlanningGraphic(id, { transform: turned }));
};
/** With an alert, as the robot's answers are. */
const isTold = async (message: string | RegExp) => {
  await screen.findByText(message);
  await press('Confirm');
  await mapIsThere();
};
const isBack = () => waitFor(() => expect(pathname()).toMatch(/planning-page$/));
/**
 * Reads by GET are left out, but a read that goes by POST, such as `/maps/plan/list`, is still in
 * the list.
 */
const sent = () =>
  sim.received.all
    .filter(({ method }) => !['GET', 'FRAME', 'OPTIONS'].includes(method))
    .map(({ method, path }) => `${method} ${path}`);

const SAVE_ALL = '/maps/plan/point/updateall';
const VERTICES = '/map/structuredPoint';

/**
 * Three vertices, the fewest an area may have. Ten scene units make one unit of the world, so x 40
 * is stored as 4.
 */
const TRIANGLE = [
  { x: 10, y: -20 },
  { x: 40, y: -20 },
  { x: 40, y: -50 },
];

test('cloud: one request holds the route with its headings and all walls, and closes the editor', async () => {
  const plan = sim.world.plans.find(({ id }) => id === '502')!;
  const hall = sim.world.plans.find(({ id }) => id === '501')!;
  // An old server leaves out an id.
  plan.walls = ['81', '82', undefined].map((id) => ({ ...hall.walls[0]!, id: id as string }));
  await edit('cloud', 'Along the windows');
  expect(ids()).toEqual(['502', '81', '82', undefined]);
  await waitFor(() => expect(sceneManager.businessPoints).not.toEqual([]));

  await take('502');
  const route = inHand() as VertexGraphic;
  const points = [...route.points];
  points.splice(1, 0, { x: -30, y: 54 });
  // Points and the rest of what a new vertex changes go in one update, so that the headings stay
  // with their vertices. The new x of -30 is the -3 in the second place of the request below.
  await act(async () =>
    sceneManager.updatePlanningGraphic('502', { points, ...insertPlanVertex(route, 1) }),
  );
  await press('Done');
  await press('Back');
  await press('Continue editing');
  await take('81');
  await turnWall();
  await press('Done');
  await take('82');
  await removeWall();
  await press('Virtual wall');
  // This wall is drawn and removed before any save, so it must not turn up in the request at all,
  // not even as deleted.
  await removeWall();
  await press('Virtual wall');
  await press('Done');
  // It isn't stored yet, and stays when a later change is given up.
  await take(ids().at(-1)!);
  await turnWall();
  // Cancel gives up the turn but not the wall, which a Done has already taken into the plan.
  await press('Cancel');
  await press('Confirm');
  await waitFor(() => expect(inHand()).toBeUndefined());
  expect(sent()).toEqual([]);

  await press('Back');
  await press('Continue editing');
  // The delay keeps the request under way long enough to see the loading state.
  sim.answer({ path: SAVE_ALL, delay: 100, times: 1 });
  // The robot goes offline: the plan is still for it.
  act(() => useRobotStore.getState().SET_ROBOT_INFO(null));
  await press('Save');
  // Nobody leaves meanwhile: what he would discard is stored whatever he says.
  await waitFor(() => expect(useAppLoadingStore.getState().visible).toBe(true));
  await isBack();
  const [request, ...more] = sim.received.find(SAVE_ALL);
  expect(more).toEqual([]);
  // The robot's id is still in the request although the store has held no robot since before the
  // press.
  expect(request!.form).toMatchObject({ planId: '502', robotId: '101' });
  const vertices = JSON.parse(request!.form.points!);
  // Compares the order of the keys too, not just their names.
  expect(Object.keys(vertices[0])).toEqual('index deleted x y z ox oy oz ow'.split(' '));
  expect(vertices.map(({ x }: ScenePoint) => x)).toEqual([-9, -3, 2, 13, 13]);
  // 1.571 is a quarter turn, rounded to three places. It still belongs to the same corner although
  // a vertex was put in before it; the new vertex has heading 0.
  const headings = plan.vertices.map(({ heading }) => Number(heading.toFixed(3)));
  expect(headings).toEqual([0, 0, 0, 1.571, 0]);
  const walls = JSON.parse(request!.form.walls!);
  // The new wall goes with an empty id, and the wall that came without one still has none. The
  // deleted wall is named as well, with `deleted` 1, after those that stay.
  expect(walls.map(({ wallId, deleted }: Record<string, unknown>) => [wallId, deleted])).toEqual([
    ['81', 0],
    [undefined, 0],
    ['', 0],
    ['82', 1],
  ]);
  const corners = walls[0].points.split(',').map((part: string) => Number(Number(part).toFixed(3)));
  expect(corners).toHaveLength(12);
  // There are three numbers to a corner, so places 0 and 6 are the x of two opposite corners. The
  // turned wall spans from -2.2 to -1.8; which corner comes first doesn't matter.
  expect([Math.max(corners[0], corners[6]), Math.min(corners[0], corners[6])]).toEqual([
    -1.8, -2.2,
  ]);
});

test('cloud: a new wall is not left without a question; a deleted one is back with the plan', async () => {
  await edit('cloud', 'Entrance hall');
  await press('Virtual wall');
  await press('Done');
  await press('Back');
  await press('Continue editing');
  await take('5011');
  await removeWall();
  // Another map takes the scene.
  router.push('/map-page');
  await waitFor(() => expect(ids()).toEqual([]));
  router.back();
  // Coming back loads the plan anew: the wall that was drawn but not saved is gone, and the one
  // that was removed but not saved is there again.
  await waitFor(() => expect(ids()).toEqual(['501', '5011']));
  await mapIsThere();
  await press('Save');
  await isBack();
  const walls = JSON.parse(sim.received.last(SAVE_ALL)!.form.walls!);
  expect(walls).toMatchObject([{ wallId: '5011', deleted: 0 }]);
});

test('cloud: a new wall whose answer was lost is stored once, as it is now', async () => {
  const hall = sim.world.plans.find(({ id }) => id === '501')!;
  await edit('cloud', 'Entrance hall');
  await press('Virtual wall');
  // The request is carried out and just its answer gets lost, so the server has the wall while the
  // editor is told of a failure.
  sim.answer({ path: SAVE_ALL, drop: 'answer', times: 1 });
  await press('Save');
  await isTold(/^Network connection failed/);
  // Held before the second save, to show afterwards that the same wall has taken the new place and
  // no second one was added.
  const [, lost] = hall.walls;
  await turnWall();
  await press('Save');
  await isBack();
  expect(hall.walls.map(({ id }) => id)).toEqual(['5011', expect.any(String)]);
  expect(hall.walls[1]!.corners).not.toEqual(lost!.corners);
});

test('cloud: what others draw while an editor is open stays, unless its user has changed the same', async () => {
  const hall = sim.world.plans.find(({ id }) => id === '501')!;
  const box = hall.walls[0]!;
  // Four walls of one shape, set apart by `x`. Further down `x` also tells who moved a wall: its
  // user's stay below 3, those of others go to 5.
  const wall = (id: string, x: number): Wall => ({
    ...box,
    id,
    expansion: 0.5,
    // Turned: no two ways of reckoning agree on its last digits.
    corners: [0.1, 0.7, 0.4, -0.2].map((y, i) => ({ x: x + i / 3, y })),
  });
  hall.walls = ['81', '82', '83', '84'].map((id, i) => wall(id, i));
  await edit('cloud', 'Entrance hall');
  // The user turns 82 and 83, removes 84 and draws one more; 81 he leaves alone.
  for (const id of ['82', '83']) {
    await take(id);
    await turnWall();
    await press('Done');
  }
  await take('84');
  await removeWall();
  await press('Virtual wall');
  await press('Done');

  const outline = hall.vertices.map(({ x, y }) => ({ x: x + 0.3, y, heading: 0 }));
  hall.vertices = outline;
  const [drawn] = items().slice(-1);
  const { points } = cloudPlanConverters.wallGraphicToBackend(drawn!);
  // Another user's wall on the very spot of the one just drawn. It has an id of its own and must
  // survive beside the drawn one, even when that one is looked for after the lost answer.
  const samePlace = { ...wall('85', 0), corners: points.map(({ x, y }) => ({ x, y })) };
  // The third one is gone.
  hall.walls = [wall('81', 5), wall('82', 5), wall('84', 5), samePlace];
  // One read tells null for vertices and walls although the plan has both. Taking that for a
  // deletion by others would cost them their work.
  const misread = { ...planRecord(hall, ''), points: null, virtualWalls: null };
  sim.answer({ path: '/maps/plan/list', code: 200, data: [misread], times: 1 });
  sim.answer({ path: SAVE_ALL, drop: 'answer', times: 1 });
  await press('Save');
  await isTold(/^Network connection failed/);
  // Drawn by somebody else between the lost answer and the next save, so it is neither known to
  // this editor nor its own.
  const stairs = wall('99', 7);
  hall.walls.push(stairs);
  await take(drawn!.id);
  await turnWall();
  await press('Save');
  await isBack();
  expect(hall.vertices).toEqual(outline);
  const ofOthers = ['81', '85', '99'];
  expect(hall.walls.filter(({ id }) => ofOthers.includes(id))).toEqual([
    wall('81', 5),
    samePlace,
    stairs,
  ]);
  // 82 stands where the user put it, though others had moved it as well. Two more are left, which
  // leaves room for the turned 83 and the drawn wall, but not for 84: his deletion wins over their
  // move.
  const [moved, ...own] = hall.walls.filter(({ id }) => !ofOthers.includes(id));
  expect([moved!.id, moved!.corners[0]!.x < 3, own.length]).toEqual(['82', true, 2]);
});

test('cloud: a wall that nobody touches goes back as it came', async () => {
  const hall = sim.world.plans.find(({ id }) => id === '501')!;
  const [wall] = hall.walls.map((wall) => wallRecord(wall, hall));
  const points = wall!.points.map(({ x, y }) => ({ x, y }));
  // The points lack their z, and `deleted` is a text. The wall should go back with its own
  // `pointSeq` rather than with points reckoned anew, and with `deleted` as the number 1.
  const virtualWalls = [{ ...wall!, points, deleted: '1' }];
  sim.answer({
    path: '/maps/plan/list',
    code: 200,
    data: [{ ...planRecord(hall, ''), virtualWalls }],
  });
  await edit('cloud', 'Entrance hall');
  await press('Save');
  await isBack();
  const walls = JSON.parse(sim.received.last(SAVE_ALL)!.form.walls!);
  expect(walls).toEqual([{ wallId: '5011', deleted: 1, points: wall!.pointSeq }]);
});

test.each(['no plan', 'other plans'])(
  'cloud: a plan is stored in its place, though one list names %s',
  async (others) => {
    const [hall, route] = sim.world.plans;
    await edit('cloud', 'Entrance hall');
    await press('Virtual wall');
    await press('Done');
    // A single read either names no plan or just another one. That is too little to conclude that
    // this plan is gone, so no new one may be added.
    const data = others === 'no plan' ? null : [planRecord(route!, '')];
    sim.answer({ path: '/maps/plan/list', code: 200, data, times: 1 });
    await press('Save');
    await isBack();
    expect(hall!.walls).toHaveLength(2);
    expect(sent()).not.toContain('POST /maps/plan/add');
  },
);

test('cloud: a plan that is deleted while its editor is open is stored as a new one, and once', async () => {
  const [hall] = sim.world.plans;
  await edit('cloud', 'Entrance hall');
  await press('Virtual wall');
  await press('Done');
  // It was the only one of its map: a list without any plan may also be a bad one.
  sim.world.plans = sim.world.plans.filter(({ mapId }) => mapId !== '11');
  // The first four reads get null; later ones are answered from the world, which has no plan of
  // map 11 left either.
  sim.answer({ path: '/maps/plan/list', code: 200, data: null, times: 4 });
  for (let i = 1; i <= 3; i++) {
    await press('Save');
    // Each press reads the list twice and then gives up: 2, 4 and 6 requests in all, and no write
    // among them.
    await waitFor(() => expect(sent()).toEqual(Array(2 * i).fill('POST /maps/plan/list')));
    await screen.findByText(/^The request failed/);
    await mapIsThere();
  }
  // Now the new plan is added and its answer lost, then the same happens to its contents. Each
  // further press has to find what the one before has stored, or there would be several plans of
  // this name.
  for (const path of ['/maps/plan/add', SAVE_ALL]) {
    sim.answer({ path, drop: 'answer', times: 1 });
    await press('Save');
    await isTold(/^Network connection failed/);
  }
  await press('Save');
  await isBack();
  const { name, type, vertices } = hall!;
  const plans = sim.world.plans.filter((plan) => plan.name === name);
  expect(plans).toMatchObject([{ type, vertices, walls: { length: 2 } }]);
});

test('cloud: one that was to take the place of a deleted plan goes when its user leaves', async () => {
  await edit('cloud', 'Entrance hall');
  // Takes away the first plan, which is the one being edited. Other plans of the world stay.
  sim.world.plans.shift();
  await press('Virtual wall');
  await press('Done');
  // The replacement has been added by then, but its contents are refused. Leaving has to remove
  // it, or a plan without contents would stay behind.
  sim.answer({ path: SAVE_ALL, code: 400, message: 'No room', times: 1 });
  await press('Save');
  await screen.findByText('No room');
  await mapIsThere();
  await press('Back');
  await press('Confirm & Leave');
  await isBack();
  await waitFor(() => expect(sent()).toContain('POST /maps/plan/remove'));
  expect(sim.world.plans.some(({ name }) => name === 'Entrance hall')).toBe(false);
});

test('robot: a plan whose vertices got lost is stored by the next press, and once', async () => {
  // The name holds signs that mean something in a URL, so it shows that the route carries names
  // unharmed.
  await create('robot', '50% & more');
  await screen.findByText('50% & more');
  // A wall belongs to a stored plan, so the tool answers with a hint as long as there is none.
  await press('Virtual wall');
  await screen.findByText(/create.*plan/i);
  await press('Area Draw');
  // Two vertices are refused in the editor itself, before any request.
  await addVertices(TRIANGLE.slice(1));
  await press('Done');
  await screen.findByText(/^Minimum 3/);
  expect(sent()).toEqual([]);

  await addVertices(TRIANGLE.slice(0, 1));
  sim.answer({ path: '/map/plan', drop: 'answer', times: 1 });
  await press('Done');
  await press('Confirm');
  await mapIsThere();
  // The plan is stored by now though its answer was lost. This second Done must not create it
  // again and goes straight on to the vertices, which get lost in turn.
  sim.answer({ path: VERTICES, drop: true, times: 1 });
  await press('Done');
  await waitFor(() => expect(sent()).toEqual(['POST /map/plan', `POST ${VERTICES}`]));
  await press('Confirm');
  await mapIsThere();
  expect(inHand()).toMatchObject({ points: { length: 3 } });

  sim.received.clear();
  await press('Done');
  await waitFor(() => expect(ids()).toEqual(['507']));
  await mapIsThere();
  // The third Done sends nothing but the vertices.
  expect(sent()).toEqual([`POST ${VERTICES}`]);
  await waitFor(() => expect(params()).toMatchObject({ planId: '507' }));
  const plans = sim.world.plans.filter(({ name }) => name === '50% & more');
  // The order is that of drawing: the last two corners of the triangle first (x 4 and 4), then the
  // first one (x 1).
  expect(plans).toMatchObject([{ id: '507', vertices: [{ x: 4 }, { x: 4 }, { x: 1 }] }]);

  await press('Edit');
  // The spaces around the name are cut off before it is sent, and the refused name is still in the
  // field for the second Save.
  await fill('Please enter plan name', ' 60% ');
  sim.answer({ path: '/map/plan', code: 400, message: 'Not that name', times: 1 });
  await press('Save');
  await isTold('Not that name');
  await press('Save');
  await screen.findByText('60%');
  await waitFor(() => expect(readTextParam(params().planName)).toBe('60%'));
  expect(plans[0]!.name).toBe('60%');
  const renamed = { planId: '507', planName: '60%', planType: 2 };
  expect(sim.received.last('/map/plan', 'PUT')?.json).toEqual(renamed);

  await press('Virtual wall');
  // The wall is stored but its answer lost. The next Done sends it again with the id that it was
  // given, so it is written over and not doubled.
  sim.answer({ path: '/map/virtualWall', method: 'POST', drop: 'answer', times: 1 });
  await press('Done');
  await press('Confirm');
  await mapIsThere();
  expect(plans[0]!.walls).toHaveLength(1);
  sim.received.clear();
  await press('Done');
  await waitFor(() => expect(ids()).toEqual(['507', plans[0]!.walls[0]!.id]));
  expect(plans[0]!.walls).toHaveLength(1);
  expect(sim.received.last('/map/virtualWall', 'POST')?.json).toEqual([
    {
      wallId: plans[0]!.walls[0]!.id,
      planId: '507',
      expansion: 6,
      points: expect.objectContaining({ length: 4 }),
    },
  ]);
  await waitFor(() => expect(ids()).toEqual(['507', plans[0]!.walls[0]!.id]));
  await mapIsThere();
  await take(ids()[1]!);
  sim.answer({ path: '/map/virtualWall', code: 400, message: 'Not that wall', times: 1 });
  // A refused deletion leaves the wall in hand, so it can be tried again at once.
  await askToRemoveWall();
  await isTold('Not that wall');
  expect(inHand()?.id).toBe(plans[0]!.walls[0]!.id);
  await removeWall();
  await waitFor(() => expect(plans[0]!.walls).toEqual([]));
  await mapIsThere();
  await press('Back');
  await isBack();
  await screen.findByRole('radio', { name: '60%', checked: true });
});

test.each([
  ['leaves', VERTICES, ['Back', 'Confirm & Leave']],
  ['gives it up', VERTICES, ['Cancel', 'Confirm']],
  ['leaves after a lost answer', '/map/plan', ['Back', 'Confirm & Leave']],
])('robot: a plan without its vertices goes when the user %s', async (_, path, presses) => {
  await create('robot', 'Refused');
  await press('Area Draw');
  await addVertices(TRIANGLE);
  // With a lost answer the editor has not been told the id of the new plan, yet leaving has to
  // delete it. Its vertices are then never sent.
  const isLost = path === '/map/plan';
  const answer = isLost ? ({ drop: 'answer' } as const) : { code: 400, message: 'No room' };
  sim.answer({ path, ...answer, times: 1 });
  await press('Done');
  await isTold(isLost ? /^Network connection failed/ : 'No room');
  for (const name of presses) await press(name);
  await waitFor(() =>
    expect(sent()).toEqual([
      'POST /map/plan',
      ...(isLost ? [] : [`POST ${VERTICES}`]),
      'DELETE /map/plan',
    ]),
  );
  await waitFor(() => expect(items()).toEqual([]));
  expect(sim.world.plans.some(({ name }) => name === 'Refused')).toBe(false);
});

test('robot: a plan that was given up before its first vertex leaves the tools free', async () => {
  await create('robot', 'Never mind');
  await press('Area Draw');
  await press('Cancel');
  await waitFor(() => expect(items()).toEqual([]));
  // The tool has to start a new drawing, which it could not if the empty plan were still held.
  await press('Area Draw');
  expect(inHand()).toBeDefined();
  expect(sent()).toEqual([]);
});

test.each(MODES)('%s: a cancelled change is undone, and leaving asks nothing', async (mode) => {
  await edit(mode, 'Entrance hall');
  const before = items();
  const cancel = async () => {
    await press('Cancel');
    await press('Confirm');
    await waitFor(() => expect(inHand()).toBeUndefined());
    await mapIsThere();
    // Compares the whole graphics, so a leftover point or turn would show, and not just a missing
    // wall.
    expect(items()).toEqual(before);
  };
  await take('501');
  expect(screen.getByRole('button', { name: 'Virtual wall' })).toBeDisabled();
  await addVertices(TRIANGLE);
  await cancel();
  await press('Virtual wall');
  await turnWall();
  await cancel();
  await press('Area Draw');
  // The map already has its plan, so the tool takes that one in hand instead of beginning another.
  // Nothing is changed by that, and Back asks nothing.
  expect(inHand()?.id).toBe('501');
  await press('Back');
  await isBack();
  expect(sent()).toEqual([]);
});

test.each(MODES)(
  '%s: a recorded plan is in hand, and not left without a question',
  async (mode) => {
    await openRecorded(mode);
    expect(inHand()).toMatchObject({ type: 'line', points: { length: 2 } });
    // Another page on top and back again: the recorded route must still be in hand with its two
    // points, although it is stored nowhere yet.
    router.push('/alarm-operation-list');
    await waitFor(() => expect(pathname()).toBe('/alarm-operation-list'));
    router.back();
    await isOpen();
    expect(inHand()).toMatchObject({ type: 'line', points: { length: 2 } });
    await press('Back');
    await press('Continue editing');

    if (mode === 'robot') {
      await press('Edit');
      await fill('Please enter plan name', 'By the windows');
      await press('Save');
      await addVertices(TRIANGLE);
      await press('Cancel');
      await press('Confirm');
      // Cancel goes back to the recorded route, not to an empty plan, and the new name stays.
      await waitFor(() => expect(inHand()).toMatchObject({ points: { length: 2 } }));
      await screen.findByText('By the windows');
    }

    // The cloud takes plan and vertices in one request at Save. The robot stores the plan first
    // and refuses at the vertices, so the second Done meets a plan that already exists.
    const path = mode === 'cloud' ? SAVE_ALL : VERTICES;
    const save = () => press(mode === 'cloud' ? 'Save' : 'Done');
    sim.answer({ path, code: 400, message: 'No room', times: 1 });
    await save();
    await screen.findByText('No room');
    // The robot's refusal comes as an alert that has to be closed; the cloud's message needs no
    // press.
    if (mode === 'robot') await press('Confirm');
    await mapIsThere();
    expect(inHand()).toBeDefined();
    await save();
    if (mode === 'robot') {
      await screen.findByText('Success');
      await waitFor(() => expect(inHand()?.id).toBe('507'));
      const plan = { mapId: '11', planName: 'By the windows', planType: 1 };
      // Sent without an id: the provisional one of the draft must not reach the robot, which gives
      // 507 itself.
      expect(sim.received.last('/map/plan', 'POST')?.json).toEqual(plan);
      expect(sim.received.last(VERTICES)?.json).toEqual({
        ...plan,
        planId: '507',
        planDesc: null,
        mapName: '',
        points: [1, 4].map((x, i) => ({
          mapId: '11',
          pointId: `507-${i}`,
          pointName: `point_name${i + 1}`,
          pointType: 0,
          position: { x, y: 2, z: 0 },
          orientation: { x: 0, y: 0, z: 0, w: 1 },
          robotId: null,
        })),
      });
      await mapIsThere();
      await press('Back');
    }
    await isBack();
    // One plan in either mode: the cloud fills the one that was there, and the robot has not made
    // a second after the refusal.
    const plans = sim.world.plans.filter(({ id }) => id === '507');
    expect(plans).toMatchObject([{ vertices: [{ x: 1 }, { x: 4 }] }]);
  },
);

test('robot: a plan without vertices goes after one question', async () => {
  await edit('robot', 'Along the windows');
  await take('502');
  // The plan has four vertices. The first is `point_0` again after each deletion, so the same name
  // serves until none is left.
  for (let i = 4; i > 0; i--) {
    await act(async () => {
      sceneManager.setSelectedPlanningControlPoint('point_0');
      sceneManager.deletePlanningSelectedPoint();
    });
  }
  await press('Back');
  await screen.findByText(/This plan is empty/);
  await press('Confirm');
  await isBack();
  expect(sent()).toEqual(['DELETE /map/plan']);
});

test('robot: nobody is asked to delete a plan whose vertices one read has lacked', async () => {
  const hall = sim.world.plans.find(({ id }) => id === '501')!;
  const data = { ...planRecord(hall, ''), points: null };
  // The read lacks the vertices, the robot does not. An editor without points looks the same as
  // after deleting them all, but here the user has changed nothing, so Back must not offer to
  // delete the plan.
  sim.answer({ path: '/map/planDetail', code: 200, data, times: 1 });
  await edit('robot', 'Entrance hall');
  expect(items()[0]).toMatchObject({ points: [] });
  await press('Back');
  await isBack();
});

test('robot: a plan and its walls stay as a colleague has changed them, whoever looks at them, and keep his name', async () => {
  const hall = sim.world.plans.find(({ id }) => id === '501')!;
  await edit('robot', 'Entrance hall');
  hall.vertices = hall.vertices.slice(1);
  // Taking a graphic and pressing Done without a change must send nothing, or it would write the
  // four old vertices over the colleague's three. The editor shows the three afterwards.
  for (const id of ids()) {
    await take(id);
    await press('Done');
    await waitFor(() => expect(inHand()).toBeUndefined());
    await mapIsThere();
  }
  expect(sent()).toEqual([]);
  expect(items()[0]).toMatchObject({ points: { length: 3 } });

  hall.name = 'Foyer';
  await take('501');
  await addVertices(TRIANGLE);
  await press('Done');
  await screen.findByRole('header', { name: 'Foyer' });
  // The name goes along with the vertices, so an old one would undo the colleague's renaming.
  expect(sim.received.last(VERTICES)?.json.planName).toBe('Foyer');
});

test('robot: a wall that went without an answer is gone', async () => {
  await edit('robot', 'Entrance hall');
  await take('5011');
  sim.answer({ path: '/map/virtualWall', method: 'DELETE', drop: 'answer', times: 1 });
  await askToRemoveWall();
  await isTold(/^Network connection failed/);
  // The wall leaves the editor without a second press: the robot has deleted it, though the editor
  // heard of a failure.
  await waitFor(() => expect(ids()).toEqual(['501']));
});

test('robot: after a failed reload nothing is stored twice', async () => {
  await edit('robot', 'Entrance hall');
  await press('Virtual wall');
  // Without `times` this answer stands until `restore()` is called. The wall itself is stored;
  // what fails is reading the plan again afterwards.
  const restore = sim.answer({ path: '/map/planDetail', code: 500, message: 'Busy' });
  await press('Done');
  await screen.findByText('Busy');
  await press('Confirm');
  restore();
  await mapIsThere();
  await press('Virtual wall');
  await screen.findByText('Failed to get data');
  // The plan, its old wall and the one just stored: the press has read the plan again instead of
  // drawing another wall on an outdated one.
  await waitFor(() => expect(ids()).toHaveLength(3));
  expect(sent()).toEqual(['POST /map/virtualWall']);
});

test.each(MODES)(
  '%s: a plan named 7, whose id and name come as numbers, is edited',
  async (mode) => {
    const hall = sim.world.plans.find(({ id }) => id === '501')!;
    hall.name = '7';
    const [corner] = hall.vertices;
    // Id and name are numbers in each of the three answers, while the route and the page deal in
    // texts. Comparing the two strictly would not find the plan.
    const plan = { ...planRecord(hall, ''), planId: 501, planName: 7, virtualWalls: [] };
    sim.answer({ path: '/maps/plan/list', code: 200, data: [plan] });
    sim.answer({ path: '/map/plans', code: 200, data: [plan] });
    sim.answer({ path: '/map/planDetail', code: 200, data: plan });
    await edit(mode, '7');
    await screen.findByRole('header', { name: '7' });
    await press('Area Draw');
    await addVertices(TRIANGLE);
    await press('Done');
    if (mode === 'cloud') await press('Save');
    // The three new vertices are added to the four that were there, and an old corner is checked
    // to be among the seven.
    await waitFor(() => expect(hall.vertices).toHaveLength(7));
    expect(hall.vertices).toContainEqual(corner);
  },
);

test('cloud: without the plan an editor writes nothing over it', async () => {
  await openPlans('cloud');
  const other = sim.world.plans.find(({ id }) => id === '502')!;
  // The store holds plan 502 while the route asks for 501. Save then has no vertices to send and
  // stops at the minimum, rather than storing the other plan's route or an empty one under 501.
  useEditPlanStore.getState().setRecordPlanDraft({ ...planRecord(other, ''), virtualWalls: [] });
  router.push('/map-page/planning-edit?mapId=11&planId=501&planType=2');
  await isOpen();
  await press('Save');
  await screen.findByText(/^Minimum 3/);
  expect(sent()).toEqual([]);
});
