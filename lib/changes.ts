const isSame = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

/**
 * What a user has changed of a record. `former`: as he opened it, and as he has sent it since, which may be
 * stored though no answer came. Fields of one part go together, as a new start with somebody else's end may
 * be no time at all; without `parts` each field is one.
 */
export function changesOf<T extends object>(
  now: T,
  former: readonly (T | undefined)[],
  parts: readonly (readonly (keyof T)[])[] = Object.keys(now).map((field) => [field as keyof T]),
): Partial<T> {
  const changed = parts.filter((part) =>
    part.some((field) => former.some((record) => !isSame(record?.[field], now[field]))),
  );
  return Object.fromEntries(changed.flat().map((field) => [field, now[field]])) as Partial<T>;
}
