let last = 0;

/**
 * An id for something not saved yet: the prefix and the time in ms, or one more than the last
 * number given, so that two made within a millisecond stay two.
 */
export function createClientId(prefix: string): string {
  last = Math.max(Date.now(), last + 1);
  return `${prefix}${last}`;
}

/** An id for a record that goes to a backend: the name, the time in ms and a random tag. */
export const createRandomId = (name: string) =>
  `${name}_${Date.now()}_${Math.random().toString(16).slice(2, 10)}`;

/** Whether a zone or a point was made in the scene, and no backend knows it yet. */
export const isNewItem = (id: string) => /^(g|point)_/.test(id);
