/*
 * Plays finger gestures on a route, an area and a wall in the planning scene and compares what the
 * manager then holds. A helper opens the scene, selects one graphic and hands out rounded readings
 * of it with a spy on its updates. The tests go on from drag to drag in one scene, so later
 * coordinates rest on where earlier drags left things. Where neither the graphic nor the map may
 * react, both the update count and the scene transform are checked.
 */
import { act } from '@testing-library/react-native';
import { touchEditScene } from '@/dev/hand';
import { rotatePoint } from '../geometry/points';
import type { RectGraphic, VertexGraphic } from '../graphics/types';

async function edit(id: string) {
  const { manager, hand } = await touchEditScene('editPlanning');
  await act(async () => manager.setSelectedPlanningId(id));
  // The spy still calls the real method, so drags take effect. It is set after the selection, and
  // so counts only what the gestures change.
  return {
    manager,
    hand,
    update: jest.spyOn(manager, 'updatePlanningGraphic'),
    plan: () => {
      const { points, data } = manager.selectedPlanningGraphic as VertexGraphic;
      return {
        points: points.map(({ x, y }) => [Math.round(x), Math.round(y)]),
        vertices: data?.vertexMeta?.map(({ pointId, pointName, angle }) => [
          pointId,
          pointName,
          Math.round(angle * 100),
        ]),
        handle: manager.selectedPlanningControlPoint,
      };
    },
    /** In whole scene units, and its rotation in hundredths of a radian. */
    wall: () => {
      const { x, y, width, height, transform } = manager.selectedPlanningGraphic as RectGraphic;
      return [x, y, width, height, transform!.rotation * 100].map(Math.round);
    },
  };
}

test('a vertex inserted into a route leaves the others their names and headings', async () => {
  const { manager, hand, plan, update } = await edit('plan-route');
  // (285, -350) is the middle of the edge from A (230, -360) to B (340, -340): a drag from there
  // pulls a new vertex out of the edge.
  await hand.drag([285, -350], [285, -420]);
  const [a, b, c] = ['A', 'B', 'C'].map((name, i) => [`vertex-${name}`, name, i * 100]);
  const added = [expect.stringMatching(/^planning_vertex_\d+$/), 'planning_point4', 0];
  const points = [
    [230, -360],
    [285, -420],
    [340, -340],
    [300, -270],
  ];
  expect(plan()).toEqual({ points, vertices: [a, added, b, c], handle: 'point_1' });

  // It is selected: the handle below it turns its heading.
  await hand.drag([285, -380], [325, -420]);
  // At heading 0 the handle is 40 below the vertex (285, -420), at (285, -380). Dragged to its
  // right, it has gone a quarter anticlockwise: -π/2, or -157 hundredths.
  added[2] = -157;
  expect(plan()).toEqual({ points, vertices: [a, added, b, c], handle: 'point_1' });
  expect(update).toHaveBeenCalledTimes(2);

  // The other one deletes: a drag there changes nothing.
  await hand.drag([245, -420], [200, -300]);
  expect(update).toHaveBeenCalledTimes(2);
  expect(manager.getSceneTransform()).toMatchObject({ translateX: 0, translateY: 0 });
});

test('a vertex of an area moves once it is selected; until then the map does', async () => {
  const { manager, hand, plan, update } = await edit('plan-area');
  await hand.drag([160, -215], [180, -195]);
  // This one starts inside the area, the one before on a vertex not yet selected. Both shift the
  // map by (20, 20), hence 40 each way.
  await hand.drag([120, -140], [140, -120]);
  expect(manager.getSceneTransform()).toMatchObject({ translateX: 40, translateY: 40 });
  expect(update).not.toHaveBeenCalled();

  // The map has moved by 40, so this touches the vertex at scene (160, -215), where the first drag
  // began in vain.
  await hand.tap(200, -175);
  await hand.drag([200, -175], [230, -190]);
  // Out of the edge that closes it comes the last one.
  await hand.drag([85, -120], [50, -120]);
  expect(plan()).toMatchObject({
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

test.each<[string, [number, number]]>([
  ['it', [340, -340]],
  ['its heading', [306, -318]],
])('a vertex that is deleted while a finger drags %s stays away', async (_, place) => {
  const { manager, hand, plan } = await edit('plan-route');
  // B's heading is 1 radian, which puts its turning handle at about (340 - 40 sin 1, -340 + 40 cos
  // 1) = (306, -318), the second starting place.
  await hand.tap(340, -340);
  await hand.press(...place);
  await hand.move(390, -390);
  await act(async () => manager.deletePlanningVertex('plan-route', 1));
  await hand.move(300, -400);
  await hand.lift();
  expect(plan()).toMatchObject({
    points: [
      [230, -360],
      [300, -270],
    ],
    vertices: [
      ['vertex-A', 'A', 0],
      ['vertex-C', 'C', 200],
    ],
  });
});

test('a wall is moved, turned and resized, each with one change', async () => {
  const { manager, hand, wall, update } = await edit('wall');
  await hand.drag([280, -175], [200, -300]);
  expect(wall()).toEqual([160, -325, 80, 50, 30]);
  // By its upper right corner, until it stands straight.
  const corner = rotatePoint({ x: 240, y: -325 }, { x: 200, y: -300 }, 0.3);
  await hand.drag([corner.x, corner.y], [240, -325]);
  expect(wall()).toEqual([160, -325, 80, 50, 0]);
  await hand.drag([160, -275], [140, -255]);
  expect(wall()).toEqual([140, -325, 100, 70, 0]);
  expect(update).toHaveBeenCalledTimes(3);

  // The lower right corner holds the delete handle: a drag from it neither changes the wall nor
  // moves the map.
  await hand.drag([240, -255], [200, -200]);
  expect(update).toHaveBeenCalledTimes(3);
  expect(manager.getSceneTransform()).toMatchObject({ translateX: 0, translateY: 0 });
});
