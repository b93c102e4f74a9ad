/**
 * What a user has changed of a record: where it differs from how he opened it, or from what he has sent since,
 * which may be stored though no answer came. Fields of one part go together: a new start with somebody else's
 * end may be no time at all.
 */
export function changesOf<T extends object>(
  now: T,
  former: readonly T[],
  parts: readonly (readonly (keyof T)[])[],
): Partial<T> {
  const changed = parts.filter((part) =>
    part.some((field) => former.some((record) => record[field] !== now[field])),
  );
  return Object.fromEntries(changed.flat().map((field) => [field, now[field]])) as Partial<T>;
}
