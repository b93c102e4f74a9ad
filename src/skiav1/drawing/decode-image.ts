import {
  BlendMode,
  FilterMode,
  MipmapMode,
  type SkData,
  type SkImage,
  Skia,
} from '@shopify/react-native-skia';
import type { Size } from '../graphics/types';

/** Pixels: a larger picture would fill a phone's memory, and not every graphics chip takes it. */
const MAX_SIDE = 4096;

/** The picture of a map. Its size is that of the file, in pixels. */
export interface MapPicture extends Size {
  /** May have fewer pixels than the file. */
  image: SkImage;
  /** Half as large and with thicker walls, for a view of the whole map, when that is a very large one. */
  far: SkImage | null;
  dispose(): void;
}

/**
 * The image in encoded data, which is released; null when there is none. Left to itself, a phone decodes
 * it when it is first drawn, and holds up the frame.
 */
export function decodeImage(data: SkData): SkImage | null {
  const encoded = Skia.Image.MakeImageFromEncoded(data);
  data.dispose();
  return encoded && replace(encoded, drawSmaller(encoded, 1));
}

/** The same for a map to look at, however large: it shows every wall. */
export function decodeMap(data: SkData): MapPicture | null {
  const encoded = Skia.Image.MakeImageFromEncoded(data);
  data.dispose();
  if (!encoded) return null;
  const size = { width: encoded.width(), height: encoded.height() };
  const scale = Math.min(1, MAX_SIDE / Math.max(size.width, size.height));
  const image = replace(encoded, drawSmaller(encoded, scale));
  const far = scale < 1 ? drawSmaller(image, 0.5) : null;
  const dispose = () => {
    image.dispose();
    far?.dispose();
  };
  return { ...size, image, far, dispose };
}

function replace(image: SkImage, next: SkImage | null) {
  if (next) image.dispose();
  return next ?? image;
}

/** Each pixel is as dark as the darkest that it stands for: a mean would leave little of a thin wall. */
function drawSmaller(image: SkImage, scale: number): SkImage | null {
  const [width, height] = [image.width(), image.height()];
  const side = (length: number) => Math.max(1, Math.round(length * scale));
  const surface = Skia.Surface.Make(side(width), side(height));
  if (!surface) return null;
  if (scale === 1) surface.getCanvas().drawImage(image, 0, 0);
  else {
    const looks = spreadLooks(scale);
    const paint = Skia.Paint();
    paint.setBlendMode(BlendMode.Darken);
    // In a single step: each decodes the image anew.
    surface.getCanvas().drawAtlas(
      image,
      looks.map(() => Skia.XYWHRect(0, 0, width, height)),
      looks,
      paint,
      BlendMode.Src,
      undefined,
      { filter: FilterMode.Nearest, mipmap: MipmapMode.None },
    );
    paint.dispose();
  }
  const drawn = surface.makeImageSnapshot();
  surface.dispose();
  return drawn;
}

/**
 * Which of the pixels are looked at that become one: one in each row and column, spread like queens on a
 * chessboard, so that no wall passes between them.
 */
function spreadLooks(scale: number) {
  const count = Math.ceil(1 / scale);
  const shift = (place: number) => (place + 0.5) / count - 0.5;
  return Array.from({ length: count }, (_, column) => {
    const row = count % 2 === 1 ? (2 * column) % count : (2 * column + 1) % (count + 1);
    return Skia.RSXform(scale, 0, shift(column), shift(row));
  });
}
