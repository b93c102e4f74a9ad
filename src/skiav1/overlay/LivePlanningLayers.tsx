/*
 * Draws the live plan in two ways. RunningPlanLayer shows areas, lines and walls as one recorded
 * picture each, rebuilt when the store gives another list, and does so on the one ground that fits
 * the recording state. LivePlanningLineLayer instead draws each line from its own Skia nodes and
 * passes the view's scale on to the markers. Both read the store by scope and hand what they build
 * to useRelease.
 */
import { Group, Path, Picture, type SkPicture } from '@shopify/react-native-skia';
import { memo, useMemo } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { buildPolylinePath } from '../drawing/paths';
import { RouteMarkers } from '../drawing/RouteMarkers';
import { useRelease } from '../drawing/use-release';
import {
  type LiveLineItem,
  type LiveOverlayScope,
  useLiveOverlayStoreByScope,
} from '../scene/live-overlay-store';
import { getLivePlanningTypeStyle } from './constants';
import {
  buildPlanningAreaPicture,
  buildPlanningLinePicture,
  buildPlanningWallPicture,
} from './live-plan-pictures';

/* The running plan, in scene units: recorded once, whatever the view does. */

interface LayerProps {
  scope?: LiveOverlayScope;
}

/**
 * Coverage paths are recorded into the same picture as their areas, so a change of either slice
 * records both anew.
 */
const LivePlanningAreaPictureLayer = memo(({ scope }: LayerProps) => {
  const areas = useLiveOverlayStoreByScope(scope, (state) => state.areas);
  const paths = useLiveOverlayStoreByScope(scope, (state) => state.areaPathsByPlanId);
  return (
    <Recorded picture={useMemo(() => buildPlanningAreaPicture(areas, paths), [areas, paths])} />
  );
});

const LivePlanningLinePictureLayer = memo(({ scope }: LayerProps) => {
  const lines = useLiveOverlayStoreByScope(scope, (state) => state.lines);
  return <Recorded picture={useMemo(() => buildPlanningLinePicture(lines), [lines])} />;
});

const LivePlanningWallPictureLayer = memo(({ scope }: LayerProps) => {
  const walls = useLiveOverlayStoreByScope(scope, (state) => state.walls);
  return <Recorded picture={useMemo(() => buildPlanningWallPicture(walls), [walls])} />;
});

interface RunningPlanProps extends LayerProps {
  /** What it lies on: the map, or the picture of one that is being recorded, which changes. */
  ground: 'map' | 'recording';
}

/** Draws the plan if it lies on that ground. On a map it rests, however many lanes it has. */
export const RunningPlanLayer = memo(({ ground, scope }: RunningPlanProps) => {
  const isRecording = useLiveOverlayStoreByScope(scope, (state) => state.dynamicRaster !== null);
  // Of two such layers, one for each ground, just one draws at a time: a raster in the store
  // selects 'recording', null selects 'map'. Without this check the plan would show twice where
  // both are mounted.
  if (isRecording !== (ground === 'recording')) return null;
  return (
    <Group>
      <LivePlanningAreaPictureLayer scope={scope} />
      <LivePlanningLinePictureLayer scope={scope} />
      <LivePlanningWallPictureLayer scope={scope} />
    </Group>
  );
});

/**
 * The builders give null for an empty list. Nothing is drawn then, but useRelease still runs and
 * learns that the picture has changed.
 */
function Recorded({ picture }: { picture: SkPicture | null }) {
  useRelease(picture);
  return picture && <Picture picture={picture} />;
}

interface ScaledLayerProps extends LayerProps {
  /** The view's, in screen points a scene unit. */
  scale: SharedValue<number>;
}

/** The routes with marks that keep their size on the screen. Maps take `RunningPlanLayer`. */
export const LivePlanningLineLayer = memo(({ scale, scope }: ScaledLayerProps) => {
  const lines = useLiveOverlayStoreByScope(scope, (state) => state.lines);
  return lines.map((line) => <LivePlanningLineItem key={line.id} line={line} scale={scale} />);
});

interface LineProps {
  line: LiveLineItem;
  scale: SharedValue<number>;
}

/**
 * A line has its own memoized path here, so replacing one line's points rebuilds that path and
 * leaves those whose points array is unchanged.
 */
export const LivePlanningLineItem = memo(({ line, scale }: LineProps) => {
  const { points, vertexAngles, planType, visible } = line;
  const style = useMemo(() => getLivePlanningTypeStyle(planType), [planType]);
  const polyline = useMemo(() => buildPolylinePath(points), [points]);
  useRelease(polyline);

  // This check can't move up, as hooks must run in the same order on each render. The polyline is
  // therefore built for hidden and one-point lines too.
  if (!visible || points.length < 2) return null;
  return (
    <Group>
      <Path
        path={polyline}
        color={style.lineStrokeColor}
        style="stroke"
        strokeWidth={style.lineStrokeWidth}
      />
      <RouteMarkers
        points={points}
        angles={vertexAngles}
        scale={scale}
        strokeWidth={style.lineStrokeWidth}
        colors={{
          triangle: style.directionTriangleColor,
          fill: style.vertexFillColor,
          stroke: style.vertexStrokeColor,
        }}
        firstColors={{
          triangle: style.firstDirectionTriangleColor,
          fill: style.firstVertexFillColor,
          stroke: style.firstVertexStrokeColor,
        }}
      />
    </Group>
  );
});
