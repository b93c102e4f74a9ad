import { clampPlanningDirectionVisualScale } from '../drawing/direction-markers';
import type { ScenePoint } from '../graphics/types';

/*
 * Where the handles of a route's vertex and of a virtual wall stand, for drawing, dragging and
 * tapping alike. Places are in the frame of the vertex or wall: its middle is the origin, and it
 * turns with the vertex's heading or with the wall.
 */

/** A vertex has no "scale". */
export type PlanningHandle = 'close' | 'rotate' | 'scale';

/** Scene units at visual scale 1. */
export const PLANNING_VERTEX_RING_RADIUS = 40;
export const PLANNING_ACTION_ICON_SIZE = 20;
export const PLANNING_HANDLE_HIT_SLOP_MULTIPLIER = 2;

/** `currentScale` is the view's. */
export function getPlanningVertexHandleMetrics(currentScale: number) {
  'worklet';
  const visualScale = clampPlanningDirectionVisualScale(currentScale);
  const iconSizeScene = PLANNING_ACTION_ICON_SIZE * visualScale;
  return {
    visualScale,
    ringRadiusScene: PLANNING_VERTEX_RING_RADIUS * visualScale,
    iconSizeScene,
    hitRadiusScene: (iconSizeScene / 2) * PLANNING_HANDLE_HIT_SLOP_MULTIPLIER,
  };
}

export function getPlanningVertexHandleCenter(handle: PlanningHandle, ringRadiusScene: number) {
  'worklet';
  return { x: 0, y: handle === 'close' ? -ringRadiusScene : ringRadiusScene };
}

export function getPlanningWallHandleMetrics(
  currentScale: number,
  halfWidthScene: number,
  halfHeightScene: number,
) {
  'worklet';
  const { visualScale, iconSizeScene, hitRadiusScene } =
    getPlanningVertexHandleMetrics(currentScale);
  return { visualScale, halfWidthScene, halfHeightScene, iconSizeScene, hitRadiusScene };
}

/** The upper left corner has none. */
export function getPlanningWallHandleCenter(
  handle: PlanningHandle,
  halfWidthScene: number,
  halfHeightScene: number,
) {
  'worklet';
  if (handle === 'close') return { x: halfWidthScene, y: halfHeightScene };
  if (handle === 'rotate') return { x: halfWidthScene, y: -halfHeightScene };
  return { x: -halfWidthScene, y: halfHeightScene };
}

function isWithin(x: number, y: number, center: ScenePoint, radius: number) {
  'worklet';
  const dx = x - center.x;
  const dy = y - center.y;
  return dx * dx + dy * dy <= radius * radius;
}

export function hitTestPlanningVertexActionHandle(
  localX: number,
  localY: number,
  ringRadiusScene: number,
  hitRadiusScene: number,
): 'close' | 'rotate' | null {
  'worklet';
  for (const handle of ['close', 'rotate'] as const) {
    const center = getPlanningVertexHandleCenter(handle, ringRadiusScene);
    if (isWithin(localX, localY, center, hitRadiusScene)) return handle;
  }
  return null;
}

/** On a small wall the handles overlap: the first one wins. */
export function hitTestPlanningWallActionHandle(
  localX: number,
  localY: number,
  halfWidthScene: number,
  halfHeightScene: number,
  hitRadiusScene: number,
): PlanningHandle | null {
  'worklet';
  for (const handle of ['close', 'rotate', 'scale'] as const) {
    const center = getPlanningWallHandleCenter(handle, halfWidthScene, halfHeightScene);
    if (isWithin(localX, localY, center, hitRadiusScene)) return handle;
  }
  return null;
}
