/** The handles of a route's vertex and of a virtual wall; a vertex has no "scale". */
export type PlanningHandle = 'close' | 'rotate' | 'scale';

/** Scene units at visual scale 1. */
export const PLANNING_VERTEX_RING_RADIUS = 40;
export const PLANNING_ACTION_ICON_SIZE = 20;
export const PLANNING_HANDLE_HIT_SLOP_MULTIPLIER = 2;

export function getPlanningVertexHandleMetrics(_currentScale: number) {
  'worklet';
  return { visualScale: 1, ringRadiusScene: 0, iconSizeScene: 0, hitRadiusScene: 0 };
}

export function getPlanningVertexHandleCenter(_handle: PlanningHandle, _ringRadiusScene: number) {
  'worklet';
  return { x: 0, y: 0 };
}

export function hitTestPlanningVertexActionHandle(
  _localX: number,
  _localY: number,
  _ringRadiusScene: number,
  _hitRadiusScene: number,
): 'close' | 'rotate' | null {
  'worklet';
  return null;
}

export function getPlanningWallHandleMetrics(
  _currentScale: number,
  halfWidthScene: number,
  halfHeightScene: number,
) {
  'worklet';
  return { visualScale: 1, halfWidthScene, halfHeightScene, iconSizeScene: 0, hitRadiusScene: 0 };
}

export function getPlanningWallHandleCenter(
  _handle: PlanningHandle,
  _halfWidthScene: number,
  _halfHeightScene: number,
) {
  'worklet';
  return { x: 0, y: 0 };
}

export function hitTestPlanningWallActionHandle(
  _localX: number,
  _localY: number,
  _halfWidthScene: number,
  _halfHeightScene: number,
  _hitRadiusScene: number,
): PlanningHandle | null {
  'worklet';
  return null;
}
