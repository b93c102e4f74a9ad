import type { PointSupportedFeatures, PointViewModel } from '../graphics/types';
import type { PointEditMutables } from './point-edit-values';

/** Whether the scene point lies on the delete handle of the point under edit. */
export function hitTestPointDeleteHandle(
  _point: PointViewModel,
  _sceneX: number,
  _sceneY: number,
  _scale: number,
  _pointEditMutables: PointEditMutables,
  _supportedFeatures: PointSupportedFeatures,
): boolean {
  'worklet';
  return false;
}
