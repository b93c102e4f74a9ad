/*
 * Encodes floors with known thin walls, decodes them and reads pixels back, from the image itself
 * and as `PlacedImage` draws it. The floors are grey, so one colour channel tells a pixel's shade.
 */
import { Group, type SkImage, Skia } from '@shopify/react-native-skia';
import { makeMutable } from 'react-native-reanimated';
import { countAlive } from '@/dev/count-alive';
import { draw } from '@/dev/draw';
import { decodeImage, decodeMap } from './decode-image';
import { PlacedImage } from './PlacedImage';

/**
 * The last wall stands at 8949, inside the 9200 of the large floor; a floor of 50 has just the one
 * at 40.
 */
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
  // A wall counts where the dark begins, so one that is two pixels wide is not counted twice. Left
  // of the first pixel is undefined, which passes as light.
  return row.filter((shade, x) => shade < 100 && !(row[x - 1]! < 100)).length;
}

test('a very large map keeps its size and its walls in fewer pixels; a picture to draw on keeps all', () => {
  const { image, far, width, height } = decodeMap(encodeFloor(9200))!;
  expect([width, height, image.width(), far!.width()]).toEqual([9200, 30, 4096, 2048]);
  expect([image, far!].map(countWalls)).toEqual([60, 60]);
  expect(decodeMap(encodeFloor(4000))).toMatchObject({ width: 4000, far: null });
  expect(decodeImage(encodeFloor(9200))!.width()).toBe(9200);
});

test('nothing of a very large map is left once it is released', () => {
  // Encoded before the count starts, so that its own images stay out of it.
  const floor = encodeFloor(9200);
  const { alive, stop } = countAlive();
  decodeMap(floor)!.dispose();
  stop();
  expect(alive.image).toBe(0);
});

/** The shades of a floor in a row of 400 pixels, from 0 (black) to 255. */
async function look(width: number, scale: number) {
  // Both calls below fill the row of 400 exactly: 9200 units at 400 / 9200, or 50 at 8.
  const look = draw(
    <Group transform={[{ translateX: -200 }, { scale }]}>
      <PlacedImage
        picture={decodeMap(encodeFloor(width))!}
        rect={Skia.XYWHRect(0, 0, width, 30)}
        filter="nearest"
        scale={makeMutable(scale)}
      />
    </Group>,
  );
  const colors = await look(
    ...Array.from({ length: 400 }, (_, i): [number, number] => [i - 200, 0]),
  );
  return colors.map((color) => Number.parseInt(color, 10));
}

test('from afar the walls of a very large map are dark enough to see, and up close pixels are sharp', async () => {
  const darkness = (await look(9200, 400 / 9200)).map((shade) => 255 - shade);
  // A pixel stands for 23 units here, so a plain mean would leave a wall of one unit about 255 /
  // 23 = 11. A wall one pixel wide in the far image covers some 4.5 units and gives about 50.
  expect(darkness.reduce((sum, each) => sum + each) / WALLS.length).toBeGreaterThan(40);
  // Smoothing would add greys at the edges of the wall.
  expect(new Set(await look(50, 8))).toEqual(new Set([0, 255]));
});
