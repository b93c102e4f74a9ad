/*
 * Draws the points of the map in two layers, the unselected ones and the selected one. Each point
 * has an outer frame for place and heading and an inner group for its visual scale, so what lies
 * inside is given in units about the point. The selected point is drawn from the store with a
 * halo; during an edit, an overlay that reads the shared edit values is added. The outline's base
 * size, derived from those values, also places the handles.
 */
import {
  Circle,
  DashPathEffect,
  Group,
  Path,
  Rect,
  type SkImage,
  Skia,
  type Transforms3d,
} from '@shopify/react-native-skia';
import { memo } from 'react';
import { type SharedValue, useDerivedValue } from 'react-native-reanimated';
import { useShallow } from 'zustand/react/shallow';
import { PointType } from '@/config/point-types';
import { HANDLE_FRAME_COLOR, HANDLE_FRAME_DASHES } from '../drawing/route-colors';
import {
  type AssistBaseSize,
  getPointRenderAssistBaseSize,
  getPointVisualScale,
  isRideElevatorPoint,
} from '../editing/point-edit-config';
import type { PointEditMutables } from '../editing/point-edit-values';
import { getPointHandleCenter, hasPointHandle, type PointHandle } from '../editing/point-handles';
import type { PointViewModel } from '../graphics/types';
import { type PointState, usePointStore } from '../scene/stores';
import { ActionHandle, DiscIcon, placeHandle } from './ActionHandle';
import { StoredCopy } from './StoredCopy';
import { useEditHandleImages } from './use-edit-handle-images';
import { usePointImages } from './use-point-images';

/*
 * The business points in two parts: the selected one lies on top. Each is drawn in a frame of its own,
 * with its heading to the right.
 */

/** For what is drawn in units that keep their size on the screen. */
const useSize = (scale: SharedValue<number>) =>
  useDerivedValue<Transforms3d>(() => [{ scale: getPointVisualScale(scale.get()) }]);

/**
 * Builds a new array on each call, so it has to be used with useShallow; otherwise any change of
 * the store would count as a change of the points.
 */
const getUnselected = ({ points, selectedPointId }: PointState) =>
  points.filter(({ pointId, visible }) => visible && pointId !== selectedPointId);

export const UnselectedPoints = memo(({ scale }: { scale: SharedValue<number> }) => {
  const points = usePointStore(useShallow(getUnselected));
  const images = usePointImages();
  // One shared value for all points: a zoom updates it once and leaves the memoised points alone.
  const size = useSize(scale);
  return (
    <Group>
      {points.map((point) => {
        // A point whose type has no image, or none yet, is left out.
        const image = images[point.pointType];
        return (
          image && <RestingPoint key={point.pointId} point={point} image={image} size={size} />
        );
      })}
    </Group>
  );
});

interface PointProps {
  point: PointViewModel;
  image: SkImage;
  /** Carries the visual scale. */
  size: SharedValue<Transforms3d>;
}

/**
 * Position and rotation stand outside the scale, so the scale enlarges the icon about the point
 * and does not move it.
 */
const RestingPoint = memo(({ point, image, size }: PointProps) => (
  <Group transform={getFrame(point)}>
    <Group transform={size}>
      <PointIcon pointType={point.pointType} image={image} />
    </Group>
  </Group>
));

/**
 * The order matters: the rotation comes after the translations and so turns about the point, not
 * about the origin of the scene.
 */
const getFrame = ({ x, y, angle }: PointViewModel) => [
  { translateX: x },
  { translateY: y },
  { rotate: angle },
];

const HEADING_COLORS: Readonly<Record<number, string>> = {
  [PointType.START]: '#10b981',
  [PointType.CHARGING]: '#48c774',
  [PointType.WAIT_ELEVATOR]: '#4a89f3',
  [PointType.RIDE_ELEVATOR]: '#f8c23a',
  [PointType.WATER_SUPPLY]: '#00d1b2',
};
/**
 * Points to the right, which is angle 0; the frame's rotation turns it to the heading. One path is
 * built at load time and shared by all points.
 */
const headingTriangle = Skia.Path.Polygon(
  [
    { x: 12, y: -4 },
    { x: 18, y: 0 },
    { x: 12, y: 4 },
  ],
  true,
);

const PointIcon = ({ pointType, image }: { pointType: number; image: SkImage }) => (
  <>
    <DiscIcon image={image} />
    <Path path={headingTriangle} color={HEADING_COLORS[pointType]} />
  </>
);

interface Props {
  /** Given while it is edited. */
  editMutables?: PointEditMutables;
  /** The view's. */
  scale: SharedValue<number>;
}

/** The selected point: as it is stored or, with edit values, as it is being edited. */
export const SelectedPoint = memo(({ editMutables, scale }: Props) => {
  const point = usePointStore(({ points, selectedPointId }) =>
    points.find(({ pointId }) => pointId === selectedPointId),
  );
  // The hook has to run without a selected point too; type 0 is only looked up then, as the check
  // below returns null for a missing point.
  const image = usePointImages()[point?.pointType ?? 0];
  const size = useSize(scale);
  if (!point || !image) return null;
  const props = { point, image, size, scale };
  return (
    // Another point starts with values of its own, not with what the last one showed.
    <Group key={point.pointId}>
      <StoredCopy id={point.pointId} editId={editMutables?.editPointId}>
        <HaloedPoint {...props} />
      </StoredCopy>
      {editMutables && <PointEditOverlay {...props} editMutables={editMutables} />}
    </Group>
  );
});

/** With its halo. */
function HaloedPoint({ point, image, size, scale }: PointProps & Pick<Props, 'scale'>) {
  // A hidden point can still be selected: it shows its halo without the icon.
  const { pointType, visible } = point;
  // At most two scene units.
  const haloWidth = useDerivedValue(() => Math.min(1, 2 / getPointVisualScale(scale.get())));
  // The halo's line lies inside the scaled group: at a visual scale of 4 its width is 0.5, which
  // makes two scene units, and at 1 it is 1.
  return (
    <Group transform={getFrame(point)}>
      <Group transform={size}>
        <Circle r={12} color="rgba(0, 200, 255, 0.35)" />
        <Circle r={12} color="rgba(0, 200, 255, 0.8)" style="stroke" strokeWidth={haloWidth} />
        {visible && <PointIcon pointType={pointType} image={image} />}
      </Group>
    </Group>
  );
}

/** The point under edit as the edit values hold it, with its outline and handles. */
function PointEditOverlay({
  point,
  image,
  size,
  scale,
  editMutables,
}: PointProps & Required<Props>) {
  const { pointId, pointType, visible } = point;
  const { editPointId, editX, editY, editAngle, movePreviewX, movePreviewY } = editMutables;
  // The edit values may still hold another point; the overlay stays transparent until they hold
  // this one.
  const opacity = useDerivedValue(() => (editPointId.get() === pointId ? 1 : 0));
  // The move preview is an offset on top of the edit position: editX 100 with a preview of 15
  // draws the point at 115.
  const frame = useDerivedValue(() => [
    { translateX: editX.get() + movePreviewX.get() },
    { translateY: editY.get() + movePreviewY.get() },
    { rotate: editAngle.get() },
  ]);
  return (
    <Group transform={frame} opacity={opacity}>
      <Group transform={size}>
        <AssistOutline point={point} scale={scale} editMutables={editMutables} />
        {visible && <PointIcon pointType={pointType} image={image} />}
      </Group>
    </Group>
  );
}

/** The dashed line around the point under edit, and the handles on it. */
function AssistOutline({
  point,
  scale,
  editMutables,
}: Pick<PointProps, 'point'> & Required<Props>) {
  const { pointType } = point;
  const features = usePointStore((state) => state.supportedFeatures);
  const { closeImage, rotateImage, scaleImage } = useEditHandleImages();
  // Worked out again when the edit values it reads change, so the outline and the handles on it
  // keep together.
  const outline = useDerivedValue(() => getPointRenderAssistBaseSize(point, editMutables, true));
  const radius = useDerivedValue(() => outline.get().halfWidthBase);
  // The base size holds half extents about the point: 20 and 10 give a rectangle from (-20, -10),
  // 40 wide and 20 high.
  const rect = useDerivedValue(() => {
    const { halfWidthBase: x, halfHeightBase: y } = outline.get();
    return { x: -x, y: -y, width: 2 * x, height: 2 * y };
  });
  // Scene units: they grow with the map.
  const dashes = useDerivedValue(() => {
    // The group around the outline multiplies by the visual scale, so the division cancels it: a
    // length of 4 at scale 2 becomes 2 here and is drawn as 4 scene units.
    const visualScale = getPointVisualScale(scale.get());
    return HANDLE_FRAME_DASHES.map((length) => length / visualScale);
  });
  // Unlike the dashes, the line width is left to the group's scale and follows the size of the
  // icon.
  const line = { color: HANDLE_FRAME_COLOR, style: 'stroke', strokeWidth: 2 } as const;
  // Each handle is drawn on its own, once its image is there and the point and the supported
  // features allow it.
  const icons = [
    ['close', closeImage],
    ['rotate', rotateImage],
    ['scale', scaleImage],
  ] as const;
  return (
    <>
      {isRideElevatorPoint(pointType) ? (
        <Rect rect={rect} {...line}>
          <DashPathEffect intervals={dashes} />
        </Rect>
      ) : (
        <Circle r={radius} {...line}>
          <DashPathEffect intervals={dashes} />
        </Circle>
      )}
      {icons.map(
        ([handle, image]) =>
          image &&
          hasPointHandle(handle, point, features) && (
            <OutlineHandle key={handle} handle={handle} image={image} outline={outline} />
          ),
      )}
    </>
  );
}

/**
 * Handles are components of their own because each needs a derived value, and hooks cannot be
 * called inside the conditional map.
 */
interface HandleProps {
  handle: PointHandle;
  image: SkImage;
  outline: SharedValue<AssistBaseSize>;
}

function OutlineHandle({ handle, image, outline }: HandleProps) {
  // The scale is 1 because the group around the outline already carries the visual scale; passing
  // it here would apply it twice.
  const transform = useDerivedValue(() => {
    const { isRect, halfWidthBase, halfHeightBase } = outline.get();
    return placeHandle(getPointHandleCenter(handle, isRect, halfWidthBase, halfHeightBase), 1);
  });
  return <ActionHandle image={image} transform={transform} />;
}
