import { lazyRecord } from '@/lib/lazy-record';
import { COMPOSED_AND_SPARE } from './texts/composed-and-spare';
import { ENGLISH_AND_CHINESE } from './texts/english-and-chinese';
import { FOUNDATION } from './texts/foundation';
import { MAINTENANCE } from './texts/maintenance';
import { MAPS_AND_DEVICES } from './texts/maps-and-devices';
import { PARTIAL } from './texts/partial';
import { PLANNING_AND_TASKS } from './texts/planning-and-tasks';
import { RECORDS_AND_SETTINGS } from './texts/records-and-settings';

/** The texts of one language by their keys. */
export type Catalogue = Readonly<Record<string, string>>;

const ROWS = {
  ...FOUNDATION,
  ...MAPS_AND_DEVICES,
  ...PLANNING_AND_TASKS,
  ...RECORDS_AND_SETTINGS,
  ...MAINTENANCE,
  ...COMPOSED_AND_SPARE,
};

/** What `t` looks up: a misspelt one fails the type check. */
export type TextKey = keyof typeof ROWS | keyof typeof ENGLISH_AND_CHINESE;

/** The languages of a row, in its order. */
const FULL: readonly string[] = ['en_US', 'zh_CN', 'ja_JP', 'ru_RU', 'zh_TW'];

const partial: Readonly<Record<string, Catalogue>> = PARTIAL;

function createCatalogue(code: string): Catalogue {
  const index = FULL.indexOf(code);
  if (index < 0) return { ...catalogues.en_US, ...partial[code] };
  const rows: Readonly<Record<string, readonly string[]>> = {
    ...ROWS,
    ...(index < 2 && ENGLISH_AND_CHINESE),
  };
  return Object.fromEntries(Object.entries(rows).map(([key, row]) => [key, row[index] ?? key]));
}

/** In the order in which the languages are registered. Most are never asked for. */
export const catalogues = lazyRecord(
  ['zh_CN', 'en_US', 'zh_TW', 'ru_RU', 'ja_JP', ...Object.keys(PARTIAL)],
  createCatalogue,
);
