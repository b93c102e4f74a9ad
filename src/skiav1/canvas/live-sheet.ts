import type { SkPicture, Surface } from 'canvaskit-wasm';
import type { Size } from '../graphics/types';
import { atNextFrame, cancelFrame } from './frames';
import { addCanvas, type Sheet, setCanvasSize } from './sheet';

/** Pixels a point: more of them cost a machine without a graphics chip the frame. */
const MAX_DENSITY = 2;

/** Is painted in every frame in which its picture changes. */
export class LiveSheet implements Sheet {
  private readonly element: HTMLCanvasElement;
  private picture: SkPicture | null = null;
  private surface: Surface | null = null;
  private density = 1;

  constructor(host: HTMLElement) {
    this.element = addCanvas(host);
  }

  setSize(size: Size, density: number) {
    this.density = Math.min(density, MAX_DENSITY);
    setCanvasSize(this.element, size, this.density);
    this.surface?.delete();
    this.surface = globalThis.CanvasKit.MakeWebGLCanvasSurface(this.element);
    atNextFrame(this.paint);
  }

  setPicture(picture: SkPicture) {
    this.picture?.delete();
    this.picture = picture;
    atNextFrame(this.paint);
  }

  dispose() {
    cancelFrame(this.paint);
    this.picture?.delete();
    if (this.surface) {
      this.surface.delete();
      this.element.getContext('webgl2')?.getExtension('WEBGL_lose_context')?.loseContext();
    }
    this.element.remove();
  }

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
