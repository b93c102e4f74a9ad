import {
  type ISkiaViewApi,
  type SkImage,
  Skia,
  type SkPicture,
  type SkRect,
  type Transforms3d,
} from '@shopify/react-native-skia';
import { type DerivedValue, makeMutable, type SharedValue } from 'react-native-reanimated';
import type { SceneTransform, Size } from '../graphics/types';
import type { Steps } from './canvas-tree';
import { OVERVIEW_DELAY } from './types';
import { isSameView, toTransforms } from './view-matrix';

// The UI thread takes it along from here.
const { SkiaViewApi } = globalThis as unknown as { SkiaViewApi: ISkiaViewApi };

/** Milliseconds without a move after which the still part is drawn anew: that may take a frame. */
const REST = 120;

/** A texture with the still part of the map, and the view for which it was drawn. */
export interface Shot {
  image: SharedValue<SkImage | null>;
  /** Screen points. */
  rect: SharedValue<SkRect>;
  view: SharedValue<SceneTransform>;
}

const createShot = (view: SceneTransform): Shot => ({
  image: makeMutable<SkImage | null>(null),
  rect: makeMutable<SkRect>({ x: 0, y: 0, width: 0, height: 0 }),
  view: makeMutable(view),
});

/** Out of the way of the library's own canvases, which count from 1000. */
let lastViewId = 1_000_000;

export type PhonePicture = ReturnType<typeof createPhonePicture>;

/**
 * What a phone's canvas shows. The still part of the map is drawn into a texture, when it has changed
 * and when the view has come to rest; the moving part draws that texture, and is played anew in each
 * frame in which one of its values changes.
 *
 * All functions are for the UI thread: a texture belongs to the thread that made it.
 */
export function createPhonePicture(
  /** The view of the scene, and how far it has faded in: 0 to 1. */
  shown: DerivedValue<SceneTransform>,
  visible: DerivedValue<number>,
  firstView: SceneTransform,
  /** Pixels a point. */
  density: number,
  shownEdition?: SharedValue<number>,
) {
  lastViewId += 1;
  const viewId = lastViewId;
  /** What the view shows. */
  const sharp = createShot(firstView);
  /** The whole map, and small: what comes in from the edges is blurred, not missing. */
  const overview = createShot(firstView);
  /** For what keeps its size on the screen: changes only when the still part is drawn. */
  const scale = makeMutable(firstView.scale);
  /** Where the still part is drawn: a picture shows nothing that lies left of it or above. */
  const place = makeMutable<Transforms3d>([]);
  const still = makeMutable<Steps | null>(null);
  const moving = makeMutable<Steps | null>(null);
  const size = makeMutable<Size>({ width: 0, height: 0 });
  /** The same record for all frames. */
  const frame = makeMutable<SkPicture | null>(null);
  const isStale = makeMutable(false);
  const edition = makeMutable(0);
  const isSharpening = makeMutable(false);
  const restTimer = makeMutable<ReturnType<typeof setTimeout> | undefined>(undefined);
  const idleTimer = makeMutable<ReturnType<typeof setTimeout> | undefined>(undefined);
  /** For which the marks of the overview have their size. */
  const overviewScale = makeMutable(0);

  const play = ({ recorder, values }: Steps, picture: SkPicture) => {
    'worklet';
    recorder.applyUpdates(values);
    recorder.play(picture);
  };

  const take = (shot: Shot, view: SceneTransform, { width, height }: Size, pixels: number) => {
    'worklet';
    const steps = still.get();
    if (!steps || width === 0 || height === 0) return;
    const columns = Math.round(width * pixels);
    const rows = Math.round(height * pixels);
    const surface = Skia.Surface.MakeOffscreen(columns, rows);
    if (!surface) return;
    place.set(toTransforms(view));
    const picture = Skia.Picture.MakePicture(null)!;
    play(steps, picture);
    const canvas = surface.getCanvas();
    canvas.scale(pixels, pixels);
    canvas.drawPicture(picture);
    surface.flush();
    const before = shot.image.get();
    shot.image.set(surface.makeImageSnapshot());
    shot.rect.set({ x: 0, y: 0, width: columns / pixels, height: rows / pixels });
    shot.view.set(view);
    before?.dispose();
    picture.dispose();
    surface.dispose();
  };

  const drawOverview = (view: SceneTransform, pixels: Size) => {
    'worklet';
    overviewScale.set(scale.get());
    take(overview, view, pixels, 1);
  };

  /** Before the values that follow from the texture are looked at, or it would jump for a frame. */
  const refresh = () => {
    'worklet';
    if (!isStale.get() || visible.get() === 0) return;
    isStale.set(false);
    take(sharp, shown.get(), size.get(), density);
    shownEdition?.set(edition.get());
    if (!overview.image.get() || overviewScale.get() === scale.get()) return;
    clearTimeout(idleTimer.get());
    idleTimer.set(
      setTimeout(() => drawOverview(overview.view.get(), overview.rect.get()), OVERVIEW_DELAY),
    );
  };

  const sharpen = () => {
    'worklet';
    if (isSharpening.get()) return;
    isSharpening.set(true);
    requestAnimationFrame(() => {
      scale.set(shown.get().scale);
      // What follows from the scale has done so by the next frame.
      requestAnimationFrame(() => {
        isSharpening.set(false);
        isStale.set(true);
        refresh();
      });
    });
  };

  return {
    /** Of the native view that shows the picture. */
    viewId,
    shown,
    visible,
    sharp,
    overview,
    scale,
    place,
    drawOverview,

    /** `nextStill` is null when that part is as it was. Once `isTaken`, the texture stays, too. */
    setSteps(nextStill: Steps | null, nextMoving: Steps, isTaken: boolean) {
      'worklet';
      // Or they would hold their images until the garbage collector comes.
      moving.get()?.recorder.reset();
      moving.set(nextMoving);
      if (!nextStill) return;
      still.get()?.recorder.reset();
      still.set(isTaken ? null : nextStill);
      isStale.set(true);
      // Other changes may come in the same step.
      queueMicrotask(refresh);
    },

    /** Of the steps that were set last. */
    setEdition(next: number) {
      'worklet';
      edition.set(next);
      if (!isStale.get()) shownEdition?.set(next);
    },

    setSize(next: Size) {
      'worklet';
      size.set(next);
      isStale.set(true);
      refresh();
    },

    /** For an iPhone: what it draws while another app is in front comes out empty. */
    drawAnew() {
      'worklet';
      isStale.set(true);
      overviewScale.set(0);
      refresh();
    },

    /** The view has moved, or faded in or out. */
    viewChanged() {
      'worklet';
      clearTimeout(restTimer.get());
      clearTimeout(idleTimer.get());
      const view = shown.get();
      const isSharp = isSameView(view, sharp.view.get()) && view.scale === scale.get();
      if (visible.get() === 0 || (isSharp && !isStale.get())) return;
      // No finger moves a map that still fades in.
      if (visible.get() < 1) sharpen();
      else restTimer.set(setTimeout(sharpen, REST));
    },

    /** Draws a frame. */
    draw() {
      'worklet';
      const steps = moving.get();
      if (!steps) return;
      const picture = frame.get() ?? Skia.Picture.MakePicture(null)!;
      frame.set(picture);
      play(steps, picture);
      SkiaViewApi.setJsiProperty(viewId, 'picture', picture);
    },

    dispose() {
      'worklet';
      clearTimeout(restTimer.get());
      clearTimeout(idleTimer.get());
      for (const steps of [still, moving]) {
        steps.get()?.recorder.reset();
        steps.set(null);
      }
      for (const drawn of [sharp.image, overview.image, frame]) {
        const last = drawn.get();
        drawn.set(null);
        last?.dispose();
      }
    },
  };
}
