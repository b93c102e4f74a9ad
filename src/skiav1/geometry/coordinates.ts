import type { PointViewModel, ScenePoint } from '../graphics/types';

/** Screen points: how far from a business point a finger still reaches it. */
const POINT_REACH = 24;

/** The scene point under a point of the view. */
export function screenToScene(
  x: number,
  y: number,
  scale: number,
  rotation: number,
  translateX: number,
  translateY: number,
) {
  'worklet';
  const dx = (x - translateX) / scale;
  const dy = (y - translateY) / scale;
  const cos = Math.cos(rotation);
  const sin = Math.sin(rotation);
  return { sceneX: dx * cos + dy * sin, sceneY: dy * cos - dx * sin };
}

/** A distance of the scene as something sees it that is turned by `angle`. */
export function sceneDeltaToLocal(dx: number, dy: number, angle: number) {
  'worklet';
  const cos = Math.cos(angle);
  const sin = Math.sin(angle);
  return { localX: dx * cos + dy * sin, localY: dy * cos - dx * sin };
}

/** A scene point in the frame of a rectangle with that centre and rotation. */
export function scenePointToLocalRect(
  sceneX: number,
  sceneY: number,
  centerX: number,
  centerY: number,
  angle: number,
) {
  'worklet';
  return sceneDeltaToLocal(sceneX - centerX, sceneY - centerY, angle);
}

/** The factor that keeps a size on the screen as it is at zoom 1, within bounds. */
export function clampInverseScale(scale: number, minScale: number, maxScale: number) {
  'worklet';
  return Math.min(Math.max(1 / scale, minScale), maxScale);
}

/** The visible business point under a scene point; of several the last in the list. */
export function hitTestPoint(viewModels: PointViewModel[], point: ScenePoint, scale = 1) {
  'worklet';
  const reach = POINT_REACH / scale;
  for (let i = viewModels.length - 1; i >= 0; i--) {
    const { pointId, x, y, visible } = viewModels[i]!;
    if (visible && (point.x - x) ** 2 + (point.y - y) ** 2 <= reach ** 2) return { pointId, x, y };
  }
  return null;
}
