import { type SkData, type SkImage, Skia } from '@shopify/react-native-skia';

/**
 * The image in encoded data, which is released; null when there is none. Left to itself, a phone decodes
 * it when it is first drawn, and holds up the frame.
 */
export function decodeImage(data: SkData): SkImage | null {
  const encoded = Skia.Image.MakeImageFromEncoded(data);
  data.dispose();
  const surface = encoded && Skia.Surface.Make(encoded.width(), encoded.height());
  if (!surface) return encoded;
  surface.getCanvas().drawImage(encoded, 0, 0);
  const image = surface.makeImageSnapshot();
  surface.dispose();
  encoded.dispose();
  return image;
}
