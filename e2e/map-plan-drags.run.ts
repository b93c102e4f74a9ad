import type { Page } from 'playwright-core';
import { rotatePoint } from '../src/skiav1/geometry/points';
import type { RectGraphic, VertexGraphic } from '../src/skiav1/graphics/types';
import { ask, countWrites, drag, launchMap, settle, tapScene, viewOf } from './map';

const { openMap } = launchMap();

/** Notes in `shown` each shape that a frame shows. */
const watchShape = `{
  const { planningEditMutables: values } = workshop.sceneManager;
  globalThis.shown = [];
  const look = () => {
    const shape = JSON.stringify([
      Math.round(values.editX.get() + values.movePreviewX.get()),
      Math.round(values.editY.get() + values.movePreviewY.get()),
      values.editTransformRotation.get(),
      values.editPoints.get(),
      values.editVertexAngles.get(),
    ]);
    if (shown.at(-1) !== shape) shown.push(shape);
    requestAnimationFrame(look);
  };
  look();
}`;

async function edit(id: string) {
  const page = await openMap('mode=editPlanning');
  await page.evaluate(`workshop.sceneManager.setSelectedPlanningId('${id}')`);
  await settle(page);
  await countWrites(page, 'updatePlanningGraphic');
  await page.evaluate(watchShape);
  return page;
}

/** Nothing is written until the finger lifts, and once then; the shape stays as the finger left it. */
async function dragOnce(page: Page, from: [number, number], to: [number, number]) {
  const before = (await page.evaluate('writes')) as number;
  await drag(page, from, to, async () => {
    await settle(page);
    expect(await page.evaluate('shown = shown.slice(-1); writes')).toBe(before);
  });
  await settle(page, 100);
  expect(await page.evaluate('[writes, shown.length]')).toEqual([before + 1, 1]);
}

const plan = (page: Page) =>
  ask(page, ({ sceneManager }) => {
    const { points, data } = sceneManager.selectedPlanningGraphic as VertexGraphic;
    return {
      points: points.map(({ x, y }) => [Math.round(x), Math.round(y)]),
      vertices: data?.vertexMeta?.map(({ pointId, pointName, angle }) => [
        pointId,
        pointName,
        Math.round(angle * 100) / 100,
      ]),
      handle: sceneManager.selectedPlanningControlPoint,
    };
  });

test('a vertex inserted into a route leaves the others their names and headings', async () => {
  const page = await edit('plan-route');
  await dragOnce(page, [285, -350], [285, -420]);
  const [a, b, c] = ['A', 'B', 'C'].map((name, i) => [`vertex-${name}`, name, i]);
  const added = [expect.stringMatching(/^planning_vertex_\d+$/), 'planning_point4', 0];
  const points = [
    [230, -360],
    [285, -420],
    [340, -340],
    [300, -270],
  ];
  expect(await plan(page)).toEqual({ points, vertices: [a, added, b, c], handle: 'point_1' });

  // It is selected: the handle below it turns its heading.
  const reach = 40 / (await viewOf(page)).scale;
  await dragOnce(page, [285, -420 + reach], [285 + reach, -420]);
  added[2] = -1.57;
  expect(await plan(page)).toEqual({ points, vertices: [a, added, b, c], handle: 'point_1' });

  // The other one deletes: a drag there changes nothing.
  const view = await viewOf(page);
  await drag(page, [285 - reach, -420], [200, -300]);
  expect(await plan(page)).toEqual({ points, vertices: [a, added, b, c], handle: 'point_1' });
  expect(await viewOf(page)).toEqual(view);
});

test('a vertex of an area moves once it is selected; until then the map does', async () => {
  const page = await edit('plan-area');
  const before = await plan(page);
  const view = await viewOf(page);
  await drag(page, [160, -215], [180, -195]);
  await drag(page, [100, -160], [120, -140]);
  expect((await viewOf(page)).translateX - view.translateX).toBeCloseTo(40 * view.scale);
  expect(await plan(page)).toEqual(before);

  await tapScene(page, 160, -215);
  await dragOnce(page, [160, -215], [190, -230]);
  // Out of the edge that closes it comes the last one.
  await dragOnce(page, [45, -160], [10, -160]);
  expect(await plan(page)).toMatchObject({
    points: [
      [40, -210],
      [190, -230],
      [150, -100],
      [50, -110],
      [10, -160],
    ],
    handle: 'point_4',
  });
});

/** Its box and, in hundredths of a radian, how it is turned. */
const wall = (page: Page) =>
  ask(page, ({ sceneManager }) => {
    const { x, y, width, height, transform } = sceneManager.selectedPlanningGraphic as RectGraphic;
    return [x, y, width, height, transform!.rotation * 100].map((value) => Math.round(value));
  });

test('a wall is moved, turned and resized, each with one change', async () => {
  const page = await edit('wall');
  await dragOnce(page, [280, -175], [200, -300]);
  expect(await wall(page)).toEqual([160, -325, 80, 50, 30]);

  // By its upper right corner, until it stands straight.
  const corner = rotatePoint({ x: 240, y: -325 }, { x: 200, y: -300 }, 0.3);
  await dragOnce(page, [corner.x, corner.y], [240, -325]);
  expect(await wall(page)).toEqual([160, -325, 80, 50, 0]);
  await dragOnce(page, [160, -275], [140, -255]);
  expect(await wall(page)).toEqual([140, -325, 100, 70, 0]);

  const view = await viewOf(page);
  await drag(page, [240, -255], [200, -200]);
  expect(await wall(page)).toEqual([140, -325, 100, 70, 0]);
  expect(await viewOf(page)).toEqual(view);
});
