import { Image } from '@shopify/react-native-skia';
import { memo, useEffect, useMemo } from 'react';
import { getSampling } from '../drawing/sampling';
import { useRelease } from '../drawing/use-release';
import { type LiveOverlayScope, useLiveOverlayStoreByScope } from '../scene/live-overlay-store';
import { decodeLiveRaster, getLiveRasterRect } from './live-raster';

interface Props {
  /** Takes the image's size in pixels. */
  onImageLoaded?(width: number, height: number): void;
  scope?: LiveOverlayScope;
}

/** The map as it grows while it is recorded. */
export const DynamicRasterLayer = memo(({ onImageLoaded, scope }: Props) => {
  const raster = useLiveOverlayStoreByScope(scope, (state) => state.dynamicRaster);
  const bitmap = raster?.imageBitmap;
  const image = useMemo(() => (bitmap?.length ? decodeLiveRaster(bitmap) : null), [bitmap]);
  useRelease(image);

  useEffect(() => {
    if (image) onImageLoaded?.(image.width(), image.height());
  }, [image, onImageLoaded]);

  if (!raster || !image) return null;
  return (
    <Image
      image={image}
      rect={getLiveRasterRect(raster, { width: image.width(), height: image.height() })}
      fit="contain"
      sampling={getSampling()}
    />
  );
});
