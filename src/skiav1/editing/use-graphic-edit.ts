import { useMemo } from 'react';
import { Gesture, type GestureType } from 'react-native-gesture-handler';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { getEdgeIndex, hitTestControlPoint } from '../geometry/handles';
import { hitTestGraphic } from '../geometry/hit-test';
import { isVertexGraphic } from '../graphics/graphics';
import type { ControlPointId, GraphicPatch, SceneGraphic, ScenePoint } from '../graphics/types';
import type { EditMutables } from '../scene/edit-values';
import { follow, getTouched, noteTouch, type TouchStart, takeChange } from '../scene/touch-start';
import type { ViewValues } from '../scene/view-values';
import { getSceneDelta, getScenePoint, panView } from '../scene/viewport';
import { beginDrag, type DragHold } from './drag-hold';
import {
  applyMovePreviewInWorklet,
  applyResizeInWorklet,
  applyRotationInWorklet,
  buildTempGraphicFromMutables,
  commitMovePreviewInWorklet,
  getEditedGeometry,
  holdShape,
  type ShapeGrip,
} from './edit-steps';

interface GraphicEditOptions {
  enabled?: boolean;
  view: ViewValues;
  touch: TouchStart;
  dragHold: DragHold;
  graphicEditMutables: EditMutables;
  /** A copy of the selected zone while zones are edited. */
  selectedGraphicSV: SharedValue<SceneGraphic | null>;
  selectedControlPointSV: SharedValue<ControlPointId | null>;
  /** Once for every drag that changed the zone. `added` is the index of a new vertex, or 0. */
  onEditEnd(id: string, geometry: GraphicPatch, added: number): void;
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
  touch,
  dragHold,
  graphicEditMutables,
  selectedGraphicSV,
  selectedControlPointSV,
  onEditEnd,
}: GraphicEditOptions): GestureType[] {
  const grip = useSharedValue<ShapeGrip | null>(null);
  /** Points of the view. */
  const finger = useSharedValue<ScenePoint>({ x: 0, y: 0 });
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
          const found = findGrip(
            // The last drag may not have reached the store, and the copy, yet.
            buildTempGraphicFromMutables(graphicEditMutables, selected),
            getScenePoint(view, touched.x, touched.y),
            view.scale.get(),
            selectedControlPointSV.get(),
          );
          if (!found) return;
          const held = holdShape(graphicEditMutables, selected, found);
          if (held.added) selectedControlPointSV.set(held.handle);
          beginDrag(dragHold);
          finger.set(touched);
          lead.set({ x: 0, y: 0 });
          grip.set(held);
        })
        .onChange((event) => {
          const { dx, dy } = takeChange(touch, event);
          const held = grip.get();
          if (!held) {
            panView(view, dx, dy);
            return;
          }
          const { shape, handle, vertices } = held;
          if (event.numberOfPointers > 1) return;
          const { x, y } = follow(finger, dx, dy);
          if (vertices !== graphicEditMutables.editPoints.get().length) return;
          const step = getSceneDelta(view, dx, dy);
          if (handle === 'rotation') {
            const point = getScenePoint(view, x, y);
            const angle = getAngleTowards(shape, graphicEditMutables, point);
            applyRotationInWorklet(graphicEditMutables, angle);
          } else if (handle !== BODY) {
            const ahead = lead.get();
            const [stepX, stepY] = [step.x + ahead.x, step.y + ahead.y];
            lead.set(applyResizeInWorklet(graphicEditMutables, shape, handle, stepX, stepY));
          } else if (!isVertexGraphic(shape)) {
            applyMovePreviewInWorklet(graphicEditMutables, step.x, step.y);
          }
        })
        .onFinalize(() => {
          const held = grip.get();
          if (!held) return;
          grip.set(null);
          const { shape, handle, added } = held;
          if (handle === BODY) commitMovePreviewInWorklet(graphicEditMutables, shape.type);
          scheduleOnRN(onEditEnd, shape.id, getEditedGeometry(graphicEditMutables, shape), added);
        }),
    [
      enabled,
      view,
      touch,
      dragHold,
      graphicEditMutables,
      selectedGraphicSV,
      selectedControlPointSV,
      onEditEnd,
      grip,
      finger,
      lead,
    ],
  );
  return [editPanGesture];
}
