/**
 * The router decodes a parameter once more than it encodes it, which breaks every "%" in it. So a
 * record travels without one: its JSON text is percent-encoded, with "~" in the place of "%".
 */
export function writeRecordParam(record: object): string {
  return encodeURIComponent(JSON.stringify(record)).replace(/~/g, '%7E').replace(/%/g, '~');
}

/** The record, or null when the parameter holds none. */
export function readRecordParam<T extends object>(param: string | string[] | undefined): T | null {
  if (typeof param !== 'string') return null;
  try {
    const value: unknown = JSON.parse(decodeURIComponent(param.replace(/~/g, '%')));
    return typeof value === 'object' && !Array.isArray(value) ? (value as T | null) : null;
  } catch {
    return null;
  }
}
