import { Group, Path } from '@shopify/react-native-skia';
import { useMemo } from 'react';
import { type SharedValue, useDerivedValue } from 'react-native-reanimated';
import { isRoutePlanType } from '../graphics/plan-types';
import { getVertexAngles } from '../graphics/plans';
import type { LineGraphic, SceneGraphic } from '../graphics/types';
import {
  buildPlanningDirectionTrianglesPath,
  buildPlanningFirstDirectionTrianglePath,
  buildPlanningFirstVertexPath,
  buildPlanningVertexPath,
  clampPlanningDirectionVisualScale,
  PLANNING_DIRECTION_FIRST_POINT_RADIUS,
  PLANNING_DIRECTION_POINT_RADIUS,
} from '../overlay/direction-markers';
import { ROUTE_COLOR, ROUTE_DOT_COLOR, ROUTE_START_COLOR } from './route-colors';

interface Props<Graphic = SceneGraphic> {
  graphic: Graphic;
  /** The view's. */
  scale: SharedValue<number>;
}

/** The heading markers of a patrol route; nothing for any other graphic. */
export const PlanningDirectionRenderer = ({ graphic, scale }: Props) =>
  graphic.type === 'line' &&
  isRoutePlanType(graphic.data?.planType) && <RouteMarkers graphic={graphic} scale={scale} />;

function RouteMarkers({ graphic, scale }: Props<LineGraphic>) {
  const { points } = graphic;
  const angles = useMemo(() => getVertexAngles(graphic), [graphic]);
  const visualScale = useDerivedValue(() => clampPlanningDirectionVisualScale(scale.get()));
  const triangles = useDerivedValue(() =>
    buildPlanningDirectionTrianglesPath(points, angles, visualScale.get()),
  );
  const startTriangle = useDerivedValue(() =>
    buildPlanningFirstDirectionTrianglePath(points, angles, visualScale.get()),
  );
  const dots = useDerivedValue(() =>
    buildPlanningVertexPath(points, PLANNING_DIRECTION_POINT_RADIUS * visualScale.get()),
  );
  const start = useDerivedValue(() =>
    buildPlanningFirstVertexPath(points, PLANNING_DIRECTION_FIRST_POINT_RADIUS * visualScale.get()),
  );
  const strokeWidth = useDerivedValue(() => 2 * visualScale.get());

  return (
    <Group>
      <Path path={triangles} color={ROUTE_COLOR} />
      <Path path={startTriangle} color={ROUTE_START_COLOR} />
      <Path path={dots} color={ROUTE_DOT_COLOR} />
      <Path path={dots} color={ROUTE_COLOR} style="stroke" strokeWidth={strokeWidth} />
      <Path path={start} color={ROUTE_DOT_COLOR} />
      <Path path={start} color={ROUTE_START_COLOR} style="stroke" strokeWidth={strokeWidth} />
    </Group>
  );
}
