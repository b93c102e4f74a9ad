/*
 * Plays the latest picture onto a transparent WebGL canvas that fills its host. New pictures wait
 * for the shared next frame, while a new size is painted at once.
 */
import type { SkPicture, Surface } from 'canvaskit-wasm';
import type { Size } from '../graphics/types';
import { atNextFrame, cancelFrame } from './frames';
import type { Sheet } from './sheet';

/** Pixels a point: more of them cost a machine without a graphics chip the frame. */
const MAX_DENSITY = 2;

/** Is painted in every frame in which its picture changes. */
export class LiveSheet implements Sheet {
  private readonly element = document.createElement('canvas');
  private picture: SkPicture | null = null;
  private surface: Surface | null = null;
  private density = 1;

  constructor(host: HTMLElement) {
    Object.assign(this.element.style, { position: 'absolute', width: '100%', height: '100%' });
    host.append(this.element);
  }

  setSize({ width, height }: Size, density: number) {
    this.density = Math.min(density, MAX_DENSITY);
    // 400 points at a density of 3 become 800 pixels, not 1200; the style stretches them over the
    // host.
    this.element.width = Math.round(width * this.density);
    this.element.height = Math.round(height * this.density);
    this.surface?.delete();
    this.surface = globalThis.CanvasKit.MakeWebGLCanvasSurface(this.element);
    // Setting the canvas size has emptied it, so waiting for a frame could show a gap.
    this.paint();
  }

  setPicture(picture: SkPicture) {
    this.picture?.delete();
    this.picture = picture;
    atNextFrame(this.paint);
  }

  dispose() {
    // Comes first, or a waiting `paint` would play a deleted picture.
    cancelFrame(this.paint);
    this.picture?.delete();
    if (this.surface) {
      this.surface.delete();
      // Browsers limit the number of live WebGL contexts, so this one is given back without
      // waiting for garbage collection.
      this.element.getContext('webgl2')?.getExtension('WEBGL_lose_context')?.loseContext();
    }
    this.element.remove();
  }

  /**
   * A single function per sheet, so `cancelFrame` finds it and several pictures within a frame
   * lead to one painting.
   */
  private readonly paint = () => {
    if (!this.picture || !this.surface) return;
    const canvas = this.surface.getCanvas();
    canvas.clear([0, 0, 0, 0]);
    canvas.save();
    canvas.scale(this.density, this.density);
    canvas.drawPicture(this.picture);
    canvas.restore();
    this.surface.flush();
  };
}
