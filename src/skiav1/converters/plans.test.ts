/*
 * Runs the robot's and the cloud's plan converters through the same round trips, from record to
 * graphic and back, and compares places, sizes, headings and flags. Corners are compared as sets,
 * since a box may come back starting from another corner or in the other winding. A second group
 * pins down where the two forms differ on purpose: missing fields, times, names of added vertices
 * and the expansion of a wall. The last test starts from a rectangle in the scene instead of a
 * record.
 */
import { cloudMockPlanning, mockPlanningPlan, mockPlanningWalls } from '../dev/mock-planning';
import type { SceneGraphic } from '../graphics/types';
import { cloudPlanConverters, createWallDtoFromSceneRect, robotPlanConverters } from './plans';
import { cornerSet, turnedRectangle } from './testing';
import type { PlanningDto, WallDto } from './types';

const forms = [
  ['robot', robotPlanConverters],
  ['cloud', cloudPlanConverters],
] as const;

const wall = mockPlanningWalls[1]!;
const plan = mockPlanningPlan;
const dataOf = (graphic: SceneGraphic) => graphic.data!;

/**
 * 8 by 3 metres, which at 10 scene units a metre makes the 80 by 30 expected below.
 */
const turned = turnedRectangle(2, -1, 8, 3);

describe.each(forms)('%s form', (_, form) => {
  // The first edge becomes the width. Reversing the corners still starts along a long side, while
  // starting one corner later begins with a short one and swaps width and height.
  test.each([
    ['counterclockwise', turned, [80, 30]],
    ['clockwise', turned.toReversed(), [80, 30]],
    ['from its short side', [...turned.slice(1), turned[0]!], [30, 80]],
  ])('a turned wall stored %s keeps size and corners', (_name, points, size) => {
    const graphic = form.backendWallToGraphic({ ...wall, points });
    expect(graphic.width).toBeCloseTo(size[0]!);
    expect(graphic.height).toBeCloseTo(size[1]!);
    const back = form.wallGraphicToBackend(graphic);
    expect(cornerSet(back.points)).toEqual(cornerSet(points));
    // The text and the list of points are two copies of the same corners and must agree number by
    // number.
    expect(back.pointSeq.split(',').map(Number)).toEqual(
      back.points.flatMap((p) => [p.x, p.y, p.z]),
    );
  });

  test('a wall turns about the centre of its transform', () => {
    const graphic = form.backendWallToGraphic(wall);
    expect(graphic).toMatchObject({ x: -52, y: -48, transform: { rotation: 0 } });
    // Only the centre and the rotation change, the box keeps its x and y. Half a turn about (0, 0)
    // takes its corner (-52, -48) to (52, 48), so every coordinate of the wall changes its sign.
    const transform = { ...graphic.transform!, x: 0, y: 0, rotation: Math.PI };
    expect(cornerSet(form.wallGraphicToBackend({ ...graphic, transform }).points)).toEqual(
      cornerSet(wall.points.map(({ x, y }) => ({ x: -x, y: -y, z: 0 }))),
    );
  });

  test('each vertex keeps its place, heading and record', () => {
    const half = Math.SQRT1_2;
    // Headings as quaternions about the z axis: none, a quarter turn either way, and one that is
    // no multiple of a right angle.
    const points = plan.points.map((point, i) => ({
      ...point,
      orientation: [
        { x: 0, y: 0, z: 0, w: 1 },
        { x: 0, y: 0, z: half, w: half },
        { x: 0, y: 0, z: -half, w: half },
        { x: 0, y: 0, z: 0.6, w: 0.8 },
      ][i]!,
    }));
    const graphic = form.backendPlanningToGraphic({ ...plan, points });
    // A quarter turn in metres becomes a negative one in the scene, whose y points down.
    expect(dataOf(graphic).vertexMeta![1]!.angle).toBeCloseTo(-Math.PI / 2);
    const back = form.planningGraphicToBackend(graphic);
    back.points.forEach((point, i) => {
      const { orientation, position, ...rest } = points[i]!;
      expect(point).toMatchObject(rest);
      expect(cornerSet([point.position])).toEqual(cornerSet([position]));
      expect(point.orientation.z).toBeCloseTo(orientation.z);
      expect(point.orientation.w).toBeCloseTo(orientation.w);
    });
  });

  test('a vertex without a place is left out, one without a heading faces 0, no list is none', () => {
    const [first, second, third] = plan.points;
    // The first lacks only its heading and stays; the second has no position at all and the third
    // only half of one, so both go.
    const odd = [
      { ...first!, orientation: undefined },
      { ...second!, position: null },
      { ...third!, position: { ...third!.position, y: undefined } },
    ];
    const read = (points: unknown) =>
      form.planningGraphicToBackend(
        form.backendPlanningToGraphic({ ...plan, points } as PlanningDto),
      ).points;
    expect(read(odd)).toMatchObject([{ pointId: first!.pointId, orientation: { z: 0, w: 1 } }]);
    for (const none of [undefined, null, {}]) expect(read(none)).toEqual([]);
  });

  // The number has to survive as it is: several types share one shape, so it could not be told
  // from the shape afterwards.
  test.each([
    [0, 'line'],
    [1, 'line'],
    [2, 'polygon'],
    [3, 'polygon'],
    [6, 'line'],
    [7, 'line'],
  ])('a plan of type %i is a %s', (planType, type) => {
    const graphic = form.backendPlanningToGraphic({ ...plan, planType });
    expect(graphic.type).toBe(type);
    expect(form.planningGraphicToBackend(graphic).planType).toBe(planType);
  });

  test('a list is sorted into plans and walls, and deleted ones stay deleted', () => {
    const graphics = form.backendPlanningToGraphics(plan, [{ ...wall, deleted: 1 }, wall]);
    expect(graphics.map((graphic) => graphic.visible)).toEqual([true, false, true]);
    // With its data replaced, this rectangle no longer says that it is a wall, and must turn up in
    // neither list.
    const zone: SceneGraphic = { ...graphics[1]!, data: { shapeType: 1 } };
    const { planning, walls } = form.planningGraphicsToBackend([zone, ...graphics]);
    expect(planning.map((item) => item.planId)).toEqual([plan.planId]);
    // The flags come from `visible`, in the order of the graphics.
    expect(walls.map((item) => item.deleted)).toEqual([1, 0]);
  });

  test('what cannot be converted is refused, and stops no list', () => {
    const [planGraphic, wallGraphic] = form.backendPlanningToGraphics(plan, [wall]);
    expect(() => form.planningGraphicToBackend(wallGraphic!)).toThrow(
      `图元 ${wall.wallId} 不是可序列化的规划图元`,
    );
    expect(() => form.wallGraphicToBackend(planGraphic!)).toThrow(
      `图元 ${plan.planId} 不是可序列化的虚拟墙矩形图元`,
    );
    // Without its first two corners the wall has too few left to give a box.
    const broken = { ...wall, points: wall.points.slice(2) };
    expect(() => form.backendWallToGraphic(broken)).toThrow();

    // Keeps the expected warning out of the test output and counts it: one broken wall, one
    // message.
    const warn = jest.spyOn(console, 'warn').mockImplementation();
    expect(form.backendPlanningToGraphics(plan, [broken, wall])).toEqual([
      planGraphic,
      wallGraphic,
    ]);
    expect(warn).toHaveBeenCalledTimes(1);
    warn.mockRestore();
  });
});

describe('what the forms do not share', () => {
  // A vertex with a place but without id, name or robot.
  const bare = { ...plan.points[0]!, pointId: undefined, pointName: undefined, robotId: undefined };
  const oddPlan = { ...plan, points: [bare, plan.points[1]!] } as unknown as PlanningDto;

  test('the record of a vertex that lacks fields', () => {
    const read = (form: (typeof forms)[number][1]) =>
      dataOf(form.backendPlanningToGraphic(oddPlan)).vertexMeta![0]!;
    expect(read(robotPlanConverters)).toMatchObject({ pointId: '', pointName: '', robotId: null });
    expect(read(cloudPlanConverters).pointId).toBeUndefined();
  });

  // A time without a zone is read as local time, so the expected value is built from local parts
  // (month 3 is April) and holds in any time zone. The number counts seconds, not milliseconds.
  // Text that is no time stays as it is.
  test.each([
    ['2026-04-28 18:50:18', new Date(2026, 3, 28, 18, 50, 18).toISOString()],
    ['2026-04-28T10:50:18.000Z', '2026-04-28T10:50:18.000Z'],
    [1777373418, '2026-04-28T10:50:18.000Z'],
    ['yesterday', 'yesterday'],
    ['', undefined],
  ])('the time "%s": the cloud form rewrites what it can read', (lastUpdated, rewritten) => {
    const read = (form: (typeof forms)[number][1]) => [
      dataOf(form.backendPlanningToGraphic({ ...plan, lastUpdated })).lastUpdated,
      dataOf(form.backendWallToGraphic({ ...wall, lastUpdated })).lastUpdated,
    ];
    expect(read(robotPlanConverters)).toEqual([lastUpdated, lastUpdated]);
    expect(read(cloudPlanConverters)).toEqual([rewritten, rewritten]);
  });

  test('the names of added vertices, and the fields of a written plan', () => {
    const write = (form: (typeof forms)[number][1]) => {
      const graphic = form.backendPlanningToGraphic(cloudMockPlanning.mockPlanningPlan);
      const { mapInfo } = cloudMockPlanning.mockPlanningPlan;
      // Adds a fifth vertex that has no entry in `vertexMeta`, which makes each form name it by
      // itself. `mapInfo` is put in by hand, because reading a plan does not copy it into the
      // graphic's data.
      return form.planningGraphicToBackend({
        ...graphic,
        points: [...graphic.points, { x: 1, y: 2 }],
        data: { ...graphic.data, mapInfo },
      });
    };
    const robot = write(robotPlanConverters);
    // The fourth vertex still has its record and keeps the name from there.
    expect(robot.points[3]).toMatchObject({ pointName: '自由点' });
    expect(robot.points[4]).toMatchObject({ pointId: '', pointName: 'point_name5', pointType: 0 });
    expect(robot).not.toHaveProperty('deleted');
    expect(robot).not.toHaveProperty('mapInfo');

    const cloud = write(cloudPlanConverters);
    // The 4 is the index of the vertex, counted from 0, while its name counts from 1.
    expect(cloud.points[4]!.pointId).toMatch(/^plan_point_4_\d+_[0-9a-f]{1,8}$/);
    expect(cloud.points[4]!.pointName).toBe('规划点5');
    expect(cloud).toMatchObject({ deleted: 0, createdBy: null, mapInfo: { name: '30' } });
  });

  test('the expansion of a wall', () => {
    const write = (form: (typeof forms)[number][1], from: WallDto) =>
      form.wallGraphicToBackend(form.backendWallToGraphic(from)).expansion;
    // The robot's form ignores the 0.3 and writes the wall's width of 0.8 m; the cloud's hands the
    // 0.3 back.
    expect(write(robotPlanConverters, { ...wall, expansion: 0.3 })).toBeCloseTo(0.8);
    expect(write(cloudPlanConverters, { ...wall, expansion: 0.3 })).toBe(0.3);
  });
});

test('a wall made from a scene rectangle comes back as that rectangle', () => {
  // Centre (30, -20) and size 12 by 5 put the unturned corner at (30 - 6, -20 - 2.5) = (24,
  // -22.5). The same 20 units a metre must be used both ways, or the size would come back scaled.
  const made = createWallDtoFromSceneRect(30, -20, 12, 5, 0.4, 1, 20);
  expect(made).toMatchObject({ wallName: '虚拟墙2', expansion: 0.5, deleted: 0 });
  const graphic = robotPlanConverters.backendWallToGraphic(made, 20);
  expect(graphic.x).toBeCloseTo(24);
  expect(graphic.y).toBeCloseTo(-22.5);
  expect(graphic.width).toBeCloseTo(12);
  expect(graphic.transform!.rotation).toBeCloseTo(0.4);
});
