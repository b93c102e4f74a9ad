import { makeMutable, type SharedValue } from 'react-native-reanimated';

/**
 * Counts the drags of a view that change something, so that no older state of the store is copied
 * over what a finger is dragging. Each count has one writer, and so needs no lock.
 */
export interface DragHold {
  /** Written by the UI thread. */
  begun: SharedValue<number>;
  /** Drags whose result has reached the store. Written by the script thread. */
  handled: SharedValue<number>;
}

export const createDragHold = (): DragHold => ({ begun: makeMutable(0), handled: makeMutable(0) });

/** For an editor whose drag has grabbed something. */
export function beginDrag({ begun }: DragHold) {
  'worklet';
  begun.set(begun.get() + 1);
}

/** For a drag that ends without a call to the view. */
export function dropDrag({ begun }: DragHold) {
  'worklet';
  begun.set(begun.get() - 1);
}

/** For the view, once an editor has called it at the end of a drag. */
export const settleDrag = ({ handled }: DragHold) => handled.set(handled.get() + 1);

/** Whether the edit values are ahead of the store. */
export function isDragHeld({ begun, handled }: DragHold) {
  'worklet';
  return begun.get() !== handled.get();
}
