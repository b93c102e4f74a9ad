/*
 * Checks how a place on the screen becomes one in the scene, and which point a finger there hits.
 */
import type { PointViewModel } from '../graphics/types';
import { screenToScene as invertView } from '../scene/view-geometry';
import { hitTestPoint, screenToScene } from './coordinates';

const point = (pointId: string, x: number, visible = true) =>
  ({ pointId, x, y: 0, visible }) as PointViewModel;

test.each([
  ['on the rim', 12, 2, 'last'],
  ['beyond it', 12.1, 2, undefined],
  ['from afar', 48, 0.5, 'last'],
])('a point takes a finger within 24 points of the screen: %s', (_, x, scale, found) => {
  // At scale 2, 12 units are 24 points and still hit, 12.1 are 24.2 and miss. Of two points in one
  // place the later wins; the hidden one is passed over.
  const points = [point('first', 0), point('last', 0), point('hidden', 0, false)];
  expect(hitTestPoint(points, { x, y: 0 }, scale)?.pointId).toBe(found);
});

test('taps and the centre of the view are placed alike', () => {
  const view = { translateX: 100, translateY: -20, scale: 2.5, rotation: 0.7 };
  const { x, y } = invertView(view, 130, 60);
  const { sceneX, sceneY } = screenToScene(130, 60, 2.5, 0.7, 100, -20);
  expect([sceneX, sceneY]).toEqual([expect.closeTo(x), expect.closeTo(y)]);
});
