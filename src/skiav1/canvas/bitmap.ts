import type { SkPicture } from 'canvaskit-wasm';
import type { SceneTransform, Size } from '../graphics/types';

/** Draws into an element of the page without the graphics chip. */
export interface Bitmap {
  paint(picture: SkPicture, view: SceneTransform): void;
  /** What was painted stays. */
  dispose(): void;
}

/**
 * A browser without a graphics chip turns several low canvases in a quarter of the time that it needs
 * for a single high one.
 */
const MAX_STRIP_HEIGHT = 300;
/** Pixels by which strips lie over each other: no seam shows between them while they are turned. */
const OVERLAP = 2;

/** Fills the element with strips, from top to bottom; sizes are pixels. */
function createStrips(element: HTMLElement, { width, height }: Size, density: number) {
  const count = Math.ceil(height / density / MAX_STRIP_HEIGHT);
  const step = Math.ceil(height / count);
  const strips = Array.from({ length: count }, (_, i) => {
    const canvas = document.createElement('canvas');
    const top = i * step;
    canvas.width = width;
    canvas.height = Math.min(step + OVERLAP, height - top);
    Object.assign(canvas.style, {
      position: 'absolute',
      left: '0',
      top: `${top / density}px`,
      width: `${width / density}px`,
      height: `${canvas.height / density}px`,
    });
    return { canvas, top, context: canvas.getContext('2d', { alpha: false })! };
  });
  element.replaceChildren(...strips.map(({ canvas }) => canvas));
  return strips;
}

/**
 * `size` is in points, `density` pixels a point. Without a graphics chip Skia draws tens of thousands
 * of short lines several times faster this way than through WebGL, and fastest into an opaque picture
 * of this very pixel layout.
 */
export function createBitmap(
  element: HTMLElement,
  size: Size,
  density: number,
  ground: string,
): Bitmap {
  const kit = globalThis.CanvasKit;
  const width = Math.round(size.width * density);
  const height = Math.round(size.height * density);
  const memory = kit.Malloc(Uint8Array, width * height * 4);
  const layout = {
    width,
    height,
    colorType: kit.ColorType.RGBA_8888,
    alphaType: kit.AlphaType.Opaque,
    colorSpace: kit.ColorSpace.SRGB,
  };
  const surface = kit.MakeRasterDirectSurface(layout, memory, width * 4)!;
  const background = kit.parseColorString(ground);
  const strips = createStrips(element, { width, height }, density);
  return {
    paint(picture, { translateX, translateY, scale, rotation }) {
      const canvas = surface.getCanvas();
      canvas.clear(background);
      canvas.save();
      canvas.scale(density, density);
      canvas.translate(translateX, translateY);
      canvas.rotate((rotation * 180) / Math.PI, 0, 0);
      canvas.scale(scale, scale);
      canvas.drawPicture(picture);
      canvas.restore();
      surface.flush();
      const { buffer, byteOffset, byteLength } = memory.toTypedArray();
      const pixels = new Uint8ClampedArray(buffer as ArrayBuffer, byteOffset, byteLength);
      const image = new ImageData(pixels, width, height);
      for (const { context, top } of strips) context.putImageData(image, 0, -top);
    },
    dispose() {
      surface.delete();
      kit.Free(memory);
    },
  };
}
