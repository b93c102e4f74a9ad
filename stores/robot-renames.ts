import { EventEmitter } from '@/lib/emitter';

const renames = new EventEmitter();

/** After each new name, also one without an answer: the server may have it. */
export const tellRobotRename = () => renames.emit('end');

/** For lists and pages that had loaded before. Returns its own undo. */
export const onRobotRename = (listener: () => void) => renames.on('end', listener);
