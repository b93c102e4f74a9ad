import { useLayoutEffect, useRef, useState } from 'react';
import type { View } from 'react-native';
import { touchListeners } from '@/platform/touches';
import { counts, hearGone, hearTouch, type PressTarget, REACTION, UNSEEN } from './press-rule';

/**
 * For what can be pressed. `heard` are props of its view; `isMeant`, asked once at each press, says
 * whether that was meant for it. With another name it is another button.
 */
export function usePressRule<Target extends Pick<View, 'getBoundingClientRect'> = View>(
  name?: string,
  onceSeen: boolean | 'at rest' = false,
) {
  const ref = useRef<Target>(null);
  const [rule] = useState(() => {
    const target: PressTarget = { since: 0, place: () => ref.current?.getBoundingClientRect() };
    return {
      heard: { ref, ...touchListeners({ begin: (touch) => hearTouch(touch, target) }) },
      isMeant: (alwaysAfter?: number) => counts(target, alwaysAfter),
      begin: (onceSeen: boolean | 'at rest') => {
        const now = performance.now();
        target.since = now + (onceSeen ? UNSEEN : 0);
        target.answeredSince = onceSeen === true ? now + REACTION : undefined;
      },
      end: () => hearGone(target),
    };
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: it begins anew with each name
  useLayoutEffect(() => rule.begin(onceSeen), [name]);
  useLayoutEffect(() => rule.end, [rule]);
  return rule;
}
