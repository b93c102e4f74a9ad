import { PointType } from '@/config/point-types';
import { settleDrag } from '../editing/drag-hold';
import { buildTempGraphicFromMutables } from '../editing/edit-steps';
import { getFrame } from '../geometry/points';
import { isBoxGraphic, isCircleGraphic } from '../graphics/graphics';
import type { GraphicPatch, SceneGraphic } from '../graphics/types';
import type { EditMutables } from '../scene/edit-values';
import type { SceneManager } from '../scene/manager';
import type { SceneEditState } from './edit-state';

/** The geometry that drags left in the edit values. */
function readEditedGeometry(graphic: SceneGraphic, values: EditMutables): GraphicPatch {
  const transform = (frame: { x: number; y: number; width: number; height: number }) => ({
    ...frame,
    rotation: values.editTransformRotation.get(),
    scaleX: graphic.transform?.scaleX ?? 1,
    scaleY: graphic.transform?.scaleY ?? 1,
  });
  const edited = buildTempGraphicFromMutables(values, graphic);
  if (isBoxGraphic(edited)) {
    const { x, y, width, height } = edited;
    const centre = { x: x + width / 2, y: y + height / 2 };
    return { x, y, width, height, transform: transform({ ...centre, width, height }) };
  }
  if (isCircleGraphic(edited)) {
    const { cx, cy, r } = edited;
    return { cx, cy, r, transform: transform({ x: cx, y: cy, width: 2 * r, height: 2 * r }) };
  }
  const { points } = edited;
  return { points, transform: transform(getFrame(points)) };
}

/** What the editors call at the end of a drag: each writes the edit values into the scene. */
export function createCommits(manager: SceneManager, editState: SceneEditState) {
  const { dragHold, pointEditMutables } = editState;

  return {
    commitShape() {
      settleDrag(dragHold);
      const values = manager.graphicEditMutables;
      const shape = manager.graphics.find(({ id }) => id === manager.selectedId);
      // A screen may have selected another one during the drag.
      if (!shape || shape.id !== values.editId.get()) return;
      manager.updateGraphic(shape.id, readEditedGeometry(shape, values));
      const handle = editState.selectedControlPointSV.get();
      if (handle !== manager.selectedControlPoint) manager.setSelectedControlPoint(handle);
    },

    commitPlanning() {
      settleDrag(dragHold);
      const values = manager.planningEditMutables;
      const graphic = manager.selectedPlanningGraphic;
      if (!graphic || graphic.id !== values.editId.get()) return;
      const patch = readEditedGeometry(graphic, values);
      // A vertex inserted by the drag brought its own record.
      const dragged = editState.selectedPlanningGraphicSV.get();
      const vertexMeta = dragged?.id === graphic.id ? dragged.data?.vertexMeta : undefined;
      if (vertexMeta && vertexMeta.length > (graphic.data?.vertexMeta?.length ?? 0)) {
        patch.data = { ...graphic.data, vertexMeta };
      }
      manager.updatePlanningGraphic(graphic.id, patch);
      const handle = editState.selectedPlanningControlPointSV.get();
      if (handle !== manager.selectedPlanningControlPoint) {
        manager.setSelectedPlanningControlPoint(handle);
      }
    },

    commitVertexHeading(index: number, angle: number) {
      settleDrag(dragHold);
      const id = manager.planningEditMutables.editId.get();
      if (id === manager.selectedPlanningId) manager.updatePlanningVertexAngle(id, index, angle);
    },

    selectPoint: (pointId: string) => manager.selectBusinessPoint(pointId),

    commitPoint() {
      settleDrag(dragHold);
      const id = manager.selectedPointId ?? editState.selectedPointIdSV.get();
      const point = manager.businessPoints.find(({ pointId }) => pointId === id);
      if (!point || point.pointId !== pointEditMutables.editPointId.get()) return;
      manager.updateBusinessPoint(point.pointId, {
        x: pointEditMutables.editX.get(),
        y: pointEditMutables.editY.get(),
        angle: pointEditMutables.editAngle.get(),
        ...(point.pointType === PointType.RIDE_ELEVATOR && {
          assistWidth: pointEditMutables.editAssistWidth.get(),
          assistHeight: pointEditMutables.editAssistHeight.get(),
        }),
      });
    },
  };
}
