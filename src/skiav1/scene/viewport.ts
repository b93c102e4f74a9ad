import { sceneDeltaToLocal, screenToScene } from '../geometry/coordinates';
import type { ScenePoint } from '../graphics/types';
import { type ViewValues, writeView } from './view-values';

/** The scene point that the view shows at a point of the screen. */
export function getScenePoint(view: ViewValues, x: number, y: number): ScenePoint {
  'worklet';
  const { sceneX, sceneY } = screenToScene(
    x,
    y,
    view.scale.get(),
    view.rotation.get(),
    view.translateX.get(),
    view.translateY.get(),
  );
  return { x: sceneX, y: sceneY };
}

/** A movement on the screen as the map sees it, scene units. */
export function getSceneDelta(view: ViewValues, dx: number, dy: number): ScenePoint {
  'worklet';
  const scale = view.scale.get();
  const { localX, localY } = sceneDeltaToLocal(dx / scale, dy / scale, view.rotation.get());
  return { x: localX, y: localY };
}

/** Moves the map with a finger, by screen points. */
export function panView(view: ViewValues, dx: number, dy: number) {
  'worklet';
  const translateX = view.translateX.get() + dx;
  const translateY = view.translateY.get() + dy;
  view.translateX.set(translateX);
  view.translateY.set(translateY);
  view.translateTransform.set([{ translateX }, { translateY }]);
}

/**
 * Zooms about a point of the screen, which keeps its place on the map. Below `minScale` it goes as far
 * as the whole map needs.
 */
export function pinchView(
  view: ViewValues,
  x: number,
  y: number,
  factor: number,
  minScale: number,
  maxScale: number,
) {
  'worklet';
  const smallest = Math.min(minScale, view.fittedScale.get(), view.scale.get());
  const scale = Math.max(smallest, Math.min(view.scale.get() * factor, maxScale));
  const ratio = scale / view.scale.get();
  writeView(
    view,
    x - (x - view.translateX.get()) * ratio,
    y - (y - view.translateY.get()) * ratio,
    scale,
    view.rotation.get(),
  );
}

/** Turns the map about a point of the screen, by radians clockwise. */
export function turnView(view: ViewValues, x: number, y: number, angle: number) {
  'worklet';
  const dx = view.translateX.get() - x;
  const dy = view.translateY.get() - y;
  const cos = Math.cos(angle);
  const sin = Math.sin(angle);
  writeView(
    view,
    x + dx * cos - dy * sin,
    y + dx * sin + dy * cos,
    view.scale.get(),
    view.rotation.get() + angle,
  );
}
