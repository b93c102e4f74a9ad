/*
 * Tests the scene stores through their actions: what deleting, updating, reordering and sorting do
 * to lists and selections. The stores live as long as the module, so each test first puts in a
 * list of its own.
 */
import { DEFAULT_STYLE } from '../graphics/styles';
import type { LineGraphic, PointViewModel } from '../graphics/types';
import {
  useCleanAreaOverlayStore,
  useGraphicsStore,
  usePlanningStaticLayerStore,
  usePlanningStore,
  usePointStore,
} from './stores';

const graphic = (id: string): LineGraphic => ({
  id,
  type: 'line',
  points: [],
  style: DEFAULT_STYLE,
  layer: 2,
  data: { planId: id, planType: 0 },
});

// Both stores are built from the same graphics state and must behave alike.
test.each([
  ['zones', useGraphicsStore],
  ['plans', usePlanningStore],
])('%s: what is deleted is neither selected nor drawn any more', (_, store) => {
  const state = store.getState();
  state.setGraphics(['a', 'b', 'c'].map(graphic));
  store.setState({ selectedId: 'a', drawingGraphicId: 'b', selectedControlPoint: 'point_1' });
  // "b" is being drawn but not selected, so the selection and its control point have to survive.
  state.deleteGraphic('b');
  expect(store.getState()).toMatchObject({
    selectedId: 'a',
    drawingGraphicId: null,
    selectedControlPoint: 'point_1',
  });
  // Now the selected one goes, and its control point with it.
  state.deleteGraphic('a');
  expect(store.getState()).toMatchObject({ selectedId: null, selectedControlPoint: null });
  expect(store.getState().graphics.map(({ id }) => id)).toEqual(['c']);
});

test('an update replaces the one graphic, and its data whole unless merged', () => {
  const { setGraphics, updateGraphic, updateGraphicData } = useGraphicsStore.getState();
  const before = [graphic('a'), graphic('b')];
  setGraphics(before);
  updateGraphic('gone', { visible: false });
  // `toBe` checks identity: with an unknown id the very same list stays, and subscribers are not
  // woken.
  expect(useGraphicsStore.getState().graphics).toBe(before);
  updateGraphicData('a', { planType: 1 });
  expect(useGraphicsStore.getState().graphics[0]!.data).toEqual({ planId: 'a', planType: 1 });
  // The patch replaces `data` whole, so `planId` is gone, unlike after the merge above.
  updateGraphic('a', { data: { planType: 6 } });
  expect(useGraphicsStore.getState().graphics[0]!.data).toEqual({ planType: 6 });
  // The neighbour is still the same object after both updates.
  expect(useGraphicsStore.getState().graphics[1]).toBe(before[1]);
});

test('the plans for choosing: order and selection', () => {
  const layer = usePlanningStaticLayerStore;
  const { setGraphics, reorderGraphics, setSelectedPlanId, setVisible, reset } = layer.getState();
  const order = () =>
    layer
      .getState()
      .graphics.map(({ id }) => id)
      .join('');
  setGraphics(['A', 'B', 'C'].map(graphic));
  // Taking "A" out leaves B, C; putting it in at index 2 gives B, C, A.
  reorderGraphics(0, 2);
  expect(order()).toBe('BCA');
  // The same place, a start before the list, and a target one past its end: three moves that must
  // change nothing.
  for (const [from, to] of [
    [2, 2],
    [-1, 0],
    [0, 3],
  ] as const) {
    reorderGraphics(from, to);
  }
  expect(order()).toBe('BCA');

  setSelectedPlanId('B');
  // New objects, yet "B" stays selected, since the match goes by id.
  setGraphics(['A', 'B'].map(graphic));
  expect(layer.getState().selectedPlanId).toBe('B');
  setGraphics([graphic('A')]);
  expect(layer.getState().selectedPlanId).toBeNull();
  // Hidden before the reset, to show that `reset` empties the list but keeps this choice.
  setVisible(false);
  reset();
  expect(layer.getState()).toMatchObject({ graphics: [], visible: false });
});

test('deleting a point clears the selection only when it was selected', () => {
  const { setPoints, setSelectedPointId, deletePoint } = usePointStore.getState();
  // The cast allows points with nothing but an id, which is all that deleting compares.
  setPoints([{ pointId: 'a' }, { pointId: 'b' }] as PointViewModel[]);
  setSelectedPointId('a');
  deletePoint('b');
  expect(usePointStore.getState().selectedPointId).toBe('a');
  deletePoint('a');
  expect(usePointStore.getState().selectedPointId).toBeNull();
});

test('overlay images: the hidden are dropped, the lowest come first, equals keep their order', () => {
  const item = (id: string, zIndex?: number, visible?: boolean) => ({
    id,
    zIndex,
    visible,
    imageSource: { uri: id },
  });
  const { setItems, upsertItem } = useCleanAreaOverlayStore.getState();
  const ids = () => useCleanAreaOverlayStore.getState().items.map(({ id }) => id);
  // "c" is hidden and drops out; "e" has no `zIndex` and counts as 0; "b" and "d" share 5 and keep
  // their order; "a" comes last with 10.
  setItems([item('a', 10), item('b', 5), item('c', 5, false), item('d', 5), item('e')]);
  expect(ids()).toEqual(['e', 'b', 'd', 'a']);
  // "b" is taken out and added at the end, so at an equal 10 it lands behind "a".
  upsertItem(item('b', 10));
  expect(ids()).toEqual(['e', 'd', 'a', 'b']);
  // The hidden "a" first replaces the visible one and is then filtered out itself.
  upsertItem(item('a', 10, false));
  expect(ids()).toEqual(['e', 'd', 'b']);
});
