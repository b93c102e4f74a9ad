import { newId } from './new-id';

interface Item {
  id: string;
}

/** Puts an item into the list, in place of one with its id; "" makes it a new one. */
export function keepItem<T extends Item>(items: T[], item: T): T {
  const id = item.id || newId(items);
  const kept = { ...item, id };
  const at = items.findIndex((other) => other.id === id);
  if (at < 0) items.push(kept);
  else items[at] = kept;
  return kept;
}
