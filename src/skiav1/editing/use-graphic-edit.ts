import { useMemo } from 'react';
import { Gesture, type PanGesture } from 'react-native-gesture-handler';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { getEdgeIndex, hitTestControlPoint } from '../geometry/handles';
import { hitTestGraphic } from '../geometry/hit-test';
import { isVertexGraphic } from '../graphics/graphics';
import type { ControlPointId, SceneGraphic, ScenePoint } from '../graphics/types';
import type { EditMutables } from '../scene/edit-values';
import { getTouched, noteTouch, takeChange } from '../scene/touch-start';
import type { ViewValues } from '../scene/view-values';
import { getSceneDelta, getScenePoint, panView } from '../scene/viewport';
import { beginDrag, type DragHold } from './drag-hold';
import {
  applyMovePreviewInWorklet,
  applyResizeInWorklet,
  applyRotationInWorklet,
  buildTempGraphicFromMutables,
  cloneGraphicForSharedValue,
  commitMovePreviewInWorklet,
  splitEdge,
} from './edit-steps';

interface GraphicEditOptions {
  enabled?: boolean;
  view: ViewValues;
  dragHold: DragHold;
  graphicEditMutables: EditMutables;
  /** A copy of the selected zone while zones are edited. */
  selectedGraphicSV: SharedValue<SceneGraphic | null>;
  selectedControlPointSV: SharedValue<ControlPointId | null>;
  /** Takes the edit values over; once for every drag that changed the zone. */
  onEditEnd(): void;
}

/** The body of the zone, among the handles that a drag can hold. */
const BODY = 'move';

/** What a finger takes hold of; null leaves it the map. */
function findGrip(
  shape: SceneGraphic,
  point: ScenePoint,
  scale: number,
  selected: ControlPointId | null,
): ControlPointId | null {
  'worklet';
  const handle = hitTestControlPoint(shape, point, scale, selected);
  if (!handle) return hitTestGraphic(shape, point, scale) ? BODY : null;
  // Vertices stand close together: a tap selects the one that may move.
  const isFree = !isVertexGraphic(shape) || handle === selected || getEdgeIndex(handle) >= 0;
  return isFree ? handle : null;
}

/** The angle that turns the rotation handle, above the unturned shape, towards a point. */
function getAngleTowards(shape: SceneGraphic, mutables: EditMutables, point: ScenePoint) {
  'worklet';
  let x = 0;
  let y = 0;
  if (shape.type === 'circle') {
    x = mutables.editCx.get();
    y = mutables.editCy.get();
  } else if (!isVertexGraphic(shape)) {
    x = mutables.editX.get() + mutables.editWidth.get() / 2;
    y = mutables.editY.get() + mutables.editHeight.get() / 2;
  }
  return Math.atan2(point.y - y, point.x - x) + Math.PI / 2;
}

/** Drags the selected zone, its handles and vertices; anywhere else it moves the map. */
export function useGraphicEdit({
  enabled = true,
  view,
  dragHold,
  graphicEditMutables,
  selectedGraphicSV,
  selectedControlPointSV,
  onEditEnd,
}: GraphicEditOptions): { editPanGesture: PanGesture } {
  const touch = useSharedValue<{ x: number; y: number } | null>(null);
  const grip = useSharedValue<ControlPointId | null>(null);
  /** How far the finger is ahead of the handle, scene units. */
  const lead = useSharedValue<ScenePoint>({ x: 0, y: 0 });

  const editPanGesture = useMemo(
    () =>
      Gesture.Pan()
        .enabled(enabled)
        .averageTouches(true)
        .onTouchesDown((event) => noteTouch(touch, event))
        .onStart((event) => {
          const selected = selectedGraphicSV.get();
          if (!selected || event.numberOfPointers > 1) return;
          const touched = getTouched(touch, event);
          // The last drag may not have reached the store, and the copy, yet.
          const shape = buildTempGraphicFromMutables(graphicEditMutables, selected);
          const found = findGrip(
            shape,
            getScenePoint(view, touched.x, touched.y),
            view.scale.get(),
            selectedControlPointSV.get(),
          );
          if (!found) return;
          beginDrag(dragHold);
          lead.set({ x: 0, y: 0 });
          grip.set(found);
          const edge = getEdgeIndex(found);
          if (!isVertexGraphic(shape) || edge < 0) return;

          const points = splitEdge(shape.points, edge);
          const vertex = `point_${edge + 1}`;
          graphicEditMutables.editPoints.set(points);
          selectedGraphicSV.set(cloneGraphicForSharedValue({ ...shape, points }));
          selectedControlPointSV.set(vertex);
          grip.set(vertex);
        })
        .onChange((event) => {
          const { dx, dy } = takeChange(touch, event);
          const held = grip.get();
          if (!held) {
            panView(view, dx, dy);
            return;
          }
          const shape = selectedGraphicSV.get();
          if (!shape || event.numberOfPointers > 1) return;
          const step = getSceneDelta(view, dx, dy);
          if (held === 'rotation') {
            const point = getScenePoint(view, event.x, event.y);
            const angle = getAngleTowards(shape, graphicEditMutables, point);
            applyRotationInWorklet(graphicEditMutables, angle);
          } else if (held !== BODY) {
            const { x, y } = lead.get();
            lead.set(
              applyResizeInWorklet(graphicEditMutables, shape, held, step.x + x, step.y + y),
            );
          } else if (!isVertexGraphic(shape)) {
            applyMovePreviewInWorklet(graphicEditMutables, step.x, step.y);
          }
        })
        .onFinalize(() => {
          const held = grip.get();
          if (!held) return;
          const shape = selectedGraphicSV.get();
          if (held === BODY && shape) commitMovePreviewInWorklet(graphicEditMutables, shape.type);
          grip.set(null);
          scheduleOnRN(onEditEnd);
        }),
    [
      enabled,
      view,
      dragHold,
      graphicEditMutables,
      selectedGraphicSV,
      selectedControlPointSV,
      onEditEnd,
      touch,
      grip,
      lead,
    ],
  );
  return { editPanGesture };
}
