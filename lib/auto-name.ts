/**
 * The next free name of a series: the prefix and three digits, or "" once 998 are taken. `items` hold
 * their names in `field`; those without one don't count.
 */
export function getAutoName(
  prefix: string,
  items: readonly Record<string, unknown>[],
  field: string,
): string {
  const taken = new Set<number>();
  for (const { [field]: name } of items) {
    if (typeof name !== 'string' || name.length !== prefix.length + 3) continue;
    if (!name.startsWith(prefix)) continue;
    // biome-ignore lint/correctness/useParseIntRadix: "0x7" takes 7, as "7a" does
    taken.add(Number.parseInt(name.slice(prefix.length)));
  }
  let serial = 1;
  while (taken.has(serial)) serial += 1;
  return serial < 999 ? prefix + String(serial).padStart(3, '0') : '';
}
