/*
 * Checks that bitmaps decode from text and from bytes, and where the image lands in the scene.
 */
import { Skia } from '@shopify/react-native-skia';
import { decodeLiveRaster, getLiveRasterRect } from './live-raster';

test('the image comes as text, with or without a prefix, or as bytes', () => {
  const image = Skia.Surface.Make(4, 2)!.makeImageSnapshot();
  const text = image.encodeToBase64();
  const bytes = image.encodeToBytes();
  // The view taken from this shares its buffer with the 7s around it, so reading the whole buffer
  // would start on the wrong bytes.
  const message = new Uint8Array([7, 7, ...bytes, 7]);
  const widths = [
    text,
    `data:image/png;base64,${text}\n`,
    bytes,
    message.subarray(2, 2 + bytes.length),
    '§ no Base64',
    'AAAA',
  ].map((bitmap) => decodeLiveRaster(bitmap)?.width);
  expect(widths).toEqual([4, 4, 4, 4, undefined, undefined]);
});

test.each([
  [{}, 50, 25],
  [{ width: 200 }, 200, 100],
  [{ height: 100 }, 200, 100],
  [{ width: 30, height: 40 }, 30, 40],
])('an image of 100 × 50 pixels with %j stands on its origin', (size, width, height) => {
  const raster = { imageBitmap: '', originX: 2, originY: 3, version: 1, updatedAt: 0, ...size };
  // The origin (2, 3) becomes (20, -30); a height of 25 then gives y = -30 - 25 = -55.
  expect(getLiveRasterRect(raster, { width: 100, height: 50 })).toEqual({
    x: 20,
    y: -(height + 30),
    width,
    height,
  });
});
