import { isObject } from './values';

const sentLengths = new WeakMap<object, number>();

/** How long a list was when it came, with the records that were null: a full page has its full length. */
export const sentLength = (list: unknown): number =>
  Array.isArray(list) ? (sentLengths.get(list) ?? list.length) : 0;

/** In place. Of texts and numbers a null says that one is missing, so that these lists stay as they are. */
function closeGaps(value: object) {
  if (Array.isArray(value)) {
    if (!value.some(isObject)) return;
    let kept = 0;
    for (const item of value) if (item !== null) value[kept++] = item;
    if (kept < value.length) sentLengths.set(value, value.length);
    value.length = kept;
  }
  for (const inner of Object.values(value)) if (isObject(inner)) closeGaps(inner);
}

/**
 * What a backend has sent as text. A null among the records of a list is left out; fields that are null
 * stay, since what is saved goes back whole.
 */
export function readJson(text: string) {
  const value = JSON.parse(text);
  if (isObject(value)) closeGaps(value);
  return value;
}
