import type { SkPath, SkPathBuilder } from '@shopify/react-native-skia';
import { clampInverseScale } from '../geometry/coordinates';
import type { ScenePoint } from '../graphics/types';
import { buildPath } from './paths';

/*
 * The marks of a route: a circle on every vertex, and outside of it a triangle that points along the
 * vertex's heading. The first vertex has paths of its own, so that the start shows in other colours.
 * Lengths are scene units at visual scale 1, headings scene radians.
 */

export const PLANNING_DIRECTION_POINT_RADIUS = 5;
export const PLANNING_DIRECTION_FIRST_POINT_RADIUS = 5;
export const PLANNING_DIRECTION_TRIANGLE_GAP = 3;
export const PLANNING_DIRECTION_TRIANGLE_LENGTH = 8;
export const PLANNING_DIRECTION_TRIANGLE_HALF_WIDTH = 4;
export const PLANNING_DIRECTION_MIN_VISUAL_SCALE = 0.2;
export const PLANNING_DIRECTION_MAX_VISUAL_SCALE = 3;

export interface PlanningDirectionVisualConfig {
  pointRadius: number;
  firstPointRadius: number;
  /** Between a circle and the base of its triangle. */
  triangleGap: number;
  /** From base to tip. */
  triangleLength: number;
  triangleHalfWidth: number;
}

export const DEFAULT_PLANNING_DIRECTION_VISUAL_CONFIG: Readonly<PlanningDirectionVisualConfig> = {
  pointRadius: PLANNING_DIRECTION_POINT_RADIUS,
  firstPointRadius: PLANNING_DIRECTION_FIRST_POINT_RADIUS,
  triangleGap: PLANNING_DIRECTION_TRIANGLE_GAP,
  triangleLength: PLANNING_DIRECTION_TRIANGLE_LENGTH,
  triangleHalfWidth: PLANNING_DIRECTION_TRIANGLE_HALF_WIDTH,
};

/** The factor that keeps the marks at their size on the screen over the middle zooms. */
export function clampPlanningDirectionVisualScale(scale: number): number {
  'worklet';
  return clampInverseScale(
    scale,
    PLANNING_DIRECTION_MIN_VISUAL_SCALE,
    PLANNING_DIRECTION_MAX_VISUAL_SCALE,
  );
}

function addTriangle(
  path: SkPathBuilder,
  { x, y }: ScenePoint,
  angle: number,
  visualScale: number,
  radius: number,
  config: PlanningDirectionVisualConfig,
) {
  'worklet';
  const forwardX = Math.cos(angle) * visualScale;
  const forwardY = Math.sin(angle) * visualScale;
  const baseX = x + forwardX * (radius + config.triangleGap);
  const baseY = y + forwardY * (radius + config.triangleGap);
  const { triangleLength: length, triangleHalfWidth: half } = config;
  path.moveTo(baseX - forwardY * half, baseY + forwardX * half);
  path.lineTo(baseX + forwardX * length, baseY + forwardY * length);
  path.lineTo(baseX + forwardY * half, baseY - forwardX * half);
  path.close();
}

/** One triangle for each vertex from the second on. */
export function buildPlanningDirectionTrianglesPath(
  points: ScenePoint[],
  angles: number[],
  visualScale: number,
  config?: Partial<PlanningDirectionVisualConfig>,
): SkPath {
  'worklet';
  const sizes = { ...DEFAULT_PLANNING_DIRECTION_VISUAL_CONFIG, ...config };
  return buildPath((path) => {
    points.forEach((point, index) => {
      if (index === 0) return;
      addTriangle(path, point, angles[index] ?? 0, visualScale, sizes.pointRadius, sizes);
    });
  });
}

export function buildPlanningFirstDirectionTrianglePath(
  points: ScenePoint[],
  angles: number[],
  visualScale: number,
  config?: Partial<PlanningDirectionVisualConfig>,
): SkPath {
  'worklet';
  const sizes = { ...DEFAULT_PLANNING_DIRECTION_VISUAL_CONFIG, ...config };
  return buildPath((path) => {
    const [first] = points;
    if (first) addTriangle(path, first, angles[0] ?? 0, visualScale, sizes.firstPointRadius, sizes);
  });
}

/** One circle for each vertex from the second on. */
export function buildPlanningVertexPath(points: ScenePoint[], radius: number): SkPath {
  'worklet';
  return buildPath((path) => {
    points.forEach(({ x, y }, index) => {
      if (index > 0) path.addCircle(x, y, radius);
    });
  });
}

export function buildPlanningFirstVertexPath(points: ScenePoint[], radius: number): SkPath {
  'worklet';
  return buildPath((path) => {
    const [first] = points;
    if (first) path.addCircle(first.x, first.y, radius);
  });
}
