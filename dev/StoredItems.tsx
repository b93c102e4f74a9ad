/*
 * Draws the plans and points of two stores with plain shapes. Plans and their paths are built when
 * the stored lists change and reused in between. Points take their sizes from values derived from
 * the scale, so zooming needs no React render.
 */
import { Circle, Group, Path, Picture, Skia } from '@shopify/react-native-skia';
import { useMemo } from 'react';
import { type SharedValue, useDerivedValue } from 'react-native-reanimated';
import { recordPicture } from '@/src/skiav1/layers/record';
import { drawStaticGraphics } from '@/src/skiav1/layers/static-drawing';
import { useRelease } from '@/src/skiav1/layers/use-release';
import { usePlanningStore, usePointStore } from '@/src/skiav1/scene/stores';
import { clampVisualScale } from '@/src/skiav1/scene/view-geometry';

/* Plans and points in a plain form, until their own layers stand here. */

export function StoredPlans() {
  const graphics = usePlanningStore((state) => state.graphics);
  const groups = usePlanningStore((state) => state.areaPathGroups);
  // Recorded again only when the list is a different array; a change made inside the same array
  // would not show.
  const picture = useMemo(
    () => recordPicture((canvas) => drawStaticGraphics(canvas, graphics)),
    [graphics],
  );
  const paths = useMemo(() => {
    // Gathers the paths of all groups into one, so a single element draws them. The false leaves
    // each line open, with no segment from its end back to its start.
    const builder = Skia.PathBuilder.Make();
    for (const path of groups.flatMap((group) => group.paths)) builder.addPoly(path, false);
    return builder.detach();
  }, [groups]);
  useRelease(picture);
  return (
    <Group>
      <Path path={paths} style="stroke" color="#FFF700" strokeWidth={1} />
      <Picture picture={picture} />
    </Group>
  );
}

export function StoredPoints({ scale }: { scale: SharedValue<number> }) {
  const points = usePointStore((state) => state.points);
  // Reading the scale in here makes the radius follow it. A clamped scale of 1.5 gives a radius of
  // 15 and an outline of 3.
  const radius = useDerivedValue(() => 10 * clampVisualScale(scale.get()));
  const strokeWidth = useDerivedValue(() => 2 * clampVisualScale(scale.get()));
  return (
    <Group>
      {points.map(({ pointId, x, y }) => (
        <Group key={pointId}>
          <Circle cx={x} cy={y} r={radius} color="#3978F6" />
          <Circle
            cx={x}
            cy={y}
            r={radius}
            color="#FFFFFF"
            style="stroke"
            strokeWidth={strokeWidth}
          />
        </Group>
      ))}
    </Group>
  );
}
