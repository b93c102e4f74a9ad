import { Skia, type SkPath } from '@shopify/react-native-skia';
import type { ScenePoint } from '../graphics/types';

/** An open path through the points in order; empty for none. */
export function buildPolylinePath(points: ScenePoint[]): SkPath {
  'worklet';
  return Skia.PathBuilder.Make().addPoly(points, false).build();
}

export function buildClosedPolygonPath(points: ScenePoint[]): SkPath {
  'worklet';
  return Skia.PathBuilder.Make().addPoly(points, true).build();
}
