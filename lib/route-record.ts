/**
 * The router decodes a parameter once more than it encodes it, which breaks every "%" in it. So a
 * value travels without one: its JSON text is percent-encoded, with "~" in the place of "%".
 */
const write = (value: unknown) =>
  encodeURIComponent(JSON.stringify(value)).replace(/~/g, '%7E').replace(/%/g, '~');

function read(param: string | string[] | undefined): unknown {
  if (typeof param !== 'string') return null;
  try {
    return JSON.parse(decodeURIComponent(param.replace(/~/g, '%')));
  } catch {
    return null;
  }
}

export const writeRecordParam = (record: object) => write(record);

/** The record, or a list of them; null when the parameter holds none. */
export function readRecordParam<T extends object>(param: string | string[] | undefined): T | null {
  const value = read(param);
  return typeof value === 'object' ? (value as T | null) : null;
}

/** For a text that somebody typed, such as a name: it may hold a "%". */
export const writeTextParam = (text: string) => write(text);

/** The text, or "" when the parameter holds none. */
export function readTextParam(param: string | string[] | undefined): string {
  const value = read(param);
  return typeof value === 'string' ? value : '';
}
