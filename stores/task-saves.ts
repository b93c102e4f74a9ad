import { EventEmitter } from '@/lib/emitter';

/* The user may leave an editor of tasks before its save has ended, and the list may have loaded by then. */

const saves = new EventEmitter();

/** After each save, also one without an answer: it may be stored. */
export const tellTaskSave = () => saves.emit('end');

/** Returns its own undo. */
export const onTaskSave = (listener: () => void) => saves.on('end', listener);
