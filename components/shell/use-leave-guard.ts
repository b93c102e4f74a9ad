import { useNavigation } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { useState } from 'react';
import { useUserStore } from '@/stores';
import { useUserStore as useRobotUserStore } from '@/stores/locale';

/**
 * While `active`, every way of leaving the screen waits for the user's yes and then goes on. Only the
 * end of a session, with the fleet server or with the robot, is never held: nobody could save any more.
 */
export function useLeaveGuard(active: boolean, ask: () => Promise<boolean>) {
  const navigation = useNavigation();
  const serverEnded = useHasEnded(useUserStore(({ token }) => !!token));
  const robotEnded = useHasEnded(useRobotUserStore(({ token }) => !!token));

  usePreventRemove(active && !serverEnded && !robotEnded, async ({ data }) => {
    if (await ask()) navigation.dispatch(data.action);
  });
}

/** Of a session that was there when the screen opened. */
function useHasEnded(signedIn: boolean) {
  const [wasSignedIn] = useState(signedIn);
  return wasSignedIn && !signedIn;
}
