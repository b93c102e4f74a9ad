/*
 * Keeps plans and walls together in the list of `usePlanningStore` and turns edits into store
 * updates plus an unsaved mark. Edits by id look the graphic up first and change nothing when it
 * is missing; the mark is 'wall' or 'planning', depending on the kind of graphic. When the
 * vertices of the plan being edited change, `planningEditMutables` gets a copy of the new list
 * before the store is updated. Loading a list replaces the old one and clears both marks. Plans
 * shown for choosing live in a store of their own and set no marks.
 */
import {
  createMockPlanningScene,
  createRandomPlanningScene,
  createTestAreaPathGroupsFromPlanningGraphics,
} from '../dev/test-scenes';
import { isVertexGraphic } from '../graphics/graphics';
import { isWallGraphic } from '../graphics/plans';
import type {
  AreaPathGroup,
  ControlPointId,
  GraphicPatch,
  SceneGraphic,
  ScenePoint,
  VertexGraphic,
} from '../graphics/types';
import { createPlanningEditMutables } from './edit-values';
import { findEdited, findGraphic } from './manager-base';
import { PointManager } from './manager-points';
import { isPlanningMode } from './modes';
import { useMapStore, usePlanningStaticLayerStore, usePlanningStore } from './stores';
import { appendVertex, removePlanVertex, turnPlanVertex } from './vertices';

/** The part of the manager that changes plans and virtual walls, and shows plans for choosing. */
export class PlanManager extends PointManager {
  readonly planningEditMutables = createPlanningEditMutables();

  get planningGraphics() {
    return usePlanningStore.getState().graphics;
  }
  get selectedPlanningId() {
    return usePlanningStore.getState().selectedId;
  }
  get drawingPlanningId() {
    return usePlanningStore.getState().drawingGraphicId;
  }
  get selectedPlanningControlPoint() {
    return usePlanningStore.getState().selectedControlPoint;
  }
  get selectedPlanningGraphic() {
    return findGraphic(this.planningGraphics, this.selectedPlanningId);
  }

  setPlanningGraphics(graphics: SceneGraphic[]) {
    usePlanningStore.getState().setGraphics(graphics);
    this.fitContent();
    this.clearPlanningEditStatus();
  }

  setPlanningAreaPathGroups(groups: AreaPathGroup[]) {
    usePlanningStore.getState().setAreaPathGroups(groups);
  }

  /** Each field of the patch replaces the old one whole, `data` too. */
  updatePlanningGraphic(id: string, patch: GraphicPatch) {
    const graphic = findGraphic(this.planningGraphics, id);
    if (!graphic) return;
    usePlanningStore.getState().updateGraphic(id, patch);
    // The kind comes from the graphic as it was before the patch, so a patch that replaces `data`
    // still marks the category the graphic was in.
    this.markPlanningGraphicEdited(graphic);
  }

  clearPlanningGraphics() {
    // A snapshot: the store puts a new list in place and leaves this one alone, so
    // `plans.graphics` still holds the old graphics below. The marks depend on it: a wall and a
    // plan set both, an empty list sets neither, since `every` is true for it.
    const plans = usePlanningStore.getState();
    plans.setGraphics([]);
    plans.clearAreaPathGroups();
    plans.resetEditState();
    // Only a planning mode falls back to 'navigate'; another one, such as 'select', stays.
    if (isPlanningMode(this.mode)) useMapStore.getState().setMode('navigate');
    if (plans.graphics.some(isWallGraphic)) this.markEditedCategory('wall');
    if (!plans.graphics.every(isWallGraphic)) this.markEditedCategory('planning');
  }

  setSelectedPlanningId(id: string | null) {
    const plans = usePlanningStore.getState();
    plans.setSelectedId(id);
    // `plans` was read before the write, so `plans.selectedId` is the previous selection. Choosing
    // the same id again keeps the handle; another id drops it, because `point_1` would then name a
    // vertex of a different plan.
    if (id === null || id !== plans.selectedId) plans.setSelectedControlPoint(null);
  }

  setSelectedPlanningControlPoint(handle: ControlPointId | null) {
    usePlanningStore.getState().setSelectedControlPoint(handle);
  }

  updatePlanningVertexAngle(id: string, index: number, angle: number) {
    const plan = findGraphic(this.planningGraphics, id);
    if (!plan || !isVertexGraphic(plan) || !plan.points[index]) return;
    this.updatePlanningGraphic(id, turnPlanVertex(plan, index, angle));
  }

  /** A plan keeps at least two vertices. */
  deletePlanningVertex(id: string, index: number) {
    const plan = findGraphic(this.planningGraphics, id);
    if (plan && isVertexGraphic(plan) && plan.points.length > 2) this.removeVertex(plan, index);
  }

  private removeVertex(plan: VertexGraphic, index: number) {
    if (!plan.points[index]) return;
    const patch = removePlanVertex(plan, index);
    // The vertices behind the removed one move down by one, so a handle that stayed would name the
    // wrong vertex.
    this.setSelectedPlanningControlPoint(null);
    // Must be compared before the update, which can put another object in the store. For a plan
    // that is not being edited the edit values belong to something else and stay.
    if (plan === findEdited(usePlanningStore.getState())) {
      this.planningEditMutables.editPoints.set([...patch.points]);
    }
    this.updatePlanningGraphic(plan.id, patch);
  }

  deleteSelectedPlanningWall() {
    const wall = this.selectedPlanningGraphic;
    if (!wall || !isWallGraphic(wall)) return;
    usePlanningStore.getState().deleteGraphic(wall.id);
    this.markEditedCategory('wall');
  }

  /** To the plan being drawn, or else to the selected one. */
  addPlanningPointToDrawing(point: ScenePoint) {
    const plan = findEdited(usePlanningStore.getState());
    const points = appendVertex(plan, point);
    if (!plan || !points) return;
    this.planningEditMutables.editPoints.set([...points]);
    // Only `points` is patched, so `data.vertexMeta` can be shorter than the vertex list until
    // `turnPlanVertex` fills it up.
    this.updatePlanningGraphic(plan.id, { points });
  }

  addPlanningPointToDrawingInCenter() {
    this.addPlanningPointToDrawing(this.centre);
  }

  /** The selected vertex, or the one under the centre of the view; even the last one. */
  deletePlanningSelectedPoint() {
    const plan = findEdited(usePlanningStore.getState());
    if (!plan || !isVertexGraphic(plan)) return;
    // Goes around the limit of two vertices in `deletePlanningVertex`; `removeVertex` ignores an
    // index without a point.
    this.removeVertex(plan, this.findVertex(plan, this.selectedPlanningControlPoint));
  }

  // To try the scene without a backend; screens take `setPlanningGraphics`.

  loadMockPlanningScene() {
    this.loadTestPlans(createMockPlanningScene(), []);
  }

  loadRandomPlanningScene() {
    // Held in a variable because the path groups must be made from these very plans; a second call
    // would give other random ones.
    const graphics = createRandomPlanningScene();
    this.loadTestPlans(graphics, createTestAreaPathGroupsFromPlanningGraphics(graphics));
  }

  private loadTestPlans(graphics: SceneGraphic[], areaPathGroups: AreaPathGroup[]) {
    this.setPlanningGraphics(graphics);
    this.setPlanningAreaPathGroups(areaPathGroups);
    usePlanningStore.getState().resetEditState();
  }

  clearPlanningEditStatus() {
    this.clearEditStatus('planning');
    this.clearEditStatus('wall');
  }
  markPlanningGraphicEdited(graphic?: SceneGraphic | null) {
    if (graphic) this.markEditedCategory(isWallGraphic(graphic) ? 'wall' : 'planning');
  }

  // Plans shown for choosing

  setStaticPlanningLayerGraphics(graphics: SceneGraphic[]) {
    usePlanningStaticLayerStore.getState().setGraphics(graphics);
    this.fitContent();
  }
  setStaticPlanningLayerAreaPathGroups(groups: AreaPathGroup[]) {
    usePlanningStaticLayerStore.getState().setAreaPathGroups(groups);
  }
  clearStaticPlanningLayer() {
    usePlanningStaticLayerStore.getState().reset();
  }
  setSelectedStaticPlanningId(id: string | null) {
    usePlanningStaticLayerStore.getState().setSelectedPlanId(id);
  }
}
