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

function column(rows: Readonly<Record<string, readonly string[]>>, index: number): Catalogue {
  return Object.fromEntries(Object.entries(rows).map(([key, row]) => [key, row[index] ?? key]));
}

export const en_US = { ...column(ROWS, 0), ...column(ENGLISH_AND_CHINESE, 0) };
export const zh_CN = { ...column(ROWS, 1), ...column(ENGLISH_AND_CHINESE, 1) };
export const ja_JP = column(ROWS, 2);
export const ru_RU = column(ROWS, 3);
export const zh_TW = column(ROWS, 4);

export const ko_KR: Catalogue = { ...en_US, ...PARTIAL.ko_KR };
export const de_DE: Catalogue = { ...en_US, ...PARTIAL.de_DE };
export const da_DK: Catalogue = { ...en_US, ...PARTIAL.da_DK };
export const nl_NL: Catalogue = { ...en_US, ...PARTIAL.nl_NL };
export const fi_FI: Catalogue = { ...en_US, ...PARTIAL.fi_FI };
export const it_IT: Catalogue = { ...en_US, ...PARTIAL.it_IT };
export const no_NO: Catalogue = { ...en_US, ...PARTIAL.no_NO };
export const pl_PL: Catalogue = { ...en_US, ...PARTIAL.pl_PL };
export const pt_PT: Catalogue = { ...en_US, ...PARTIAL.pt_PT };
export const es_ES: Catalogue = { ...en_US, ...PARTIAL.es_ES };
export const sv_SE: Catalogue = { ...en_US, ...PARTIAL.sv_SE };
export const fr_FR: Catalogue = { ...en_US, ...PARTIAL.fr_FR };

/** In the order in which the languages are registered. */
export const catalogues = {
  zh_CN,
  en_US,
  zh_TW,
  ru_RU,
  ja_JP,
  ko_KR,
  de_DE,
  da_DK,
  nl_NL,
  fi_FI,
  it_IT,
  no_NO,
  pl_PL,
  pt_PT,
  es_ES,
  sv_SE,
  fr_FR,
} satisfies Record<string, Catalogue>;
