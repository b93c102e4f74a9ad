import { type PropsWithChildren, useEffect, useState } from 'react';
import { AppState, BackHandler, Platform } from 'react-native';

/** What ends an iPhone's app. No `let`: for Android the bundler would drop it, but not what sets it. */
const app = { close: () => {} };

export function quitApp() {
  if (Platform.OS === 'android') BackHandler.exitApp();
  else app.close();
}

/**
 * Stands around the whole app. An iPhone's app can't end itself: it turns blank, which ends all
 * that its screens had started, and starts anew when the user comes back to it.
 */
export function QuitBoundary({ children }: PropsWithChildren) {
  const [closed, setClosed] = useState(false);

  useEffect(() => {
    app.close = () => setClosed(true);
    const subscription = AppState.addEventListener('change', (state) => {
      if (state === 'background') setClosed(false);
    });
    return () => subscription.remove();
  }, []);

  return closed ? null : children;
}
