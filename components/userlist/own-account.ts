import type { OrgUser, UserInfo } from '@/api/account';
import { wordsOf } from '@/lib/values';

/**
 * Whether somebody of the organisation is the user himself, who would lock himself out. The server names
 * everybody by user name or phone number.
 */
export function isAccountOf(user: UserInfo | null, { account }: Partial<OrgUser>): boolean {
  const names = [user?.username, user?.phone].map(wordsOf).filter(Boolean);
  return names.includes(wordsOf(account));
}
