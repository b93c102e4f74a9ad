import { useNavigation } from 'expo-router';
import { useCallback, useEffect, useReducer, useState } from 'react';

const increase = (count: number) => count + 1;

/**
 * For a screen that closes, or goes on, after an answer: `if (await inFront()) router.back();`. It
 * waits while another screen covers this one, and gives false once this one has gone.
 *
 * What the caller has set before is drawn by then, so a leave guard that it let go asks nothing.
 */
export function useInFront(): () => Promise<boolean> {
  const navigation = useNavigation();
  const [screen] = useState(() => ({
    gone: false,
    /** Somebody was told yes, and the router may have yet to move. */
    moving: false,
    waiting: [] as ((inFront: boolean) => void)[],
  }));
  const [turn, nextTurn] = useReducer(increase, 0);
  const [pause, makePause] = useReducer(increase, 0);

  // One at a time: it may close the screen, and the next one would close another screen.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a new turn answers
  useEffect(() => {
    if (screen.moving || !navigation.isFocused()) return;
    const answer = screen.waiting.shift();
    if (!answer) return;
    answer(true);
    screen.moving = true;
    setTimeout(makePause);
  }, [turn]);

  // The router moves in an effect like this one: by the next turn it has.
  // biome-ignore lint/correctness/useExhaustiveDependencies: each pause ends once
  useEffect(() => {
    if (!screen.moving) return;
    screen.moving = false;
    nextTurn();
  }, [pause]);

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
