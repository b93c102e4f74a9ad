/*
 * Checks how the starting language is picked, stored and applied, and how texts take their values.
 * The tests share one `i18n` and the catalogues, so order matters: the first must run before a
 * language change puts further catalogues together, and the third goes back to English for those
 * after it.
 */
import { composedKey, i18n, initLanguage, resolveI18nText } from '.';
import { catalogues } from './catalogues';
import { resolveSystemLanguage } from './system-language';

test('the start puts no other language together than the one that shows', () => {
  // Descriptors are read because they don't call getters: an entry with a getter is not yet put
  // together, and reading its value would change that.
  const made = Object.entries(Object.getOwnPropertyDescriptors(catalogues)).filter(
    ([, { get }]) => !get,
  );
  expect(made.map(([code]) => code)).toEqual(['en_US']);
});

test.each([
  ['zh-Hant-HK, en-US', 'zh_TW'],
  ['zh-HK', 'zh_TW'],
  ['zh-SG', 'zh_CN'],
  ['zh', 'zh_CN'],
  ['en-GB', 'en_US'],
  ['pt-BR', 'pt_PT'],
  ['nb-NO, fr-CA', 'fr_FR'],
  ['nb-NO', 'en_US'],
  ['', 'en_US'],
])('a phone that prefers "%s" starts in %s', (tags, code) => {
  expect(resolveSystemLanguage(tags.split(', '))).toBe(code);
});

test('only a language that the user chose is stored, and only a known one is applied', async () => {
  localStorage.setItem('user-language', 'xx_YY');
  await initLanguage();
  expect([i18n.language, localStorage.getItem('user-language')]).toEqual(['en_US', null]);

  await i18n.changeLanguage('ja_JP');
  expect(localStorage.getItem('user-language')).toBe('ja_JP');

  localStorage.setItem('user-language', 'ko_KR');
  await initLanguage();
  expect(i18n.language).toBe('ko_KR');
  await i18n.changeLanguage('en_US');
});

test('texts take their values as they are, also where the phone knows no plural rules', () => {
  const rules = Intl.PluralRules;
  Object.assign(Intl, { PluralRules: undefined });
  i18n.addResource('en_US', 'translation', 't_sample', '{count} of {name}: {name}');
  // With a count of 3, the default separator "_" would lead to this key. The configured blank
  // makes it "t_sample other", which has no text, so the plain key is used.
  i18n.addResource('en_US', 'translation', 't_sample_other', 'never');
  try {
    const text = i18n.t(composedKey('t_sample'), {
      count: 3,
      name: 'A & <B> {count} $t(t_sample)',
    });
    expect(text).toBe('3 of A & <B> {count} $t(t_sample): A & <B> {count} $t(t_sample)');
  } finally {
    Object.assign(Intl, { PluralRules: rules });
  }
});

test('what is no key, or has no text, stands for itself', () => {
  expect(i18n.t(composedKey('t_none.of: these'))).toBe('t_none.of: these');
  expect(resolveI18nText('Hall 2: t_sample', i18n.t)).toBe('Hall 2: t_sample');
});
