import type { SceneMode } from '../graphics/types';
import type { SceneLayer } from '../scene/modes';

/** The layer whose selected item is under edit. `pointEditMode` is that of the point store. */
export function getEditedLayer(
  mode: SceneMode,
  pointEditMode: 'select' | 'edit',
): SceneLayer | null {
  if (mode === 'editVertex') return 'shape';
  if (mode === 'editPlanning') return 'planning';
  return mode === 'editPoint' || pointEditMode === 'edit' ? 'point' : null;
}
