interface Item {
  id: string;
}

/** Puts an item into the list, in place of one with its id; "" makes it a new one. */
export function keepItem<T extends Item>(items: T[], item: T): T {
  const id = item.id || String(Math.max(0, ...items.map((other) => Number(other.id))) + 1);
  const kept = { ...item, id };
  const at = items.findIndex((other) => other.id === id);
  if (at < 0) items.push(kept);
  else items[at] = kept;
  return kept;
}
