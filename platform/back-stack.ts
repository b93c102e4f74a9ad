import { EventEmitter } from '@/lib/emitter';

/** Who hears the back key first. */
const PRIORITIES = ['alert', 'loading', 'sheet', 'route'] as const;
export type BackPriority = (typeof PRIORITIES)[number];

/** Answers whether it used the press. */
export type BackPressHandler = () => boolean;

const covers = new EventEmitter();

/**
 * Tells when something comes to lie over the page: an alert, a loading card, a dialog or a sheet, all
 * of which hear the key before the page does. Returns its own undo.
 */
export const onCovered = (listener: () => void): (() => void) => covers.on('covered', listener);

let entries: readonly { priority: BackPriority; handler: BackPressHandler }[] = [];

/** Returns its own undo. */
export function addBackHandler(priority: BackPriority, handler: BackPressHandler): () => void {
  const entry = { priority, handler };
  entries = [entry, ...entries];
  if (priority !== 'route') covers.emit('covered');
  return () => {
    entries = entries.filter((held) => held !== entry);
  };
}

/**
 * The press goes to the newest handler of the highest priority, and on to the next one until it is
 * used. A modal window calls this when it is asked to close: on Android the key reaches only it.
 */
export const pressBack = (): boolean =>
  PRIORITIES.some((priority) =>
    entries.some((entry) => entry.priority === priority && entry.handler()),
  );
