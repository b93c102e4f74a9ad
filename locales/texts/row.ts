/** One text's five full languages, side by side. */
export type Row = readonly [
  en_US: string,
  zh_CN: string,
  ja_JP: string,
  ru_RU: string,
  zh_TW: string,
];

/** Of a row's texts, in their order. */
const LANGUAGES = ['en_US', 'zh_CN', 'ja_JP', 'ru_RU', 'zh_TW'];

/** The smaller languages show such texts in English. */
export const textOf = (row: Row, language: string) => row[LANGUAGES.indexOf(language)] ?? row[0];

/** A text that the other languages show in English. */
export type ShortRow = readonly [en_US: string, zh_CN: string];
