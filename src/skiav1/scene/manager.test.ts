/*
 * Runs a real `SceneManager` against the real stores and checks fitting, modes, drawing, deleting,
 * unsaved marks and disposal. Only the two animation libraries are replaced: shared values change
 * at once, while scheduled jobs wait in a queue until `nextFrame` runs them. A test that changes
 * the view therefore runs a frame before it reads the result. The stores are global, so they go
 * back to their initial state before each test.
 */
import { DEFAULT_STYLE } from '../graphics/styles';
import type { LineGraphic, PlanVertexMeta, PointViewModel, RectGraphic } from '../graphics/types';
import { claimScene } from './claim';
import { useLiveOverlayStore } from './live-overlay-store';
import { SceneManager } from './manager';
import {
  useCleanAreaOverlayStore,
  useEditStatusStore,
  useGraphicsStore,
  useMapStore,
  usePlanningStaticLayerStore,
  usePlanningStore,
  usePointStore,
} from './stores';
import { pinchView } from './viewport';

// As in a browser: a value is written at once, a scheduled job runs with the next frame.
const mockJobs: (() => void)[] = [];
// Jest lifts these calls above the imports. A factory may use an outside variable only if its name
// starts with `mock`, and `mockJobs` is read only when a job is scheduled, after it has been set
// up.
jest.mock('react-native-reanimated', () => ({
  makeMutable: (value: unknown) => ({
    get: () => value,
    set: (next: unknown) => {
      value = next;
    },
  }),
}));
jest.mock('react-native-worklets', () => ({
  scheduleOnUI: (job: (...args: unknown[]) => void, ...args: unknown[]) =>
    mockJobs.push(() => job(...args)),
}));
const nextFrame = () => {
  // `splice(0)` empties the queue before the first job runs, so a job that schedules another
  // leaves it for the next frame.
  for (const job of mockJobs.splice(0)) job();
};

const stores: { getState(): object; getInitialState(): object; setState(state: object): void }[] = [
  useMapStore,
  useGraphicsStore,
  usePlanningStore,
  usePlanningStaticLayerStore,
  usePointStore,
  useEditStatusStore,
  useCleanAreaOverlayStore,
  useLiveOverlayStore,
];

let manager: SceneManager;
beforeEach(() => {
  // `setState` merges, and the initial state holds every field the store began with, so values
  // left by the previous test are overwritten.
  for (const store of stores) store.setState(store.getInitialState());
  manager = new SceneManager();
  manager.disposeScene();
  // Runs what disposing may have scheduled, so that none of it lands in the first frame of a test.
  nextFrame();
});

const phone = { width: 400, height: 800 };
/**
 * Fields that are not given go back to the plain view, not to the one before: `look({ scale: 5 })`
 * also resets the shift and the rotation.
 */
const look = (view: Partial<ReturnType<SceneManager['getSceneTransform']>>) => {
  manager.setSceneTransform({ translateX: 0, translateY: 0, scale: 1, rotation: 0, ...view });
  nextFrame();
};
/**
 * All vertices lie on y = 0, so a test names a vertex by its x alone.
 */
const vertices = (...numbers: number[]) => numbers.map((x) => ({ x, y: 0 }));
const line = (id: string, points = vertices(0, 100, 200)): LineGraphic => ({
  id,
  type: 'line',
  points,
  style: DEFAULT_STYLE,
  layer: 2,
});
/**
 * `data.entityType` sets it apart from what `line` makes, which has no data and counts as a plan.
 * Being a box, it also has no vertices to turn or to add to.
 */
const wall: RectGraphic = {
  id: 'wall',
  type: 'rect',
  x: 0,
  y: 0,
  width: 10,
  height: 10,
  style: DEFAULT_STYLE,
  layer: 2,
  data: { entityType: 'wall' },
};

describe('the first fit of a map', () => {
  const a = { uri: 'map.png' };

  test('needs both sizes, in either order, and happens once', () => {
    manager.setSceneImageSource(a);
    expect(manager.initialFitReady.get()).toBe(false);
    manager.setRasterImageSize(400, 400);
    nextFrame();
    expect(manager.initialFitReady.get()).toBe(false);
    manager.setContainerSize(phone);
    nextFrame();
    expect(manager.initialFitReady.get()).toBe(true);
    // A pixel is half a scene unit, so 400 pixels are 200 units and 400 / 200 gives scale 2. The
    // image is then 400 high on a screen of 800 and ends at 600; its lower edge is y = 0 in the
    // scene, hence `translateY`.
    const fitted = { translateX: 0, translateY: 600, scale: 2, rotation: 0 };
    expect(manager.getSceneTransform()).toEqual(fitted);
    expect(manager.translateTransform.get()).toEqual([{ translateX: 0 }, { translateY: 600 }]);
    expect(manager.scaleRotateTransform.get()).toEqual([{ rotate: 0 }, { scale: 2 }]);

    look({ scale: 5 });
    // Neither a turned container nor a new origin may fit again once the first fit is done.
    manager.setContainerSize({ width: 800, height: 400 });
    manager.setSceneMapOrigin({ x: 1, y: 2 });
    nextFrame();
    expect(manager.getSceneTransform().scale).toBe(5);
    // The origin counts ten scene units for each of its own: x becomes 10, and the upper edge goes
    // from -200 to -200 - 20 = -220.
    expect(manager.rasterMetrics).toMatchObject({ offsetX: 10, offsetY: -220 });
    // Brings back the view kept from the first fit, although the container has another shape by
    // now.
    manager.resetSceneView();
    nextFrame();
    expect(manager.getSceneTransform()).toEqual(fitted);

    // Setting a source starts a new first fit, even with the same object. The image is now 50
    // units high, and the container of 800 by 400 gives 400 / 50 = 8.
    manager.setSceneImageSource(a);
    manager.setRasterImageSize(100, 100);
    nextFrame();
    expect(manager.initialFitReady.get()).toBe(true);
    expect(manager.getSceneTransform().scale).toBe(8);

    // Above what the screen lays over its lower edge.
    manager.setContainerSize({ width: 800, height: 400 }, 100);
    // The new container size alone does not fit again. Of the height 300 is left, so the scale is
    // 300 / 50 = 6. The origin set above still holds: the upper edge lies at -50 - 20 = -70, and
    // 70 * 6 = 420.
    manager.fitRasterToViewport();
    nextFrame();
    expect(manager.getSceneTransform()).toMatchObject({ scale: 6, translateY: 420 });
  });

  test.each([
    ['large', 20_000, 0.04],
    ['small', 1000, 0.1],
  ])('a %s map becomes as small again as it was at first, or smaller', (_, pixels, smallest) => {
    manager.setContainerSize(phone);
    manager.setSceneImageSource(a);
    manager.setRasterImageSize(pixels, pixels);
    nextFrame();
    // Enlarges first, then shrinks far below the limit. The large map was fitted at 400 / 10000 =
    // 0.04, less than the given limit of 0.1, and may return to that. The small one started at 400
    // / 500 = 0.8 and stops at 0.1.
    for (const factor of [3, 0.001]) pinchView(manager.view, 200, 400, factor, 0.1, 10);
    expect(manager.scale.get()).toBeCloseTo(smallest);
  });

  test('an earlier map neither shows nor fits the next, even when it is the same', () => {
    manager.setContainerSize(phone);
    manager.setSceneImageSource(a);
    // Both sources are made from `a`, so the uri cannot tell them apart; the object the manager
    // holds for each one does.
    const earlier = manager.imageSource;
    manager.setRasterImageSize(400, 400);
    manager.setSceneImageSource(a);
    // The size reported for the first source may have left a job in the queue. It runs only now,
    // after the second source was set, and must not end the wait.
    nextFrame();
    manager.setRasterImageSize(400, 400, earlier);
    manager.setRasterImageFailed(earlier);
    nextFrame();
    expect(manager.initialFitReady.get()).toBe(false);
    manager.setRasterImageSize(100, 100, manager.imageSource);
    nextFrame();
    expect(manager.initialFitReady.get()).toBe(true);
    // 100 pixels are 50 units, and 400 / 50 = 8. The size of 400 pixels from the earlier source
    // would have given 2.
    expect(manager.getSceneTransform().scale).toBe(8);
  });

  test('without its image the scene is fitted to what it holds, and to what comes later', () => {
    const view = () => {
      nextFrame();
      return manager.getSceneTransform();
    };
    manager.setContainerSize(phone);
    manager.setGraphics([line('zone', vertices(20, 180))]);
    manager.setSceneImageSource(a);
    manager.setRasterImageFailed();
    // The zone reaches from 20 to 180. With 20 units added on either side that makes 200, and 400
    // / 200 = 2.
    expect(view()).toEqual({ translateX: 0, translateY: 400, scale: 2, rotation: 0 });
    expect(manager.initialFitReady.get()).toBe(true);
    look({ scale: 5 });
    manager.setBusinessPoints([{ pointId: 'p', x: 150, y: 0, visible: true } as PointViewModel]);
    // The point at 150 lies within the range already fitted, so the view the user has chosen
    // stays.
    expect(view().scale).toBe(5);
    manager.setPlanningGraphics([line('plan', vertices(20, 380))]);
    // The plan reaches to 380, beyond that range, so the view is fitted again: 20 to 380 with both
    // margins is 400 units, which gives scale 1.
    expect(view().scale).toBe(1);

    // It comes after all.
    expect(useMapStore.getState().isImageFailed).toBe(true);
    manager.setRasterImageSize(20_000, 20_000);
    expect(useMapStore.getState().isImageFailed).toBe(false);
    // The late image clears the failure but does not move the view. It does set how far one can
    // pinch out, as the next lines show.
    expect(view().scale).toBe(1);
    const pinch = (factor: number) => {
      pinchView(manager.view, 200, 400, factor, 0.1, 10);
      return manager.scale.get();
    };
    expect(pinch(0.001)).toBe(0.04);
    manager.setContainerSize({ width: 200, height: 400 });
    // The limit follows the container: 200 / 10000 = 0.02.
    expect(pinch(0.001)).toBe(0.02);
    manager.setContainerSize(phone);
    // In the larger container the whole map would fit at 0.04 again, yet a pinch by 1 must not
    // make the view jump there.
    expect(pinch(1)).toBe(0.02);
    manager.resetSceneView();
    expect(view().scale).toBe(0.04);
  });

  test.each([
    ['an image that never loads', () => manager.setRasterImageFailed()],
    ['taking the image away', () => manager.setSceneImageSource(null)],
  ])('%s ends the wait and leaves the view', (_, end) => {
    look({ scale: 3 });
    manager.setSceneImageSource(a);
    end();
    // Comes after the wait has ended. If a fit were still pending, this size could set it off and
    // overwrite the scale of 3.
    manager.setContainerSize(phone);
    nextFrame();
    expect(manager.initialFitReady.get()).toBe(true);
    expect(manager.pendingInitialFit).toBe(false);
    expect(manager.getSceneTransform().scale).toBe(3);
  });
});

test('modes: a layer that is left forgets its selection, and says so', () => {
  const events: string[] = [];
  for (const event of ['layer:deactivate', 'layer:activate']) {
    // The mode is recorded with the event, because the order matters: a listener for leaving still
    // sees the old mode, one for entering already sees the new one.
    manager.on(event, (layer: string) => events.push(`${event} ${layer} in ${manager.mode}`));
  }
  manager.setMode('editPoint');
  manager.selectBusinessPoint('p');
  // Emptied in place, since the listeners above hold this same array.
  events.length = 0;
  // Setting the mode that is already on is no change: no events, and the selection stays.
  manager.setMode('editPoint');
  expect(events).toEqual([]);
  expect(manager.selectedPointId).toBe('p');
  manager.activateShapeLayer();
  expect(manager.selectedPointId).toBeNull();
  expect(events).toEqual(['layer:deactivate point in editPoint', 'layer:activate shape in select']);

  manager.activatePlanningLayer();
  events.length = 0;
  manager.setSelectedPlanningId('plan');
  // Selecting and editing plans belong to one layer, so going from one to the other keeps the
  // selection.
  manager.setMode('editPlanning');
  expect(manager.selectedPlanningId).toBe('plan');
  manager.activateStaticPlanningLayer();
  expect(manager.selectedPlanningId).toBeNull();
  manager.setSelectedStaticPlanningId('plan');
  manager.activatePlanningLayer();
  expect(usePlanningStaticLayerStore.getState().selectedPlanId).toBeNull();
  // Going to the plans for choosing and back drops the selection on each side but sends no event.
  expect(events).toEqual([]);
  manager.setMode('navigate');
  // 'navigate' has no layer of its own, so there is a leaving event and no entering one.
  expect(events).toEqual(['layer:deactivate planning in selectPlanning']);
});

test('a zone is drawn point by point, then grows while selected', () => {
  const points = () => (manager.graphics[0] as LineGraphic).points;
  const id = manager.startDrawing('polygon');
  expect([manager.mode, manager.selectedId, manager.drawingGraphicId]).toEqual([
    'editVertex',
    id,
    id,
  ]);
  manager.addPointToDrawing({ x: 10, y: 20 });
  // Too close to the last vertex to count as a new one. The next tap, 0.2 away, is kept.
  manager.addPointToDrawing({ x: 10.05, y: 20.05 });
  manager.addPointToDrawing({ x: 10.2, y: 20 });
  // Ignored while a zone is being drawn, although that zone is also the selected one. Otherwise
  // one tap could be added through both methods.
  manager.addPointToSelectedGraphic({ x: 50, y: 50 });
  expect(points()).toEqual([
    { x: 10, y: 20 },
    { x: 10.2, y: 20 },
  ]);

  manager.finishDrawing();
  expect([manager.mode, manager.selectedId, manager.drawingGraphicId]).toEqual([
    'select',
    null,
    null,
  ]);
  manager.setSelectedId(id);
  // Needs a zone being drawn; a selected one is not enough.
  manager.addPointToDrawing({ x: 50, y: 50 });
  expect(points()).toHaveLength(2);
  manager.addPointToSelectedGraphic({ x: 50, y: 50 });
  expect(manager.selectedControlPoint).toBe('point_2');

  manager.setContainerSize(phone);
  look({ scale: 2 });
  manager.addPointToDrawingInCenter();
  // The middle of the screen is at 200, 400, which at scale 2 is 100, 200 in the scene.
  expect(points().at(-1)).toEqual({ x: 100, y: 200 });
  expect(manager.graphicEditMutables.editPoints.get()).toEqual(points());
  expect(manager.editStatus.shapeEdited).toBe(true);
});

test.each([
  ['the selected vertex', 'point_2', 0, [0, 100]],
  ['the one under the cross', 'rotation', 100, [0, 200]],
  ['none where a midpoint lies under the cross', null, 150, [0, 100, 200]],
  ['none far from the line', null, 500, [0, 100, 200]],
])('deleting a vertex takes %s', (_, handle, centre, left) => {
  manager.setContainerSize(phone);
  // Puts the scene point at x = `centre` in the middle of the screen. In the first row that is
  // vertex 0, yet the selected `point_2` goes, so a selected vertex comes before the cross.
  // 'rotation' names no vertex, so there the cross decides.
  look({ translateX: 200 - centre, translateY: 400 });
  manager.setGraphics([line('zone')]);
  manager.setPlanningGraphics([line('plan')]);
  manager.setSelectedId('zone');
  manager.setSelectedPlanningId('plan');
  manager.setSelectedControlPoint(handle);
  manager.setSelectedPlanningControlPoint(handle);
  manager.deleteSelectedPoint();
  manager.deletePlanningSelectedPoint();
  const isDeleted = left.length < 3;
  for (const graphic of [manager.graphics[0], manager.planningGraphics[0]]) {
    expect((graphic as LineGraphic).points).toEqual(vertices(...left));
  }
  expect(manager.editStatus).toMatchObject({ shapeEdited: isDeleted, planningEdited: isDeleted });
});

test('deleting a zone ends its editing, not that of another', () => {
  manager.setGraphics([line('a')]);
  const drawn = manager.startDrawing('line');
  // The drawn zone and the selected one now differ. The first call takes the drawn one and keeps
  // the mode, because `a` is still selected; the second takes `a` and ends the editing.
  manager.setSelectedId('a');
  manager.deleteSelected();
  expect([manager.mode, manager.graphics.map(({ id }) => id)]).toEqual(['editVertex', ['a']]);
  expect(manager.graphics.some(({ id }) => id === drawn)).toBe(false);
  manager.deleteSelected();
  expect([manager.mode, manager.graphics]).toEqual(['select', []]);
});

test('new boxes and points stand at the cross, boxes square to the screen', () => {
  // Without a size the middle of the screen is its corner, so the cross stands on the scene's
  // origin at any rotation. The box is 100 / 2 = 50 wide and starts at -25.
  manager.setContainerSize({ width: 0, height: 0 });
  look({ scale: 2, rotation: 0.3 });
  manager.createGraphicInCenter('rect');
  expect(manager.graphics[0]).toMatchObject({
    x: -25,
    y: -25,
    width: 50,
    transform: { width: 50, rotation: -0.3 },
  });
  // `x` and `assistWidth` are given to show that they are not taken over.
  const pointId = manager.createBusinessPointInCenter({ pointType: 1, x: 7, assistWidth: 9 });
  expect(manager.businessPoints).toEqual([
    {
      pointId,
      pointName: '',
      pointType: 1,
      x: expect.closeTo(0),
      y: expect.closeTo(0),
      angle: 0.3,
      deletable: false,
      visible: true,
      locked: false,
    },
  ]);
  expect(manager.selectedPointId).toBeNull();
});

test('changes count as unsaved only when they change something', () => {
  manager.setGraphics([{ ...line('zone'), data: { shapeType: 1, height: 2 } }]);
  manager.setBusinessPoints([{ pointId: 'p' } as PointViewModel]);
  manager.updateGraphic('gone', { visible: false });
  manager.updateBusinessPoint('gone', { x: 1 });
  manager.deleteBusinessPoint('gone');
  manager.updatePlanningGraphic('gone', { visible: false });
  // Unknown ids must leave all the marks alone, or a screen would ask to save nothing.
  expect(Object.values(manager.editStatus)).toEqual([false, false, false, false]);

  manager.updateGraphicData('zone', { height: 3 });
  manager.deleteBusinessPoint('p');
  // `shapeType` is still there: single fields are merged, where `updateGraphic` would replace
  // `data` whole.
  expect(manager.graphics[0]!.data).toEqual({ shapeType: 1, height: 3 });
  expect(manager.editStatus).toMatchObject({ shapeEdited: true, pointEdited: true });
  manager.setGraphics([]);
  manager.setBusinessPoints([]);
  expect(manager.editStatus).toMatchObject({ shapeEdited: false, pointEdited: false });
});

describe('plans', () => {
  const record = (angle: number): PlanVertexMeta => ({
    pointId: `v${angle}`,
    pointName: '',
    pointType: 0,
    angle,
    robotId: null,
  });
  // Four vertices but only two records, so the tests can see how the missing ones are filled in.
  const plan = {
    ...line('plan', vertices(0, 10, 20, 30)),
    data: { vertexMeta: [1, 2].map(record) },
  };
  const meta = () => manager.planningGraphics[0]!.data!.vertexMeta!;

  test('headings stay with their vertices', () => {
    manager.setPlanningGraphics([plan, wall]);
    // The last vertex has index 3, so 4 is just past the end; the wall has no vertices at all.
    manager.updatePlanningVertexAngle('plan', 4, 9);
    manager.updatePlanningVertexAngle('wall', 0, 9);
    expect(manager.editStatus).toMatchObject({ planningEdited: false, wallEdited: false });
    // Turning vertex 3 also gives vertex 2 a record, with angle 0, so that records and vertices
    // match by index. Ids count from 0 and names from 1: `planning_vertex_3` is `planning_point4`.
    manager.updatePlanningVertexAngle('plan', 3, 4);
    expect(meta().map(({ pointId, angle }) => [pointId, angle])).toEqual([
      ['v1', 1],
      ['v2', 2],
      ['planning_vertex_2', 0],
      ['planning_vertex_3', 4],
    ]);
    expect(meta()[3]!.pointName).toBe('planning_point4');
    expect(manager.planningGraphics[0]!.data).toMatchObject({ entityType: 'plan' });

    manager.deletePlanningVertex('plan', 0);
    manager.setSelectedPlanningId('plan');
    manager.setSelectedPlanningControlPoint('point_1');
    manager.deletePlanningSelectedPoint();
    expect(meta().map(({ angle }) => angle)).toEqual([2, 4]);
    expect(manager.selectedPlanningControlPoint).toBeNull();
    // Two vertices are left, so this call changes nothing.
    manager.deletePlanningVertex('plan', 0);
    expect(meta()).toHaveLength(2);
    expect(manager.editStatus).toMatchObject({ planningEdited: true, wallEdited: false });

    // One of the records that are left has the number of the next.
    for (const x of [40, 50]) manager.addPlanningPointToDrawing({ x, y: 0 });
    // The records left are `v2` and `planning_vertex_3`. Vertex 2 gets number 2; for vertex 3 that
    // number is taken, so it gets 4 and no id occurs twice.
    manager.updatePlanningVertexAngle('plan', 3, 5);
    expect(meta().map(({ pointId }) => pointId)).toEqual([
      'v2',
      'planning_vertex_3',
      'planning_vertex_2',
      'planning_vertex_4',
    ]);
  });

  test('taps add to the plan being drawn, never to a wall', () => {
    manager.setPlanningGraphics([plan, wall]);
    manager.setSelectedPlanningId('wall');
    manager.addPlanningPointToDrawing({ x: 40, y: 0 });
    expect(manager.planningGraphics).toEqual([plan, wall]);
    // The wall stays selected, but a plan being drawn comes first.
    usePlanningStore.getState().setDrawingGraphicId('plan');
    manager.addPlanningPointToDrawing({ x: 30.05, y: 0.05 });
    manager.addPlanningPointToDrawing({ x: 40, y: 0 });
    expect(manager.planningGraphics[0]).toMatchObject({ points: vertices(0, 10, 20, 30, 40) });
    expect(manager.planningEditMutables.editPoints.get()).toHaveLength(5);
  });

  test('only a wall is deleted as one; another selection drops the handle', () => {
    manager.setPlanningGraphics([plan, wall]);
    manager.setSelectedPlanningId('plan');
    manager.setSelectedPlanningControlPoint('point_1');
    manager.deleteSelectedPlanningWall();
    // The same id again: the handle must survive.
    manager.setSelectedPlanningId('plan');
    expect(manager.selectedPlanningControlPoint).toBe('point_1');
    manager.setSelectedPlanningId('wall');
    expect(manager.selectedPlanningControlPoint).toBeNull();
    manager.deleteSelectedPlanningWall();
    expect(manager.planningGraphics).toEqual([plan]);
    expect(manager.editStatus).toMatchObject({ planningEdited: false, wallEdited: true });
  });

  test.each([
    ['nothing', [], 'select', 'select', [false, false]],
    ['plans', [plan], 'editPlanning', 'navigate', [true, false]],
    ['walls', [wall], 'selectPlanning', 'navigate', [false, true]],
    ['both', [wall, plan], 'navigate', 'navigate', [true, true]],
  ] as const)('clearing %s', (_, graphics, before, after, edited) => {
    // Copied because `as const` makes the rows read-only. Loading also clears both marks, so those
    // checked below come from the clearing alone.
    manager.setPlanningGraphics([...graphics]);
    manager.setMode(before);
    manager.clearPlanningGraphics();
    const { planningEdited, wallEdited } = manager.editStatus;
    expect([manager.mode, manager.planningGraphics]).toEqual([after, []]);
    expect([planningEdited, wallEdited]).toEqual(edited);
  });
});

test('a disposed scene is an empty one, but for what outlasts it', () => {
  const read = () => Object.fromEntries(stores.map((store, i) => [i, store.getState()]));
  const empty = read();
  const left = { left: true };
  for (const store of stores) {
    // Actions are left out, since disposing needs them. Every other field gets the same marker, so
    // one that is not reset shows up in the comparison.
    const fields = Object.entries(store.getState()).filter(
      ([, value]) => typeof value !== 'function',
    );
    store.setState(Object.fromEntries(fields.map(([name]) => [name, left])));
  }
  manager.setContainerSize(phone);
  manager.setSceneImageSource({ uri: 'map.png' });
  manager.setRasterImageSize(400, 400);
  manager.pendingInitialFit = true;
  manager.initialFitReady.set(false);
  manager.setInteractionConfig({ allowSwitchPointSelectionInEdit: false });

  manager.disposeScene();
  nextFrame();
  const outlasting = new Map<unknown, object>([
    [usePlanningStore, { recordPlanDraft: left, recordPlanGraphicId: left }],
    [usePlanningStaticLayerStore, { showOrderLabels: left, visible: left }],
    [usePointStore, { supportedFeatures: left }],
    // One screen leaves the settings of a map recording for the next, and what the robot has reported last.
    [useLiveOverlayStore, { mapRecordingStatusSnapshot: left, lastReported: left }],
  ]);
  stores.forEach((store, i) => {
    // A store without an entry in the map adds nothing here and must match its empty state in
    // full.
    expect(store.getState()).toEqual({ ...empty[i], ...outlasting.get(store) });
  });
  const fresh = new SceneManager();
  expect(manager.getSceneTransform()).toEqual(fresh.getSceneTransform());
  for (const field of ['rasterMetrics', 'initialSceneTransform', 'pendingInitialFit'] as const) {
    expect([field, manager[field]]).toEqual([field, fresh[field]]);
  }
  expect(manager.initialFitReady.get()).toBe(true);
  // The rules for taps are not part of what is disposed.
  expect(manager.interactionConfig.allowSwitchPointSelectionInEdit).toBe(false);
});

test('a rule for taps that is given as undefined stays as it is', () => {
  manager.setInteractionConfig({ allowSwitchPointSelectionInEdit: false });
  const before = manager.interactionConfig;
  // The keys are present with the value undefined, so simply spreading this object over the old
  // rules would erase them.
  manager.setInteractionConfig({
    allowSwitchPointSelectionInEdit: undefined,
    allowSwitchShapeSelectionInEdit: undefined,
  });
  expect(manager.interactionConfig).toEqual(before);
});

test('a screen that has lost the scene changes nothing in it', () => {
  const left = claimScene();
  left.run(() => manager.setGraphics([line('old')]));
  // A second claim takes the scene from the first, whose `run` then no longer carries out its job.
  // This covers a screen that is cleaned up only after the next one has already filled the scene.
  const shown = claimScene();
  shown.run(() => manager.setGraphics([line('new')]));
  left.run(() => manager.disposeScene());
  expect([left.isHeld(), shown.isHeld()]).toEqual([false, true]);
  expect(manager.graphics.map(({ id }) => id)).toEqual(['new']);
});
