import { scenePointToLocalRect } from '../geometry/coordinates';
import type { PointSupportedFeatures, PointViewModel, ScenePoint } from '../graphics/types';
import {
  type AssistBaseSize,
  getPointHandleMetrics,
  isChargingPoint,
  isRideElevatorPoint,
  isStartPoint,
} from './point-edit-config';
import type { PointEditMutables } from './point-edit-values';

export type PointHandle = 'close' | 'rotate' | 'scale';

/** Screen points around the outline that belong to the body. */
const MOVE_REGION_PADDING_PX = 8;

/** Whether the robot finds its charge pile itself: where it stands is not for the user to say. */
export function isFixedPoint(pointType: number, features: PointSupportedFeatures) {
  'worklet';
  return features.chargePileDetectSupport && isChargingPoint(pointType);
}

type EditedPoint = Pick<PointViewModel, 'pointType' | 'locked' | 'deletable'>;

export function hasPointHandle(
  handle: PointHandle,
  { pointType, locked, deletable }: EditedPoint,
  features: PointSupportedFeatures,
) {
  'worklet';
  if (isFixedPoint(pointType, features)) return false;
  if (handle === 'close') {
    return deletable && !locked && !isStartPoint(pointType) && !isChargingPoint(pointType);
  }
  return handle === 'rotate' || isRideElevatorPoint(pointType);
}

/**
 * In the frame of the point, whose x axis is its heading: on three corners of a rectangle, or on both
 * sides of a ring.
 */
export function getPointHandleCenter(
  handle: PointHandle,
  isRect: AssistBaseSize['isRect'],
  halfWidth: number,
  halfHeight: number,
): ScenePoint {
  'worklet';
  if (!isRect) return { x: 0, y: handle === 'close' ? -halfWidth : halfWidth };
  return {
    x: handle === 'scale' ? -halfWidth : halfWidth,
    y: handle === 'rotate' ? -halfHeight : halfHeight,
  };
}

/** The part of the point under edit that a finger touches, if any. `scale` is the view's. */
export function hitTestEditedPoint(
  point: EditedPoint,
  touched: ScenePoint,
  scale: number,
  mutables: PointEditMutables,
  features: PointSupportedFeatures,
): PointHandle | 'body' | null {
  'worklet';
  const { localX, localY } = scenePointToLocalRect(
    touched.x,
    touched.y,
    mutables.editX.get(),
    mutables.editY.get(),
    mutables.editAngle.get(),
  );
  const { halfWidthScene, halfHeightScene, iconSizeScene, isRect } = getPointHandleMetrics(
    point.pointType,
    scale,
    mutables,
  );
  for (const handle of ['close', 'rotate', 'scale'] as const) {
    if (!hasPointHandle(handle, point, features)) continue;
    const center = getPointHandleCenter(handle, isRect, halfWidthScene, halfHeightScene);
    // A square of twice the icon's size.
    const distance = Math.max(Math.abs(localX - center.x), Math.abs(localY - center.y));
    if (distance <= iconSizeScene) return handle;
  }
  const padding = MOVE_REGION_PADDING_PX / scale;
  const isInside = isRect
    ? Math.abs(localX) <= halfWidthScene + padding && Math.abs(localY) <= halfHeightScene + padding
    : Math.hypot(localX, localY) <= halfWidthScene + padding;
  return isInside ? 'body' : null;
}
