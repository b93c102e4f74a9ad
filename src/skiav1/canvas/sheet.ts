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
