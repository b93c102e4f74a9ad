import { router, usePathname } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';
import type { CloudSocketEnvelope } from '@/api/realtime';
import { Realtime_WS } from '@/api/realtime';
import { Realtime_WS as Robot_WS } from '@/api-locale/realtime';
import { wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { showAppInfoToastV2, showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { useUserStore } from '@/stores/user-store';
import { isLocalMode } from './first-route';
import { openFresh, openHome } from './open-fresh';

const LOGIN = '/login';
const ROBOT_HOME = '/pages-locale/home';

/** Turns what the server, or the robot, says about the session into navigation. */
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
    // Work on a robot goes on: its own way out leads to the login screen.
    const stays = isLocalMode(path);
    leaving.current = path !== LOGIN && !stays;
    tidyUp?.();
    if (!stays && (path !== LOGIN || router.canDismiss())) openFresh(LOGIN);
  });

  const onOtherLogin = useEffectEvent((frame: CloudSocketEnvelope) =>
    endSession(() => {
      showAppWarningToastV2(wordsOf(frame.message) || t('t_please_login_again'));
      useUserStore.getState().clearAllInfoAndToLogin();
    }),
  );

  const onRobotTaken = useEffectEvent((frame: CloudSocketEnvelope) => {
    // Work on a robot's own network goes on.
    if (path !== '/' && !isLocalMode(path)) openHome();
    const value = wordsOf(frame.name) || t('t_another_user');
    showAppWarningToastV2(t('t_use_device_title', { value }));
  });

  /** A late answer must not bring those back who have left the robot. */
  const onRobotLogout = useEffectEvent(() => {
    if (!isLocalMode(path)) return;
    showAppInfoToastV2(t('t_please_login_again'));
    // To the one in the stack; without one, in the place of this screen.
    if (path !== ROBOT_HOME) router.dismissTo(ROBOT_HOME);
  });

  useEffect(() => {
    const undo = [
      Realtime_WS.on('logout', () => endSession()),
      Realtime_WS.on('otherlogin', (frame: CloudSocketEnvelope) => onOtherLogin(frame)),
      Realtime_WS.on('deviceLoginOut', (frame: CloudSocketEnvelope) => onRobotTaken(frame)),
      Robot_WS.on('logout', () => onRobotLogout()),
    ];
    return () => {
      for (const off of undo) off();
    };
  }, []);
}
