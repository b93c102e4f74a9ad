import { useNavigation } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { useState } from 'react';
import { useUserStore } from '@/stores';

/**
 * While `active`, every way of leaving the screen waits for the user's yes and then goes on. Only the
 * end of the session is never held: nobody could save any more.
 */
export function useLeaveGuard(active: boolean, ask: () => Promise<boolean>) {
  const navigation = useNavigation();
  const [signedIn] = useState(() => !!useUserStore.getState().token);
  const sessionEnded = useUserStore(({ token }) => signedIn && !token);

  usePreventRemove(active && !sessionEnded, async ({ data }) => {
    if (await ask()) navigation.dispatch(data.action);
  });
}
