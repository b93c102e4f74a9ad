import { useRef } from 'react';
import type { ApiResponse } from '@/lib/client';
import { hasPlace } from '@/src/skiav1/converters/points';
import type { BackendPosition } from '@/src/skiav1/converters/types';
import { isSameItem, itemChanges, type ListItem, mergeLists } from './merge-lists';
import { storedIdsOf } from './use-store-once';

/** How the list of a map is read and written. */
interface WholeList<Stored, Shown, Item> {
  /** All that the server has by now. */
  load(): Promise<Stored[]>;
  /** As it came, also what the map can't show. */
  readStored(stored: Stored[]): Item[];
  show(stored: Stored[]): Shown[];
  /** As the user has it. */
  readShown(shown: Shown[]): Item[];
  write(kept: Item[], gone: Item[]): Promise<ApiResponse<unknown>>;
  /** Any of them can be missing. */
  placesOf(item: Item): BackendPosition[];
  /** A map has only one such thing, which two users may each have placed. */
  isOnlyOne?(a: Item, b: Item): boolean;
}

/** What its user has done since a list was opened. */
interface Edits<Stored, Shown, Item> {
  opened: Stored[];
  deleted: Shown[];
  /** Saves without an answer, with what the server had before each. `created` was new to it. */
  lost: { theirs: Item[]; mine: Item[]; created: Item[] }[];
  /** What the server calls new items that such a save has stored, by the ids that they have here. */
  storedIds: Map<string, string>;
}

/**
 * For editors that send all their items at once: the list is read again just before, and goes out with
 * no more than what the user has changed of it. `remove` keeps what he deletes, as it was then.
 * `opened`: the list as the editor has got it; another one begins anew.
 */
export function useWholeList<Stored, Shown, Item extends ListItem>(
  opened: Stored[],
  {
    load,
    readStored,
    show,
    readShown,
    write,
    placesOf,
    isOnlyOne = () => false,
  }: WholeList<Stored, Shown, Item>,
) {
  const last = useRef<Edits<Stored, Shown, Item>>(undefined);
  function edits() {
    if (last.current?.opened !== opened) {
      last.current = { opened, deleted: [], lost: [], storedIds: new Map() };
    }
    return last.current;
  }

  const withPlaces = (item: Item) => ({ id: item.id, places: placesOf(item) });
  const isPlaced = (item: Item) => {
    const places = placesOf(item);
    return places.length > 0 && places.every((position) => hasPlace({ position }));
  };

  /** Whether a read has all that the editor was opened with, each in its place. */
  function isWhole(list: Item[]) {
    const known = readStored(opened);
    const unplaced = known.filter((item) => !isPlaced(item));
    return (
      known.every((item) => list.some(isSameItem(item))) &&
      list.every((item) => isPlaced(item) || unplaced.some(isSameItem(item)))
    );
  }

  /**
   * The list as the server has it by now. What a read lacks may be there all the same: it is read once
   * more, and what can't be true there counts as it came before.
   */
  async function readTheirs() {
    const first = await load();
    const reads = isWhole(readStored(first)) ? [first] : [await load(), first];
    const lists = [...reads, opened].map(readStored);
    const placed = lists.flat().filter(isPlaced);
    const theirs = lists.find((list) => list.length > 0) ?? [];
    return theirs.map((item) => (isPlaced(item) ? item : (placed.find(isSameItem(item)) ?? item)));
  }

  async function save(shown: Shown[]) {
    const { deleted, lost, storedIds } = edits();
    const theirs = await readTheirs();
    const lastTry = lost.at(-1);
    // Others may have drawn at the same place before.
    const fresh = theirs.filter((item) => !lastTry?.theirs.some(isSameItem(item)));
    const sought = lastTry?.created.splice(0) ?? [];
    for (const ids of storedIdsOf(sought.map(withPlaces), fresh.map(withPlaces))) {
      storedIds.set(...ids);
    }
    const read = (items: Shown[]) =>
      readShown(items).map((item) => ({ ...item, id: storedIds.get(item.id) ?? item.id }));
    const mine = read(shown);
    const removed = read(deleted);

    const former = [readShown(show(opened)), ...lost.map((save) => save.mine)];
    const created = mine.filter(
      (item) => !theirs.some(isSameItem(item)) && itemChanges(item, former),
    );
    const others = theirs.filter((item) => ![...mine, ...removed].some(isSameItem(item)));
    const asOnlyOne = (item: Item) => {
      const at = others.findIndex((other) => isOnlyOne(item, other));
      return at < 0 ? item : { ...item, id: others.splice(at, 1)[0]!.id };
    };
    const { kept, gone } = mergeLists({
      theirs,
      mine: mine.map((item) => (created.includes(item) ? asOnlyOne(item) : item)),
      former,
      deleted: removed,
    });
    try {
      return await write(kept, gone);
    } catch (error) {
      lost.push({ theirs, mine, created });
      throw error;
    }
  }
  return { save, remove: (item: Shown) => void edits().deleted.push(item) };
}
