import { i18n } from '@/locales';
import { type Catalogue, catalogues } from '@/locales/catalogues';

/*
 * Names of a numbered series: prefix, number, suffix. A series goes on when the user changes the
 * language: names count that begin with the prefix's translation into any of the app's languages.
 */

interface SerialNameRecord {
  prefix?: string;
  /** Joined to the end of the prefix. */
  separator?: string;
  suffix?: string;
  /** The number is filled with zeros to this width. */
  digits?: number;
  /** The language that the prefix is written in; the app's own when absent. */
  language?: string;
  /** Further texts that count as the prefix in existing names. */
  parsePrefixes?: readonly string[];
}

/** A record, or a pattern whose first run of x stands for the digits, as in "P-xx". */
export type SerialNameFormat = string | SerialNameRecord;

export interface NormalizedSerialNameFormat {
  prefix: string;
  suffix: string;
  digits: number;
  /** Longest first. */
  parsePrefixes: readonly string[];
}

export const DEFAULT_SERIAL_NAME_PATTERN = 'P-xx';

const FALLBACK: NormalizedSerialNameFormat = {
  prefix: 'P-',
  suffix: '',
  digits: 3,
  parsePrefixes: ['P-'],
};

/** `items`: the names in use, or records that hold them in the field `key`. */
export function generateNextSerialName(
  items: readonly unknown[] = [],
  format: SerialNameFormat | null = DEFAULT_SERIAL_NAME_PATTERN,
  key = 'name',
): string {
  const resolved = normalizeSerialNameFormat(format);
  // Read by the resolved record: this also finds the names that go on from a pattern's translation.
  const next = BigInt(getMaxSerialNameIndex(items, resolved, key) + 1);
  return resolved.prefix + String(next).padStart(resolved.digits, '0') + resolved.suffix;
}

/** 0 when no name belongs to the series. */
export function getMaxSerialNameIndex(
  items: readonly unknown[] = [],
  format: SerialNameFormat | null = DEFAULT_SERIAL_NAME_PATTERN,
  key = 'name',
): number {
  const resolved = normalizeSerialNameFormat(format);
  return items.reduce<number>(
    (highest, item) => Math.max(highest, indexOfName(nameOf(item, key), resolved)),
    0,
  );
}

/** 0 for a name outside the series. */
export const parseSerialNameIndex = (
  name: string,
  format: SerialNameFormat | null = DEFAULT_SERIAL_NAME_PATTERN,
): number => indexOfName(name, normalizeSerialNameFormat(format));

export function normalizeSerialNameFormat(
  format: SerialNameFormat | null,
): NormalizedSerialNameFormat {
  if (typeof format === 'string') {
    const [, prefix = '', run, suffix = ''] = format.trim().match(/^(.*?)(x+)(.*)$/i) ?? [];
    return run ? { prefix, suffix, digits: run.length, parsePrefixes: [prefix] } : FALLBACK;
  }
  if (!format) return FALLBACK;

  const base = (format.prefix ?? '') + (format.separator ?? '');
  const prefix = base || FALLBACK.prefix;
  const counted = [
    ...translationsOf(base, format.language || i18n.resolvedLanguage || i18n.language),
    ...(format.parsePrefixes ?? []),
    prefix,
  ];
  return {
    prefix,
    suffix: format.suffix ?? '',
    digits: Math.max(1, format.digits || FALLBACK.digits),
    parsePrefixes: [...new Set(counted)].sort((a, b) => b.length - a.length),
  };
}

function indexOfName(name: string, { parsePrefixes, suffix }: NormalizedSerialNameFormat) {
  const text = name.trim();
  if (!text.endsWith(suffix)) return 0;
  for (const prefix of parsePrefixes) {
    const digits = text.slice(prefix.length, text.length - suffix.length);
    if (text.startsWith(prefix) && /^\d+$/.test(digits)) {
      const index = Number(digits);
      return Number.isFinite(index) ? index : 0;
    }
  }
  return 0;
}

function nameOf(item: unknown, key: string) {
  if (typeof item === 'string') return item;
  if (typeof item !== 'object' || item === null || Array.isArray(item)) return '';
  return String((item as Record<string, unknown>)[key] ?? '');
}

const tables: [string, Catalogue][] = Object.entries(catalogues);

/** What stands, in every language, under the keys that read `prefix` in this one. */
function translationsOf(prefix: string, language: string): string[] {
  const sought = prefix.trim();
  if (!sought) return [];
  const keysIn = (table: Catalogue) =>
    Object.keys(table).filter((key) => table[key]?.trim() === sought);

  const own = catalogueOf(language);
  let keys = own ? keysIn(own) : [];
  if (keys.length === 0) keys = tables.flatMap(([, table]) => keysIn(table));
  return keys.flatMap((key) => tables.map(([, table]) => table[key]?.trim() ?? '')).filter(Boolean);
}

function catalogueOf(language: string): Catalogue | undefined {
  const wanted = language.toLowerCase();
  const [main = ''] = wanted.split(/[-_]/);
  const found =
    tables.find(([code]) => code.toLowerCase() === wanted) ??
    tables.find(([code]) => code.toLowerCase().startsWith(main));
  return found?.[1];
}
