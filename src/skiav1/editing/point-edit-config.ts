import type { PointViewModel } from '../graphics/types';
import type { PointEditMutables } from './point-edit-values';

/** Sizes in scene units at visual scale 1. */
export const DEFAULT_ASSIST_RING_RADIUS = 40;
export const POINT_ACTION_ICON_SIZE = 20;
export const POINT_MIN_VISUAL_SCALE = 0.2;
export const POINT_MAX_VISUAL_SCALE = 3;
export const MIN_ASSIST_RING_RADIUS = 20;
export const MAX_ASSIST_RING_RADIUS = 200;

export interface AssistBaseSize {
  halfWidthBase: number;
  halfHeightBase: number;
  /** A rectangle, otherwise a ring. */
  isRect: boolean;
}

export function isRideElevatorPoint(_pointType: number): boolean {
  'worklet';
  return false;
}

export function isChargingPoint(_pointType: number): boolean {
  'worklet';
  return false;
}

export function isStartPoint(_pointType: number): boolean {
  'worklet';
  return false;
}

export function getPointVisualScale(_scale: number): number {
  'worklet';
  return 1;
}

export function getPointAssistBaseSize(_params: {
  pointType: number;
  assistWidth?: number;
  assistHeight?: number;
  assistRadius?: number;
  editAssistWidth?: number;
  editAssistHeight?: number;
  isEditing?: boolean;
}): AssistBaseSize {
  'worklet';
  return { halfWidthBase: 0, halfHeightBase: 0, isRect: false };
}

export function getPointRenderAssistBaseSize(
  _pointVM: PointViewModel,
  _editMutables: PointEditMutables | undefined,
  _isEditing: boolean,
): AssistBaseSize {
  'worklet';
  return { halfWidthBase: 0, halfHeightBase: 0, isRect: false };
}

/** Scene units at the zoom. */
export function getPointHandleMetrics(
  _pointType: number,
  _scale: number,
  _pointEditMutables: PointEditMutables,
) {
  'worklet';
  return { halfWidthScene: 0, halfHeightScene: 0, iconSizeScene: 0, isRect: false };
}

export function clampRideElevatorAssistSize(_size: number): number {
  'worklet';
  return 0;
}
