import type { SkPicture } from 'canvaskit-wasm';
import type { Size } from '../graphics/types';

/** A layer of the page that shows a picture. */
export interface Sheet {
  /** Takes the picture over. */
  setPicture(picture: SkPicture): void;
  /** `density`: pixels a point. */
  setSize(size: Size, density: number): void;
  dispose(): void;
}

export function addCanvas(host: HTMLElement) {
  const element = document.createElement('canvas');
  Object.assign(element.style, { position: 'absolute', left: '0', top: '0' });
  host.append(element);
  return element;
}

export function setCanvasSize(
  element: HTMLCanvasElement,
  { width, height }: Size,
  density: number,
) {
  element.width = Math.round(width * density);
  element.height = Math.round(height * density);
  element.style.width = `${width}px`;
  element.style.height = `${height}px`;
}
