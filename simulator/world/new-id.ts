/** One above those in the list. */
export const newId = (items: { id: string }[]) =>
  String(Math.max(0, ...items.map(({ id }) => Number(id))) + 1);
