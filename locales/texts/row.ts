/** One text's five full languages, side by side. */
export type Row = readonly [
  en_US: string,
  zh_CN: string,
  ja_JP: string,
  ru_RU: string,
  zh_TW: string,
];

/** A text that the other languages show in English. */
export type ShortRow = readonly [en_US: string, zh_CN: string];
