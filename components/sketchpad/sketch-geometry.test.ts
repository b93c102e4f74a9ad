/*
 * Checks the plain arithmetic behind the sketch: fitting a picture into a view, finding which part
 * of a line a finger holds, dragging that part, and thinning a finger's path. Numbers go in and
 * come out, so no canvas or touch is needed.
 */
import { dragLine, findLineGrip, fitSketch, isNextPoint } from './sketch-geometry';

// For the first row, 448 less 24 on each side leaves 400; 400 / 100 = 4 beats 400 / 50 = 8, and
// (448 - 200) / 2 gives 124. In the last row the scale stops at 8.
test.each([
  ['fills the view but for a margin', [448, 448], [100, 50], [4, 24, 124]],
  ['is seen whole, however large', [148, 148], [1000, 1000], [0.1, 24, 24]],
  ['is not blown up', [4000, 4000], [10, 10], [8, 1960, 1960]],
])('a picture %s', (_, view, image, [scale, translateX, translateY]) => {
  const sizeOf = ([width = 0, height = 0]: number[]) => ({ width, height });
  expect(fitSketch(sizeOf(view), sizeOf(image))).toEqual({
    scale,
    translateX,
    translateY,
    rotation: 0,
  });
});

const line = [
  { x: 0, y: 0 },
  { x: 200, y: 0 },
];

// Ends reach the larger of the line's size and 18 / scale, so 36 at zoom 0.5. The body reaches
// half the size or 12 / scale: 17 is within 18 for size 36, while 13 misses a thin line.
test.each([
  ['an end within reach', 4, [-17, 0], 1, 'start'],
  ['the other end', 4, [210, 10], 1, 'end'],
  ['an end from further away, zoomed out', 4, [-35, 0], 0.5, 'start'],
  ['a thick line by what is seen of it', 36, [100, 17], 1, 'body'],
  ['the middle', 4, [100, 11], 1, 'body'],
  ['nothing beside it', 4, [100, 13], 1, null],
  ['nothing beyond its end', 4, [220, 0], 1, null],
])('a finger takes hold of %s', (_, size, [x = 0, y = 0], scale, part) => {
  expect(findLineGrip(line, size, { x, y }, scale)).toBe(part);
});

test('of a short line a finger takes the start; an end jumps to it, the whole keeps its distance', () => {
  const short = [line[0]!, { x: 5, y: 0 }];
  expect(findLineGrip(short, 2, { x: 5, y: 0 }, 1)).toBe('start');
  const [from, to] = [
    { x: 100, y: 5 },
    { x: 110, y: 25 },
  ];
  expect(dragLine(line, 'end', from, to)).toEqual([line[0], to]);
  expect(dragLine(line, 'body', from, to)).toEqual([
    { x: 10, y: 20 },
    { x: 210, y: 20 },
  ]);
});

test.each([
  [6, 1, 2],
  [2, 4, 0.75],
  [30, 0.5, 20],
])('a stroke of size %d at zoom %d takes a point each %d pixels', (size, scale, step) => {
  const last = { x: 10, y: 10 };
  const isNext = (way: number) => isNextPoint(last, { x: 10 + way, y: 10 }, size, scale);
  expect([isNext(step - 0.1), isNext(step + 0.1)]).toEqual([false, true]);
});
