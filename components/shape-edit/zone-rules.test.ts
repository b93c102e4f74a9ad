import { DEFAULT_STYLE } from '@/src/skiav1/graphics/styles';
import type { GraphicKind, SceneGraphic } from '@/src/skiav1/graphics/types';
import { newZoneLook, whyNotFinished, ZoneType, zoneTools } from './zone-rules';

const zone = (type: GraphicKind, corners: [x: number, y: number][], data = {}) =>
  ({
    id: 'g_1',
    type,
    layer: 3,
    style: DEFAULT_STYLE,
    points: corners.map(([x, y]) => ({ x, y })),
    data,
  }) as SceneGraphic;

const FEW = 't_shape_edit_polygon_min_points';
const FEW_OF_LINE = 't_shape_edit_line_min_points';
const CROSSED = 't_shape_edit_self_intersection';

test.each([
  ['nothing', '[]', FEW, FEW_OF_LINE],
  ['one vertex', '[[1,1]]', FEW, FEW_OF_LINE],
  ['two vertices', '[[1,1],[9,1]]', FEW, 'fine'],
  ['three on one line', '[[0,0],[9,0],[5,0]]', 'fine', 'fine'],
  ['a square', '[[0,0],[10,0],[10,10],[0,10]]', 'fine', 'fine'],
  ['edges 1 and 3 cross', '[[0,0],[10,10],[10,0],[0,10]]', CROSSED, CROSSED],
  ['edges 2 and 4 cross', '[[0,0],[10,0],[0,10],[10,10]]', CROSSED, 'fine'],
  ['back to the start', '[[0,0],[10,0],[10,10],[0,0]]', 'fine', 'fine'],
  ['the end on the first edge', '[[0,0],[10,0],[10,10],[5,0]]', CROSSED, CROSSED],
  ['a vertex on another edge', '[[0,0],[10,0],[10,10],[5,0],[0,10]]', CROSSED, CROSSED],
  ['twice through one vertex', '[[0,0],[5,5],[10,0],[10,10],[5,5],[0,10]]', 'fine', 'fine'],
  ['edges that overlap', '[[0,0],[10,0],[10,5],[12,0],[4,0],[4,9]]', CROSSED, CROSSED],
])('%s: %s as an outline: %s, as a line: %s', (_, corners, asOutline, asLine) => {
  const verdict = (type: GraphicKind) => whyNotFinished(zone(type, JSON.parse(corners))) ?? 'fine';
  expect([verdict('polygon'), verdict('line')]).toEqual([asOutline, asLine]);
});

test('a gate needs its device', () => {
  const shapeType = ZoneType.ENTRANCE;
  expect(whyNotFinished(zone('rect', [], { shapeType, realProductId: '' }))).toBe(
    't_shape_edit_select_entrance_before_save',
  );
  expect(whyNotFinished(zone('rect', [], { shapeType, deviceId: 'G1' }))).toBeUndefined();
});

test('new zones are as their robot wants them', () => {
  const heights = (model?: string) => zoneTools.map(({ key }) => newZoneLook(key, model).height);
  expect(heights('Z7Ozi')).toEqual([0.01, 0.3, 0.15, 0.4, 0.15]);
  expect(heights('')).toEqual([0.1, 0.3, 0.15, 0.4, 0.15]);
  expect([newZoneLook(ZoneType.SLOPE), newZoneLook(ZoneType.SLOPE, 'X1')]).toMatchObject([
    { colorIndex: '#4B7078', opacity: 0.8 },
    { colorIndex: '#6495ED', opacity: 1 },
  ]);
});
