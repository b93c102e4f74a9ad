import type { SkPicture } from 'canvaskit-wasm';
import type { SceneTransform } from '../graphics/types';
import { CANVAS_COLOR } from './types';

/** What a canvas element shows, drawn without the graphics chip. */
export interface Bitmap {
  paint(picture: SkPicture, view: SceneTransform): void;
  dispose(): void;
}

/**
 * Without a graphics chip Skia draws tens of thousands of short lines several times faster this way
 * than through WebGL, and fastest into an opaque picture of this very pixel layout.
 */
export function createBitmap(element: HTMLCanvasElement, density: number): Bitmap | null {
  const kit = globalThis.CanvasKit;
  const { width, height } = element;
  const context = element.getContext('2d', { alpha: false });
  if (!context || width === 0 || height === 0) return null;
  const memory = kit.Malloc(Uint8Array, width * height * 4);
  const layout = {
    width,
    height,
    colorType: kit.ColorType.RGBA_8888,
    alphaType: kit.AlphaType.Opaque,
    colorSpace: kit.ColorSpace.SRGB,
  };
  const surface = kit.MakeRasterDirectSurface(layout, memory, width * 4);
  const free = () => {
    surface?.delete();
    kit.Free(memory);
  };
  if (!surface) {
    free();
    return null;
  }
  const background = kit.parseColorString(CANVAS_COLOR);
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
      context.putImageData(new ImageData(pixels, width, height), 0, 0);
    },
    dispose: free,
  };
}
