import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';
import type { LoginPayload } from '@/api/account';
import { tellFailure } from '@/components/page/answers';
import { useUserStore } from '@/stores';

const signIn = (payload: LoginPayload) =>
  useUserStore
    .getState()
    .login(payload)
    .catch((error) => {
      tellFailure(error);
      return false as const;
    });

/**
 * Gives the signed-in user, or nothing: the reason was shown, or the user has left the screen and
 * with it the sign-in.
 */
export function useSignIn() {
  useFocusEffect(useCallback(() => () => useUserStore.getState().cancelLogin(), []));
  return signIn;
}
