/*
 * Turns the zoom into one visual scale and derives from it the paths and the outline width. These
 * are shared values that Skia's elements read directly, so zooming redraws the marks without
 * rendering the component again. The start has paths of its own because a `Path` is filled with a
 * single colour here.
 */
import { Group, Path } from '@shopify/react-native-skia';
import { type SharedValue, useDerivedValue } from 'react-native-reanimated';
import type { ScenePoint } from '../graphics/types';
import {
  buildPlanningDirectionTrianglesPath,
  buildPlanningFirstDirectionTrianglePath,
  buildPlanningFirstVertexPath,
  buildPlanningVertexPath,
  clampPlanningDirectionVisualScale,
  PLANNING_DIRECTION_FIRST_POINT_RADIUS,
  PLANNING_DIRECTION_POINT_RADIUS,
} from './direction-markers';

interface MarkerColors {
  triangle: string;
  fill: string;
  stroke: string;
}

interface Props {
  points: ScenePoint[];
  /** Headings in scene radians, one a point. */
  angles: number[];
  /** The view's. */
  scale: SharedValue<number>;
  /** At a visual scale of 1. */
  strokeWidth: number;
  colors: MarkerColors;
  firstColors: MarkerColors;
}

/** The vertices of a route with their headings, of nearly the same size at every zoom. */
export function RouteMarkers({ points, angles, scale, strokeWidth, colors, firstColors }: Props) {
  // At zoom 2 this is 0.5: a radius of 5 becomes 2.5 scene units, again 5 on the screen. It stops
  // at 0.2 and 3, beyond which the marks grow or shrink with the view.
  const visualScale = useDerivedValue(() => clampPlanningDirectionVisualScale(scale.get()));
  const triangles = useDerivedValue(() =>
    buildPlanningDirectionTrianglesPath(points, angles, visualScale.get()),
  );
  const firstTriangle = useDerivedValue(() =>
    buildPlanningFirstDirectionTrianglePath(points, angles, visualScale.get()),
  );
  const dots = useDerivedValue(() =>
    buildPlanningVertexPath(points, PLANNING_DIRECTION_POINT_RADIUS * visualScale.get()),
  );
  const first = useDerivedValue(() =>
    buildPlanningFirstVertexPath(points, PLANNING_DIRECTION_FIRST_POINT_RADIUS * visualScale.get()),
  );
  const outline = useDerivedValue(() => strokeWidth * visualScale.get());

  // Later paths cover earlier ones: outlines lie over their fills, and the start stays visible
  // where the route comes back to it.
  return (
    <Group>
      <Path path={triangles} color={colors.triangle} />
      <Path path={firstTriangle} color={firstColors.triangle} />
      <Path path={dots} color={colors.fill} />
      <Path path={dots} color={colors.stroke} style="stroke" strokeWidth={outline} />
      <Path path={first} color={firstColors.fill} />
      <Path path={first} color={firstColors.stroke} style="stroke" strokeWidth={outline} />
    </Group>
  );
}
