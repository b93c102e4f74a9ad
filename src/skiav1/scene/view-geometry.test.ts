/*
 * Checks the pure geometry of the view with numbers small enough to follow by hand. The metrics
 * functions place a map image or drawn content in scene units, and the transform functions turn
 * such a place into a view. The helper `onScreen` then maps scene points forward through that
 * view, so a test can tell where they really land.
 */
import { rotatePoint } from '../geometry/points';
import { metresToScene } from '../geometry/units';
import { DEFAULT_STYLE } from '../graphics/styles';
import type { SceneTransform } from '../graphics/types';
import {
  clampVisualScale,
  getContentMetrics,
  getFitToRasterTransform,
  getFollowTransform,
  getRasterSceneMetrics,
} from './view-geometry';

const container = { width: 400, height: 300 };
/**
 * Turns about the scene's zero point, scales, then shifts: the translation of a view counts on
 * this order.
 */
const onScreen = (point: { x: number; y: number }, view: SceneTransform) => {
  const turned = rotatePoint(point, { x: 0, y: 0 }, view.rotation);
  return {
    x: view.translateX + turned.x * view.scale,
    y: view.translateY + turned.y * view.scale,
  };
};

test('a map lies with its lower-left corner on its origin', () => {
  const metrics = getRasterSceneMetrics(100, 50, { x: 1, y: 2 });
  // Half a unit a pixel makes 50 by 25. The origin lies at (10, −20), as y points down in the
  // scene, and the top edge is 25 above it: −45.
  expect(metrics).toEqual({ width: 50, height: 25, offsetX: 10, offsetY: -45 });
  // Pixel (40, 10) of a map of 0.05 m a pixel, in metres from the origin.
  const marked = metresToScene({ x: 1 + 40 * 0.05, y: 2 + (50 - 10) * 0.05 });
  // The mark is at (3 m, 4 m), so (30, −40) in the scene; less the offset that is (20, 5), half
  // its pixel position.
  expect({ x: marked.x - metrics.offsetX, y: marked.y - metrics.offsetY }).toEqual({ x: 20, y: 5 });
});

test('the whole map fits into the view', () => {
  const metrics = { width: 200, height: 100, offsetX: 0, offsetY: -100 };
  const fit = getFitToRasterTransform(container, metrics);
  // The width allows 400 / 200 = 2 and the height 3, so the smaller wins. The centre (100, −50)
  // goes to (200, 150), hence 250 for y.
  expect(fit).toEqual({ scale: 2, translateX: 0, translateY: 250, rotation: 0 });
  expect(onScreen({ x: 200, y: 0 }, fit)).toEqual({ x: 400, y: 250 });
  // A container without width would give a scale of 0, so the plain view comes back instead.
  expect(getFitToRasterTransform({ width: 0, height: 300 }, metrics)).toEqual({
    scale: 1,
    translateX: 0,
    translateY: 0,
    rotation: 0,
  });
});

test('the frame of the content reaches around a turned box, a circle and a point', () => {
  const base = { style: DEFAULT_STYLE, layer: 1 };
  const transform = {
    x: 20,
    y: 10,
    width: 40,
    height: 20,
    rotation: Math.PI / 2,
    scaleX: 1,
    scaleY: 1,
  };
  // Turned a quarter about its centre (20, 10), the box covers x 10 to 30 and y −10 to 30. The
  // line without points and the point with NaN add nothing.
  const frame = getContentMetrics(
    [
      { ...base, id: 'box', type: 'rect', x: 0, y: 0, width: 40, height: 20, transform },
      { ...base, id: 'round', type: 'circle', cx: 50, cy: 0, r: 10 },
      { ...base, id: 'new', type: 'line', points: [] },
    ],
    [
      { x: 30, y: 100 },
      { x: Number.NaN, y: 300 },
    ],
  );
  // From (10, −10) to (60, 100), and 20 on each side.
  expect(frame).toEqual({
    offsetX: expect.closeTo(-10),
    offsetY: expect.closeTo(-30),
    width: expect.closeTo(90),
    height: expect.closeTo(150),
  });
  expect(getContentMetrics([], [])).toBeNull();
});

test('a followed target stands at the centre and looks to the right', () => {
  const current = { translateX: 7, translateY: 8, scale: 2, rotation: 0.5 };
  const target = { x: 10, y: 0, angle: Math.PI / 2 };
  const view = getFollowTransform(container, target, current);
  expect(view).toMatchObject({ rotation: -Math.PI / 2, scale: 2 });
  expect(onScreen(target, view).x).toBeCloseTo(200);
  expect(onScreen(target, view).y).toBeCloseTo(150);
  // Only an explicit false keeps the current rotation; left out, as above, the view turns with the
  // target.
  expect(getFollowTransform(container, { ...target, lockRotation: false }, current).rotation).toBe(
    0.5,
  );
});

test('marks keep their size on the screen within bounds', () => {
  // The factor is 1 / scale, held between 0.2 and 2: 0.25 would give 4 and 10 would give 0.1.
  expect([0.25, 1, 4, 10].map(clampVisualScale)).toEqual([2, 1, 0.25, 0.2]);
});
