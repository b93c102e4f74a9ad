import type { AppTranslation, TextKey } from '@/locales';

interface Role {
  /** Role code. */
  value: string;
  label: TextKey;
  label2?: TextKey;
}

/** What an administrator can make of somebody. */
const userTypeList: readonly Role[] = [
  { value: '0', label: 't_usual_user', label2: 't_view_only' },
  { value: '3', label: 't_usual_user', label2: 't_view_edit' },
  { value: '2', label: 't_project_manager' },
];

export interface RoleOption {
  value: string;
  label: string;
}

/** Everybody else than these is an ordinary user, a super administrator included. */
export function roleLabel(code: string | undefined, t: AppTranslation['t']): string {
  const { label, label2 }: Omit<Role, 'value'> = userTypeList.find(
    ({ value }) => value === code,
  ) ?? { label: 't_usual_user' };
  // A line may end before the bracket.
  return label2 ? `${t(label)}\u200b(${t(label2)})` : t(label);
}

export const isSuperAdministrator = (code: unknown) => String(code) === '1';

/** The roles that somebody with the role code `own` may give. */
export const roleOptions = (own: unknown, t: AppTranslation['t']): RoleOption[] =>
  userTypeList
    .filter(({ value }) => value !== '2' || isSuperAdministrator(own))
    .map(({ value }) => ({ value, label: roleLabel(value, t) }));
