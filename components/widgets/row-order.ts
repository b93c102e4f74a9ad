/** A row that a finger has lifted. */
export interface Drag {
  key: string;
  from: number;
  to: number;
  /** Where the finger lifted the row, and how far it has come. */
  startY: number;
  offset: number;
}

/** Where a row that was lifted at `from` would be dropped. Half a row counts downwards. */
export const dropPlace = (from: number, offset: number, rowHeight: number, count: number) =>
  Math.min(count - 1, Math.max(0, from + Math.floor(offset / rowHeight + 0.5)));

/** Where the row at `index` stands meanwhile. */
export function placeDuring({ from, to }: Drag, index: number) {
  if (index === from) return to;
  if (from < index && index <= to) return index - 1;
  return to <= index && index < from ? index + 1 : index;
}
