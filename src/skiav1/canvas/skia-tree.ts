import { Skia } from '@shopify/react-native-skia';
import type { SkPicture } from 'canvaskit-wasm';
import type { ReactNode } from 'react';
import { SCENE_BOUNDS } from '../drawing/record';
import { SkiaSGRoot } from './skia-parts';

/** The library leaves its paints behind, and a browser never collects what Skia holds by itself. */
const paints = new FinalizationRegistry<{ delete(): void }>((paint) => paint.delete());

/**
 * The library records for a canvas, where nothing lies left of it or above: a picture of the scene
 * would vanish whenever the view shows only what lies there.
 */
const sceneApi = {
  ...Skia,
  PictureRecorder() {
    const recorder = Skia.PictureRecorder();
    const begin = recorder.beginRecording.bind(recorder);
    recorder.beginRecording = () => begin(SCENE_BOUNDS);
    return recorder;
  },
  Paint() {
    const paint = Skia.Paint();
    paints.register(paint, (paint as unknown as { ref: { delete(): void } }).ref);
    return paint;
  },
};

interface PictureView {
  setPicture(picture: { ref: SkPicture }): void;
}

interface PictureViews {
  views: Record<string, PictureView>;
  registerView(id: string, view: PictureView): void;
}

/** Out of the way of the library's own canvases, which count from 0. */
let lastId = 1_000_000;

/**
 * Drawing components without the library's canvas, which leaves no say in when and how a picture is
 * painted: moving it needs that. `onPicture` takes every new picture of them, when they render
 * and when a shared value that they draw from changes; it owns the picture.
 */
export function createSkiaTree(onPicture: (picture: SkPicture) => void) {
  lastId += 1;
  const id = `${lastId}`;
  const canvases = (globalThis as unknown as { SkiaViewApi: PictureViews }).SkiaViewApi;
  canvases.registerView(id, { setPicture: ({ ref }) => onPicture(ref) });
  const root = new SkiaSGRoot(sceneApi, lastId);
  return {
    /** Resolves when `onPicture` has had its picture. */
    render: (drawing: ReactNode) => root.render(drawing),
    dispose() {
      root.unmount();
      // Its last drawings may still be on the way.
      canvases.registerView(id, { setPicture: ({ ref }) => ref.delete() });
      setTimeout(() => delete canvases.views[id], 1000);
    },
  };
}
