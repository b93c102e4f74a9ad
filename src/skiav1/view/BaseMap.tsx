import { useCallback } from 'react';
import { useAddress } from '../drawing/use-scene-image';
import type { ImageSource, MapOrigin } from '../graphics/types';
import { RasterLayer } from '../layers/RasterLayer';
import type { SceneManager } from '../scene/manager';
import { useMapStore } from '../scene/stores';

/** A second map image, over that of the scene. */
export interface OverlayRaster {
  imageSource?: ImageSource | null;
  /** Metres; the scene's own when absent. */
  origin?: MapOrigin;
  opacity?: number;
  blendMode?: React.ComponentProps<typeof RasterLayer>['blendMode'];
  highlightOutline?: boolean;
}

/** The map image of the scene; the view is fitted to it. */
export function BaseMap({ manager }: { manager: SceneManager }) {
  const imageSource = useMapStore((state) => state.imageSource);
  const origin = useMapStore((state) => state.mapOrigin);
  const filterMode = useMapStore((state) => state.filterMode);
  const onImageLoaded = useCallback(
    (width: number, height: number) => manager.setRasterImageSize(width, height, imageSource),
    [manager, imageSource],
  );
  const onImageFailed = useCallback(
    () => manager.setRasterImageFailed(imageSource),
    [manager, imageSource],
  );
  return (
    <RasterLayer
      imageSource={imageSource}
      origin={origin}
      filterMode={filterMode}
      onImageLoaded={onImageLoaded}
      onImageFailed={onImageFailed}
    />
  );
}

export function OverlayMap({ imageSource, origin, ...raster }: OverlayRaster) {
  const mapOrigin = useMapStore((state) => state.mapOrigin);
  const filterMode = useMapStore((state) => state.filterMode);
  return (
    <RasterLayer
      {...raster}
      imageSource={useAddress(imageSource)}
      origin={origin ?? mapOrigin}
      filterMode={filterMode}
    />
  );
}
