/** Who hears the back key first. */
const PRIORITIES = ['alert', 'loading', 'sheet', 'route'] as const;
export type BackPriority = (typeof PRIORITIES)[number];

/** Answers whether it used the press. */
export type BackPressHandler = () => boolean;

let entries: readonly { priority: BackPriority; handler: BackPressHandler }[] = [];

/** Returns its own undo. */
export function addBackHandler(priority: BackPriority, handler: BackPressHandler): () => void {
  const entry = { priority, handler };
  entries = [entry, ...entries];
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
