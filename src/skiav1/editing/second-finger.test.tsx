/*
 * Plays touches on an edit scene and checks what a second finger may change. In the first test one
 * finger holds a vertex or point while others tap the ground. The second lifts the finger that
 * turns a point while another stays down. The last moves the map with two fingers and reads the
 * scene transform.
 */
import { act } from '@testing-library/react-native';
import { touchEditScene } from '@/dev/hand';

test.each([
  ['vertex of a zone', 'editVertex', 'setSelectedId', 'zone-polygon', 110, -290],
  ['vertex of a route', 'editPlanning', 'setSelectedPlanningId', 'plan-route', 300, -270],
  ['point', 'editPoint', 'selectBusinessPoint', 'water', 180, -50],
] as const)(
  'the finger that drags a %s is the only one that changes something',
  async (_, mode, select, id, x, y) => {
    const { manager, hand } = await touchEditScene(mode);
    const places = () =>
      [...manager.graphics, ...manager.planningGraphics, ...manager.businessPoints]
        .flatMap((item) => ('points' in item ? item.points : 'pointId' in item ? [item] : []))
        .map((place) => [place.x, place.y]);
    const before = places();
    await act(async () => manager[select](id));
    // A tap first, as a drag takes hold of a vertex only once it is selected.
    await hand.tap(x, y);
    await hand.press(x, y);
    await hand.move(x + 30, y);
    // On the ground, where a tap adds a vertex or lets go of what is selected.
    await hand.tap(200, -250);
    await hand.move(x + 50, y - 10);
    await hand.lift();
    // Two that tap.
    await hand.press(200, -250);
    await hand.press(250, -250);
    await hand.lift();
    await hand.lift();
    const dragged = before.findIndex((place) => place[0] === x && place[1] === y);
    // Swaps one entry in a copy of the old list, so an added vertex or a shift elsewhere fails
    // too.
    expect(places()).toEqual(before.with(dragged, [x + 50, y - 10]));
    expect(manager.selectedPointId).toBe(mode === 'editPoint' ? id : null);
  },
);

test('a point keeps its heading when the finger that turns it lifts before another', async () => {
  const { manager, hand } = await touchEditScene('editPoint');
  await act(async () => manager.selectBusinessPoint('start'));
  const [cos, sin] = [Math.cos(0.5), Math.sin(0.5)];
  // From its right side to its front: a quarter, anticlockwise.
  await hand.press(110 - 40 * sin, -50 + 40 * cos);
  await hand.move(110 + 40 * cos, -50 + 40 * sin);
  await hand.press(110, -300);
  await hand.lift(0);
  await hand.move(111, -300);
  await hand.lift();
  const { angle } = manager.businessPoints.find(({ pointId }) => pointId === 'start')!;
  expect(angle).toBeCloseTo(0.5 - Math.PI / 2, 1);
});

test('two fingers take the map along from where they went down; one that lifts leaves it there', async () => {
  const { manager, hand } = await touchEditScene('editPoint');
  await hand.press(200, -250);
  await hand.press(300, -250);
  await hand.move(360, -210);
  // The middle of the fingers goes from (250, -250) to (280, -230), hence 30 and 20.
  expect(manager.getSceneTransform()).toMatchObject({ translateX: 30, translateY: 20 });
  await hand.lift();
  await hand.lift();

  await hand.press(200, -250);
  await hand.press(300, -250);
  await hand.lift();
  await hand.move(200, -249);
  // The middle jumps from 250 to 200 when one finger lifts; counted as movement, that would give
  // -20.
  expect(manager.getSceneTransform()).toMatchObject({ translateX: 30 });
});
