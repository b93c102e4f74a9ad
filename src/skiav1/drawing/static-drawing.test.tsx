/*
 * Draws graphics on a small offscreen surface and checks the colour of single pixels. The fixtures
 * fill in red and outline in blue on white, so one pixel tells whether fill, outline or nothing
 * landed there. The table covers one graphic at a time; the tests after it cover stacking order
 * and arrowheads.
 */
import { Skia } from '@shopify/react-native-skia';
import { DEFAULT_STYLE, SHAPE_STYLE } from '../graphics/styles';
import type { SceneGraphic } from '../graphics/types';
import { drawStaticGraphics } from './static-drawing';

const SIDE = 60;

/** The red, green and blue of a point after drawing over white. */
function look(graphics: SceneGraphic[], x: number, y: number) {
  const surface = Skia.Surface.Make(SIDE, SIDE)!;
  const canvas = surface.getCanvas();
  canvas.clear(Skia.Color('white'));
  drawStaticGraphics(canvas, graphics);
  const pixels = surface.makeImageSnapshot().readPixels()!;
  // Four bytes a pixel, row by row: (30, 30) starts at (30 * 60 + 30) * 4 = 7320. The slice leaves
  // alpha out.
  const at = (y * SIDE + x) * 4;
  return Array.from(pixels.slice(at, at + 3));
}

const WHITE = [255, 255, 255];
const RED = [255, 0, 0];
const BLUE = [0, 0, 255];
const style = { ...DEFAULT_STYLE, fillColor: '#ff0000', strokeColor: '#0000ff' };
const common = { id: 'a', layer: 1, style };
const turned = { x: 0, y: 0, width: 0, height: 0, rotation: Math.PI / 2, scaleX: 1, scaleY: 1 };
/**
 * It covers x 10 to 50 and y 20 to 40, about (30, 30). A quarter turn or a doubled height makes it
 * reach from y 10 to 50, hence the probe at (30, 12).
 */
const rect = (fields: object = {}) =>
  ({ ...common, type: 'rect', x: 10, y: 20, width: 40, height: 20, ...fields }) as SceneGraphic;
/**
 * A width of 1 about y 30.5 fills just pixel row 30, so at (38, 31) only an arrowhead can leave
 * colour.
 */
const line = (planType?: number) =>
  ({
    ...common,
    type: 'line',
    style: { ...style, strokeWidth: 1 },
    points: [
      { x: 10, y: 30.5 },
      { x: 40.5, y: 30.5 },
    ],
    data: { planType },
  }) as SceneGraphic;

test.each([
  ['a rect is filled', rect(), 30, 30, RED],
  ['a hidden one is left out', rect({ visible: false }), 30, 30, WHITE],
  ['a narrow outline of a rect is left out', rect(), 10, 30, RED],
  ['a wide one is drawn', rect({ style: { ...style, strokeWidth: 4 } }), 10, 30, BLUE],
  ['a quarter turn is about the centre', rect({ transform: turned }), 30, 12, RED],
  ['… and leaves the sides free', rect({ transform: turned }), 12, 30, WHITE],
  [
    'a transform also scales',
    rect({ transform: { ...turned, rotation: 0, scaleY: 2 } }),
    30,
    12,
    RED,
  ],
  ['an ellipse leaves the corners free', rect({ type: 'ellipse' }), 11, 21, WHITE],
  ['an entrance has a bar at its side', rect({ data: { shapeType: 5 } }), 10, 30, BLUE],
  ['… and none above', rect({ data: { shapeType: 5 } }), 30, 20, RED],
])('%s', (_, graphic, x, y, color) => {
  expect(look([graphic], x, y)).toEqual(color);
});

test('a higher order lies on top, whatever its place in the list', () => {
  const forbidden = rect({ style: SHAPE_STYLE[1] });
  const passable = rect({ style: SHAPE_STYLE[3] });
  expect(look([forbidden, passable], 30, 30)).toEqual(look([passable, forbidden], 30, 30));
  // Two blank pictures would be equal as well.
  expect(look([forbidden, passable], 30, 30)).not.toEqual(WHITE);
});

test('a drawn route ends in an arrowhead, a patrol does not', () => {
  expect(look([line(0)], 38, 31)).not.toEqual(WHITE);
  expect(look([line(6)], 38, 31)).toEqual(WHITE);
});
