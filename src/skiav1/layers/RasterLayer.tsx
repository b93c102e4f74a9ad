import { Group, Image, Rect, type SkImage } from '@shopify/react-native-skia';
import { memo } from 'react';
import { DEFAULT_MAP_ORIGIN, RASTER_IMAGE_DISPLAY_SCALE } from '../constants';
import { getSampling } from '../drawing/sampling';
import { useSceneImage } from '../drawing/use-scene-image';
import { metresToScene } from '../geometry/units';
import type { ImageFilter, ImageSource, MapOrigin } from '../graphics/types';

/** An image in the scene. */
export interface RasterPlace {
  /** Metres: the image's lower-left corner. */
  origin?: MapOrigin;
  /** Scene units; an absent one follows from the image's pixels. */
  width?: number;
  height?: number;
}

interface Props extends RasterPlace {
  imageSource?: ImageSource | null;
  /** Pixels. */
  onImageLoaded?(width: number, height: number): void;
  onImageFailed?(): void;
  filterMode?: ImageFilter;
  opacity?: number;
  blendMode?: React.ComponentProps<typeof Image>['blendMode'];
  highlightOutline?: boolean;
}

export function getRasterRect(
  image: SkImage,
  { origin = DEFAULT_MAP_ORIGIN, width, height }: RasterPlace,
) {
  const corner = metresToScene(origin);
  const drawnHeight = height ?? image.height() * RASTER_IMAGE_DISPLAY_SCALE;
  return {
    x: corner.x,
    y: corner.y - drawnHeight,
    width: width ?? image.width() * RASTER_IMAGE_DISPLAY_SCALE,
    height: drawnHeight,
  };
}

/** A map image in its place. */
export const RasterLayer = memo(
  ({
    imageSource,
    onImageLoaded,
    onImageFailed,
    filterMode,
    opacity = 1,
    blendMode = 'srcOver',
    highlightOutline = false,
    ...place
  }: Props) => {
    const image = useSceneImage(imageSource, {
      onLoaded: onImageLoaded,
      onFailed: onImageFailed,
    });
    if (!image) return null;
    const rect = getRasterRect(image, place);
    return (
      <Group opacity={opacity}>
        <Image
          image={image}
          rect={rect}
          fit="contain"
          sampling={getSampling(filterMode)}
          blendMode={blendMode}
        />
        {highlightOutline && <Rect rect={rect} style="stroke" color="#3978F6" strokeWidth={2} />}
      </Group>
    );
  },
);
