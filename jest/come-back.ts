import { AppState, type AppStateStatus } from 'react-native';

/** From now on the app can be left: each call leaves it and comes back. */
export function playReturns() {
  const listeners = new Set<(state: AppStateStatus) => void>();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    const tell = listener as (state: AppStateStatus) => void;
    listeners.add(tell);
    return { remove: () => listeners.delete(tell) };
  });
  return () => {
    for (const state of ['background', 'active'] as const) {
      for (const tell of [...listeners]) tell(state);
    }
  };
}
