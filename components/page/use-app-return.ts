import { useFocusEffect } from 'expo-router';
import { useCallback, useEffectEvent } from 'react';
import { onReturnToApp } from '@/platform/foreground';
import { isConnected, onReconnected } from '@/platform/network';

/** So long a phone that was asleep needs for its network; some need longer. */
const PAUSE_MS = 1000;

/**
 * What the page in front does when the user comes back to the app, and again once there is a network. It
 * doesn't wait for that: on a robot's own Wi-Fi an Android phone may say that it has none.
 */
export function useAppReturn(onReturn: () => unknown) {
  const act = useEffectEvent(onReturn);
  useFocusEffect(
    useCallback(() => {
      let isDue = false;
      let timer: ReturnType<typeof setTimeout>;
      const undos = [
        onReturnToApp(() => {
          clearTimeout(timer);
          timer = setTimeout(async () => {
            act();
            isDue = !(await isConnected());
          }, PAUSE_MS);
        }),
        onReconnected(() => {
          if (isDue) act();
          isDue = false;
        }),
      ];
      return () => {
        clearTimeout(timer);
        for (const undo of undos) undo();
      };
    }, []),
  );
}
