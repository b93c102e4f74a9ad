/*
 * Checks hit tests, handles and resizing on a few small shapes, without a view or gestures. The
 * shapes are shared by the tests, so the functions must not change them. The upright box shows
 * whether rotation is taken into account, and the line has the triangle's vertices, so that the
 * two differ only in being open or closed.
 */
import { DEFAULT_STYLE } from '../graphics/styles';
import type { PolygonGraphic, RectGraphic, SceneGraphic } from '../graphics/types';
import { getControlPoints, hitTestControlPoint } from './handles';
import { hitTestAllGraphics, hitTestGraphic } from './hit-test';
import { getGraphicHandler } from './resize';

const common = { style: DEFAULT_STYLE, layer: 3 };
const turn = (rotation: number) => ({
  x: 50,
  y: 20,
  width: 100,
  height: 40,
  rotation,
  scaleX: 1,
  scaleY: 1,
});
/** 100 × 40 scene units about (50, 20), standing upright. */
const upright: RectGraphic = {
  ...common,
  id: 'rect',
  type: 'rect',
  x: 0,
  y: 0,
  width: 100,
  height: 40,
  transform: turn(Math.PI / 2),
};
const triangle: PolygonGraphic = {
  ...common,
  id: 'triangle',
  type: 'polygon',
  points: [
    { x: 0, y: 0 },
    { x: 100, y: 0 },
    { x: 0, y: 100 },
  ],
};
const line: SceneGraphic = { ...common, id: 'line', type: 'line', points: triangle.points };
const circle: SceneGraphic = { ...common, id: 'circle', type: 'circle', cx: 0, cy: 0, r: 50 };

// Turned by a quarter, the box covers x 30 to 70 and y −30 to 70. The point (0, 50) lies on the
// edge that would close the line, about 35 from the nearest drawn one. The circle's point is about
// 64 from the centre, beyond 50 plus the reach of 8.
test.each([
  ['a turned box covers where it is drawn', upright, { x: 50, y: 65 }, true],
  ['and not where it lay before', upright, { x: 90, y: 20 }, false],
  ['an area is grabbed inside', triangle, { x: 30, y: 30 }, true],
  ['a route only near its line', line, { x: 30, y: 30 }, false],
  ['up to a finger’s width', line, { x: 30, y: 11 }, true],
  ['a route has no closing edge', line, { x: 0, y: 50 }, false],
  ['a circle has no corners', circle, { x: 45, y: 45 }, false],
])('%s', (_, graphic, point, hit) => {
  expect(hitTestGraphic(graphic, point, 1)).toBe(hit);
});

test('a tap finds what is seen on top, and nothing hidden', () => {
  const under = { ...triangle, id: 'under' };
  const over = { ...triangle, id: 'over', style: { ...DEFAULT_STYLE, order: 2 } };
  const hidden = { ...over, id: 'hidden', visible: false };
  // `over` wins by its order although `under` follows it in the list. `hidden` has the same order
  // and comes last, so only its visibility keeps it out.
  expect(hitTestAllGraphics([over, under, hidden], { x: 30, y: 30 }, 1)?.id).toBe('over');
  expect(hitTestAllGraphics([over, under], { x: 300, y: 30 }, 1)).toBeNull();
});

test('every handle is found where it stands, at any zoom', () => {
  for (const graphic of [upright, triangle, line, circle]) {
    for (const scale of [0.5, 1, 4]) {
      const handles = getControlPoints(graphic, scale);
      expect(handles.map((handle) => hitTestControlPoint(graphic, handle, scale))).toEqual(
        handles.map(({ id }) => id),
      );
    }
  }
  const ids = (graphic: SceneGraphic) => getControlPoints(graphic, 1).map(({ id }) => id);
  // The third edge runs from the last vertex back to the first, which a line lacks.
  expect(ids(triangle)).toContain('midpoint_2');
  expect(ids(line)).not.toContain('midpoint_2');
  // Its own top looks to the right now.
  const rotation = getControlPoints(upright, 1).find(({ id }) => id === 'rotation')!;
  // The handle stands half the height plus the gap from the centre: 50 + 20 + 32 = 102, well
  // outside the body, which ends at 70.
  expect(rotation.x).toBeGreaterThan(70);
  expect(rotation.y).toBeCloseTo(20);
});

test('a small box can still be moved, and the selected of two handles is preferred', () => {
  const small: RectGraphic = { ...upright, width: 20, height: 20, transform: turn(0) };
  // The corner `se` is within reach here, but the middle, less than 5 from the centre each way, is
  // kept for moving.
  expect(hitTestControlPoint(small, { x: 11, y: 11 }, 1)).toBeNull();
  expect(hitTestControlPoint(small, { x: 1, y: 1 }, 1)).toBe('nw');
  const near: SceneGraphic = {
    ...line,
    points: [
      { x: 0, y: 0 },
      { x: 15, y: 0 },
    ],
  };
  // The vertices are 8 and 7 away, so the second is nearer. Once selected, the first counts as 4
  // and wins. The edge of 15 is too short for a midpoint handle.
  expect(hitTestControlPoint(near, { x: 8, y: 0 }, 1)).toBe('point_1');
  expect(hitTestControlPoint(near, { x: 8, y: 0 }, 1, 'point_0')).toBe('point_0');
});

// The deltas are in the box's own frame, so its rotation plays no part. Pushing `n` down by 90
// would leave a height of −50; it is held at 1, and y becomes 0 + 40 − 1 = 39 to keep the bottom
// edge in place.
test.each([
  ['an edge moves alone', upright, 'w', { x: 10, y: 5 }, { x: 10, y: 0, width: 90, height: 40 }],
  ['a corner moves two', upright, 'se', { x: 10, y: 5 }, { x: 0, y: 0, width: 110, height: 45 }],
  [
    'no box turns inside out',
    upright,
    'n',
    { x: 0, y: 90 },
    { x: 0, y: 39, width: 100, height: 1 },
  ],
  ['a circle grows about its centre', circle, 'w', { x: -5, y: 9 }, { r: 55 }],
  ['a vertex that is gone moves nothing', triangle, 'point_3', { x: 1, y: 1 }, null],
  ['nor does a midpoint', triangle, 'midpoint_1', { x: 1, y: 1 }, null],
])('resizing: %s', (_, graphic, handle, delta, fields) => {
  expect(getGraphicHandler(graphic.type)!.calculateResize(graphic, handle, delta)).toEqual(fields);
});

test('a dragged vertex comes in a new list', () => {
  const moved = getGraphicHandler('polygon')!.calculateResize(triangle, 'point_1', { x: 5, y: -5 });
  expect(moved).toEqual({
    points: [
      { x: 0, y: 0 },
      { x: 105, y: -5 },
      { x: 0, y: 100 },
    ],
  });
  // The graphic passed in keeps its old vertex.
  expect(triangle.points[1]).toEqual({ x: 100, y: 0 });
});
