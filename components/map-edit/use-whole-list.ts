import { useCallback, useRef, useState } from 'react';
import type { ApiResponse } from '@/lib/client';
import { recordsOf } from '@/lib/values';
import type { BackendPosition } from '@/src/skiav1/converters/types';
import { isSameItem, itemChanges, type ListItem, mergeLists } from './merge-lists';
import { useStoreOnce } from './use-store-once';

/** How the list of a map is read and written. */
interface WholeList<Item> {
  /** All that the server has by now, as it gives it. */
  read(): Promise<Item[]>;
  write(kept: Item[], gone: Item[]): Promise<ApiResponse<unknown>>;
  /** Where an item lies, in whatever form it came. */
  placesOf(item: Item): unknown;
  /** A map has only one such thing, which two users may each have placed. */
  isOnlyOne?(a: Item, b: Item): boolean;
}

/** Items that belong to one load of the list, whose `records` are its name; and what adds some. */
function useItemsOf<Item>(records: unknown[]) {
  const [held, setHeld] = useState({ records, items: [] as Item[] });
  const add = useCallback(
    (...items: Item[]) =>
      setHeld((last) => ({
        records,
        items: last.records === records ? [...last.items, ...items] : items,
      })),
    [records],
  );
  return [held.records === records ? held.items : [], add] as const;
}

/**
 * For editors that send all their items at once: the list is read again just before, and goes out with
 * no more than what the user has changed of it. `remove` keeps what he deletes, as it was then.
 */
export function useWholeList<Item extends ListItem>(
  records: unknown[],
  { read, write, placesOf, isOnlyOne = () => false }: WholeList<Item>,
) {
  const [deleted, remove] = useItemsOf<Item>(records);
  /** Lists that may have been stored, though no answer came. */
  const [unanswered, keepUnanswered] = useItemsOf<Item[]>(records);
  const unknown = useRef<Item[]>([]);
  const placed = (item: Item) => ({
    id: item.id,
    places: recordsOf(placesOf(item) as BackendPosition[]),
  });
  /** All that was there before the last try: others may have drawn at the same place. */
  const found = useRef<Item[]>([]);
  const [storeOnce] = useStoreOnce(async () =>
    unknown.current.filter((item) => !found.current.some(isSameItem(item))).map(placed),
  );

  /** `loaded`: the items as the user got them, read as `mine` are now. */
  async function save(loaded: Item[], mine: Item[]) {
    const theirs = await read();
    unknown.current = theirs.filter((item) => !loaded.some(isSameItem(item)));
    const former = [loaded, ...unanswered];
    const created = [...mine, ...deleted].filter(
      (item) => !theirs.some(isSameItem(item)) && itemChanges(item, former),
    );
    return storeOnce(created.map(placed), async (idOf) => {
      found.current = theirs;
      const others = [...unknown.current];
      const twinOf = (item: Item) => {
        const at = others.findIndex((other) => isOnlyOne(item, other));
        return at < 0 ? '' : others.splice(at, 1)[0]!.id;
      };
      const { kept, gone } = mergeLists({
        theirs,
        mine: mine.map((item) => ({
          ...item,
          id: idOf(item.id) || (created.includes(item) && twinOf(item)) || item.id,
        })),
        former,
        deleted: deleted.map((item) => ({ ...item, id: idOf(item.id) || item.id })),
      });
      try {
        return await write(kept, gone);
      } catch (error) {
        keepUnanswered(mine);
        throw error;
      }
    });
  }
  return { save, remove };
}
