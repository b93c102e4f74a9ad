/*
 * Feeds task status frames to the live planning scene and checks two things after each step: what
 * lies in the cloud overlay and how many requests that took. Both are written compactly, the
 * overlay as four digits and the requests as a pair of list and path. The drawing and the overlay
 * outlive a single test, so both are emptied before each one.
 */
import { launchSimulators } from '@/simulator/in-test';
import { planRecord } from '@/simulator/plan-record';
import { getLiveOverlayStore } from '@/src/skiav1/scene/live-overlay-store';
import { useUserStore } from '@/stores';
import { clearTaskStatusLivePlanningScene, syncTaskStatusLivePlanningScene } from './cloud-plan';

const sim = launchSimulators();
const LIST = '/maps/plan/list';
const PATH = '/map/plan/path';

const overlay = getLiveOverlayStore('cloud');
/**
 * Counts of areas, lines, walls and area paths, in this order: "1011" is one area, no line, one
 * wall and one coverage path.
 */
const drawn = () => {
  const { areas, lines, walls, areaPaths } = overlay.getState();
  return [areas, lines, walls, areaPaths].map(({ length }) => length).join('');
};
/** How often the list and a path were asked for since the last call. */
const asked = () => {
  const count = [LIST, PATH].map((path) => sim.received.find(path).length);
  sim.received.clear();
  return count;
};

/**
 * The inner message is a JSON string inside the frame, so it is encoded separately.
 */
const frame = (planId?: string | number, taskId = 'T1') => ({
  type: 'devicestasktatus',
  msg: JSON.stringify({ taskId, planId, robotId: '101' }),
});
const sync = (planId?: string | number, mapId = '11') =>
  syncTaskStatusLivePlanningScene(frame(planId), mapId);

/** The server's list, its area plan without the coverage. */
const listWithoutCoverage = () =>
  sim.answer({ path: LIST, code: 200, data: [planRecord(sim.world.plans[0]!, 'Lobby')] });

beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  sim.world.live = false;
  clearTaskStatusLivePlanningScene();
  overlay.getState().clear();
  overlay.getState().setVisible(true);
  await useUserStore.getState().login({ username: 'demo', password: btoa('demo') });
});

test('each plan is loaded once, and its coverage only when the list lacks it', async () => {
  // Two frames at the same time share one load: one list request, and no path request because the
  // list has the coverage.
  await Promise.all([sync('501'), sync('501')]);
  expect([drawn(), asked()]).toEqual(['1011', [1, 0]]);
  // A numeric id finds its plan too. The line plan replaces the area plan.
  await sync(502);
  expect([drawn(), asked()]).toEqual(['0100', [1, 0]]);

  listWithoutCoverage();
  // Fifty frames cost one list request and one path request. This answer has no walls, hence
  // "1001" and not "1011".
  for (let i = 0; i < 50; i++) await sync('501');
  expect([drawn(), asked()]).toEqual(['1001', [1, 1]]);

  clearTaskStatusLivePlanningScene();
  expect(drawn()).toBe('0000');
  sim.answer({ path: PATH, code: 400, message: 'No path' });
  await sync('501');
  // The refused path costs only the coverage; the area itself is drawn.
  expect([drawn(), asked()]).toEqual(['1000', [1, 1]]);

  // A new scene empties the overlay.
  overlay.getState().clear();
  overlay.getState().setVisible(true);
  await sync('501');
  expect(drawn()).toBe('1000');
});

test('what brings no plan to draw', async () => {
  // No message, unreadable JSON, no task and no map: each of these four ends before a request.
  await syncTaskStatusLivePlanningScene({ type: 'devicestasktatus' }, '11');
  await syncTaskStatusLivePlanningScene({ type: 'devicestasktatus', msg: 'no JSON' }, '11');
  await syncTaskStatusLivePlanningScene(frame('501', ''), '11');
  await sync('501', '');
  expect(asked()).toEqual([0, 0]);

  await sync('502');
  expect([drawn(), asked()]).toEqual(['0100', [1, 0]]);
  // Frames come every few seconds.
  for (let i = 0; i < 5; i++) await sync('999');
  expect([drawn(), asked()]).toEqual(['0000', [1, 0]]);
  listWithoutCoverage();
  // Here the path request fails outright instead of being refused. Nothing is drawn, and the next
  // four frames don't try again at once.
  const undo = sim.answer({ path: PATH, drop: true });
  for (let i = 0; i < 5; i++) await sync('501');
  expect([drawn(), asked()]).toEqual(['0000', [1, 1]]);
  undo();
  // With the clock 30 seconds on, the failed load gets another try.
  const later = performance.now() + 30_000;
  jest.spyOn(performance, 'now').mockReturnValue(later);
  await sync('501');
  expect(drawn()).toBe('1001');
  // A task without a plan takes the drawing away.
  await sync();
  expect(drawn()).toBe('0000');
  const before = overlay.getState();
  clearTaskStatusLivePlanningScene();
  // The same state object: clearing an empty scene doesn't touch the overlay.
  expect(overlay.getState()).toBe(before);

  // Cleared while the load is on its way, so its late answer must not be drawn.
  const late = sync('501');
  clearTaskStatusLivePlanningScene();
  await late;
  expect(drawn()).toBe('0000');
});
