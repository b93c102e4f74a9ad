/*
 * Places one decoded map image in the scene. The image source becomes a picture through
 * useSceneImage, and nothing is drawn until there is one. getRasterRect then combines the
 * picture's pixel size with the given place into one rectangle, which the image and the optional
 * outline share, so the two coincide.
 */
import { Group, Paint, Rect } from '@shopify/react-native-skia';
import { type ComponentProps, memo } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { DEFAULT_MAP_ORIGIN, RASTER_IMAGE_DISPLAY_SCALE } from '../constants';
import type { MapPicture } from '../drawing/decode-image';
import { PlacedImage } from '../drawing/PlacedImage';
import { useSceneImage } from '../drawing/use-scene-image';
import { metresToScene } from '../geometry/units';
import type { ImageFilter, ImageSource, MapOrigin } from '../graphics/types';

/** An image in the scene. */
interface RasterPlace {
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
  /** The view's. */
  scale: SharedValue<number>;
  opacity?: number;
  blendMode?: ComponentProps<typeof Paint>['blendMode'];
  highlightOutline?: boolean;
}

export function getRasterRect(
  picture: MapPicture,
  { origin = DEFAULT_MAP_ORIGIN, width, height }: RasterPlace,
) {
  const corner = metresToScene(origin);
  // The origin is the lower-left corner but a rectangle starts at its top, and y grows downwards:
  // with corner.y -20 and a height of 50, the top lies at -70. Only an absent size falls back to
  // the pixels; a given 0 is kept.
  const drawnHeight = height ?? picture.height * RASTER_IMAGE_DISPLAY_SCALE;
  return {
    x: corner.x,
    y: corner.y - drawnHeight,
    width: width ?? picture.width * RASTER_IMAGE_DISPLAY_SCALE,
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
    scale,
    opacity = 1,
    blendMode = 'srcOver',
    highlightOutline = false,
    ...place
  }: Props) => {
    const picture = useSceneImage(imageSource, {
      onLoaded: onImageLoaded,
      onFailed: onImageFailed,
    });
    if (!picture) return null;
    const rect = getRasterRect(picture, place);
    // A layer is used only when the image needs opacity or blending as a whole. The outline lies
    // outside the group, so it takes the opacity but not the blend mode.
    const isPlain = opacity === 1 && blendMode === 'srcOver';
    return (
      <>
        <Group layer={isPlain ? undefined : <Paint opacity={opacity} blendMode={blendMode} />}>
          <PlacedImage picture={picture} rect={rect} filter={filterMode} scale={scale} />
        </Group>
        {highlightOutline && (
          <Rect rect={rect} style="stroke" color="#3978F6" strokeWidth={2} opacity={opacity} />
        )}
      </>
    );
  },
);
