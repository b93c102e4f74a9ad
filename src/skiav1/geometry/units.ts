import { SCENE_COORDINATE_RESOLUTION } from '../constants';
import type { ScenePoint } from '../graphics/types';

// "0 - value" rather than "-value" keeps a coordinate of zero from becoming -0.

/** Metres (y up) to scene units (y down). */
export function metresToScene(
  point: { x: number; y: number },
  resolution = SCENE_COORDINATE_RESOLUTION,
): ScenePoint {
  'worklet';
  return { x: point.x * resolution, y: 0 - point.y * resolution };
}

/** Scene units to metres. */
export function sceneToMetres(point: ScenePoint, resolution = SCENE_COORDINATE_RESOLUTION) {
  'worklet';
  return { x: point.x / resolution, y: 0 - point.y / resolution, z: 0 };
}
