/*
 * Draws one zone, plan or wall, either from its stored record or from the shared values of a
 * running edit. GraphicRenderer picks the branch by the presence of `mutables`, and a switch on
 * the graphic's type then picks the shape component. Boxes and circles are drawn unturned inside a
 * group that rotates them about their centre, while lines and polygons are drawn straight from
 * their points. Both branches use the same paint helpers, so a graphic keeps its colours when an
 * edit starts.
 */
import {
  type AnimatedProp,
  Circle,
  Group,
  Line,
  Oval,
  Path,
  Rect,
  RoundedRect,
  type SkPath,
  type SkPoint,
  type SkRect,
  type Transforms3d,
} from '@shopify/react-native-skia';
import { memo, useMemo } from 'react';
import { useDerivedValue } from 'react-native-reanimated';
import {
  getEntranceFrameSegments,
  getEntranceFrameStrokeWidth,
  isEntranceRectGraphic,
} from '../drawing/entrance';
import { buildEditablePath, buildGraphicPath } from '../drawing/paths';
import { isLinePlanType } from '../graphics/plan-types';
import type {
  CircleGraphic,
  EllipseGraphic,
  GraphicStyle,
  GraphicTransform,
  RectGraphic,
  SceneGraphic,
  VertexGraphic,
} from '../graphics/types';
import type { EditMutables } from '../scene/edit-values';

interface StaticProps<G extends SceneGraphic = SceneGraphic> {
  graphic: G;
  /**
   * Only its rotation is used, for boxes and circles; position and size come from the graphic's
   * geometry. The shapes don't look at `graphic.transform`, so a turned graphic needs it passed
   * here.
   */
  transform?: GraphicTransform;
  isSelected?: boolean;
}

interface LiveProps<G extends SceneGraphic = SceneGraphic> {
  graphic: G;
  /**
   * The source of geometry and rotation during the edit; `graphic` still supplies the type, the
   * style and whether the outline is closed.
   */
  mutables: EditMutables;
  isSelected?: boolean;
}

/** One zone, plan or wall: as it is stored or, with `mutables`, as it is being edited. */
export const GraphicRenderer = memo(
  ({ mutables, transform, ...props }: StaticProps & { mutables?: EditMutables }) =>
    mutables ? (
      <UIThreadGraphicRenderer {...props} mutables={mutables} />
    ) : (
      <StaticGraphicRenderer {...props} transform={transform} />
    ),
);

export default GraphicRenderer;

/**
 * The switch narrows the union, so each shape gets a graphic with the fields it reads. Lines and
 * polygons share one component, and an unknown type draws nothing.
 */
export function StaticGraphicRenderer({ graphic, ...props }: StaticProps) {
  switch (graphic.type) {
    case 'rect':
      return <RectShape {...props} graphic={graphic} />;
    case 'ellipse':
      return <EllipseShape {...props} graphic={graphic} />;
    case 'circle':
      return <StaticCircleShape {...props} graphic={graphic} />;
    case 'polygon':
    case 'line':
      return <PolygonShape {...props} graphic={graphic} />;
    default:
      return null;
  }
}

/**
 * The cases must match those of the static switch, or a graphic would vanish once its edit starts.
 */
export function UIThreadGraphicRenderer({ graphic, ...props }: LiveProps) {
  switch (graphic.type) {
    case 'rect':
      return <UIThreadRectGraphic {...props} graphic={graphic} />;
    case 'ellipse':
      return <UIThreadEllipseGraphic {...props} graphic={graphic} />;
    case 'circle':
      return <UIThreadCircleGraphic {...props} graphic={graphic} />;
    case 'polygon':
    case 'line':
      return <UIThreadPolygonGraphic {...props} graphic={graphic} />;
    default:
      return null;
  }
}

// Paints: opacity reaches the fill alone. A stroke of width 0 is a hairline at any zoom.

const fillOf = ({ fillColor, opacity }: GraphicStyle) => ({ color: fillColor, opacity });

/**
 * Selection swaps colour and width together. With a strokeWidth of 0 and a selectedStrokeWidth of
 * 1, a hairline becomes a line one scene unit wide.
 */
const outlineOf = (style: GraphicStyle, isSelected?: boolean) => ({
  style: 'stroke' as const,
  color: isSelected ? style.selectedStrokeColor : style.strokeColor,
  strokeWidth: isSelected ? style.selectedStrokeWidth : style.strokeWidth,
});

/**
 * Radians, 0 without a transform. The group that takes this must also set `origin`, or the shape
 * would swing about the scene's zero point.
 */
const turn = (transform?: GraphicTransform): Transforms3d => [{ rotate: transform?.rotation ?? 0 }];

/**
 * A worklet because useLiveBox calls it on the UI thread. A box at (10, 20) of 40 by 20 has its
 * centre at (30, 30).
 */
const centreOf = ({ x, y, width, height }: SkRect) => {
  'worklet';
  return { x: x + width / 2, y: y + height / 2 };
};

/** The rotation about the centre. */
interface Turned {
  /**
   * Goes on the same group as `transform`; Skia rotates about this point.
   */
  origin: AnimatedProp<SkPoint>;
  transform: AnimatedProp<Transforms3d>;
}

// As stored

interface RectShapeProps extends StaticProps<RectGraphic> {
  rounded?: boolean;
  cornerRadius?: number;
}

/**
 * Draws the fill first and the outline over it, since half of a stroke lies inside the edge and
 * would be covered by the fill. An entrance also gets its frame bars, in the same group so that
 * they turn with the box.
 */
export function RectShape({
  graphic,
  transform,
  isSelected,
  rounded = false,
  cornerRadius = 0,
}: RectShapeProps) {
  const { x, y, width, height, style } = graphic;
  const box = { x, y, width, height };
  const outline = outlineOf(style, isSelected);
  // An entrance keeps just a hairline round the box; its bars carry the real outline width, as
  // adapted by getEntranceFrameStrokeWidth.
  const frame = isEntranceRectGraphic(graphic) ? { ...outline, strokeWidth: 0 } : outline;
  return (
    <Group origin={centreOf(box)} transform={turn(transform)}>
      {rounded ? (
        <>
          <RoundedRect {...box} r={cornerRadius} {...fillOf(style)} />
          <RoundedRect {...box} r={cornerRadius} {...frame} />
        </>
      ) : (
        <>
          <Rect {...box} {...fillOf(style)} />
          <Rect {...box} {...frame} />
        </>
      )}
      {isEntranceRectGraphic(graphic) &&
        getEntranceFrameSegments(box).map(({ start, end }) => (
          <Line
            key={start.x}
            p1={start}
            p2={end}
            {...outline}
            strokeWidth={getEntranceFrameStrokeWidth(outline.strokeWidth)}
          />
        ))}
    </Group>
  );
}

/**
 * Leaves `isSelected` out of its props, so the outline is the unselected one.
 */
export const RoundedRectShape = ({
  cornerRadius = 8,
  ...props
}: Omit<RectShapeProps, 'rounded' | 'isSelected'>) => (
  <RectShape {...props} rounded cornerRadius={cornerRadius} />
);

/**
 * The oval fills the box and touches its four sides, so the box's centre is also the pivot.
 */
export function EllipseShape({ graphic, transform, isSelected }: StaticProps<EllipseGraphic>) {
  const { x, y, width, height, style } = graphic;
  const box = { x, y, width, height };
  return (
    <Group origin={centreOf(box)} transform={turn(transform)}>
      <Oval {...box} {...fillOf(style)} />
      <Oval {...box} {...outlineOf(style, isSelected)} />
    </Group>
  );
}

export function StaticCircleShape({ graphic, transform, isSelected }: StaticProps<CircleGraphic>) {
  const { cx, cy, r, style } = graphic;
  return (
    <Group origin={{ x: cx, y: cy }} transform={turn(transform)}>
      <Circle cx={cx} cy={cy} r={r} {...fillOf(style)} />
      <Circle cx={cx} cy={cy} r={r} {...outlineOf(style, isSelected)} />
    </Group>
  );
}

/**
 * Takes no transform: the points already say where the outline lies.
 */
export function PolygonShape({ graphic, isSelected }: StaticProps<VertexGraphic>) {
  const { type, points, data } = graphic;
  // A polygon without a `closed` field counts as closed.
  const isOpen = type === 'line' || graphic.closed === false;
  // Compares `points` and `data` by identity: a new array rebuilds the path, a change made in
  // place doesn't. A new style or selection reuses it.
  const path = useMemo(() => {
    // Two points can't enclose anything, so a polygon of two is drawn open. The last argument is
    // true just for an unclosed path whose plan type is 0 or 1; a two-point area plan of type 2
    // passes false.
    const isClosed = !isOpen && points.length > 2;
    return buildGraphicPath(points, isClosed, !isClosed && isLinePlanType(data?.planType));
  }, [points, isOpen, data]);
  return <PathDrawing graphic={graphic} path={path} isSelected={isSelected} />;
}

/**
 * Accepts a finished path or a derived value, which lets the stored and the edited outline share
 * it. The fill depends on the type alone: an open polygon is still filled, as Skia fills a path as
 * if it were closed, while a line gets its stroke only.
 */
const PathDrawing = ({
  graphic,
  path,
  isSelected,
}: StaticProps<VertexGraphic> & { path: AnimatedProp<SkPath> }) => (
  <Group>
    {graphic.type === 'polygon' && <Path path={path} {...fillOf(graphic.style)} />}
    <Path path={path} {...outlineOf(graphic.style, isSelected)} />
  </Group>
);

// Under edit: React renders once, the UI thread draws from the edit values

function useLiveBox({ editX, editY, editWidth, editHeight, editTransformRotation }: EditMutables) {
  // Reading the four values here ties the rectangle to them, so a change to one moves the drawing
  // without a render.
  const rect = useDerivedValue(() => ({
    x: editX.get(),
    y: editY.get(),
    width: editWidth.get(),
    height: editHeight.get(),
  }));
  // The centre comes from the live rectangle, so a box that is being resized turns about its
  // present centre, not the stored one.
  const turned: Turned = {
    origin: useDerivedValue(() => centreOf(rect.get())),
    transform: useDerivedValue(() => [{ rotate: editTransformRotation.get() }]),
  };
  return { rect, turned };
}

export function UIThreadRectGraphic({ graphic, mutables, isSelected }: LiveProps<RectGraphic>) {
  const { style } = graphic;
  const { rect, turned } = useLiveBox(mutables);
  // The bars follow the live box. The segments are taken by position, the first as the left one
  // and the second as the right.
  const left = useDerivedValue(() => getEntranceFrameSegments(rect.get())[0]!);
  const right = useDerivedValue(() => getEntranceFrameSegments(rect.get())[1]!);
  // Each line end is a prop of its own and needs its own derived value. These hooks run for every
  // rectangle, since hooks can't depend on a condition; `isEntrance` decides only what is drawn.
  const ends = [
    [useDerivedValue(() => left.get().start), useDerivedValue(() => left.get().end)],
    [useDerivedValue(() => right.get().start), useDerivedValue(() => right.get().end)],
  ] as const;
  const outline = outlineOf(style, isSelected);
  const isEntrance = isEntranceRectGraphic(graphic);
  // Built from the chosen outline, so the bars change colour and width with the selection too.
  const bar = { ...outline, strokeWidth: getEntranceFrameStrokeWidth(outline.strokeWidth) };
  return (
    <Group {...turned}>
      <Rect rect={rect} {...fillOf(style)} />
      <Rect rect={rect} {...outline} strokeWidth={isEntrance ? 0 : outline.strokeWidth} />
      {isEntrance && <Line p1={ends[0][0]} p2={ends[0][1]} {...bar} />}
      {isEntrance && <Line p1={ends[1][0]} p2={ends[1][1]} {...bar} />}
    </Group>
  );
}

export function UIThreadEllipseGraphic({
  graphic: { style },
  mutables,
  isSelected,
}: LiveProps<EllipseGraphic>) {
  // The outline for a selection is laid over the plain one here instead of replacing it, so a
  // wider plain stroke would show on both sides of it.
  const { rect, turned } = useLiveBox(mutables);
  return (
    <Group {...turned}>
      <Oval rect={rect} {...fillOf(style)} />
      <Oval rect={rect} {...outlineOf(style)} />
      {isSelected && <Oval rect={rect} {...outlineOf(style, true)} />}
    </Group>
  );
}

export function UIThreadCircleGraphic({
  graphic: { style },
  mutables: { editCx, editCy, editR, editTransformRotation },
  isSelected,
}: LiveProps<CircleGraphic>) {
  // The radius is passed on as the shared value itself; the centre has to be joined from two
  // values first.
  const circle = { c: useDerivedValue(() => ({ x: editCx.get(), y: editCy.get() })), r: editR };
  // Turns about the live centre, which the group below takes as its origin.
  const transform = useDerivedValue(() => [{ rotate: editTransformRotation.get() }]);
  return (
    <Group origin={circle.c} transform={transform}>
      <Circle {...circle} {...fillOf(style)} />
      <Circle {...circle} {...outlineOf(style)} />
      {isSelected && <Circle {...circle} {...outlineOf(style, true)} />}
    </Group>
  );
}

export function UIThreadPolygonGraphic({
  graphic,
  mutables: { editPoints },
  isSelected,
}: LiveProps<VertexGraphic>) {
  // Settled when React renders, then captured by the worklet; only the points are read live.
  const shouldClose = graphic.type === 'polygon' && graphic.closed !== false;
  // Rebuilt on the UI thread whenever `editPoints` is set, so a dragged vertex takes its edges
  // along.
  const path = useDerivedValue(() => buildEditablePath(editPoints.get(), shouldClose));
  return <PathDrawing graphic={graphic} path={path} isSelected={isSelected} />;
}
