import { useFocusEffect } from 'expo-router';
import { useCallback, useEffectEvent } from 'react';
import { onReturnToApp } from '@/platform/foreground';

/** So long a phone that was asleep needs for its network. */
const PAUSE_MS = 1000;

/** What the page in front does when the user comes back to the app. */
export function useAppReturn(onReturn: () => unknown) {
  const act = useEffectEvent(onReturn);
  useFocusEffect(
    useCallback(() => {
      let timer: ReturnType<typeof setTimeout>;
      const undo = onReturnToApp(() => {
        clearTimeout(timer);
        timer = setTimeout(() => act(), PAUSE_MS);
      });
      return () => {
        clearTimeout(timer);
        undo();
      };
    }, []),
  );
}
