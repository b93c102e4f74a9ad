import type { SharedValue } from 'react-native-reanimated';
import { PointType } from '@/config/point-types';
import { clampInverseScale } from '../geometry/coordinates';
import type { PointViewModel } from '../graphics/types';

/* How large business points and their outlines are, for drawing, dragging and tapping alike. */

/** Sizes in scene units at visual scale 1. */
export const DEFAULT_ASSIST_RING_RADIUS = 40;
export const POINT_ACTION_ICON_SIZE = 20;
export const POINT_MIN_VISUAL_SCALE = 0.2;
export const POINT_MAX_VISUAL_SCALE = 3;
export const MIN_ASSIST_RING_RADIUS = 20;
export const MAX_ASSIST_RING_RADIUS = 200;

export interface AssistBaseSize {
  /** Along the heading; the radius of a ring. */
  halfWidthBase: number;
  halfHeightBase: number;
  /** A rectangle, otherwise a ring. */
  isRect: boolean;
}

/** Half sizes of the point under edit. */
type EditedAssistSize = Record<'editAssistWidth' | 'editAssistHeight', SharedValue<number>>;

export function isRideElevatorPoint(pointType: number): boolean {
  'worklet';
  return pointType === PointType.RIDE_ELEVATOR;
}

export function isChargingPoint(pointType: number): boolean {
  'worklet';
  return pointType === PointType.CHARGING;
}

export function isStartPoint(pointType: number): boolean {
  'worklet';
  return pointType === PointType.START;
}

/** The factor that keeps points at their size on the screen; `scale` is the view's. */
export function getPointVisualScale(scale: number): number {
  'worklet';
  return clampInverseScale(scale, POINT_MIN_VISUAL_SCALE, POINT_MAX_VISUAL_SCALE);
}

interface AssistSizes
  extends Pick<PointViewModel, 'pointType' | 'assistWidth' | 'assistHeight' | 'assistRadius'> {
  editAssistWidth?: number;
  editAssistHeight?: number;
  isEditing?: boolean;
}

/** The outline around a point: from the edit values while it is edited, otherwise as stored. */
export function getPointAssistBaseSize({
  pointType,
  assistWidth,
  assistHeight,
  assistRadius,
  editAssistWidth,
  editAssistHeight,
  isEditing,
}: AssistSizes): AssistBaseSize {
  'worklet';
  if (!isRideElevatorPoint(pointType)) {
    return {
      halfWidthBase: DEFAULT_ASSIST_RING_RADIUS,
      halfHeightBase: DEFAULT_ASSIST_RING_RADIUS,
      isRect: false,
    };
  }
  const [width, height] = isEditing
    ? [editAssistWidth, editAssistHeight]
    : [assistWidth ?? assistRadius, assistHeight ?? assistRadius];
  return {
    halfWidthBase: width ?? DEFAULT_ASSIST_RING_RADIUS,
    halfHeightBase: height ?? DEFAULT_ASSIST_RING_RADIUS,
    isRect: true,
  };
}

export function getPointRenderAssistBaseSize(
  pointVM: PointViewModel,
  editMutables: EditedAssistSize | undefined,
  isEditing: boolean,
): AssistBaseSize {
  'worklet';
  return getPointAssistBaseSize({
    ...pointVM,
    editAssistWidth: editMutables?.editAssistWidth.get(),
    editAssistHeight: editMutables?.editAssistHeight.get(),
    isEditing,
  });
}

/** Scene units at the zoom, for the point under edit. */
export function getPointHandleMetrics(
  pointType: number,
  scale: number,
  { editAssistWidth, editAssistHeight }: EditedAssistSize,
) {
  'worklet';
  const visualScale = getPointVisualScale(scale);
  const { halfWidthBase, halfHeightBase, isRect } = getPointAssistBaseSize({
    pointType,
    editAssistWidth: editAssistWidth.get(),
    editAssistHeight: editAssistHeight.get(),
    isEditing: true,
  });
  return {
    halfWidthScene: halfWidthBase * visualScale,
    halfHeightScene: halfHeightBase * visualScale,
    iconSizeScene: POINT_ACTION_ICON_SIZE * visualScale,
    isRect,
  };
}

export function clampRideElevatorAssistSize(size: number): number {
  'worklet';
  return Math.min(Math.max(size, MIN_ASSIST_RING_RADIUS), MAX_ASSIST_RING_RADIUS);
}
