/*
 * Draws the scene's map image and a second one over it, both through `RasterLayer`. The base map
 * takes its image, origin and filter from the map store and reports the outcome of loading to the
 * manager. The overlay gets its image and look from props and tells the manager nothing, so it has
 * no part in fitting the view.
 */
import { type ComponentProps, useCallback } from 'react';
import type { SharedValue } from 'react-native-reanimated';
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
  blendMode?: ComponentProps<typeof RasterLayer>['blendMode'];
  highlightOutline?: boolean;
}

interface Scaled {
  /** The view's. */
  scale: SharedValue<number>;
}

/** The map image of the scene; the view is fitted to it. */
export function BaseMap({ manager, scale }: Scaled & { manager: SceneManager }) {
  const imageSource = useMapStore((state) => state.imageSource);
  const origin = useMapStore((state) => state.mapOrigin);
  const filterMode = useMapStore((state) => state.filterMode);
  // The source goes along with the size, so that an answer names the image it belongs to; a new
  // source makes a new callback.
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
      scale={scale}
      onImageLoaded={onImageLoaded}
      onImageFailed={onImageFailed}
    />
  );
}

export function OverlayMap({ imageSource, origin, ...raster }: Scaled & OverlayRaster) {
  // Read even when the overlay brings its own origin, since a hook can't be called conditionally.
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
