import { buildClosedPolygonPath, buildPolylinePath } from './paths';

test('paths of any number of points', () => {
  const points = [
    { x: 0, y: 0 },
    { x: 10, y: 0 },
    { x: 10, y: 10 },
  ];
  expect(buildPolylinePath([]).isEmpty()).toBe(true);
  expect(buildPolylinePath(points.slice(0, 1)).toSVGString()).not.toContain('L');
  expect(buildPolylinePath(points).toSVGString()).toBe('M0 0L10 0L10 10');
  expect(buildClosedPolygonPath(points).toSVGString()).toMatch(/Z$/);
});
