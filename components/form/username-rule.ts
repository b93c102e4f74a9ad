import { i18n } from '@/locales';

/** What is wrong with the user name, or "". */
export function validateUsername(username: string): string {
  if (!username) return i18n.t('t_username_is_not_empty');
  return /^[a-zA-Z][a-zA-Z0-9]{5,17}$/.test(username) ? '' : i18n.t('t_username_format');
}
