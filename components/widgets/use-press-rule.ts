import { type RefObject, useState } from 'react';
import type { View } from 'react-native';
import { touchListeners } from '@/platform/touches';
import { counts, hearTouch, type TouchedButton } from './press-rule';

/** For a view that is pressed: what hears its touches, and whether a press on it counts. */
export function usePressRule(view: RefObject<View | null>, isDisabled: boolean) {
  const [button] = useState<TouchedButton>(() => ({
    since: performance.now(),
    place: () => view.current?.getBoundingClientRect(),
  }));
  return {
    touches: touchListeners({ begin: (touch) => !isDisabled && hearTouch(touch, button) }),
    pressCounts: () => counts(button),
  };
}
