import { makeMutable, type SharedValue } from 'react-native-reanimated';
import { getVertexIndex } from '../geometry/handles';
import type { ControlPointId, SceneGraphic, ScenePoint } from '../graphics/types';

/**
 * The zone, plan or wall under edit, as UI-thread values: drags change them frame by frame, and the
 * store learns the result once, at the end. Each is a value of its own, so that a drag wakes only
 * what draws from it.
 */
export interface EditMutables {
  /** Scene units by which a move in progress shifts the graphic. */
  movePreviewX: SharedValue<number>;
  movePreviewY: SharedValue<number>;
  movePreviewActive: SharedValue<boolean>;
  /** Centre and rotation of the graphic's transform. */
  editTransformX: SharedValue<number>;
  editTransformY: SharedValue<number>;
  editTransformRotation: SharedValue<number>;
  /** A rect or ellipse. */
  editX: SharedValue<number>;
  editY: SharedValue<number>;
  editWidth: SharedValue<number>;
  editHeight: SharedValue<number>;
  /** A circle. */
  editCx: SharedValue<number>;
  editCy: SharedValue<number>;
  editR: SharedValue<number>;
  /** The vertices of a line or polygon. */
  editPoints: SharedValue<ScenePoint[]>;
  editType: SharedValue<string>;
  /** The layers hide their stored copy of this graphic and draw it from these values. */
  editId: SharedValue<string>;
}

export interface PlanningEditMutables extends EditMutables {
  /** −1 when no vertex of a route is selected. */
  selectedVertexIndex: SharedValue<number>;
  /** Headings, scene radians: of the selected vertex, and of all. */
  editVertexAngle: SharedValue<number>;
  editVertexAngles: SharedValue<number[]>;
}

export const createEditMutables = (): EditMutables => ({
  movePreviewX: makeMutable(0),
  movePreviewY: makeMutable(0),
  movePreviewActive: makeMutable(false),
  editTransformX: makeMutable(0),
  editTransformY: makeMutable(0),
  editTransformRotation: makeMutable(0),
  editX: makeMutable(0),
  editY: makeMutable(0),
  editWidth: makeMutable(0),
  editHeight: makeMutable(0),
  editCx: makeMutable(0),
  editCy: makeMutable(0),
  editR: makeMutable(0),
  editPoints: makeMutable<ScenePoint[]>([]),
  editType: makeMutable(''),
  editId: makeMutable(''),
});

export const createPlanningEditMutables = (): PlanningEditMutables => ({
  ...createEditMutables(),
  selectedVertexIndex: makeMutable(-1),
  editVertexAngle: makeMutable(0),
  editVertexAngles: makeMutable<number[]>([]),
});

/** Copies a graphic in; the values of other kinds stay as they were. */
export function syncGraphicToMutables(mutables: EditMutables, graphic: SceneGraphic) {
  mutables.movePreviewX.set(0);
  mutables.movePreviewY.set(0);
  mutables.movePreviewActive.set(false);
  mutables.editType.set(graphic.type);
  mutables.editId.set(graphic.id);
  mutables.editTransformX.set(graphic.transform?.x ?? 0);
  mutables.editTransformY.set(graphic.transform?.y ?? 0);
  mutables.editTransformRotation.set(graphic.transform?.rotation ?? 0);
  switch (graphic.type) {
    case 'rect':
    case 'ellipse':
      mutables.editX.set(graphic.x);
      mutables.editY.set(graphic.y);
      mutables.editWidth.set(graphic.width);
      mutables.editHeight.set(graphic.height);
      break;
    case 'circle':
      mutables.editCx.set(graphic.cx);
      mutables.editCy.set(graphic.cy);
      mutables.editR.set(graphic.r);
      break;
    default:
      mutables.editPoints.set([...graphic.points]);
  }
}

/** Copies a plan or wall in, with the headings of its vertices. */
export function syncPlanningGraphicToMutables(
  mutables: PlanningEditMutables,
  graphic: SceneGraphic,
) {
  syncGraphicToMutables(mutables, graphic);
  const angles = graphic.data?.vertexMeta?.map((vertex) => vertex.angle) ?? [];
  mutables.editVertexAngles.set(angles);
  mutables.editVertexAngle.set(angles[mutables.selectedVertexIndex.get()] ?? 0);
}

/** Only the vertices of a route have a heading to select; any other handle selects none. */
export function syncPlanningVertexSelection(
  mutables: PlanningEditMutables,
  graphic?: SceneGraphic | null,
  handle?: ControlPointId | null,
) {
  const index = graphic?.type === 'line' ? getVertexIndex(handle) : -1;
  mutables.selectedVertexIndex.set(index);
  mutables.editVertexAngle.set(graphic?.data?.vertexMeta?.[index]?.angle ?? 0);
}
