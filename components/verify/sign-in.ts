import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';
import type { LoginPayload } from '@/api/account';
import { tellFailure } from '@/components/page/answers';
import { useUserStore } from '@/stores';

/** Gives the signed-in user, or nothing: the reason was shown, or another sign-in came between. */
export const signIn = (payload: LoginPayload, turn?: AbortSignal) =>
  useUserStore
    .getState()
    .login(payload, turn)
    .catch((error) => {
      tellFailure(error);
      return false as const;
    });

/** `signIn` for a screen whose user gives it up by leaving. */
export function useSignIn() {
  useFocusEffect(useCallback(() => () => void useUserStore.getState().endSignIn(), []));
  return signIn;
}
