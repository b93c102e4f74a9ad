import { useCallback, useState } from 'react';

/**
 * For editors that send all their items at once: those that the user has deleted, as they were then, and
 * what adds one. They belong to one load of the list, whose `records` are its name.
 */
export function useDeletions<Item>(records: unknown[]) {
  const [held, setHeld] = useState({ records, items: [] as Item[] });
  const add = useCallback(
    (item: Item) =>
      setHeld((last) => ({
        records,
        items: last.records === records ? [...last.items, item] : [item],
      })),
    [records],
  );
  return [held.records === records ? held.items : [], add] as const;
}
