/*
 * Checks what the commits leave in a scene when an edit ends. The scene, the edit state and the
 * commits are made anew before each test, so no selection or half-done edit passes from one to the
 * next. Each test selects an item, puts new values into the shared values of its editor, commits,
 * and reads the item back from the manager.
 */
import { createEditScene } from '@/dev/edit-scene';
import { syncGraphicToMutables, syncPlanningGraphicToMutables } from '../scene/edit-values';
import { SceneManager } from '../scene/manager';
import { createCommits } from './commits';
import { createSceneEditState } from './edit-state';

let manager: SceneManager;
let editState: ReturnType<typeof createSceneEditState>;
let commits: ReturnType<typeof createCommits>;
beforeEach(() => {
  manager = new SceneManager();
  manager.disposeScene();
  const { zones, plans, points } = createEditScene();
  manager.setGraphics(zones);
  manager.setPlanningGraphics(plans);
  manager.setBusinessPoints(points);
  editState = createSceneEditState();
  commits = createCommits(manager, editState);
});

test('a zone takes over its box, turned about its new centre', () => {
  manager.setSelectedId('zone-rect');
  const values = manager.graphicEditMutables;
  // Fills all edit values from the zone first, so that only x and width differ from it below.
  syncGraphicToMutables(values, manager.graphics[0]!);
  values.editX.set(10);
  values.editWidth.set(20);
  commits.commitShape();
  // The graphic's x is the left edge, that of the transform the centre: 10 + 20 / 2 = 20.
  expect(manager.graphics[0]).toMatchObject({
    x: 10,
    width: 20,
    transform: { x: 20, y: -430, width: 20, height: 60, rotation: 0.4, scaleX: 1 },
  });
  expect(manager.editStatus.shapeEdited).toBe(true);
});

test('a plan takes over an inserted vertex with its record, and the handle that the drag chose', () => {
  manager.setSelectedPlanningId('plan-route');
  const route = manager.selectedPlanningGraphic!;
  const [a, b, c] = route.data!.vertexMeta!;
  const added = { ...a!, pointId: 'new' };
  syncPlanningGraphicToMutables(manager.planningEditMutables, route);
  // Four points from (0, 0) to (3, 3) for a route with three records: their box is 3 by 3, its
  // centre at 1.5.
  const points = [0, 1, 2, 3].map((x) => ({ x, y: x }));
  manager.planningEditMutables.editPoints.set(points);
  editState.selectedPlanningGraphicSV.set({
    ...route,
    data: { ...route.data, vertexMeta: [a!, added, b!, c!] },
  });
  // The new vertex has index 1, and so has its record.
  editState.selectedPlanningControlPointSV.set('point_1');
  commits.commitPlanning();
  expect(manager.selectedPlanningGraphic).toMatchObject({
    points,
    transform: { x: 1.5, y: 1.5, width: 3, height: 3 },
    data: { planId: 'plan-route', vertexMeta: [a, added, b, c] },
  });
  expect(manager.selectedPlanningControlPoint).toBe('point_1');
});

test.each([
  ['elevator-ride', { assistWidth: 70, assistHeight: 40 }],
  ['water', {}],
])('%s takes over its place and what else it has', (id, more) => {
  manager.selectBusinessPoint(id);
  const before = manager.businessPoints.find(({ pointId }) => pointId === id);
  const values = editState.pointEditMutables;
  values.editPointId.set(id);
  values.editX.set(1);
  values.editY.set(2);
  values.editAngle.set(3);
  // Set for both points, but only the elevator ride may take it over: water has no assist box.
  values.editAssistWidth.set(70);
  commits.commitPoint();
  const after = manager.businessPoints.find(({ pointId }) => pointId === id);
  expect(after).toEqual({ ...before, x: 1, y: 2, angle: 3, ...more });
});
