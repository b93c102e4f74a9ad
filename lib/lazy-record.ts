/** A record whose values are made when they are first asked for. */
export function lazyRecord<Value>(
  keys: readonly string[],
  make: (key: string) => Value,
): Readonly<Record<string, Value>> {
  const record = {};
  for (const key of keys) {
    Object.defineProperty(record, key, {
      enumerable: true,
      configurable: true,
      get() {
        const value = make(key);
        Object.defineProperty(record, key, { value, enumerable: true });
        return value;
      },
    });
  }
  return record;
}
