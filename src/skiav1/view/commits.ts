import { PointType } from '@/config/point-types';
import { settleDrag } from '../editing/drag-hold';
import type { EditedPoint } from '../editing/point-edit-values';
import { isVertexGraphic } from '../graphics/graphics';
import type { GraphicPatch, SceneGraphic, VertexGraphic } from '../graphics/types';
import type { SceneManager } from '../scene/manager';
import { insertPlanVertex } from '../scene/vertices';
import type { SceneEditState } from './edit-state';

/**
 * The graphic that a drag has changed, if its outline is still the one that the drag knew. A button
 * may have removed it, or added or removed a vertex.
 */
function findDragged(graphics: SceneGraphic[], id: string, patch: GraphicPatch, added: number) {
  const graphic = graphics.find((other) => other.id === id);
  if (!graphic || !isVertexGraphic(graphic)) return graphic;
  const { points } = patch as Partial<VertexGraphic>;
  return graphic.points.length + (added ? 1 : 0) === points?.length ? graphic : undefined;
}

/**
 * What the editors call at the end of a drag. Each writes what the drag has made into the scene,
 * whatever is selected by now.
 */
export function createCommits(manager: SceneManager, { dragHold }: SceneEditState) {
  return {
    commitShape(id: string, patch: GraphicPatch, added: number) {
      settleDrag(dragHold);
      if (!findDragged(manager.graphics, id, patch, added)) return;
      manager.updateGraphic(id, patch);
      if (added && id === manager.selectedId) manager.setSelectedControlPoint(`point_${added}`);
    },

    commitPlanning(id: string, patch: GraphicPatch, added = 0) {
      settleDrag(dragHold);
      const graphic = findDragged(manager.planningGraphics, id, patch, added);
      if (!graphic) return;
      const records = added && isVertexGraphic(graphic) && insertPlanVertex(graphic, added);
      manager.updatePlanningGraphic(id, { ...patch, ...records });
      if (added && id === manager.selectedPlanningId) {
        manager.setSelectedPlanningControlPoint(`point_${added}`);
      }
    },

    commitVertexHeading(id: string, vertices: number, index: number, angle: number) {
      settleDrag(dragHold);
      const plan = manager.planningGraphics.find((graphic) => graphic.id === id);
      if (!plan || !isVertexGraphic(plan) || plan.points.length !== vertices) return;
      manager.updatePlanningVertexAngle(id, index, angle);
    },

    selectPoint: (pointId: string) => manager.selectBusinessPoint(pointId),

    commitPoint(pointId: string, { x, y, angle, ...assistBox }: EditedPoint) {
      settleDrag(dragHold);
      const point = manager.businessPoints.find((other) => other.pointId === pointId);
      const hasBox = point?.pointType === PointType.RIDE_ELEVATOR;
      manager.updateBusinessPoint(pointId, { x, y, angle, ...(hasBox && assistBox) });
    },
  };
}
