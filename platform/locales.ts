import { getLocales } from 'expo-localization';

/** The language tags that the phone's owner prefers, in this order. */
export const preferredLanguageTags = (): readonly string[] =>
  getLocales().map((locale) => locale.languageTag);
