import type { View } from 'react-native';

/**
 * While `dragged` answers yes, nothing inside `view` is clicked: a browser sends a click to whatever
 * a mouse drag ends on, where a phone cancels the touch. Returns its own undo.
 */
export const ignoreClicksOfDrag = (_view: View | null, _dragged: () => boolean) => () => {};

/**
 * While `dragged` answers yes, a finger inside `view` doesn't scroll: a browser decides on that when the
 * finger comes down, and would then take it away from a drag that begins later. Returns its own undo.
 */
export const keepFromScrolling = (_view: View | null, _dragged: () => boolean) => () => {};
