import { languageTypeList } from '@/locales';

/** The robot's own code for a language tag, or null for a language that it does not speak. */
export function normalizeRobotLanguage(tag: string): string | null {
  const text = tag.trim().toLowerCase();
  const [language] = text.split(/[-_]/);
  const known =
    languageTypeList.find(({ code2 }) => code2.toLowerCase() === text) ??
    languageTypeList.find(({ code }) => code.toLowerCase() === text.replaceAll('-', '_')) ??
    languageTypeList.find(({ code }) => language && code.startsWith(`${language}_`));
  return known?.code ?? null;
}
