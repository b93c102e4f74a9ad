import { type SkImage, Skia } from '@shopify/react-native-skia';
import { decodeImage, decodeMap } from './decode-image';

const WALLS = Array.from({ length: 60 }, (_, i) => 40 + 151 * i);

/** A white floor of that width with walls of one pixel. */
function encodeFloor(width: number) {
  const surface = Skia.Surface.Make(width, 30)!;
  const canvas = surface.getCanvas();
  canvas.clear(Skia.Color('white'));
  const paint = Skia.Paint();
  for (const x of WALLS) canvas.drawRect(Skia.XYWHRect(x, 0, 1, 30), paint);
  return Skia.Data.fromBytes(surface.makeImageSnapshot().encodeToBytes());
}

function countWalls(image: SkImage) {
  const pixels = image.readPixels()!;
  const row = Array.from({ length: image.width() }, (_, x) => pixels[4 * x]!);
  return row.filter((shade, x) => shade < 100 && !(row[x - 1]! < 100)).length;
}

test('a very large map keeps its size and its walls in fewer pixels; a picture to draw on keeps all', () => {
  const { image, far, width, height } = decodeMap(encodeFloor(9200))!;
  expect([width, height, image.width(), far!.width()]).toEqual([9200, 30, 4096, 2048]);
  expect([image, far!].map(countWalls)).toEqual([60, 60]);
  expect(decodeMap(encodeFloor(4000))).toMatchObject({ width: 4000, far: null });
  expect(decodeImage(encodeFloor(9200))!.width()).toBe(9200);
});
