/*
 * Draws the edit handles of one graphic so that they follow the finger without a React render. A
 * derived value rebuilds the graphic from the edit values, a second one sorts its handles into
 * groups, and further ones turn each group into a single path. Sizes are given in screen points
 * and divided by the view's scale, which keeps them constant while zooming.
 */
import { Group, Path, type SkPath, type SkPathBuilder } from '@shopify/react-native-skia';
import { type SharedValue, useDerivedValue } from 'react-native-reanimated';
import { buildPath } from '../drawing/paths';
import { buildTempGraphicFromMutables } from '../editing/edit-steps';
import {
  type ControlPoint,
  getControlPoints,
  getEdgeIndex,
  getTurnedFrame,
  ROTATION_HANDLE_GAP,
} from '../geometry/handles';
import { DEFAULT_CONTROL_POINT_STYLE as LOOK } from '../graphics/defaults';
import type { ControlPointId, SceneGraphic } from '../graphics/types';
import type { EditMutables } from '../scene/edit-values';

interface Props {
  graphic: SceneGraphic;
  /** The view's. */
  scale: SharedValue<number>;
  mutables: EditMutables;
  selectedControlPointSV: SharedValue<ControlPointId | null>;
}

// Screen points.
const RADIUS = LOOK.size / 2;
const MIDPOINT_RADIUS = 3;
const SELECTED_RADIUS = 7;

/**
 * Gathers all dots of a group in one path, so the number of handles can change without a change in
 * the React tree. The radius is in scene units here.
 */
function buildDots(points: ControlPoint[], radius: number): SkPath {
  'worklet';
  return buildPath((path) => {
    for (const { x, y } of points) path.addCircle(x, y, radius);
  });
}

/** The handles that a finger can take, in the places where the hit test looks for them. */
export function ControlPointsRenderer({ graphic, scale, mutables, selectedControlPointSV }: Props) {
  // Lays the current edit values over the stored graphic, so the handles move with the gesture.
  const edited = useDerivedValue(() => buildTempGraphicFromMutables(mutables, graphic));
  const handles = useDerivedValue(() => {
    const selected = selectedControlPointSV.get();
    const all = getControlPoints(edited.get(), scale.get());
    const isSelected = ({ id }: ControlPoint) => id === selected;
    const isMidpoint = ({ id }: ControlPoint) => getEdgeIndex(id) >= 0;
    // Each handle falls into exactly one of the first three groups, and being selected goes before
    // being a midpoint. `rotation` is a further look-up for the stem; that handle still gets its
    // dot from its group.
    return {
      selected: all.filter(isSelected),
      midpoints: all.filter((handle) => isMidpoint(handle) && !isSelected(handle)),
      others: all.filter((handle) => !isMidpoint(handle) && !isSelected(handle)),
      rotation: all.find(({ id }) => id === 'rotation'),
    };
  });

  // At scale 2, the radius of 7 screen points becomes 3.5 scene units.
  const selected = useDerivedValue(() =>
    buildDots(handles.get().selected, SELECTED_RADIUS / scale.get()),
  );
  const midpoints = useDerivedValue(() =>
    buildDots(handles.get().midpoints, MIDPOINT_RADIUS / scale.get()),
  );
  const others = useDerivedValue(() => buildDots(handles.get().others, RADIUS / scale.get()));
  const stem = useDerivedValue(() => {
    const { rotation } = handles.get();
    const { centre } = getTurnedFrame(edited.get());
    return buildPath((path: SkPathBuilder) => {
      // Without a rotation handle the path stays empty and no stem is drawn.
      if (!rotation) return;
      const x = centre.x - rotation.x;
      const y = centre.y - rotation.y;
      // The share of the way to the centre that the stem covers. With the centre 50 units away and
      // a scale of 2, it is ROTATION_HANDLE_GAP / 100, which makes the stem ROTATION_HANDLE_GAP
      // screen points long.
      const part = ROTATION_HANDLE_GAP / scale.get() / Math.hypot(x, y);
      path.moveTo(rotation.x, rotation.y).lineTo(rotation.x + x * part, rotation.y + y * part);
    });
  });
  const strokeWidth = useDerivedValue(() => LOOK.strokeWidth / scale.get());
  const outline = { style: 'stroke', strokeWidth, color: LOOK.strokeColor } as const;

  // Later paths cover earlier ones: the stem's end goes under the dots, and the selected handle
  // lies on top. Its `color` must follow the spread `outline` to replace the stroke colour.
  return (
    <Group>
      <Path path={stem} {...outline} />
      <Path path={midpoints} color={LOOK.strokeColor} />
      <Path path={others} color={LOOK.fillColor} />
      <Path path={others} {...outline} />
      <Path path={selected} color={LOOK.activeColor} />
      <Path path={selected} {...outline} color={LOOK.fillColor} />
    </Group>
  );
}
