import { ImageFormat, type SkImage, Skia } from '@shopify/react-native-skia';
import { nextFrame } from '@/lib/next-frame';
import { i18n } from '@/locales';
import type { LocalFile } from '@/platform/file-part';
import type { SketchpadStroke } from './sketch';
import { drawStrokes } from './stroke-drawing';

/** The image with the strokes over it, as a PNG of the image's size. */
export async function exportSketch(
  image: SkImage,
  strokes: readonly SketchpadStroke[],
): Promise<LocalFile> {
  await nextFrame();
  // Without the graphics chip: in the background an iPhone would leave it empty, and a browser has
  // only a few places for it.
  const surface = Skia.Surface.Make(image.width(), image.height());
  if (!surface) throw new Error(i18n.t('t_sketchpad_export_surface_failed'));
  const canvas = surface.getCanvas();
  canvas.drawImage(image, 0, 0);
  drawStrokes(canvas, strokes);
  const picture = surface.makeImageSnapshot();
  const content = picture.encodeToBase64(ImageFormat.PNG, 100);
  picture.dispose();
  surface.dispose();
  return { uri: `data:image/png;base64,${content}`, name: 'picture.png', type: 'image/png' };
}
