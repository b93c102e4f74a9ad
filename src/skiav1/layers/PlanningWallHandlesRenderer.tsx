/*
 * Draws the dashed frame of a virtual wall under edit, with handles to close, rotate and resize
 * it. The group's transform puts the origin at the wall's centre, and the outline and handles are
 * given relative to that. All of it follows the shared edit values and the view's scale without a
 * React render.
 */
import { DashPathEffect, Group, Rect } from '@shopify/react-native-skia';
import { type SharedValue, useDerivedValue } from 'react-native-reanimated';
import { HANDLE_FRAME_COLOR, HANDLE_FRAME_DASHES } from '../drawing/route-colors';
import {
  getPlanningWallHandleCenter,
  getPlanningWallHandleMetrics,
  type PlanningHandle,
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

/**
 * Runs on the UI thread inside the derived values, hence the worklet directive. The half sizes
 * come from the metrics and not from the wall itself, so the handles of one wall share the same
 * measure.
 */
function placeWallHandle(
  handle: PlanningHandle,
  { halfWidthScene, halfHeightScene, visualScale }: ReturnType<typeof getPlanningWallHandleMetrics>,
) {
  'worklet';
  const center = getPlanningWallHandleCenter(handle, halfWidthScene, halfHeightScene);
  return placeHandle(center, visualScale);
}

/** The frame and the handles of the virtual wall under edit. */
export function PlanningWallHandlesRenderer({
  scale,
  mutables: { editX, editY, editWidth, editHeight, editTransformRotation },
  editHandleImages: { closeImage, rotateImage, scaleImage },
}: Props) {
  // In the frame of the wall, about its centre.
  const wallFrame = useDerivedValue(() => [
    { translateX: editX.get() + editWidth.get() / 2 },
    { translateY: editY.get() + editHeight.get() / 2 },
    { rotate: editTransformRotation.get() },
  ]);
  const metrics = useDerivedValue(() =>
    getPlanningWallHandleMetrics(scale.get(), editWidth.get() / 2, editHeight.get() / 2),
  );
  // Centred on the origin of the wall's frame: a wall 40 by 10 starts at (-20, -5). Had it x 100
  // and y 50, the frame would put that origin at (120, 55), and the rotation turns about it.
  const outline = useDerivedValue(() => ({
    x: -editWidth.get() / 2,
    y: -editHeight.get() / 2,
    width: editWidth.get(),
    height: editHeight.get(),
  }));
  const strokeWidth = useDerivedValue(() => 2 * metrics.get().visualScale);
  const close = useDerivedValue(() => placeWallHandle('close', metrics.get()));
  const rotate = useDerivedValue(() => placeWallHandle('rotate', metrics.get()));
  const resize = useDerivedValue(() => placeWallHandle('scale', metrics.get()));

  // The frame too waits until all three images are there.
  if (!closeImage || !rotateImage || !scaleImage) return null;
  return (
    <Group transform={wallFrame}>
      <Rect rect={outline} color={HANDLE_FRAME_COLOR} style="stroke" strokeWidth={strokeWidth}>
        <DashPathEffect intervals={HANDLE_FRAME_DASHES} />
      </Rect>
      <ActionHandle image={closeImage} transform={close} />
      <ActionHandle image={rotateImage} transform={rotate} />
      <ActionHandle image={scaleImage} transform={resize} />
    </Group>
  );
}
