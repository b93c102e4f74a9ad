import {
  FilterMode,
  Group,
  MipmapMode,
  Picture,
  type SkImage,
  type SkRect,
} from '@shopify/react-native-skia';
import { useMemo } from 'react';
import { PixelRatio } from 'react-native';
import { type SharedValue, useDerivedValue } from 'react-native-reanimated';
import type { ImageFilter } from '../graphics/types';
import type { MapPicture } from './decode-image';
import { recordPicture } from './record';
import { useRelease } from './use-release';

interface Props {
  picture: Omit<MapPicture, 'dispose'>;
  /** Scene units: the picture lies in the middle, as large as fits. */
  rect: SkRect;
  /** For where it is drawn larger than it is. */
  filter?: ImageFilter;
  /** The view's. */
  scale: SharedValue<number>;
}

/** The picture of a map in its place. Where it is drawn smaller than it is, thin walls stay. */
export function PlacedImage({ filter = 'linear', ...place }: Props) {
  const { picture, rect } = place;
  /** Of the view, when a pixel of the image takes one of the screen. */
  const scaleOf = (image: SkImage) => image.width() / (rect.width * PixelRatio.get());
  const near = picture.far ? scaleOf(picture.far) : 0;
  const large = filter === 'nearest' ? scaleOf(picture.image) : Number.POSITIVE_INFINITY;
  return (
    <>
      {picture.far && <Look {...place} image={picture.far} from={0} until={near} />}
      <Look {...place} image={picture.image} from={near} until={large} />
      {filter === 'nearest' && (
        <Look
          {...place}
          image={picture.image}
          from={large}
          until={Number.POSITIVE_INFINITY}
          isSharp
        />
      )}
    </>
  );
}

interface LookProps extends Props {
  image: SkImage;
  /** The scales of the view at which it is seen. */
  from: number;
  until: number;
  isSharp?: boolean;
}

function Look({ picture, rect, scale, image, from, until, isSharp = false }: LookProps) {
  const { width, height } = picture;
  const { x, y, width: boxWidth, height: boxHeight } = rect;
  const recorded = useMemo(
    () =>
      recordPicture((canvas) => {
        const fit = Math.min(boxWidth / width, boxHeight / height);
        canvas.translate(x + (boxWidth - fit * width) / 2, y + (boxHeight - fit * height) / 2);
        canvas.scale((fit * width) / image.width(), (fit * height) / image.height());
        // The library's own image has no mipmaps, whatever it is told.
        if (isSharp) canvas.drawImageOptions(image, 0, 0, FilterMode.Nearest, MipmapMode.None);
        else canvas.drawImageOptions(image, 0, 0, FilterMode.Linear, MipmapMode.Nearest);
      }),
    [image, width, height, x, y, boxWidth, boxHeight, isSharp],
  );
  useRelease(recorded);
  // Opacity would leave a recorded picture as it is.
  const transform = useDerivedValue(() => [
    { scale: scale.get() >= from && scale.get() < until ? 1 : 0 },
  ]);
  return (
    <Group transform={transform}>
      <Picture picture={recorded} />
    </Group>
  );
}
