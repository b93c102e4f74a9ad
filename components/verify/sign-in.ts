import type { LoginPayload } from '@/api/account';
import { tellFailure } from '@/components/page/answers';
import { useUserStore } from '@/stores';

/** The signed-in user, or false once the reason was shown. */
export const signIn = (payload: LoginPayload) =>
  useUserStore
    .getState()
    .login(payload)
    .catch((error) => {
      tellFailure(error);
      return false as const;
    });
