import type { ControlPointId, SceneGraphic } from '../graphics/types';
import type { EditMutables } from '../scene/edit-values';

/** Shifts the graphic under edit, by scene units, until the move is folded in. */
export function applyMovePreviewInWorklet(_mutables: EditMutables, _dx: number, _dy: number) {
  'worklet';
}

export function resetMovePreviewInWorklet(_mutables: EditMutables) {
  'worklet';
}

/** Folds the move into the geometry. */
export function commitMovePreviewInWorklet(_mutables: EditMutables, _kind: SceneGraphic['type']) {
  'worklet';
}

/** One step of a drag at a handle, by scene units. */
export function applyResizeInWorklet(
  _mutables: EditMutables,
  _graphic: SceneGraphic,
  _handle: ControlPointId,
  _dx: number,
  _dy: number,
) {
  'worklet';
}

export function applyRotationInWorklet(_mutables: EditMutables, _angle: number) {
  'worklet';
}
