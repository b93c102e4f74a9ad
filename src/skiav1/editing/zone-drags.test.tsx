/*
 * Plays finger movements on a scene in vertex editing and checks the zones that the manager holds
 * afterwards. `edit` opens the scene, selects a zone and returns readers that look it up anew at
 * every call, so they show the state after the latest drag. The tests cover moving, turning,
 * resizing and adding vertices, and then what happens when selection, deletion or a second drag
 * cuts in.
 */
import { act, renderHook } from '@testing-library/react-native';
import { touchEditScene } from '@/dev/hand';
import type { RectGraphic, VertexGraphic } from '../graphics/types';
import { createSceneEditState } from '../view/edit-state';
import { useSceneTouch } from '../view/use-scene-touch';

async function edit(id: string) {
  const { manager, hand } = await touchEditScene('editVertex');
  const select = (next: string) => act(async () => manager.setSelectedId(next));
  await select(id);
  const find = (zone: string) => manager.graphics.find((graphic) => graphic.id === zone);
  return {
    manager,
    hand,
    select,
    /** In whole scene units, and its rotation in hundredths of a radian. */
    box: (zone = id) => {
      const { x, y, width, height, transform } = find(zone) as RectGraphic;
      return [x, y, width, height, transform!.rotation * 100].map(Math.round);
    },
    outline: () => (find(id) as VertexGraphic).points.map(({ x, y }) => [x, y]),
  };
}

test('a zone is moved, turned and resized, each from where the last drag left it', async () => {
  const { hand, box, manager } = await edit('zone-rect');
  const update = jest.spyOn(manager, 'updateGraphic');
  await hand.drag([85, -430], [150, -300]);
  // The finger went 65 right and 130 down from the centre, so the corner went from (40, −460) to
  // (105, −330).
  expect(box()).toEqual([105, -330, 90, 60, 40]);
  // By the handle above it, to the right.
  const reach = 30 + 32;
  await hand.drag([150 + Math.sin(0.4) * reach, -300 - Math.cos(0.4) * reach], [230, -300]);
  expect(box()).toEqual([105, -330, 90, 60, 157]);
  // Turned by a quarter, its right side lies below.
  await hand.drag([120, -255], [110, -235]);
  // The drag of (−10, 20) is (20, 10) in the box's own frame, so 90 × 60 becomes 110 × 70. The
  // opposite corner stays put, which moves the centre by half the drag to (145, −290), and the
  // corner x, y to (90, −325).
  expect(box()).toEqual([90, -325, 110, 70, 157]);
  expect(update).toHaveBeenCalledTimes(3);
});

test('a new vertex comes out of the middle of an edge; others move once they are selected', async () => {
  const { hand, outline, manager } = await edit('zone-polygon');
  await hand.drag([80, -365], [80, -400]);
  const expected = [
    [30, -360],
    [80, -400],
    [130, -370],
    [110, -290],
    [50, -280],
  ];
  expect(outline()).toEqual(expected);
  expect(manager.selectedControlPoint).toBe('point_1');

  await hand.drag([110, -290], [150, -250]);
  expect(outline()).toEqual(expected);
  // The vertex wasn't selected, so the drag moved the map. The vertex now lies under (150, −250)
  // of the screen, where the tap selects it.
  expect(manager.getSceneTransform()).toMatchObject({ translateX: 40, translateY: 40 });

  await hand.tap(150, -250);
  await hand.drag([150, -250], [190, -210]);
  expected[3] = [150, -250];
  expect(outline()).toEqual(expected);
});

test('a side that was pushed past the other comes back with the finger', async () => {
  const { hand, box } = await edit('zone-ellipse');
  await hand.press(340, -400);
  await hand.move(200, -480);
  // Ends 10 right of and 20 below the press, hence 100 × 80. Adding this step to a side already
  // held at its minimum would give far more.
  await hand.move(350, -380);
  await hand.lift();
  expect(box()).toEqual([250, -460, 100, 80, 0]);
});

test('a drag counts for its own zone, also once another one is selected', async () => {
  const { hand, box, select } = await edit('zone-rect');
  await hand.press(85, -430);
  await hand.move(150, -300);
  await select('zone-ellipse');
  await hand.lift();
  expect([box(), box('zone-ellipse')]).toEqual([
    [105, -330, 90, 60, 40],
    [250, -460, 90, 60, 0],
  ]);
  await hand.drag([295, -430], [295, -400]);
  expect(box('zone-ellipse')).toEqual([250, -430, 90, 60, 0]);
});

test('a vertex that a button removes during a drag, or right after it, stays away', async () => {
  const { hand, outline, manager } = await edit('zone-polygon');
  await hand.tap(110, -290);
  await hand.press(110, -290);
  await hand.move(150, -250);
  // The finger is still down: neither the next move nor the lift may write the old list of
  // vertices back.
  await act(async () => manager.deleteSelectedPoint());
  await hand.move(160, -240);
  await hand.lift();
  expect(outline()).toEqual([
    [30, -360],
    [130, -370],
    [50, -280],
  ]);

  await hand.tap(50, -280);
  await hand.atOnce(({ press, move, lift }) => {
    press(50, -280);
    move(60, -200);
    lift();
    manager.deleteSelectedPoint();
  });
  expect(outline()).toEqual([
    [30, -360],
    [130, -370],
  ]);
});

test('a quick second drag goes on, also above a covered map of the same scene', async () => {
  const { hand, box, manager } = await edit('zone-rect');
  const covered = createSceneEditState();
  // A second hook on the same manager, with its own edit state, must not disturb or double the
  // drag.
  renderHook(() => useSceneTouch(manager, covered, () => ({}), false));
  await hand.press(85, -430);
  await hand.atOnce(({ move, lift, press }) => {
    move(150, -300);
    lift();
    press(150, -300);
    move(160, -300);
  });
  await hand.move(170, -300);
  await hand.lift();
  // Both drags count: 40 + 65 + 20 = 125.
  expect(box()).toEqual([125, -330, 90, 60, 40]);
});
