/*
 * Draws the heading markers of a route while it is edited, and a dashed ring with a close and a
 * rotate handle around the selected vertex. Everything is derived from the shared edit values and
 * the view's scale, so a drag or a zoom moves the drawing without a React render. The metrics come
 * first: marker sizes, stroke width, ring radius and handle places are all computed from them.
 */
import { Circle, DashPathEffect, Group, Path } from '@shopify/react-native-skia';
import { type SharedValue, useDerivedValue } from 'react-native-reanimated';
import {
  buildPlanningDirectionTrianglesPath,
  buildPlanningFirstDirectionTrianglePath,
  buildPlanningFirstVertexPath,
  PLANNING_DIRECTION_FIRST_POINT_RADIUS,
} from '../drawing/direction-markers';
import {
  HANDLE_FRAME_COLOR,
  HANDLE_FRAME_DASHES,
  ROUTE_COLOR,
  ROUTE_DOT_COLOR,
  ROUTE_START_COLOR,
} from '../drawing/route-colors';
import { canLoseVertex } from '../editing/planning-grips';
import {
  getPlanningVertexHandleCenter,
  getPlanningVertexHandleMetrics,
} from '../editing/planning-handles';
import type { PlanningEditMutables } from '../scene/edit-values';
import { ActionHandle, placeHandle } from './ActionHandle';
import type { EditHandleImages } from './use-edit-handle-images';

interface Props {
  /** The view's. */
  scale: SharedValue<number>;
  mutables: PlanningEditMutables;
  editHandleImages: EditHandleImages;
}

/** The headings of the route under edit, and the handles of its selected vertex. */
export function PlanningVertexHandlesRenderer({
  scale,
  mutables: { editPoints, editVertexAngles, editVertexAngle, selectedVertexIndex },
  editHandleImages: { closeImage, rotateImage },
}: Props) {
  const metrics = useDerivedValue(() => getPlanningVertexHandleMetrics(scale.get()));
  // The first vertex has a path of its own, as it is filled in the start colour and outlined in
  // the dot colour.
  const start = useDerivedValue(() =>
    buildPlanningFirstVertexPath(
      editPoints.get(),
      PLANNING_DIRECTION_FIRST_POINT_RADIUS * metrics.get().visualScale,
    ),
  );
  const startTriangle = useDerivedValue(() =>
    buildPlanningFirstDirectionTrianglePath(
      editPoints.get(),
      editVertexAngles.get(),
      metrics.get().visualScale,
    ),
  );
  const triangles = useDerivedValue(() =>
    buildPlanningDirectionTrianglesPath(
      editPoints.get(),
      editVertexAngles.get(),
      metrics.get().visualScale,
    ),
  );
  // In scene units: a visual scale of 0.5 gives a line one unit wide.
  const strokeWidth = useDerivedValue(() => 2 * metrics.get().visualScale);

  // A negative index means that no vertex is selected; the ring and its handles stay mounted but
  // transparent.
  const opacity = useDerivedValue(() => (selectedVertexIndex.get() >= 0 ? 1 : 0));
  // The ring and handles are placed relative to the vertex and turn with its heading. An index
  // without a point, such as -1, falls back to the origin and to editVertexAngle, so the transform
  // stays valid while the group is transparent.
  const vertexFrame = useDerivedValue(() => {
    const index = selectedVertexIndex.get();
    const vertex = editPoints.get()[index];
    return [
      { translateX: vertex?.x ?? 0 },
      { translateY: vertex?.y ?? 0 },
      { rotate: editVertexAngles.get()[index] ?? editVertexAngle.get() },
    ];
  });
  const ringRadius = useDerivedValue(() => metrics.get().ringRadiusScene);
  const close = useDerivedValue(() => {
    const { ringRadiusScene, visualScale } = metrics.get();
    return placeHandle(getPlanningVertexHandleCenter('close', ringRadiusScene), visualScale);
  });
  // The close handle disappears when the route has no vertex to spare.
  const closeOpacity = useDerivedValue(() => (canLoseVertex(editPoints.get()) ? 1 : 0));
  const rotate = useDerivedValue(() => {
    const { ringRadiusScene, visualScale } = metrics.get();
    return placeHandle(getPlanningVertexHandleCenter('rotate', ringRadiusScene), visualScale);
  });

  // Until both images are loaded nothing is drawn, the heading markers included. The check stands
  // below the hooks so that their order does not change when the images arrive.
  if (!closeImage || !rotateImage) return null;
  return (
    <Group>
      <Path path={start} color={ROUTE_START_COLOR} />
      <Path path={start} color={ROUTE_DOT_COLOR} style="stroke" strokeWidth={strokeWidth} />
      <Path path={startTriangle} color={ROUTE_START_COLOR} />
      <Path path={triangles} color={ROUTE_COLOR} />
      <Group opacity={opacity} transform={vertexFrame}>
        <Circle r={ringRadius} color={HANDLE_FRAME_COLOR} style="stroke" strokeWidth={strokeWidth}>
          <DashPathEffect intervals={HANDLE_FRAME_DASHES} />
        </Circle>
        <Group opacity={closeOpacity}>
          <ActionHandle image={closeImage} transform={close} />
        </Group>
        <ActionHandle image={rotateImage} transform={rotate} />
      </Group>
    </Group>
  );
}
