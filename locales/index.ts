import engine from 'i18next';
import { useMemo } from 'react';
import { initReactI18next, useTranslation } from 'react-i18next';
import { lazyRecord } from '@/lib/lazy-record';
import { wordsOf } from '@/lib/values';
import { preferredLanguageTags } from '@/platform/locales';
import { plainStorage } from '@/platform/plain-storage';
import { catalogues, type TextKey } from './catalogues';
import { resolveSystemLanguage } from './system-language';

export { type LanguageOption, languageTypeList, languageTypeObj } from './languages';
export type { TextKey };

/** Placeholder values by name; `lng` names another catalogue for this one lookup. */
type TranslationOptions = Record<string, unknown> & { lng?: string };

type Translate = (key: TextKey, options?: TranslationOptions) => string;

export const i18n: Omit<typeof engine, 't'> & { t: Translate } = engine;

const USER_LANGUAGE_KEY = 'user-language';

engine.use(initReactI18next).init({
  resources: lazyRecord(Object.keys(catalogues), (code) => ({ translation: catalogues[code]! })),
  lng: resolveSystemLanguage(preferredLanguageTags()),
  fallbackLng: 'en_US',
  load: 'currentOnly',
  initAsync: false,
  // Names and texts may hold "." and ":".
  keySeparator: false,
  nsSeparator: false,
  // No text has plural forms, so `count` is a value like any other: no key holds a blank.
  pluralSeparator: ' ',
  interpolation: { prefix: '{', suffix: '}', escapeValue: false },
});

let persisting = false;

i18n.on('languageChanged', (code) => {
  if (persisting) plainStorage.setItem(USER_LANGUAGE_KEY, code).catch(() => {});
});

/** Applies the language that the user chose earlier; from then on every change is stored. */
export async function initLanguage() {
  try {
    const stored = await plainStorage.getItem(USER_LANGUAGE_KEY);
    if (!stored) return;
    if (Object.hasOwn(catalogues, stored)) await i18n.changeLanguage(stored);
    else await plainStorage.removeItem(USER_LANGUAGE_KEY);
  } finally {
    persisting = true;
  }
}

export interface AppTranslation {
  t: Translate;
  i18n: typeof i18n;
  changeLanguage(code: string): Promise<void>;
  currentLanguage: string;
}

export function useAppTranslation(): AppTranslation {
  const { t } = useTranslation();
  return useMemo(
    () => ({
      t: (key, options) => t(key, options ?? {}),
      i18n,
      changeLanguage: async (code) => {
        await i18n.changeLanguage(code);
      },
      currentLanguage: i18n.language,
    }),
    [t],
  );
}

/** For a key that is put together, or comes as data: one without a text shows as it is. */
export const composedKey = (key: string) => key as TextKey;

/** Texts that begin with "t_" are keys; any other stands for itself. */
export const resolveI18nText = (
  text: string | null | undefined,
  t: AppTranslation['t'],
  values?: TranslationOptions,
): string => {
  const words = wordsOf(text);
  return words.startsWith('t_') ? t(composedKey(words), values) : words;
};
