import { Skia, type SkRect } from '@shopify/react-native-skia';
import { RASTER_IMAGE_DISPLAY_SCALE } from '../constants';
import { decodeMap, type MapPicture } from '../drawing/decode-image';
import { metresToScene } from '../geometry/units';
import type { Size } from '../graphics/types';
import type { DynamicRaster } from '../scene/live-overlay-store';

const DATA_URL_PREFIX = /^data:image\/[a-z0-9.+-]+;base64,/i;

/** The image of a map that is being recorded; null when it can't be read. */
export function decodeLiveRaster(bitmap: DynamicRaster['imageBitmap']): MapPicture | null {
  try {
    const bytes =
      typeof bitmap === 'string'
        ? Skia.Data.fromBase64(bitmap.replace(DATA_URL_PREFIX, '').trim())
        : Skia.Data.fromBytes(bitmap.slice()); // Phones read the whole buffer behind a part of it.
    return decodeMap(bytes);
  } catch {
    return null;
  }
}

/** Where it lies in the scene: its bottom left corner is the origin. */
export function getLiveRasterRect(
  { width, height, originX, originY }: DynamicRaster,
  pixels: Size,
): SkRect {
  const pixelWidth = Math.max(pixels.width, 1);
  const pixelHeight = Math.max(pixels.height, 1);
  const drawnWidth =
    width ??
    (height ? (height * pixelWidth) / pixelHeight : pixelWidth * RASTER_IMAGE_DISPLAY_SCALE);
  const drawnHeight =
    height ??
    (width ? (width * pixelHeight) / pixelWidth : pixelHeight * RASTER_IMAGE_DISPLAY_SCALE);
  const corner = metresToScene({ x: originX, y: originY });
  return { x: corner.x, y: corner.y - drawnHeight, width: drawnWidth, height: drawnHeight };
}
