/*
 * Picks out line graphics with a route plan type and hands their points and vertex angles to
 * RouteMarkers, with separate colours for the first point. The type checks come before
 * RouteHeadings is mounted, so its hook never meets another kind of graphic.
 */
import { useMemo } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { RouteMarkers } from '../drawing/RouteMarkers';
import { ROUTE_COLOR, ROUTE_DOT_COLOR, ROUTE_START_COLOR } from '../drawing/route-colors';
import { isRoutePlanType } from '../graphics/plan-types';
import { getVertexAngles } from '../graphics/plans';
import type { LineGraphic, SceneGraphic } from '../graphics/types';

const COLORS = { triangle: ROUTE_COLOR, fill: ROUTE_DOT_COLOR, stroke: ROUTE_COLOR };
const FIRST_COLORS = {
  triangle: ROUTE_START_COLOR,
  fill: ROUTE_DOT_COLOR,
  stroke: ROUTE_START_COLOR,
};

interface Props<Graphic = SceneGraphic> {
  graphic: Graphic;
  /** The view's. */
  scale: SharedValue<number>;
}

/** The heading markers of a patrol route; nothing for any other graphic. */
export const PlanningDirectionRenderer = ({ graphic, scale }: Props) =>
  graphic.type === 'line' &&
  isRoutePlanType(graphic.data?.planType) && <RouteHeadings graphic={graphic} scale={scale} />;

/**
 * The angles are worked out again only for a new graphic object, so a change has to replace the
 * graphic and not alter it in place.
 */
const RouteHeadings = ({ graphic, scale }: Props<LineGraphic>) => (
  <RouteMarkers
    points={graphic.points}
    angles={useMemo(() => getVertexAngles(graphic), [graphic])}
    scale={scale}
    strokeWidth={2}
    colors={COLORS}
    firstColors={FIRST_COLORS}
  />
);
