/*
 * Runs the tap handlers on a fresh `SceneManager` filled with the edit scene and compares the
 * selection, the points or the alert that a tap leaves behind. Most tests call the handlers
 * directly with scene coordinates. The test of the turning and sizing handles goes through
 * `touchEditScene` instead, with a scene and a hand of its own. The delete tests also fill the
 * planning edit values by hand, because the handles are hit-tested against those and not against
 * the stored graphic.
 */
import { act } from '@testing-library/react-native';
import { createEditScene } from '@/dev/edit-scene';
import { touchEditScene } from '@/dev/hand';
import { i18n } from '@/locales';
import { pressAlertAction, useAppAlertStore } from '@/stores/feedback/alert';
import type { SceneMode } from '../graphics/types';
import { syncPlanningGraphicToMutables } from '../scene/edit-values';
import { SceneManager } from '../scene/manager';
import { usePlanningStaticLayerStore } from '../scene/stores';
import { createSceneEditState } from './edit-state';
import { createTapHandlers, type DeleteRequests } from './taps';

type Place = [x: number, y: number];

const EMPTY: Place = [200, -250];
const RECT: Place = [85, -430];
const ELLIPSE: Place = [295, -430];
const AREA: Place = [100, -160];
const WATER: Place = [180, -50];

let manager: SceneManager;
let requests: DeleteRequests;
let tap: ReturnType<typeof createTapHandlers>;
beforeEach(() => {
  manager = new SceneManager();
  manager.disposeScene();
  const { zones, plans, points } = createEditScene();
  manager.setGraphics(zones);
  manager.setPlanningGraphics(plans);
  manager.setBusinessPoints(points);
  requests = {};
  // The getter reads the variable at each tap, so a test can assign `requests` later and the same
  // handlers follow it.
  tap = createTapHandlers(manager, createSceneEditState(), () => requests);
});

const shapes = () => [manager.selectedId, manager.selectedControlPoint];
const plans = () => [manager.selectedPlanningId, manager.selectedPlanningControlPoint];

// Columns: title, mode, selection before the tap, place, and the pair that `shapes` gives
// afterwards. Vertices count from 0, so `point_4` is the fifth one, and a vertex that was just
// added is the selected one.
test.each<[string, SceneMode, string | null, Place, unknown[]]>([
  ['takes a zone', 'select', null, RECT, ['zone-rect', null]],
  ['on empty ground lets go of it', 'select', 'zone-rect', EMPTY, [null, null]],
  ['changes over to another zone', 'editVertex', 'zone-rect', ELLIPSE, ['zone-ellipse', null]],
  ['on empty ground ends editing a box', 'editVertex', 'zone-rect', EMPTY, [null, null]],
  ['adds a vertex', 'editVertex', 'zone-polygon', EMPTY, ['zone-polygon', 'point_4']],
  ['takes a vertex', 'editVertex', 'zone-polygon', [30, -360], ['zone-polygon', 'point_0']],
])('a tap %s', (_, mode, selected, place, expected) => {
  manager.setMode(mode);
  manager.setSelectedId(selected);
  tap.onShapeTap(...place);
  expect(shapes()).toEqual(expected);
});

test('a screen can keep the selection from taps', () => {
  manager.setInteractionConfig({
    allowSwitchShapeSelectionInEdit: false,
    clearShapeSelectionOnBlankTapInEdit: false,
    allowSwitchPointSelectionInEdit: false,
    clearPointSelectionOnBlankTapInEdit: false,
  });
  manager.setMode('editVertex');
  manager.setSelectedId('zone-rect');
  // With both shape flags off, neither the hit on another zone nor the miss on the ground reaches
  // `setSelectedId`. The point taps below meet the same two cases.
  tap.onShapeTap(...ELLIPSE);
  tap.onShapeTap(...EMPTY);
  expect(shapes()).toEqual(['zone-rect', null]);

  manager.setMode('editPoint');
  manager.selectBusinessPoint('start');
  tap.onPointTap(...WATER);
  tap.onPointTap(...EMPTY);
  expect(manager.selectedPointId).toBe('start');
});

test('a drawing grows by a tap on whatever lies below', () => {
  manager.startDrawing('polygon');
  // Both places lie on zones. The drawing branch comes before the hit test, so they become
  // vertices and select nothing.
  tap.onShapeTap(...RECT);
  tap.onShapeTap(...ELLIPSE);
  expect(manager.graphics.at(-1)).toMatchObject({
    points: [RECT, ELLIPSE].map(([x, y]) => ({ x, y })),
  });
});

test('only plans can be chosen, and only plans grow by a tap', () => {
  manager.setStaticPlanningLayerGraphics(manager.planningGraphics);
  manager.setMode('selectStaticPlanning');
  const onWall: Place = [280, -175];
  // The second tap starts with `plan-area` chosen. The wall is filtered out before the hit test,
  // so that tap counts as a miss and clears the choice.
  const chosen = [AREA, onWall].map((place) => {
    tap.onPlanningTap(...place);
    return usePlanningStaticLayerStore.getState().selectedPlanId;
  });
  expect(chosen).toEqual(['plan-area', null]);

  manager.setMode('editPlanning');
  manager.setSelectedPlanningId('plan-area');
  tap.onPlanningTap(...EMPTY);
  expect(manager.selectedPlanningGraphic).toMatchObject({ points: { length: 5 } });
  manager.setSelectedPlanningId('wall');
  // Off the wall and on empty ground. A wall has no vertices to add, so the tap ends the selection
  // where the area above grew.
  tap.onPlanningTap(380, -480);
  expect(plans()).toEqual([null, null]);
});

// Each beside what it belongs to: on the ground, where a tap adds a vertex or ends the editing.
test.each([
  ['turns a vertex', 'editPlanning', 'setSelectedPlanningId', 'plan-route', 230, -320],
  ['turns a wall', 'editPlanning', 'setSelectedPlanningId', 'wall', 341, -195],
  ['sizes a wall', 'editPlanning', 'setSelectedPlanningId', 'wall', 219, -155],
  ['turns a point', 'editPoint', 'selectBusinessPoint', 'water', 161, -15],
  ['sizes a point', 'editPoint', 'selectBusinessPoint', 'elevator-ride', 286, -54],
] as const)('a tap on the handle that %s does nothing', async (_, mode, select, id, x, y) => {
  const { manager: scene, hand } = await touchEditScene(mode);
  await act(async () => {
    scene[select](id);
    // The handles of a vertex belong to the selected control point, so the route needs one before
    // its handle can be tapped.
    if (id === 'plan-route') scene.setSelectedPlanningControlPoint('point_0');
  });
  const state = () => [
    scene.selectedPointId,
    scene.selectedPlanningGraphic,
    scene.selectedPlanningControlPoint,
  ];
  const before = state();
  await hand.tap(x, y);
  expect(state()).toEqual(before);
  // Shows that taps do arrive: without this, the comparison above would also hold if the gesture
  // were dead. On empty ground the route gains a vertex or a wall or point is let go, so the state
  // has to differ.
  await hand.tap(...EMPTY);
  expect(state()).not.toEqual(before);
});

describe('a tap on a delete handle', () => {
  const edit = (id: string, handle: string | null = null) => {
    manager.setMode('editPlanning');
    manager.setSelectedPlanningId(id);
    manager.setSelectedPlanningControlPoint(handle);
    // Comes last, as it copies the graphic that was selected just above. It has to be repeated
    // after the outline changes, or the handles would be looked for at the old places.
    syncPlanningGraphicToMutables(manager.planningEditMutables, manager.selectedPlanningGraphic!);
  };
  /** The lower right corner of the wall, which is turned by 0.3. */
  const tapWallHandle = () => {
    // The corner is 40 across and 25 down from the centre (280, -175). Turned by 0.3 that offset
    // is about (30.8, 35.7), which gives a tap near (310.8, -139.3).
    const [cos, sin] = [Math.cos(0.3), Math.sin(0.3)];
    tap.onPlanningTap(280 + 40 * cos - 25 * sin, -175 + 40 * sin + 25 * cos);
  };
  const alert = () => useAppAlertStore.getState().currentAlert;
  const confirm = () => pressAlertAction(alert()!, alert()!.actions![1]!);

  afterEach(async () => {
    // The alert store outlives a test, so an alert left open would show up in the next one. The
    // language goes back too, because the wall test expects English text.
    useAppAlertStore.setState(useAppAlertStore.getInitialState(), true);
    await i18n.changeLanguage('en_US');
  });

  test('asks, then removes the vertex with its record', async () => {
    await i18n.changeLanguage('zh_CN');
    edit('plan-route', 'point_0');
    // A quarter turn before its heading, 40 points away.
    tap.onPlanningTap(230, -400);
    // The message counts from 1, so `point_0` is number 1 here.
    expect(alert()).toMatchObject({ title: '确认删除', message: '确定删除第 1 个规划点吗？' });
    await confirm();
    expect(manager.selectedPlanningGraphic?.data?.vertexMeta).toMatchObject([
      { pointName: 'B' },
      { pointName: 'C' },
    ]);
    // Two vertices stay.
    edit('plan-route', 'point_0');
    // The same rule as above for a heading of 1: a quarter turn back gives the direction (sin 1,
    // -cos 1), so 40 points away is an offset of about (33.7, -21.6).
    tap.onPlanningTap(340 + 40 * Math.sin(1), -340 - 40 * Math.cos(1));
    expect(alert()).toBeNull();
  });

  test('asks before it removes a wall, unless the screen asks itself', async () => {
    edit('wall');
    const onRequestDeleteWall = jest.fn();
    requests = { onRequestDeleteWall };
    tapWallHandle();
    // One call without arguments, and no alert beside it.
    expect([onRequestDeleteWall.mock.calls, alert()]).toEqual([[[]], null]);

    requests = {};
    tapWallHandle();
    expect(alert()?.message).toBe('Delete the current virtual wall?');
    await confirm();
    expect(manager.planningGraphics.map(({ id }) => id)).toEqual(['plan-area', 'plan-route']);
  });
});
