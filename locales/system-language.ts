import { catalogues } from './catalogues';

/** Catalogue codes by the lower-case first part of a language tag. */
const BY_LANGUAGE = new Map(Object.keys(catalogues).map((code) => [code.split('_')[0], code]));
BY_LANGUAGE.set('zh', 'zh_CN');

/** The catalogue for one of the phone's language tags, such as "zh-Hant-TW" or "en-GB". */
function resolveLanguageFromTag(tag: string): string | undefined {
  const code = tag.replaceAll('-', '_');
  if (Object.hasOwn(catalogues, code)) return code;
  const lower = tag.toLowerCase();
  if (/^zh-(hant|tw|hk|mo)/.test(lower)) return 'zh_TW';
  if (/^zh-(hans|cn|sg)/.test(lower)) return 'zh_CN';
  return BY_LANGUAGE.get(lower.split(/[-_]/)[0]);
}

/** The first of the phone's languages for which there is a catalogue. */
export function resolveSystemLanguage(tags: readonly string[]): string {
  for (const tag of tags) {
    const code = resolveLanguageFromTag(tag);
    if (code) return code;
  }
  return 'en_US';
}
