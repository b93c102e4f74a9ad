export interface LanguageOption {
  /** The language's own name. */
  text: string;
  /** Of its catalogue. */
  code: string;
  /** Script or language tag. */
  code2: string;
}

/** The languages that the user can choose. */
export const languageTypeList: readonly LanguageOption[] = [
  { text: '简体中文', code: 'zh_CN', code2: 'zh-Hans' },
  { text: '繁體中文', code: 'zh_TW', code2: 'zh-Hant' },
  { text: 'English', code: 'en_US', code2: 'en' },
  { text: '日本語', code: 'ja_JP', code2: 'ja' },
  { text: 'Русский', code: 'ru_RU', code2: 'ru' },
];

export const languageTypeObj: Readonly<Record<string, string>> = {
  zh_CN: '简体中文',
  zh_TW: '繁體中文',
  zh_HK: '繁體中文',
  en_US: 'English',
  ja_JP: '日本語',
  ko_KR: '한국어',
  de_DE: 'Deutsch',
  da_DK: 'Dansk',
  nl_NL: 'Nederlands',
  fi_FI: 'Suomi',
  it_IT: 'Italiano',
  no_NO: 'Norge',
  pl_PL: 'Polski',
  pt_PT: 'Português',
  es_ES: 'Español',
  sv_SE: 'Svenska',
  ru_RU: 'Русский',
  fr_FR: 'Français',
};
