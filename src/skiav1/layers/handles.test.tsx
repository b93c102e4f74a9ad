/*
 * Checks that edit handles appear where they are expected, by drawing the selected layers to an
 * offscreen surface and comparing single pixels. touchEditScene supplies the manager and the edit
 * values, the test selects an item inside act, and look renders the matching layer and reads its
 * colours. The icons are replaced by one lime square before any test runs, so lime at a place
 * means that an icon is drawn there.
 */
import { Skia } from '@shopify/react-native-skia';
import { SkiaSGRoot } from '@shopify/react-native-skia/lib/module/sksg/Reconciler';
import { act } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { touchEditScene } from '@/dev/hand';
import { SelectedPlanning } from './PlanningLayer';
import { SelectedPoint } from './PointLayer';
import { SelectedShape } from './ShapesLayer';

type SkiaApi = ConstructorParameters<typeof SkiaSGRoot>[0];
/**
 * Scene units, with y negative above the scene's origin; the colour is written as look returns it.
 */
type Place = [x: number, y: number, color: string];

/**
 * Red, green and blue bytes joined by spaces, without alpha. Black is also the background, so it
 * means that nothing is drawn at that place.
 */
const LIME = '0 255 0';
const WHITE = '255 255 255';
const BLACK = '0 0 0';
const BLUE = '0 122 255';
const RED = '255 59 48';

beforeAll(() => {
  // Plain tests can't load the icons: here all look alike.
  const icon = Skia.Surface.Make(20, 20)!;
  icon.getCanvas().clear(Skia.Color('lime'));
  const bytes = icon.makeImageSnapshot().encodeToBytes();
  jest.spyOn(Skia.Data, 'fromURI').mockImplementation(async () => Skia.Data.fromBytes(bytes));
});

/** The colours that a layer shows at scene points, over black. */
async function look(layer: ReactNode, places: Place[]) {
  const root = new SkiaSGRoot(Skia as unknown as SkiaApi);
  // The async act lets effects run and the icon loads they start settle, so that the icons are
  // there when the canvas is drawn.
  await act(async () => void root.render(layer));
  const surface = Skia.Surface.Make(400, 500)!;
  const canvas = surface.getCanvas();
  canvas.clear(Skia.Color('black'));
  // Scene y from -500 to 0 moves to the surface's rows 0 to 500; the pixel lookup below adds the
  // same 500.
  canvas.translate(0, 500);
  root.drawOnCanvas(canvas);
  const pixels = surface.makeImageSnapshot().readPixels()!;
  await act(async () => void root.unmount());
  return places.map(([x, y]) => {
    // Four bytes a pixel, 400 pixels a row: scene point (311, -139) is row 361, column 311, so its
    // bytes start at (361 * 400 + 311) * 4 = 578844.
    const at = (Math.round(y + 500) * 400 + Math.round(x)) * 4;
    return pixels.slice(at, at + 3).join(' ');
  });
}

// In these places drags and taps take them.
test.each<[string, Parameters<typeof touchEditScene>[0], string, Place[]]>([
  [
    'a wall',
    'editPlanning',
    'wall',
    [
      [311, -139, LIME],
      [326, -187, LIME],
      [234, -163, LIME],
    ],
  ],
  [
    'a vertex of a route',
    'editPlanning',
    'plan-route',
    [
      [230, -400, LIME],
      [230, -320, LIME],
    ],
  ],
  [
    'a point',
    'editPoint',
    'water',
    [
      [199, -85, LIME],
      [161, -15, LIME],
    ],
  ],
  [
    'a point that stays',
    'editPoint',
    'start',
    [
      [129, -85, BLACK],
      [91, -15, LIME],
    ],
  ],
  [
    'a box',
    'editVertex',
    'zone-rect',
    [
      [115, -385, WHITE],
      [109, -487, WHITE],
    ],
  ],
  [
    'an outline',
    'editVertex',
    'zone-polygon',
    [
      [30, -360, RED],
      [130, -370, WHITE],
      [80, -365, BLUE],
    ],
  ],
])('the handles of %s are drawn in their places', async (_, mode, id, places) => {
  const { manager, editState } = await touchEditScene(mode);
  const { scale, graphicEditMutables, planningEditMutables } = manager;
  await act(async () => {
    // The same id goes to each kind of selection, so one test body serves all three modes; only
    // the layer picked by mode is rendered.
    manager.setSelectedId(id);
    manager.setSelectedControlPoint('point_0');
    manager.setSelectedPlanningId(id);
    manager.setSelectedPlanningControlPoint('point_0');
    manager.selectBusinessPoint(id);
  });
  const layers = {
    editVertex: (
      <SelectedShape
        editMutables={graphicEditMutables}
        selectedControlPointSV={editState.selectedControlPointSV}
        scale={scale}
      />
    ),
    editPlanning: (
      <SelectedPlanning
        editMutables={planningEditMutables}
        selectedControlPointSV={editState.selectedPlanningControlPointSV}
        scale={scale}
      />
    ),
    editPoint: <SelectedPoint editMutables={editState.pointEditMutables} scale={scale} />,
  };
  const colors = await look(layers[mode as keyof typeof layers], places);
  // The bytes must match exactly, so a place has to lie inside an evenly coloured part: a smoothed
  // edge would give a mixed colour.
  expect(colors).toEqual(places.map(([, , color]) => color));
});

test('a vertex of a route that has only two can be turned, not deleted', async () => {
  const { manager, editState } = await touchEditScene('editPlanning');
  await act(async () => {
    manager.deletePlanningVertex('plan-route', 2);
    manager.setSelectedPlanningId('plan-route');
    manager.setSelectedPlanningControlPoint('point_0');
  });
  const layer = (
    <SelectedPlanning
      editMutables={manager.planningEditMutables}
      selectedControlPointSV={editState.selectedPlanningControlPointSV}
      scale={manager.scale}
    />
  );
  // The same two places as in the route row of the table above, where both are lime. With one
  // vertex fewer the first goes black: that is the delete handle, and the second is the one for
  // turning.
  const places: Place[] = [
    [230, -400, BLACK],
    [230, -320, LIME],
  ];
  expect(await look(layer, places)).toEqual([BLACK, LIME]);
});
