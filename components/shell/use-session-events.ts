import { router, usePathname } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';
import type { CloudSocketEnvelope } from '@/api/realtime';
import { Realtime_WS } from '@/api/realtime';
import { useAppTranslation } from '@/locales';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { useUserStore } from '@/stores/user-store';
import { openFresh } from './open-fresh';

const LOGIN = '/login';

/** Turns what the server says about the session into navigation. */
export function useSessionEvents() {
  const path = usePathname();
  const { t } = useAppTranslation();
  /** From the end of a session until the login screen is reached: further ends say nothing new. */
  const leaving = useRef(false);

  useEffect(() => {
    if (path === LOGIN) leaving.current = false;
  }, [path]);

  const endSession = useEffectEvent((tidyUp?: () => void) => {
    if (leaving.current) return;
    leaving.current = path !== LOGIN;
    tidyUp?.();
    if (path !== LOGIN || router.canDismiss()) openFresh(LOGIN);
  });

  const onOtherLogin = useEffectEvent((frame: CloudSocketEnvelope) =>
    endSession(() => {
      showAppWarningToastV2(String(frame.message ?? ''));
      useUserStore.getState().clearAllInfoAndToLogin();
    }),
  );

  const onRobotTaken = useEffectEvent((frame: CloudSocketEnvelope) => {
    if (path !== '/') openFresh('/(tabs)');
    showAppWarningToastV2(t('t_use_device_title', { value: frame.name }));
  });

  useEffect(() => {
    const undo = [
      Realtime_WS.on('logout', () => endSession()),
      Realtime_WS.on('otherlogin', (frame: CloudSocketEnvelope) => onOtherLogin(frame)),
      Realtime_WS.on('deviceLoginOut', (frame: CloudSocketEnvelope) => onRobotTaken(frame)),
    ];
    return () => {
      for (const off of undo) off();
    };
  }, []);
}
