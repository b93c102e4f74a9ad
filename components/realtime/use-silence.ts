import { useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { hearOfRobot } from '@/components/robot-commands/hear-of-robot';
import { logFailure } from '@/lib/log';
import { useRobotStore } from '@/stores';

/** From the last report to the first question, in ms. */
const SILENCE = 15_000;
/** From one question to the next, in ms. */
const PAUSE = 30_000;

/**
 * Asks the fleet server whether a robot that reports nothing is still the user's; if not, the app goes
 * home. Else `onAnswer` follows, and the store has what the answer tells.
 */
export function useSilence(onAnswer: () => void) {
  const isFocused = useIsFocused();
  const tell = useEffectEvent(onAnswer);
  useEffect(() => {
    if (!isFocused) return;
    let heardAt = performance.now();
    let timer = setTimeout(look, SILENCE);
    async function look() {
      const left = heardAt + SILENCE - performance.now();
      timer = setTimeout(look, left > 0 ? left : PAUSE);
      if (left > 0) return;
      try {
        if (await hearOfRobot({ silent: true })) tell();
      } catch (error) {
        logFailure('[realtime]', error);
      }
    }
    const stopListening = useRobotStore.subscribe(() => {
      heardAt = performance.now();
    });
    return () => {
      clearTimeout(timer);
      stopListening();
    };
  }, [isFocused]);
}
