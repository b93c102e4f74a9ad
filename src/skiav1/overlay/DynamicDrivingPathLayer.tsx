/*
 * Strokes the driving path that the live overlay store holds for a scope. Another points array
 * leads to another Skia path, which is handed to useRelease; a change of visibility alone reuses
 * the one already built.
 */
import { Path } from '@shopify/react-native-skia';
import { memo, useMemo } from 'react';
import { buildPolylinePath } from '../drawing/paths';
import { useRelease } from '../drawing/use-release';
import { type LiveOverlayScope, useLiveOverlayStoreByScope } from '../scene/live-overlay-store';
import { DYNAMIC_DRIVING_PATH_STROKE_COLOR, DYNAMIC_DRIVING_PATH_STROKE_WIDTH } from './constants';

/** The way that the robot is driving. */
export const DynamicDrivingPathLayer = memo(({ scope }: { scope?: LiveOverlayScope }) => {
  const drivingPath = useLiveOverlayStoreByScope(scope, (state) => state.dynamicDrivingPath);
  const points = drivingPath?.points;
  // One point makes no line, so it gives null, as no points do.
  const path = useMemo(
    () => (points && points.length > 1 ? buildPolylinePath(points) : null),
    [points],
  );
  useRelease(path);

  if (!path || !drivingPath?.visible) return null;
  return (
    <Path
      path={path}
      color={DYNAMIC_DRIVING_PATH_STROKE_COLOR}
      style="stroke"
      strokeWidth={DYNAMIC_DRIVING_PATH_STROKE_WIDTH}
    />
  );
});
