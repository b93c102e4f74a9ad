/*
 * Checks how a graphic and a selected handle are copied into the shared values of an edit. One
 * route is the input throughout, once turned into a polygon, and fresh values are made for each
 * case so that nothing carries over.
 */
import { DEFAULT_STYLE } from '../graphics/styles';
import type { LineGraphic } from '../graphics/types';
import {
  createPlanningEditMutables,
  syncGraphicToMutables,
  syncPlanningGraphicToMutables,
  syncPlanningVertexSelection,
} from './edit-values';

const meta = (angle: number) => ({
  pointId: '',
  pointName: '',
  pointType: 0,
  robotId: null,
  angle,
});
/**
 * Three points but two headings: the last vertex has none, so selecting point_2 must give angle 0.
 */
const route: LineGraphic = {
  id: 'route',
  type: 'line',
  points: [
    { x: 0, y: 0 },
    { x: 10, y: 0 },
    { x: 10, y: 10 },
  ],
  style: DEFAULT_STYLE,
  layer: 2,
  data: { vertexMeta: [meta(1), meta(2)] },
};

test('a selected graphic is copied in and a move in progress is forgotten', () => {
  const values = createPlanningEditMutables();
  values.movePreviewX.set(5);
  values.movePreviewActive.set(true);
  // A line has no width, so this value must survive the sync, while the move values set above must
  // not.
  values.editWidth.set(7);
  syncGraphicToMutables(values, route);
  expect(values.movePreviewX.get()).toBe(0);
  expect(values.movePreviewActive.get()).toBe(false);
  expect(values.editId.get()).toBe('route');
  expect(values.editPoints.get()).toEqual(route.points);
  expect(values.editPoints.get()).not.toBe(route.points);
  expect(values.editWidth.get()).toBe(7);
});

test.each([
  ['a vertex of a route', route, 'point_1', 1, 2],
  ['one without a heading yet', route, 'point_2', 2, 0],
  ['a midpoint selects none', route, 'midpoint_1', -1, 0],
  ['nor does an unreadable handle', route, 'point_', -1, 0],
  [
    'the vertices of an area have no heading',
    { ...route, type: 'polygon' as const },
    'point_1',
    -1,
    0,
  ],
  ['nothing selected', null, null, -1, 0],
])('headings: %s', (_, graphic, handle, index, angle) => {
  const values = createPlanningEditMutables();
  syncPlanningVertexSelection(values, graphic, handle);
  expect([values.selectedVertexIndex.get(), values.editVertexAngle.get()]).toEqual([index, angle]);
  if (graphic) {
    // Must follow the selection, whose stored index it uses to look up the heading: for point_1
    // that is angles[1], which is 2; for −1 nothing is found and 0 stands.
    syncPlanningGraphicToMutables(values, graphic);
    expect(values.editVertexAngles.get()).toEqual([1, 2]);
    expect(values.editVertexAngle.get()).toBe(angle);
  }
});
