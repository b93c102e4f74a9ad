/*
 * Checks the scene generators through the graphics that they return. The fixed scene is compared
 * with exact numbers; the random ones differ from run to run, so their tests hold to counts, kinds
 * and matching ids.
 */
import {
  createMockPlanningScene,
  createRandomPlanningScene,
  createRandomStaticPlanningLayerScene,
  createTestAreaPathGroupsFromPlanningGraphics,
} from './test-scenes';

test('the fixed scene is a route and three walls', () => {
  const [plan, ...walls] = createMockPlanningScene();
  expect(plan!.type).toBe('line');
  expect(walls.map((wall) => wall.type)).toEqual(['rect', 'rect', 'rect']);
  // The first side runs from (5, 5) to (0, 5): 5 m towards -x, so 50 units and a turn of π. The
  // corner text would give sides of about 0.63 m.
  expect(walls[2]).toMatchObject({ width: 50, height: 50, transform: { rotation: Math.PI } });
});

test('random scenes hold one plan and its own walls', () => {
  const kinds = new Set<string>();
  for (let i = 0; i < 50; i += 1) {
    const [plan, ...walls] = createRandomPlanningScene();
    if (plan?.type !== 'polygon' && plan?.type !== 'line') throw new Error(plan?.type);
    kinds.add(plan.type);
    expect(plan.points).toHaveLength(plan.type === 'polygon' ? 4 : 3);
    expect([3, 4]).toContain(walls.length);
    expect(new Set(walls.map((wall) => wall.data!.planId))).toEqual(new Set([plan.id]));
  }
  expect(kinds.size).toBe(2);
});

test('area plans alone get test paths, which shrink towards their centre', () => {
  const { graphics, areaPathGroups } = createRandomStaticPlanningLayerScene(20);
  expect(graphics).toHaveLength(20);
  expect(areaPathGroups.map((group) => group.planId)).toEqual(
    graphics.filter((graphic) => graphic.type === 'polygon').map((graphic) => graphic.id),
  );

  // Borrowed for its `data`, which marks it as a plan; without that the generator would skip the
  // polygon.
  const [line] = createMockPlanningScene();
  const corners = [-50, 50].flatMap((x) => [-50, 50].map((y) => ({ x, y })));
  const [group] = createTestAreaPathGroupsFromPlanningGraphics([
    { ...line!, type: 'polygon', points: corners },
  ]);
  // Index 3 is the corner (50, 50) and the centre is (0, 0): 50 less 18%, 35% and 50%.
  expect(group!.paths.map((path) => path[3]!.x)).toEqual([41, 32.5, 25]);
});
