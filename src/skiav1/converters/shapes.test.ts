/*
 * Runs the same zones through the cloud and the robot shape converters. A table wraps each form as
 * a pair of functions: one takes a zone through its backend shape to a graphic, the other writes
 * the graphic as a record with common field names. The shared cases thus need not know that the
 * cloud keeps points as text and the robot as a list. The tests after them cover where the two
 * forms differ: colours, devices and the cloud's point text.
 */
import { DEFAULT_STYLE, SHAPE_STYLE } from '../graphics/styles';
import type { SceneGraphic } from '../graphics/types';
import { coordinateText } from './outlines';
import { cloudShapeConverters, robotShapeConverters } from './shapes';
import { cornerSet, turnedRectangle } from './testing';
import type { BackendPosition, CloudMapShapeEntity, RobotMapShapeEntity } from './types';

/**
 * `pointSeq` is deliberately no coordinate text, so a converter that tried to parse it would show
 * up. The cast on the colour lets single cases replace it with a number, null or undefined.
 */
const fields = {
  shapeId: 'zone1',
  mapId: 'map1',
  shapeName: 'Lobby',
  createdBy: null,
  pointSeq: 'as stored',
  shapeDesc: null,
  shapeType: 1,
  lastUpdated: '2026-04-28 18:50:18',
  baseHeight: 0.1,
  height: 0.4,
  realProductId: null,
  colorIndex: '#FF9191' as string | number | null | undefined,
};

type Zone = Partial<typeof fields> & { category: number; points: BackendPosition[] };

/**
 * Renames the category and joins the points into text; whatever else the zone names replaces the
 * stored fields above.
 */
const cloudEntity = ({ category, points, ...rest }: Zone): CloudMapShapeEntity => ({
  ...fields,
  ...rest,
  point_type: category,
  points: coordinateText(points),
});
const robotEntity = (zone: Zone): RobotMapShapeEntity => ({ ...fields, ...zone });

/** One zone through either form, and what the form's record says of geometry in a common shape. */
const forms = [
  [
    'cloud',
    (zone: Zone) =>
      cloudShapeConverters.backendToGraphic(
        cloudShapeConverters.mapShapeEntityToBackendShape(cloudEntity(zone)),
      ).graphic,
    (graphic: SceneGraphic, extra?: Record<string, unknown>) => {
      const record = cloudShapeConverters.graphicToBackend(graphic, extra);
      // The cloud record carries its points twice, as text and as a list, and each write checks
      // that the two agree.
      expect(record.points).toBe(coordinateText(record.pointreq));
      return { ...record, points: record.pointreq, category: record.point_type };
    },
  ],
  [
    'robot',
    (zone: Zone) =>
      robotShapeConverters.backendToGraphic(
        robotShapeConverters.mapShapeEntityToBackendShape(robotEntity(zone)),
      ).graphic,
    (graphic: SceneGraphic, extra?: Record<string, unknown>) => {
      const record = robotShapeConverters.graphicToBackend(graphic, extra);
      // The robot's corner text is made anew from the points, replacing the "as stored" that came
      // in with the data.
      expect(record.pointSeq).toBe(coordinateText(record.points));
      return record;
    },
  ],
] as const;

const at = (x: number, y: number) => ({ x, y, z: 0 });

/**
 * Centred on (3, 4), 2 m by 1 m, which gives a box of 20 by 10 scene units.
 */
const turned = turnedRectangle(3, 4, 2, 1);

describe.each(forms)('%s form', (_, read, write) => {
  test.each([
    ['rectangle', 2, turned],
    ['rectangle in the other winding', 2, turned.toReversed()],
    ['ellipse', 3, turned],
  ])('a turned %s keeps size, corners and code', (_name, category, points) => {
    const graphic = read({ category, points });
    // Narrows the type for the compiler, and names the kind that came back if it is not a box.
    if (graphic.type !== 'rect' && graphic.type !== 'ellipse') throw new Error(graphic.type);
    expect(graphic.width).toBeCloseTo(20);
    expect(graphic.height).toBeCloseTo(10);
    const record = write(graphic);
    // Compared as sorted sets, since the written outline may start at another corner or run the
    // other way round.
    expect(cornerSet(record.points)).toEqual(cornerSet(points));
    expect(record.category).toBe(category);
  });

  test('a box turns about its own centre, wherever its transform lies', () => {
    const graphic = read({ category: 2, points: [at(0, 0), at(2, 0), at(2, -1), at(0, -1)] });
    expect(graphic).toMatchObject({ x: 0, y: 0, transform: { x: 10, y: 5, rotation: 0 } });
    // A half turn about the box's own centre (10, 5) lands on the same four corners. Turned about
    // x = 500 instead, the corner at 0 would go to 1000, which is 100 m away.
    const transform = { ...graphic.transform!, x: 500, rotation: Math.PI };
    expect(cornerSet(write({ ...graphic, transform }).points)).toEqual(
      cornerSet([at(0, 0), at(2, 0), at(2, -1), at(0, -1)]),
    );
  });

  test.each([
    ['polygon', 1, 'polygon', 1],
    ['line', 4, 'line', 4],
  ])('the vertices of a %s stay in order', (_name, category, type, code) => {
    // The order is the shape here, so the points are compared as a list and not as a set.
    const points = [at(0, 0), at(2, 0.5), at(1, 3)];
    const graphic = read({ category, points });
    expect(graphic.type).toBe(type);
    expect(write(graphic)).toMatchObject({ points, category: code });
  });

  test('a circle is written as the ellipse of its square', () => {
    // The data is dropped because it holds the category 1 that was read, and stored data is laid
    // over the computed code in the robot's record.
    const { data: _data, ...base } = read({ category: 1, points: [] });
    const circle: SceneGraphic = { ...base, type: 'circle', cx: 10, cy: 20, r: 5 };
    const record = write(circle);
    expect(record.category).toBe(3);
    // Centre (10, 20) and radius 5 are (1, -2) and 0.5 in metres, so the square runs from 0.5 to
    // 1.5 and from -2.5 to -1.5.
    expect(cornerSet(record.points)).toEqual(
      cornerSet([at(0.5, -1.5), at(1.5, -1.5), at(1.5, -2.5), at(0.5, -2.5)]),
    );
  });

  test.each([
    ['no points', 2, []],
    ['one corner', 3, [at(1, 2)]],
  ])('a box with %s is held without harm and saved as it was', (_name, category, points) => {
    const graphic = read({ category, points });
    // In JavaScript the minimum of no numbers is Infinity, so a zone without points is the case
    // that could spoil the transform.
    expect(Object.values(graphic.transform!).every(Number.isFinite)).toBe(true);
    // The graphic is a polygon by now, yet the category kept in its data is written, not the
    // polygon's code 1.
    expect(write(graphic)).toMatchObject({ points, category });
  });

  test('two corners: the height is that of the frame', () => {
    // The width is the distance between the corners, 5 m for sides of 3 and 4, so 50 units; the
    // height is the 4 m that the frame spans in y.
    expect(read({ category: 2, points: [at(0, 0), at(3, -4)] })).toMatchObject({
      width: 50,
      height: 40,
    });
  });

  test('the style follows the zone type', () => {
    // `toBe` asks for the very style object of the table. Type 4 has no entry there and falls back
    // to the default.
    expect(read({ category: 1, points: turned, shapeType: 5 }).style).toBe(SHAPE_STYLE[5]);
    expect(read({ category: 1, points: turned, shapeType: 4 }).style).toBe(DEFAULT_STYLE);
  });

  test('zones without an id get one each', () => {
    // An empty id is falsy, so each read of the same zone makes a new client id.
    const ids = [1, 2, 3].map(() => read({ category: 1, points: turned, shapeId: '' }).id);
    expect(new Set(ids).size).toBe(3);
    expect(ids.every((id) => id.startsWith('g_'))).toBe(true);
  });

  test('extra fields win over stored ones, stored ones over the defaults', () => {
    const graphic = { ...read({ category: 1, points: turned }), visible: false };
    const record = write(graphic, { mapId: 'other', shapeType: 6 });
    // `deleted` is 1 because the graphic is hidden; neither the data nor `extra` says otherwise.
    expect(record).toMatchObject({ mapId: 'other', shapeType: 6, shapeName: 'Lobby', deleted: 1 });
    // The id survives without data because it is held on the graphic itself, not in the data.
    expect(write({ ...graphic, data: undefined })).toMatchObject({
      shapeId: 'zone1',
      mapId: '',
      shapeType: 0,
      colorIndex: null,
    });
  });
});

// Columns are the input, the cloud's value and the robot's. Number(' ') and Number(null) are 0,
// which the cloud form keeps; the robot form tests for blanks first and gives null.
test.each([
  ['#FF9191', '#FF9191', '#FF9191'],
  ['12', 12, 12],
  [12, 12, 12],
  [' ', 0, null],
  [null, 0, null],
  [undefined, undefined, null],
])('the colour %p is %p in the cloud form, %p in the robot form', (colorIndex, cloud, robot) => {
  const zone = { category: 1, points: turned, colorIndex };
  const [fromCloud, fromRobot] = forms.map(([, read]) => read(zone).data!.colorIndex);
  expect([fromCloud, fromRobot]).toEqual([cloud, robot]);
});

test('an entrance without a device is null to the cloud and empty to the robot', () => {
  const [cloud, robot] = forms.map(
    ([, read, write]) => write(read({ category: 1, points: turned })).realProductId,
  );
  // The robot form leaves a null device out of the data, so its default of an empty text is not
  // overwritten on saving.
  expect([cloud, robot]).toEqual([null, '']);
});

test('the cloud point text: spaces are ignored, a half point at the end is dropped', () => {
  // Seven numbers at three a point: the last 5 is an x without a y. Number() ignores the spaces.
  const entity = { ...cloudEntity({ category: 4, points: [] }), points: ' 1, 2 ,0,3,4,0,5' };
  // A resolution of 1 keeps the metres as they are, so only the sign of y changes.
  const { graphic } = cloudShapeConverters.backendToGraphic(
    cloudShapeConverters.mapShapeEntityToBackendShape(entity),
    undefined,
    1,
  );
  expect(graphic).toMatchObject({
    points: [
      { x: 1, y: -2 },
      { x: 3, y: -4 },
    ],
  });
});
