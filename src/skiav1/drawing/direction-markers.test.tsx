/*
 * Measures the built paths by their bounding boxes, as x, y, width and height. The vertices lie
 * 100 apart on a level line, so a box tells which of them have a mark and on which side it lies.
 */
import {
  buildPlanningDirectionTrianglesPath,
  buildPlanningFirstDirectionTrianglePath,
  buildPlanningFirstVertexPath,
  buildPlanningVertexPath,
  clampPlanningDirectionVisualScale,
} from './direction-markers';

const route = [
  { x: 100, y: 50 },
  { x: 200, y: 50 },
  { x: 300, y: 50 },
];

const bounds = (path: ReturnType<typeof buildPlanningVertexPath>) => {
  const { x, y, width, height } = path.computeTightBounds();
  return [x, y, width, height].map((value) => Math.round(value * 1000) / 1000);
};

test('triangles stand outside the circles and point along the headings', () => {
  const down = Math.PI / 2;
  // The base lies 5 + 3 = 8 from the centre, at y = 58, and the tip 8 further; the half width of 4
  // gives x from 96 to 104.
  expect(bounds(buildPlanningFirstDirectionTrianglePath(route, [down], 1))).toEqual([96, 58, 8, 8]);
  // The last vertex has no heading: its triangle points along +x.
  expect(bounds(buildPlanningDirectionTrianglesPath(route, [0, down], 1))).toEqual([
    196, 46, 120, 20,
  ]);
  // At scale 2 the given length of 4 becomes 8, while the other sizes keep their defaults,
  // doubled: the base is at 100 + 2 * 8 = 116.
  expect(
    bounds(buildPlanningFirstDirectionTrianglePath(route, [0], 2, { triangleLength: 4 })),
  ).toEqual([116, 42, 8, 16]);
});

test('the start has circles of its own, and no route has no marks', () => {
  expect(bounds(buildPlanningFirstVertexPath(route, 5))).toEqual([95, 45, 10, 10]);
  expect(bounds(buildPlanningVertexPath(route, 5))).toEqual([195, 45, 110, 10]);
  expect(buildPlanningVertexPath(route.slice(0, 1), 5).isEmpty()).toBe(true);
  expect(buildPlanningFirstDirectionTrianglePath([], [], 1).isEmpty()).toBe(true);
});

test('the marks keep their size on the screen within bounds', () => {
  // 1 / 0.25 = 4 is cut to 3, and 1 / 10 is raised to 0.2; a zoom of 0 gives the upper bound, a
  // negative one the lower.
  expect([1, 2, 0.25, 10, 0, -1].map(clampPlanningDirectionVisualScale)).toEqual([
    1, 0.5, 3, 0.2, 3, 0.2,
  ]);
});
