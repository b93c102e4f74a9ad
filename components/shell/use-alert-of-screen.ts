import { useNavigationContainerRef } from 'expo-router';
import { useEffect } from 'react';
import { hideAppAlert, useAppAlertStore } from '@/stores/feedback/alert';

interface NavigationState {
  index?: number;
  routes: { key?: string; state?: NavigationState }[];
}

/** The keys of the routes that are in front, from the app's layout to the screen. */
function routesInFront(state?: NavigationState): (string | undefined)[] {
  const route = state?.routes[state.index ?? state.routes.length - 1];
  return route ? [route.key, ...routesInFront(route.state)] : [];
}

/**
 * An alert belongs to the screen that it was raised on and goes with it. A screen may raise one while
 * it opens, before the router tells of the change.
 */
export function useAlertOfScreen() {
  const navigation = useNavigationContainerRef();
  useEffect(() => {
    const inFront = () => routesInFront(navigation.getRootState());
    let raisedOn = inFront().at(-1);
    const stopNoting = useAppAlertStore.subscribe(({ currentAlert }, before) => {
      if (currentAlert !== before.currentAlert) raisedOn = inFront().at(-1);
    });
    const stopWatching = navigation.addListener('state', () => {
      const routes = inFront();
      if (raisedOn && !routes.includes(raisedOn)) hideAppAlert();
      // A screen that the app opens with has no key yet while it does.
      raisedOn = routes.at(-1);
    });
    return () => {
      stopNoting();
      stopWatching();
    };
  }, [navigation]);
}
