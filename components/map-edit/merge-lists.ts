import { changesOf } from '@/lib/changes';

/** As it goes out, but for its id: a new one has that of the scene. */
export interface ListItem {
  id: string;
}

export const isSameItem = (a: ListItem) => (b: ListItem) => String(a.id) === String(b.id);

/** What the user has changed of an item, or nothing; all of one that any former list lacks. */
export function itemChanges<Item extends ListItem>({ id, ...item }: Item, former: Item[][]) {
  const before = former.map((list) => list.find(isSameItem({ id })));
  const changes = changesOf(item, before);
  return Object.keys(changes).length > 0 ? changes : undefined;
}

interface Lists<Item> {
  /** As the server has them by now. */
  theirs: Item[];
  /** As the user sees them. */
  mine: Item[];
  /** The same as he got them, and each time that they went out without an answer. */
  former: Item[][];
  deleted: Item[];
}

/**
 * A list that is saved whole, though others work on it, too: what its user has left alone is as the
 * server has it by now, what he has changed, added or deleted is as he wants it.
 */
export function mergeLists<Item extends ListItem>({ theirs, mine, former, deleted }: Lists<Item>) {
  const isGone = (item: Item) => deleted.some(isSameItem(item));
  const kept = theirs
    .filter((item) => !isGone(item))
    .map((item) => {
      const own = mine.find(isSameItem(item));
      return own ? { ...item, ...itemChanges(own, former) } : item;
    });
  const added = mine
    .filter((item) => !theirs.some(isSameItem(item)) && itemChanges(item, former))
    // Somebody else may have deleted it meanwhile.
    .map((item) => ({ ...item, id: '' }));
  return { kept: [...kept, ...added], gone: theirs.filter(isGone) };
}
