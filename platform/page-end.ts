import { AppState } from 'react-native';

/**
 * Calls back when the app may end without another word: a phone ends it in the background, a browser with
 * its page. What is to be sent then has to go at once. Returns its own undo.
 */
export function onPageEnd(listener: () => void): () => void {
  const subscription = AppState.addEventListener(
    'change',
    (state) => state === 'background' && listener(),
  );
  return () => subscription.remove();
}
