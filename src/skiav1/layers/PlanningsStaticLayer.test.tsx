/*
 * Checks the static plan layer in three ways: which graphics are mounted as the selection changes,
 * what the label helpers compute, and which pixels a label covers at a small scale. The tests set
 * the shared store themselves, and the first one holds back the wall answers to decide their
 * order.
 */
import { act, render } from '@testing-library/react-native';
import { makeMutable } from 'react-native-reanimated';
import { draw } from '@/dev/draw';
import { PLAN_TYPE } from '../graphics/plan-types';
import { CLOUD_WALL_STYLE, PLANNING_STYLE } from '../graphics/styles';
import type { SceneGraphic } from '../graphics/types';
import { usePlanningStaticLayerStore } from '../scene/stores';
import type { PlanningSceneData } from '../scene/wall-details';
import { StaticGraphicRenderer } from './GraphicRenderer';
import { PlanningsStaticLayer } from './PlanningsStaticLayer';
import { getLabelCenter, getLabelScale, getOrderText, LABEL_RADIUS } from './static-plans';

const base = { layer: 2, visible: true, style: PLANNING_STYLE };
/**
 * Turns pairs into points, so that places can be written as [x, y].
 */
const at = (...places: [number, number][]) => places.map(([x, y]) => ({ x, y }));

/**
 * Its plan key differs from its id: 'a' has the key 'a-key', so a mix-up of the two shows in the
 * wall filter.
 */
const plan = (id: string): SceneGraphic => ({
  ...base,
  id,
  type: 'line',
  points: at([0, 0], [10, 10]),
  data: { entityType: 'plan', planId: `${id}-key`, planType: PLAN_TYPE.PATROL_PLAN },
});

const wall = (id: string, planId: string): SceneGraphic => ({
  ...base,
  id,
  type: 'rect',
  x: 0,
  y: 0,
  width: 5,
  height: 5,
  style: CLOUD_WALL_STYLE,
  data: { entityType: 'wall', planId },
});

test('the selected plan gets its own walls; a late answer for another one is dropped', async () => {
  // The open request of each plan, by graphic id; a second request for the same plan replaces the
  // first.
  const answers: Record<string, (data: PlanningSceneData) => void> = {};
  const loader = ({ id }: SceneGraphic) =>
    new Promise<PlanningSceneData>((answer) => {
      answers[id] = answer;
    });
  const store = usePlanningStaticLayerStore.getState();
  // The store's own wall is never expected among the drawn ones: the walls have to come from the
  // loader.
  store.setGraphics([plan('a'), plan('b'), wall('of-store', 'a-key')]);
  const { UNSAFE_queryAllByType } = render(
    <PlanningsStaticLayer scale={makeMutable(1)} wallDetailLoader={loader} />,
  );
  // Finds only what is mounted as a component; the unselected plans are in one recorded picture
  // and do not appear here.
  const drawn = () =>
    UNSAFE_queryAllByType(StaticGraphicRenderer).map(({ props }) => props.graphic.id);
  const select = (id: string) => act(async () => store.setSelectedPlanId(id));
  const answer = (id: string) =>
    act(async () =>
      answers[id]?.({
        graphics: [
          wall(`wall-${id}`, `${id}-key`),
          { ...wall('deleted', `${id}-key`), visible: false },
          wall('strange', 'other'),
          plan(id),
        ],
        areaPathGroups: [],
      }),
    );

  // Nothing is selected yet, so both plans are in the picture.
  expect(drawn()).toEqual([]);
  await select('a');
  await answer('a');
  // Of the four graphics in the answer one wall remains: the hidden one, the one of another plan
  // and the plan itself are left out. The wall comes before the plan, which is drawn over it.
  expect(drawn()).toEqual(['wall-a', 'a']);
  await select('b');
  expect(drawn()).toEqual(['b']);
  // Plan a is asked for anew and this request stays open, so only the plan is drawn when b's
  // answer arrives.
  await select('a');
  await answer('b');
  expect(drawn()).toEqual(['a']);
});

test('labels carry the place in the queue and stand in the middle of their plans', () => {
  // A serial number wins over the position; without one, index 2 reads 3.
  const queued = { ...plan('a'), data: { queueSerialNum: 7 } };
  expect([getOrderText(plan('a'), 2), getOrderText(queued, 2)]).toEqual(['3', '7']);

  const area = (...places: [number, number][]): SceneGraphic => ({
    ...base,
    id: 'area',
    type: 'polygon',
    points: at(...places),
  });
  // The three points on one line have no area, so their mean is expected: (0 + 10 + 50) / 3 = 20.
  // An area without points gives the origin.
  expect([
    getLabelCenter(area([0, 0], [30, 0], [0, 30])),
    getLabelCenter(area([0, 0], [10, 0], [50, 0])),
    getLabelCenter(area()),
    getLabelCenter(wall('wall', '')),
    getLabelCenter(plan('a')),
  ]).toEqual(at([10, 10], [20, 0], [0, 0], [2.5, 2.5], [5, 5]));
  // The width of the label on the screen, which stops shrinking at 12 points.
  const width = (scale: number) => Math.round(2 * LABEL_RADIUS * scale * getLabelScale(scale));
  expect([10, 1, 0.4, 0.1, 0.03].map(width)).toEqual([40, 20, 16, 12, 12]);
});

test('from afar a label keeps a width that can be seen', async () => {
  usePlanningStaticLayerStore.setState({ graphics: [plan('a')], selectedPlanId: null });
  // The label's centre is (5, 5), so its lower edge lies at y = 65, between the two places looked
  // at.
  const look = draw(<PlanningsStaticLayer scale={makeMutable(0.1)} />);
  // Twelve points of the screen are sixty units to each side.
  expect((await look([5, 60], [5, 70])).map(Boolean)).toEqual([true, false]);
});
