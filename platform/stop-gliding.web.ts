import type { View } from 'react-native';

const stop = (event: TouchEvent) => event.cancelable && event.preventDefault();

/**
 * After a quick stroke a browser glides on, even where nothing scrolls, and takes the next tap for the
 * end of that: the button below it would not hear of it. React's own listeners can't prevent it.
 */
export function stopGliding(view: View | null) {
  (view as HTMLElement | null)?.addEventListener('touchmove', stop, { passive: false });
}
