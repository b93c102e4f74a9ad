import type { SkPicture } from 'canvaskit-wasm';
import type { SharedValue } from 'react-native-reanimated';
import type { SceneTransform, Size } from '../graphics/types';
import { type Bitmap, createBitmap } from './bitmap';
import { getTouch } from './fingers';
import { atNextFrame, cancelFrame } from './frames';
import type { Sheet } from './sheet';
import { type CanvasView, OVERVIEW_DELAY } from './types';
import { getOverview, getPictureShift, isSameView, toCss } from './view-matrix';

/**
 * Milliseconds without a move after which the picture is drawn anew. Under a finger it may go on at
 * any moment, and drawing would hold it up; the wheel of a mouse turns in steps.
 */
const REST = { held: 250, lifted: 0, none: 40 };

const readView = (view: CanvasView): SceneTransform => ({
  translateX: view.translateX.get(),
  translateY: view.translateY.get(),
  scale: view.scale.get(),
  rotation: view.rotation.get(),
});

function addMovingBox(host: HTMLElement) {
  const box = document.createElement('div');
  Object.assign(box.style, {
    position: 'absolute',
    left: '0',
    top: '0',
    transformOrigin: '0 0',
    willChange: 'transform',
  });
  host.append(box);
  return box;
}

/**
 * The still part of the map as a finished picture, which the browser moves with the view. Below it
 * lies a small one of the whole map: what comes in from the edges is blurred, not missing.
 */
export class StillSheet implements Sheet {
  private readonly overview: HTMLElement;
  private readonly element: HTMLElement;
  private picture: SkPicture | null = null;
  private bitmap: Bitmap | null = null;
  private isStale = false;
  private isScaling = false;
  private isOverviewStale = false;
  private overviewView: SceneTransform | null = null;
  /** For which its marks have their size. */
  private overviewScale = 0;
  private overviewTimer: ReturnType<typeof setTimeout> | undefined;
  private movedAt = 0;
  private untold: (() => void)[] = [];
  private shown: SceneTransform;
  private drawn: SceneTransform;

  constructor(
    host: HTMLElement,
    private readonly view: CanvasView,
    /** Follows the view's scale whenever the picture is drawn. */
    private readonly drawnScale: SharedValue<number>,
    private readonly ground: string,
  ) {
    this.overview = addMovingBox(host);
    this.element = addMovingBox(host);
    this.shown = readView(view);
    this.drawn = this.shown;
  }

  setSize(size: Size, density: number) {
    this.bitmap?.dispose();
    this.bitmap = createBitmap(this.element, size, density, this.ground);
    // At once: its canvases are new and blank.
    this.paint();
  }

  setPicture(picture: SkPicture) {
    this.picture?.delete();
    this.picture = picture;
    if (this.isScaling) return;
    this.isOverviewStale = true;
    this.redraw();
  }

  /** For what has been set just now: calls once it is seen. */
  onceShown(tell: () => void) {
    this.untold.push(tell);
    if (!this.isStale) this.tellShown();
  }

  viewChanged() {
    atNextFrame(this.frame);
  }

  dispose() {
    cancelFrame(this.frame);
    clearTimeout(this.overviewTimer);
    this.bitmap?.dispose();
    this.picture?.delete();
    this.bitmap = null;
    this.picture = null;
    this.overview.remove();
    this.element.remove();
  }

  private redraw() {
    this.isStale = true;
    atNextFrame(this.frame);
  }

  private readonly frame = (now: number) => {
    const view = readView(this.view);
    if (!isSameView(view, this.shown)) {
      this.shown = view;
      this.movedAt = now;
      clearTimeout(this.overviewTimer);
    }
    const isMoved = !isSameView(view, this.drawn);
    if (this.isStale || (isMoved && now - this.movedAt >= REST[getTouch(this.movedAt)])) {
      this.isScaling = true;
      this.drawnScale.set(view.scale);
      // What draws from the scale follows in a microtask of its own, which is ahead of this one.
      queueMicrotask(this.paint);
    } else if (isMoved) {
      this.place();
      atNextFrame(this.frame);
    }
  };

  private readonly paint = () => {
    this.isScaling = false;
    if (!this.picture || !this.bitmap) return;
    this.isStale = false;
    this.shown = readView(this.view);
    this.drawn = this.shown;
    this.bitmap.paint(this.picture, this.drawn);
    this.place();
    this.tellShown();
    if (this.isOverviewStale || this.overviewScale !== this.drawn.scale) {
      clearTimeout(this.overviewTimer);
      this.overviewTimer = setTimeout(this.paintOverview, OVERVIEW_DELAY);
    }
  };

  private tellShown() {
    for (const tell of this.untold.splice(0)) tell();
  }

  private place() {
    this.element.style.transform = toCss(getPictureShift(this.drawn, this.shown));
    if (this.overviewView) {
      this.overview.style.transform = toCss(getPictureShift(this.overviewView, this.shown));
    }
  }

  private readonly paintOverview = () => {
    const map = this.view.rasterMetrics;
    if (!this.picture || !map) return;
    const { size, view } = getOverview(map);
    this.overviewView = view;
    const bitmap = createBitmap(this.overview, size, 1, this.ground);
    bitmap.paint(this.picture, view);
    bitmap.dispose();
    this.isOverviewStale = false;
    this.overviewScale = this.drawn.scale;
    this.place();
  };
}
