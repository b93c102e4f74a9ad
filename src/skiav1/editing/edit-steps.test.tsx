/*
 * Runs the steps of a drag directly on edit values, without gestures or a view. Each test loads a
 * graphic into fresh values, applies resize or move steps and reads the values back, or the
 * geometry that would go to the store. Box, circle and polygon share a frame of 10 by 10 about (5,
 * 5), so the expected numbers can be worked out by hand.
 */
import { DEFAULT_STYLE } from '../graphics/styles';
import type { SceneGraphic, ScenePoint } from '../graphics/types';
import { createEditMutables, syncGraphicToMutables } from '../scene/edit-values';
import {
  applyMovePreviewInWorklet,
  applyResizeInWorklet,
  commitMovePreviewInWorklet,
  getEditedGeometry,
  splitEdge,
} from './edit-steps';

const base = { style: DEFAULT_STYLE, layer: 1 };
/**
 * Here x and y are the centre of the frame, whereas those of the rect below are its corner.
 */
const transform = { x: 5, y: 5, width: 10, height: 10, rotation: 0, scaleX: 1, scaleY: 1 };
const rect = (rotation: number): SceneGraphic => ({
  ...base,
  id: 'rect',
  type: 'rect',
  x: 0,
  y: 0,
  width: 10,
  height: 10,
  transform: { ...transform, rotation },
});
const circle: SceneGraphic = {
  ...base,
  id: 'circle',
  type: 'circle',
  cx: 5,
  cy: 5,
  r: 5,
  transform,
};
const points: ScenePoint[] = [
  { x: 0, y: 0 },
  { x: 10, y: 0 },
  { x: 10, y: 10 },
];
const polygon: SceneGraphic = { ...base, id: 'polygon', type: 'polygon', points, transform };

function edit(graphic: SceneGraphic) {
  const values = createEditMutables();
  syncGraphicToMutables(values, graphic);
  return values;
}
type Values = ReturnType<typeof edit>;
const boxOf = (values: Values) =>
  [values.editX, values.editY, values.editWidth, values.editHeight].map((value) => value.get());
const centreOf = (values: Values) => [values.editTransformX.get(), values.editTransformY.get()];

// The finger moves in scene units, the box grows along its own axes. In the quarter turn, (0, 2)
// becomes (2, 0) in the box, so the width goes from 10 to 12. The centre moves by half of that,
// turned back to (0, 1), and lands on (5, 6); the unturned corner is then (5 - 6, 6 - 5) = (-1,
// 1).
test.each([
  ['unturned', 0, 'e', [2, 0], [0, 0, 12, 10], [6, 5]],
  ['a quarter turned', Math.PI / 2, 'e', [0, 2], [-1, 1, 12, 10], [5, 6]],
  ['half turned, by a corner', Math.PI, 'nw', [2, 4], [0, 0, 12, 14], [6, 7]],
])(
  'a box keeps the side opposite the finger in its place: %s',
  (_, angle, handle, [dx, dy], box, centre) => {
    const values = edit(rect(angle));
    applyResizeInWorklet(values, rect(angle), handle, dx!, dy!);
    // Sine and cosine leave rounding errors, so exact equality would fail.
    expect(boxOf(values)).toEqual(box.map((value) => expect.closeTo(value)));
    expect(centreOf(values)).toEqual(centre.map((value) => expect.closeTo(value)));
  },
);

test('a circle grows about its centre; a vertex moves alone', () => {
  const round = edit(circle);
  applyResizeInWorklet(round, circle, 'e', 2, 0);
  expect([round.editCx.get(), round.editCy.get(), round.editR.get()]).toEqual([5, 5, 7]);
  expect(centreOf(round)).toEqual([5, 5]);

  const outline = edit(polygon);
  applyResizeInWorklet(outline, polygon, 'point_1', 1, 2);
  applyResizeInWorklet(outline, polygon, 'point_1', 1, 2);
  // There is no such vertex, so this step must change nothing. The two before it add up: (10, 0)
  // goes to (12, 4).
  applyResizeInWorklet(outline, polygon, 'point_7', 1, 2);
  expect(outline.editPoints.get()).toEqual([points[0], { x: 12, y: 4 }, points[2]]);
  // The vertex that was passed in must stay as it was, as steps replace points instead of changing
  // them.
  expect(points[1]).toEqual({ x: 10, y: 0 });
});

test('a move is folded in once', () => {
  const values = edit(rect(0));
  applyMovePreviewInWorklet(values, 3, -1);
  applyMovePreviewInWorklet(values, 2, -2);
  // Until the commit, the move is kept apart from the geometry.
  expect(boxOf(values)).toEqual([0, 0, 10, 10]);
  commitMovePreviewInWorklet(values, 'rect');
  // The first commit has set the offset of (5, -3) back to zero, so a second one adds nothing.
  commitMovePreviewInWorklet(values, 'rect');
  expect(boxOf(values)).toEqual([5, -3, 10, 10]);
  expect(centreOf(values)).toEqual([10, 2]);
  expect([values.movePreviewX.get(), values.movePreviewActive.get()]).toEqual([0, false]);
});

test('what a drag hands over has its frame about the new centre, and stays turned and scaled', () => {
  const geometryOf = (graphic: SceneGraphic) => {
    const values = edit(graphic);
    applyMovePreviewInWorklet(values, 3, -1);
    commitMovePreviewInWorklet(values, graphic.type);
    return getEditedGeometry(values, graphic);
  };
  // The old centre (5, 5) moved by (3, -1). All three graphics have the same frame, so they share
  // this result.
  const moved = { x: 8, y: 4, width: 10, height: 10, scaleX: 1, scaleY: 1 };
  expect(geometryOf(rect(0.4))).toEqual({
    x: 3,
    y: -1,
    width: 10,
    height: 10,
    transform: { ...moved, rotation: 0.4 },
  });
  expect(geometryOf(circle)).toEqual({ cx: 8, cy: 4, r: 5, transform: { ...moved, rotation: 0 } });
  // The frame is measured anew from the points, while the scale must be carried over from the
  // graphic.
  expect(geometryOf({ ...polygon, transform: { ...transform, scaleX: 2 } })).toEqual({
    points: points.map(({ x, y }) => ({ x: x + 3, y: y - 1 })),
    transform: { ...moved, rotation: 0, scaleX: 2 },
  });
});

test('an edge is split in its middle, the closing one too', () => {
  expect(splitEdge(points, 0)).toEqual([points[0], { x: 5, y: 0 }, points[1], points[2]]);
  // Edge 2 runs from the last vertex (10, 10) back to the first, so its middle (5, 5) goes at the
  // end of the list.
  expect(splitEdge(points, 2)).toEqual([...points, { x: 5, y: 5 }]);
});
