/*
 * Drags business points about in a rendered scene and compares the manager's stored points, its
 * selection and the map's transform. The helper opens a scene in a given mode with one point
 * selected; its reader looks points up afresh at each call, so it sees what the last drag stored.
 * Together the tests settle whether a drag goes to the selected point, to another one, to the map
 * or to nothing.
 */
import { act } from '@testing-library/react-native';
import { touchEditScene } from '@/dev/hand';
import type { SceneMode } from '../graphics/types';
import { usePointStore } from '../scene/stores';

async function edit(mode: SceneMode, id: string) {
  const { manager, hand } = await touchEditScene(mode);
  await act(async () => manager.selectBusinessPoint(id));
  return {
    manager,
    hand,
    /** In whole scene units, and its heading in hundredths of a radian. */
    point: (pointId = id) => {
      const point = manager.businessPoints.find((other) => other.pointId === pointId)!;
      return [point.x, point.y, point.angle * 100].map(Math.round);
    },
  };
}

/** The place that lies so far from another, seen along a heading. */
const beside = (x: number, y: number, angle: number, dx: number, dy: number): [number, number] => [
  x + dx * Math.cos(angle) - dy * Math.sin(angle),
  y + dx * Math.sin(angle) + dy * Math.cos(angle),
];

test('a drag takes up another point, unless the screen or the robot forbids it', async () => {
  const { manager, hand, point } = await edit('editPoint', 'charging');
  await hand.drag([260, -50], [260, -120]);
  expect(manager.selectedPointId).toBe('elevator-wait');
  expect([point('elevator-wait'), point()]).toEqual([
    [260, -120, 50],
    [40, -50, 50],
  ]);

  await act(async () =>
    usePointStore.getState().setSupportedFeatures({ chargePileDetectSupport: true }),
  );
  // The first of these drags starts while elevator-wait is still selected. Charging ends up
  // selected, yet neither the point nor the map moves.
  await hand.drag([40, -50], [40, -120]);
  await hand.drag([40, -50], [40, -120]);
  expect([manager.selectedPointId, ...point()]).toEqual(['charging', 40, -50, 50]);
  expect(manager.getSceneTransform()).toMatchObject({ translateX: 0, translateY: 0 });

  manager.setAllowSwitchPointSelectionInEdit(false);
  await act(async () => manager.selectBusinessPoint('start'));
  // Elevator-wait now stands at (260, -120). As the selection may not switch, a drag from there
  // shifts the map by (-50, 20) instead.
  await hand.drag([260, -120], [210, -100]);
  expect(manager.selectedPointId).toBe('start');
  expect(manager.getSceneTransform()).toMatchObject({ translateX: -50, translateY: 20 });
});

test('a locked point stays, selected or not', async () => {
  const { manager, hand, point } = await edit('editPoint', 'water');
  await act(async () => {
    manager.setBusinessPoints(manager.businessPoints.map((each) => ({ ...each, locked: true })));
    manager.selectBusinessPoint('water');
  });
  // The first drag starts on the selected point, the second on one that is not selected.
  await hand.drag([180, -50], [200, -130]);
  await hand.drag([260, -50], [260, -120]);
  expect([point(), point('elevator-wait')]).toEqual([
    [180, -50, 50],
    [260, -50, 50],
  ]);
});

test('quick drags of two points move both, however late the store learns of it', async () => {
  const { manager, hand, point } = await edit('editPoint', 'water');
  // The third press is at (200, -130), where the first drag left the water point: it has to be
  // found at its new place, not at (180, -50). A press that missed would move the map, which the
  // last check rules out.
  await hand.atOnce(({ press, move, lift }) => {
    press(180, -50);
    move(200, -130);
    lift();
    press(260, -50);
    move(260, -120);
    lift();
    press(200, -130);
    move(190, -130);
    lift();
  });
  expect([point('water'), point('elevator-wait')]).toEqual([
    [190, -130, 50],
    [260, -120, 50],
  ]);
  expect(manager.getSceneTransform()).toMatchObject({ translateX: 0, translateY: 0 });
});

test('a point is turned by its handle, the box of an elevator sized', async () => {
  const { manager, hand, point } = await edit('editPoint', 'water');
  // From its right side to its front: a quarter, anticlockwise.
  await hand.drag(beside(180, -50, 0.5, 0, 40), beside(180, -50, 0.5, 90, 0));
  // The heading goes from 0.5 to 0.5 - π/2 = -1.07 radians.
  expect(point()).toEqual([180, -50, -107]);
  // The edit values carry assist sizes for a ring, too, 40 by default; turning a point must not
  // store them with it.
  expect(manager.businessPoints[2]).not.toHaveProperty('assistWidth');

  await act(async () => manager.selectBusinessPoint('elevator-ride'));
  // The scaling handle is behind on the right, 40 each way. Dragged to 90 behind and 10 aside, it
  // gives half sizes of 90 and 20, since 20 is the least allowed.
  await hand.drag(beside(340, -70, 0.5, -40, 40), beside(340, -70, 0.5, -90, 10));
  const { assistWidth, assistHeight } = manager.businessPoints.at(-1)!;
  expect([assistWidth, assistHeight]).toEqual([expect.closeTo(90), expect.closeTo(20)]);
});

test('while points are only selected, every drag moves the map', async () => {
  const { manager, hand, point } = await edit('selectPoint', 'water');
  // The drag starts right on the selected point, and still its whole way of (50, -30) goes to the
  // map.
  await hand.drag([180, -50], [230, -80]);
  expect(manager.getSceneTransform()).toMatchObject({ translateX: 50, translateY: -30 });
  expect(point()).toEqual([180, -50, 50]);
});
