/*
 * Checks the view arithmetic by carrying single points through `place`, which scales, turns and
 * then shifts them as a view does. A point drawn in one view and moved by the picture's shift has
 * to land where the current view puts it directly.
 */
import { rotatePoint } from '../geometry/points';
import type { ScenePoint, SceneTransform } from '../graphics/types';
import { getOverview, getPictureShift } from './view-matrix';

const place = ({ x, y }: ScenePoint, view: SceneTransform) => {
  const turned = rotatePoint(
    { x: x * view.scale, y: y * view.scale },
    { x: 0, y: 0 },
    view.rotation,
  );
  return { x: turned.x + view.translateX, y: turned.y + view.translateY };
};

const now = { translateX: 140, translateY: -35, scale: 0.8, rotation: -2.1 };
const map = { offsetX: -50, offsetY: -300, width: 400, height: 250 };

test.each([
  ['another view', { translateX: -20, translateY: 75, scale: 2.5, rotation: 0.7 }],
  ['the whole map', getOverview(map).view],
])('a picture drawn for %s moves to where the view shows its content', (_, drawn) => {
  const point = { x: 31, y: -212 };
  const moved = place(place(point, drawn), getPictureShift(drawn, now));
  const wanted = place(point, now);
  expect(moved.x).toBeCloseTo(wanted.x);
  expect(moved.y).toBeCloseTo(wanted.y);
});

test('the small picture holds the map from corner to corner', () => {
  const { view, size } = getOverview(map);
  // 1024 / 400 gives a scale of 2.56, hence a height of 250 × 2.56 = 640.
  expect(size).toEqual({ width: 1024, height: 640 });
  expect(place({ x: -50, y: -300 }, view)).toEqual({ x: 0, y: 0 });
  expect(place({ x: 350, y: -50 }, view)).toEqual({ x: 1024, y: 640 });
});
