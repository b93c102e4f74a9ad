import {
  BlendMode,
  FilterMode,
  MipmapMode,
  type SkCanvas,
  type SkImage,
  Skia,
  type SkPaint,
  type SkPathBuilder,
  type SkPicture,
  StrokeCap,
  StrokeJoin,
  TileMode,
} from '@shopify/react-native-skia';
import { buildPath } from '@/src/skiav1/drawing/paths';
import { recordPicture } from '@/src/skiav1/drawing/record';
import { createPaint } from '@/src/skiav1/drawing/static-drawing';
import type { SketchPoint, SketchpadStroke } from './sketch';

/** Round ends make a dot of the shortest line, but nothing of none at all. */
const DOT = 0.01;

/** Smooth, with a finger's points as what pulls the curve; a line has only two of them. */
function addStroke(path: SkPathBuilder, points: SketchPoint[]) {
  'worklet';
  const first = points[0];
  const last = points[points.length - 1];
  if (!first || !last) return;
  path.moveTo(first.x, first.y);
  for (let i = 1; i < points.length - 1; i++) {
    const { x, y } = points[i]!;
    const next = points[i + 1]!;
    path.quadTo(x, y, (x + next.x) / 2, (y + next.y) / 2);
  }
  const isDot = points.length <= 2 && first.x === last.x && first.y === last.y;
  path.lineTo(last.x + (isDot ? DOT : 0), last.y + (isDot ? DOT : 0));
}

/** Around the picture. */
export const GROUND = '#F8FAFC';

/** What lies below all strokes, as `PlacedImage` draws it. */
interface Below {
  image: SkImage | null;
  /** The screen has fewer pixels for it than it has itself. */
  isSmall: boolean;
}

/** Paints the image and what is around it. */
function uncover(paint: SkPaint, { image, isSmall }: Below) {
  'worklet';
  paint.setColor(Skia.Color(GROUND));
  if (!image) return;
  const { Decal } = TileMode;
  const ground = Skia.Shader.MakeColor(Skia.Color(GROUND));
  const pixels = isSmall
    ? image.makeShaderOptions(Decal, Decal, FilterMode.Linear, MipmapMode.Nearest)
    : image.makeShaderOptions(Decal, Decal, FilterMode.Nearest, MipmapMode.None);
  const both = Skia.Shader.MakeBlend(BlendMode.SrcOver, ground, pixels);
  paint.setShader(both);
  for (const shader of [ground, pixels, both]) shader.dispose();
}

/**
 * An eraser takes away what the layer below it holds so far. Where that holds more than strokes, `below`
 * tells what it uncovers.
 */
export function drawStroke(
  canvas: SkCanvas,
  { tool, color, size, opacity, points }: SketchpadStroke,
  below?: Below,
) {
  'worklet';
  const paint = createPaint(color, size);
  paint.setStrokeCap(StrokeCap.Round);
  paint.setStrokeJoin(StrokeJoin.Round);
  paint.setAlphaf(opacity);
  if (tool === 'eraser') {
    if (below) uncover(paint, below);
    else paint.setBlendMode(BlendMode.Clear);
  }
  const path = buildPath((builder) =>
    addStroke(builder, tool === 'line' ? [points[0]!, points[points.length - 1]!] : points),
  );
  canvas.drawPath(path, paint);
  path.dispose();
  paint.dispose();
}

/** In a layer of their own, so that an eraser leaves what lies below them. */
export function drawStrokes(
  canvas: SkCanvas,
  strokes: readonly SketchpadStroke[],
  draw: (stroke: SketchpadStroke) => void = (stroke) => drawStroke(canvas, stroke),
) {
  canvas.saveLayer();
  for (const stroke of strokes) draw(stroke);
  canvas.restore();
}

/** Keeps every stroke as it was drawn, for as long as the sketch has it. */
export function createSketchRecorder() {
  let drawn = new Map<string, SkPicture>();
  return {
    /** All strokes as one picture, which belongs to the caller. */
    record(strokes: readonly SketchpadStroke[]): SkPicture {
      const before = drawn;
      drawn = new Map(
        strokes.map((stroke) => [
          stroke.id,
          before.get(stroke.id) ?? recordPicture((canvas) => drawStroke(canvas, stroke)),
        ]),
      );
      for (const [id, picture] of before) if (!drawn.has(id)) picture.dispose();
      return recordPicture((canvas) =>
        drawStrokes(canvas, strokes, ({ id }) => canvas.drawPicture(drawn.get(id)!)),
      );
    },
    dispose() {
      for (const picture of drawn.values()) picture.dispose();
      drawn.clear();
    },
  };
}
