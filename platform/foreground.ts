import { AppState, Platform } from 'react-native';
import { toldOnce } from '@/lib/told-once';

/**
 * Tells when the app loses the foreground (false) and when it has it again (true), each once: a call,
 * the lock, another app, the system's own panels. Returns its own undo.
 */
export function onForeground(listener: (inForeground: boolean) => void): () => void {
  const tell = toldOnce(true, listener);
  const subscriptions = [AppState.addEventListener('change', (state) => tell(state === 'active'))];
  if (Platform.OS === 'android') {
    // Android stays "active" under its notification panel. A modal window of the app takes the
    // focus, too: then only "active" tells of the return.
    subscriptions.push(
      AppState.addEventListener('blur', () => tell(false)),
      AppState.addEventListener('focus', () => tell(true)),
    );
  }
  return () => {
    for (const subscription of subscriptions) subscription.remove();
  };
}

/** Tells when the user comes back from another app, or from a locked phone. Returns its own undo. */
export function onReturnToApp(listener: () => void): () => void {
  let isAway = AppState.currentState === 'background';
  const { remove } = AppState.addEventListener('change', (state) => {
    if (state === 'active' && isAway) listener();
    // An iPhone is "inactive" under its own panels, and on the way back.
    isAway = state === 'background' || (isAway && state !== 'active');
  });
  return () => remove();
}
