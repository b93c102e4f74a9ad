/*
 * Compares paths through their SVG text or bounds, from no points at all to lines that are thinned
 * before they are joined.
 */
import { buildClosedPolygonPath, buildPolylinePath, buildPolylinesPath } from './paths';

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

test('of a lane its ends and bends are drawn, not each point that a robot reports', () => {
  // The zigzag of 1/64 stays below the 0.05 that counts as a bend, and is exact in binary, so the
  // text shows no rounding. The lane runs back over itself, so its far end must survive; the line
  // of a single point adds nothing.
  const lane = [0, 1, 2, 3, 4, 5].map((x) => ({ x, y: (x % 2) / 64 }));
  const back = [4, 2, 0].map((x) => ({ x, y: 0 }));
  const turn = [1, 2, 3].map((y) => ({ x: 0, y }));
  expect(buildPolylinesPath([[...lane, ...back, ...turn], [{ x: 9, y: 9 }]]).toSVGString()).toBe(
    'M0 0L5 0.015625L0 0L0 3',
  );

  // A wide bend stays one, however close its points.
  const bend = Array.from({ length: 315 }, (_, i) => ({
    x: 10 * Math.cos(i / 100),
    y: 10 * Math.sin(i / 100),
  }));
  // Half a circle of radius 10 with points 0.1 apart: without the test of the middle of the
  // skipped stretch, the arc would flatten into a few long chords.
  expect(buildPolylinesPath([bend]).getBounds().height).toBeCloseTo(10, 1);
});
