import { SCENE_COORDINATE_RESOLUTION } from '../constants';
import type { ScenePoint } from '../graphics/types';

// "0 - value" rather than "-value" keeps a coordinate of zero from becoming -0.

/** Metres (y up) to scene units (y down). */
export function metresToScene(point: { x: number; y: number }, resolution?: number): ScenePoint {
  'worklet';
  const unitsPerMetre = resolution ?? SCENE_COORDINATE_RESOLUTION;
  return { x: point.x * unitsPerMetre, y: 0 - point.y * unitsPerMetre };
}

/** Scene units to metres. */
export function sceneToMetres(point: ScenePoint, resolution?: number) {
  'worklet';
  const unitsPerMetre = resolution ?? SCENE_COORDINATE_RESOLUTION;
  return { x: point.x / unitsPerMetre, y: 0 - point.y / unitsPerMetre, z: 0 };
}
