import { makeMutable, type SharedValue } from 'react-native-reanimated';

/**
 * How many drags of a view the store doesn't know yet: until it does, none of its older state is
 * copied over what a finger is dragging. Only the UI thread counts, so no step is lost.
 */
export type DragHold = SharedValue<number>;

export const createDragHold = (): DragHold => makeMutable(0);

/** For an editor whose drag has grabbed something. */
export function beginDrag(hold: DragHold) {
  'worklet';
  hold.set(hold.get() + 1);
}

/** For a drag that ends without a call to the view. */
export function dropDrag(hold: DragHold) {
  'worklet';
  hold.set(hold.get() - 1);
}

/** For the view, on the script thread, once an editor has called it at the end of a drag. */
export const settleDrag = (hold: DragHold) =>
  hold.modify((count) => {
    'worklet';
    return count - 1;
  });

/** Whether the edit values are ahead of the store. */
export function isDragHeld(hold: DragHold) {
  'worklet';
  return hold.get() > 0;
}
