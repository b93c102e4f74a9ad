/*
 * Checks how far a finger reaches a point at different zooms, and that screen positions lead back
 * to the scene.
 */
import type { PointViewModel } from '../graphics/types';
import { hitTestPoint, screenToScene } from './coordinates';
import { rotatePoint } from './points';

const point = (pointId: string, x: number, visible = true) =>
  ({ pointId, x, y: 0, visible }) as PointViewModel;

// The reach is 24 / scale, rim included: 12 at zoom 2, 48 at 0.5. The hidden point comes last, so
// it would win if it weren't skipped.
test.each([
  ['on the rim', 12, 2, 'last'],
  ['beyond it', 12.1, 2, undefined],
  ['from afar', 48, 0.5, 'last'],
])('a point takes a finger within 24 points of the screen: %s', (_, x, scale, found) => {
  const points = [point('first', 0), point('last', 0), point('hidden', 0, false)];
  expect(hitTestPoint(points, { x, y: 0 }, scale)?.pointId).toBe(found);
});

test('a tap means the scene point that is drawn under it', () => {
  const drawn = rotatePoint({ x: 12 * 2.5, y: 34 * 2.5 }, { x: 0, y: 0 }, 0.7);
  const { sceneX, sceneY } = screenToScene(drawn.x + 30, drawn.y - 20, 2.5, 0.7, 30, -20);
  expect([sceneX, sceneY]).toEqual([expect.closeTo(12), expect.closeTo(34)]);
});
