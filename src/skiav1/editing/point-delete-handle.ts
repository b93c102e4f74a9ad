import type { PointSupportedFeatures, PointViewModel } from '../graphics/types';
import type { PointEditMutables } from './point-edit-values';
import { hitTestEditedPoint } from './point-handles';

/** Whether the scene point lies on the delete handle of the point under edit. */
export function hitTestPointDeleteHandle(
  { pointType, locked, deletable }: PointViewModel,
  sceneX: number,
  sceneY: number,
  scale: number,
  pointEditMutables: PointEditMutables,
  supportedFeatures: PointSupportedFeatures,
): boolean {
  'worklet';
  const touched = { x: sceneX, y: sceneY };
  return (
    !locked &&
    deletable &&
    hitTestEditedPoint(pointType, touched, scale, pointEditMutables, supportedFeatures) === 'close'
  );
}
