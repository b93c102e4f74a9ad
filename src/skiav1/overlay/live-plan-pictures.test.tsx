/*
 * Checks the recorded plan pictures by their pixels: covers draws a picture on a clear surface and
 * tells which of the given points got paint. The fixtures lie within its 60 × 60 pixels, one scene
 * unit a pixel.
 */
import { Skia, type SkPicture } from '@shopify/react-native-skia';
import type { LiveAreaItem, LiveAreaPathItem, LiveLineItem } from '../scene/live-overlay-store';
import {
  buildPlanningAreaPicture,
  buildPlanningLinePicture,
  buildPlanningWallPicture,
} from './live-plan-pictures';

const SIDE = 60;

/** Whether a picture covers points of a clear ground. */
function covers(picture: SkPicture | null, ...points: [x: number, y: number][]) {
  const surface = Skia.Surface.Make(SIDE, SIDE)!;
  surface.getCanvas().drawPicture(picture!);
  const pixels = surface.makeImageSnapshot().readPixels()!;
  // Four bytes a pixel, alpha last: point (20, 20) reads byte (20 * 60 + 20) * 4 + 3 = 4883.
  return points.map(([x, y]) => pixels[(y * SIDE + x) * 4 + 3] !== 0);
}

const common = { id: 'a', mapId: '', planId: 'a', visible: true, version: 1, updatedAt: 0 };
const corner = (x: number, y: number) => ({ x, y });
const area: LiveAreaItem = {
  ...common,
  planType: 2,
  points: [corner(10, 10), corner(30, 10), corner(30, 30), corner(10, 30)],
};
/** Leaves the area, where it is seen by itself. */
const coverage: LiveAreaPathItem = {
  ...common,
  paths: [[corner(20, 50)], [corner(20, 45.5), corner(50, 45.5)]],
};
const coverageOf = (fields: object) => new Map([['a', { ...coverage, ...fields }]]);

test.each([
  ['an area and its coverage paths', {}, {}, [true, true]],
  ['hidden paths', {}, { visible: false }, [true, false]],
  ['a hidden area, and with it its paths', { visible: false }, {}, [false, false]],
  ['two points are no area', { points: area.points.slice(0, 2) }, {}, [false, false]],
])('%s', (_, fields, pathFields, seen) => {
  // (20, 20) lies inside the square. (40, 45) lies outside of it, on the coverage line alone,
  // whose width of 1 about y = 45.5 fills pixel row 45.
  const picture = buildPlanningAreaPicture([{ ...area, ...fields }], coverageOf(pathFields));
  expect(covers(picture, [20, 20], [40, 45])).toEqual(seen);
});

test('a wall turns about its centre', () => {
  const wall = { ...common, x: 10, y: 25, width: 40, height: 10, rotation: 0 };
  const ends: [number, number][] = [
    [12, 30],
    [30, 12],
  ];
  expect(covers(buildPlanningWallPicture([wall]), ...ends)).toEqual([true, false]);
  // The wall spans x 10 to 50 and y 25 to 35 about (30, 30). A quarter turn makes this x 25 to 35
  // and y 10 to 50.
  const turned = { ...wall, rotation: Math.PI / 2 };
  expect(covers(buildPlanningWallPicture([turned]), ...ends)).toEqual([false, true]);
});

test('a route has a circle and a triangle at each vertex', () => {
  const line: LiveLineItem = {
    ...common,
    planType: 6,
    points: [corner(10, 20), corner(40, 20)],
    vertexAngles: [Math.PI / 2],
  };
  const picture = buildPlanningLinePicture([{ ...line, visible: false }, line]);
  // The points lie on the line; below the first vertex, where π / 2 points its triangle; past the
  // last vertex, which has no angle in the list; and above the first vertex, where nothing is
  // drawn.
  expect(covers(picture, [25, 20], [10, 25], [46, 20], [10, 12])).toEqual([
    true,
    true,
    true,
    false,
  ]);
});

test('no items, no picture', () => {
  expect([
    buildPlanningAreaPicture([], new Map()),
    buildPlanningWallPicture([]),
    buildPlanningLinePicture([]),
  ]).toEqual([null, null, null]);
});
