/*
 * Decodes the live raster's bitmap, reports the picture's pixel size to the parent and places the
 * picture in the scene. The rectangle is worked out anew on each render, the decoding is not.
 */
import { memo, useEffect, useMemo } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { PlacedImage } from '../drawing/PlacedImage';
import { useRelease } from '../drawing/use-release';
import { type LiveOverlayScope, useLiveOverlayStoreByScope } from '../scene/live-overlay-store';
import { decodeLiveRaster, getLiveRasterRect } from './live-raster';

interface Props {
  /** Takes the image's size in pixels. */
  onImageLoaded?(width: number, height: number): void;
  /** The view's. */
  scale: SharedValue<number>;
  scope?: LiveOverlayScope;
}

/** The map as it grows while it is recorded. */
export const DynamicRasterLayer = memo(({ onImageLoaded, scale, scope }: Props) => {
  const raster = useLiveOverlayStoreByScope(scope, (state) => state.dynamicRaster);
  const bitmap = raster?.imageBitmap;
  // Keyed on the bitmap alone: a raster with another origin but the same bitmap moves the picture
  // without decoding it again.
  const picture = useMemo(() => (bitmap?.length ? decodeLiveRaster(bitmap) : null), [bitmap]);
  useRelease(picture);

  useEffect(() => {
    if (picture) onImageLoaded?.(picture.width, picture.height);
  }, [picture, onImageLoaded]);

  if (!raster || !picture) return null;
  return <PlacedImage picture={picture} rect={getLiveRasterRect(raster, picture)} scale={scale} />;
});
