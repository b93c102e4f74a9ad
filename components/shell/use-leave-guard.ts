import { useNavigation, usePathname } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { useEffect, useRef, useState } from 'react';
import type { TextKey } from '@/locales';
import { holdHistory } from '@/platform/back';
import { useUserStore } from '@/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { useLocaleUserStore } from '@/stores/locale';
import { isLocalMode } from './first-route';

/** Asks before unsaved edits are left. */
export const confirmLeaving = (
  message: TextKey = 't_shape_edit_unsaved_graphic_message',
  title?: TextKey,
) =>
  confirmAppAlert({
    title,
    message,
    cancelLabel: 't_continue_edit',
    confirmLabel: 't_confirm_leave',
    danger: true,
  });

/**
 * While `active`, every way of leaving the screen waits for the user's yes and then goes on. Only the
 * end of the session that the screen works in, with the fleet server or with the robot, is never held:
 * nobody could save any more. A browser asks by itself before it closes or reloads the page.
 */
export function useLeaveGuard(active: boolean, ask: () => Promise<boolean>) {
  const navigation = useNavigation();
  const [isOnRobot] = useState(isLocalMode(usePathname()));
  const serverKnowsUser = useUserStore(({ token }) => !!token);
  const robotKnowsUser = useLocaleUserStore(({ token }) => !!token);
  const hasEnded = useHasEnded(isOnRobot ? robotKnowsUser : serverKnowsUser);

  const holds = active && !hasEnded;
  usePreventRemove(holds, async ({ data }) => {
    if (await ask()) navigation.dispatch(data.action);
  });

  const latestAsk = useRef(ask);
  useEffect(() => {
    latestAsk.current = ask;
  });
  useEffect(() => {
    if (!holds) return;
    return holdHistory({
      isInFront: () => navigation.isFocused(),
      mayLeave: () => latestAsk.current(),
    });
  }, [holds, navigation]);
}

/** Of a session that was there when the screen opened. */
function useHasEnded(signedIn: boolean) {
  const [wasSignedIn] = useState(signedIn);
  return wasSignedIn && !signedIn;
}
