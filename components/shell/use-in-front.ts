import { useNavigation } from 'expo-router';
import { useCallback, useEffect, useReducer, useState } from 'react';

/**
 * For a screen that closes, or goes on, after an answer: `if (await inFront()) router.back();`. It
 * waits while another screen covers this one, and gives false once this one has gone.
 *
 * What the caller has set before is drawn by then, so a leave guard that it let go asks nothing.
 */
export function useInFront(): () => Promise<boolean> {
  const navigation = useNavigation();
  const [screen] = useState(() => ({ gone: false, waiting: [] as ((inFront: boolean) => void)[] }));
  const [turn, nextTurn] = useReducer((count: number) => count + 1, 0);

  // One in each turn: it may close the screen, and the next one would close another screen.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a new turn answers
  useEffect(() => {
    if (!navigation.isFocused()) return;
    screen.waiting.shift()?.(true);
    if (screen.waiting.length) setTimeout(nextTurn);
  }, [turn]);

  useEffect(() => navigation.addListener('focus', nextTurn), [navigation]);

  useEffect(() => {
    screen.gone = false;
    return () => {
      screen.gone = true;
      for (const answer of screen.waiting.splice(0)) answer(false);
    };
  }, [screen]);

  return useCallback(
    () =>
      new Promise((answer) => {
        if (screen.gone) return answer(false);
        screen.waiting.push(answer);
        nextTurn();
      }),
    [screen],
  );
}
