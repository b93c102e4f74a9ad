/*
 * Draws strokes on Skia surfaces in memory and judges them by their pixels: once through the whole
 * PNG export and once through a single eraser stroke on a shrunken canvas. The last test looks at
 * no pixels but counts the paths built, to show which strokes the recorder draws anew.
 */
import { Skia } from '@shopify/react-native-skia';
import { exportSketch } from './export-sketch';
import type { SketchpadStroke, SketchpadTool } from './sketch';
import { createSketchRecorder, drawStroke } from './stroke-drawing';

const stroke = (id: string, tool: SketchpadTool, color: string, ...points: [number, number][]) => ({
  id,
  tool,
  color,
  size: 6,
  opacity: 1,
  points: points.map(([x, y]) => ({ x, y })),
});

/** Grey, and transparent from y = 40 on. */
function createMap() {
  const surface = Skia.Surface.Make(60, 50)!;
  const paint = Skia.Paint();
  paint.setColor(Skia.Color('#CDCDCD'));
  surface.getCanvas().drawRect(Skia.XYWHRect(0, 0, 60, 40), paint);
  return surface.makeImageSnapshot();
}

async function exportPixels(strokes: SketchpadStroke[]) {
  const { uri, ...file } = await exportSketch(createMap(), strokes);
  expect(file).toEqual({ name: 'picture.png', type: 'image/png' });
  const [head, content] = uri.split(',');
  expect(head).toBe('data:image/png;base64');
  const image = Skia.Image.MakeImageFromEncoded(Skia.Data.fromBase64(content!))!;
  expect([image.width(), image.height()]).toEqual([60, 50]);
  const pixels = image.readPixels()!;
  // Four bytes per pixel, row after row of 60 pixels: (12, 10) starts at byte 4 * (600 + 12) =
  // 2448.
  return (x: number, y: number) =>
    [...pixels.slice(4 * (60 * y + x), 4 * (60 * y + x) + 4)].join(' ');
}

const GREY = '205 205 205 255';
const BLACK = '0 0 0 255';

test('the picture has the strokes over the map; an eraser brings back the map alone', async () => {
  const at = await exportPixels([
    stroke('b1', 'brush', '#000000', [10, 10], [30, 10], [90, 10]),
    stroke('e1', 'eraser', '#000000', [20, 0], [20, 48]),
    stroke('b2', 'brush', '#FFFFFF', [20, 30]),
    stroke('l1', 'line', '#000000', [40, 30], [0, 0], [50, 30]),
  ]);
  // The eraser covers x from 17 to 23, so the map's grey returns at (20, 10) though the brush
  // crossed it. At (20, 45) the map is transparent and must stay so, not be painted.
  expect([at(12, 10), at(50, 10), at(20, 10), at(20, 20), at(5, 45), at(20, 45)]).toEqual([
    BLACK,
    BLACK,
    GREY,
    GREY,
    '0 0 0 0',
    '0 0 0 0',
  ]);
  // A tap leaves a dot as wide as the stroke; a line is straight.
  expect([at(20, 30), at(18, 30), at(25, 30)]).toEqual([
    '255 255 255 255',
    '255 255 255 255',
    GREY,
  ]);
  // As a brush stroke, these points would curve through (25, 15), halfway between the middle point
  // and the last. A line ignores its middle point, so that place stays grey.
  expect([at(45, 30), at(25, 15)]).toEqual([BLACK, GREY]);
});

test('thin walls stay under a moving eraser, where a large map is shown small', () => {
  const [map, view] = [Skia.Surface.Make(64, 64)!, Skia.Surface.Make(16, 16)!];
  map.getCanvas().drawColor(Skia.Color('#FFFFFF'));
  // At a quarter of the size, this wall is one of the four map columns that share view column 8.
  // Sampling a single pixel at that column's centre, x = 34, would miss it; averaging leaves a
  // grey.
  map.getCanvas().drawRect(Skia.XYWHRect(32, 0, 1, 64), Skia.Paint());
  const canvas = view.getCanvas();
  canvas.scale(1 / 4, 1 / 4);
  const eraser = { ...stroke('e1', 'eraser', '#000000', [0, 32], [64, 32]), size: 36 };
  drawStroke(canvas, eraser, { image: map.makeImageSnapshot(), isSmall: true });
  const row = view
    .makeImageSnapshot()
    .readPixels()!
    .slice(4 * 16 * 8, 4 * 16 * 9);
  // The row lies wholly under the eraser. White and opaque alpha are 255 and the lowest part of
  // `GROUND` is 248, so a byte below 240 must come from the wall.
  expect(Math.min(...row)).toBeLessThan(240);
});

test('only a stroke that is new is drawn', () => {
  const recorder = createSketchRecorder();
  const [b1, b2, b3, b4] = ['b1', 'b2', 'b3', 'b4'].map((id) =>
    stroke(id, 'brush', '#000000', [1, 1]),
  );
  const [e1, e2] = ['e1', 'e2'].map((id) => stroke(id, 'eraser', '#000000', [1, 1]));
  const build = jest.spyOn(Skia.PathBuilder, 'Make');
  const countDrawn = (...strokes: (SketchpadStroke | undefined)[]) => {
    build.mockClear();
    recorder.record(strokes as SketchpadStroke[]).dispose();
    return build.mock.calls.length;
  };
  // The order matters, since each call starts from what the former one kept. Dropping e2 draws
  // nothing and b4 costs one path; the empty sketch forgets all pictures, so b1 is drawn again.
  expect([
    countDrawn(b1, b2, e1, e2, b3),
    countDrawn(b1, b2, e1, b3),
    countDrawn(b1, b2, e1, b3, b4),
    countDrawn(),
    countDrawn(b1),
  ]).toEqual([5, 0, 1, 0, 1]);
  recorder.dispose();
});
