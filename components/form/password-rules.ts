import { i18n } from '@/locales';

/** What is wrong with the password, which the text calls by its field's label; "" when it may pass. */
export function validatePassword(password: string, label: string): string {
  if (!password) return i18n.t('t_not_null', { val: label });
  return password.length < 6 || /[\u4E00-\u9FA5\s]/.test(password)
    ? i18n.t('t_password_common_format', { val: label })
    : '';
}

/** The same for a new password that was typed twice. */
export function validateNewPassword(password: string, repeated: string, label: string): string {
  const problem = validatePassword(password, label);
  if (problem) return problem;
  if (!repeated) return i18n.t('t_please_input_sure_pwd');
  return repeated === password ? '' : i18n.t('t_sure_pwd_not_the_same');
}
