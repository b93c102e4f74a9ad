/*
 * Renders the sync hook with real shared values and checks what reaches them as the selection, the
 * mode and the drag hold change. The first two tests follow a point and a plan from selection to
 * leaving the mode. The last one holds a drag, so that copies are skipped, and then ends it in two
 * ways: settled with the store caught up, and dropped with the store changed meanwhile.
 */
import { act, renderHook } from '@testing-library/react-native';
import { PointType } from '@/config/point-types';
import { DEFAULT_STYLE } from '../graphics/styles';
import type { LineGraphic, PointViewModel } from '../graphics/types';
import { createEditMutables, createPlanningEditMutables } from '../scene/edit-values';
import { createSceneEditState } from '../view/edit-state';
import { beginDrag, dropDrag, settleDrag } from './drag-hold';
import {
  type EditStateSyncOptions,
  useMapSceneEditStateSync,
} from './use-map-scene-edit-state-sync';

const point: PointViewModel = {
  pointId: 'door',
  pointName: '',
  pointType: PointType.START,
  x: 1,
  y: 2,
  angle: 3,
  visible: true,
  locked: false,
  deletable: true,
};
const route: LineGraphic = {
  id: 'route',
  type: 'line',
  points: [
    { x: 0, y: 0 },
    { x: 10, y: 0 },
  ],
  style: DEFAULT_STYLE,
  layer: 2,
};

/**
 * Starts with every mode off and nothing selected; a test passes only what differs. The shared
 * values returned are the ones the hook writes to.
 */
function setUp(first: Partial<EditStateSyncOptions>) {
  const options: EditStateSyncOptions = {
    isInFront: true,
    ...createSceneEditState(),
    graphicEditMutables: createEditMutables(),
    planningEditMutables: createPlanningEditMutables(),
    isShapeEditMode: false,
    isPlanningEditMode: false,
    isPointEditMode: false,
    selectedControlPoint: null,
    selectedPlanningControlPoint: null,
    ...first,
  };
  const { rerender } = renderHook(useMapSceneEditStateSync, { initialProps: options });
  return {
    ...options,
    change: (changes: Partial<EditStateSyncOptions>) => {
      // Changes add up over calls: what an earlier one set stays until it is named again.
      Object.assign(options, changes);
      rerender({ ...options });
    },
  };
}

test('the point under edit is copied in, and let go with the mode', () => {
  const { pointEditMutables, selectedPointIdSV, change } = setUp({ selectedPoint: point });
  const values = () => [
    selectedPointIdSV.get(),
    pointEditMutables.editPointId.get(),
    pointEditMutables.editX.get(),
    pointEditMutables.editAssistWidth.get(),
  ];
  // A selected point alone is not copied while its mode is off; 40 is the width before any copy.
  expect(values()).toEqual([null, '', 0, 40]);
  change({ isPointEditMode: true, selectedPoint: { ...point, assistWidth: 60 } });
  expect(values()).toEqual(['door', 'door', 1, 60]);
  change({ selectedPoint: point });
  // Without a width of its own the point goes back to 40 and does not keep the 60 copied before.
  expect(values()).toEqual(['door', 'door', 1, 40]);
  change({ isPointEditMode: false });
  // Only the ids are cleared, so the position and size are not compared here.
  expect(values().slice(0, 2)).toEqual([null, '']);
});

test('a plan is copied without ties to the store', () => {
  const { planningEditMutables, selectedPlanningGraphicSV, change } = setUp({
    isPlanningEditMode: true,
    selectedPlanningGraphic: route,
    selectedPlanningControlPoint: 'point_1',
  });
  expect(selectedPlanningGraphicSV.get()).toEqual(route);
  // Equal but not the same object, so writing to the copy cannot change the stored route.
  expect((selectedPlanningGraphicSV.get() as LineGraphic).points[0]).not.toBe(route.points[0]);
  expect(planningEditMutables.selectedVertexIndex.get()).toBe(1);
  change({ isPlanningEditMode: false });
  expect(selectedPlanningGraphicSV.get()).toBeNull();
  expect(planningEditMutables.editId.get()).toBe('');
  expect(planningEditMutables.selectedVertexIndex.get()).toBe(-1);
});

test('what a finger drags is left alone until the store has it', async () => {
  const { pointEditMutables, dragHold, change } = setUp({
    isPointEditMode: true,
    selectedPoint: point,
  });
  const { editX } = pointEditMutables;
  beginDrag(dragHold);
  editX.set(50);
  // A new object with the old x of 1: it runs the effect again, which would overwrite the 50 if
  // the hold did not stop it.
  change({ selectedPoint: { ...point } });
  expect(editX.get()).toBe(50);
  settleDrag(dragHold);
  change({ selectedPoint: { ...point, x: 50 } });
  expect(editX.get()).toBe(50);

  // One that comes to nothing: what changed in the meantime is copied afterwards.
  beginDrag(dragHold);
  change({ selectedPoint: { ...point, x: 70 } });
  expect(editX.get()).toBe(50);
  dropDrag(dragHold);
  // The skipped copy is made up for by a reaction that schedules a new render, so it arrives only
  // after a wait.
  await act(async () => {
    await new Promise((resolve) => setTimeout(resolve, 100));
  });
  expect(editX.get()).toBe(70);
});
