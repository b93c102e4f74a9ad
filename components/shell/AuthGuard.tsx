import { usePathname } from 'expo-router';
import {
  type NavigationProp,
  type ParamListBase,
  StackActions,
} from 'expo-router/react-navigation';
import {
  type PropsWithChildren,
  type ReactElement,
  useEffect,
  useEffectEvent,
  useState,
} from 'react';
import type { UserInfo } from '@/api/account';
import { useUserStore } from '@/stores';
import { confirmSession } from './confirm-session';
import { isLocalMode, isPublicPath } from './first-route';

interface AuthGuardProps extends PropsWithChildren {
  initialUserInfo: UserInfo | null;
}

/** Checks the restored session once, when the app opens on a page that needs one. */
export function AuthGuard({ children, initialUserInfo }: AuthGuardProps) {
  const path = usePathname();
  const isInLocalMode = useEffectEvent(() => isLocalMode(path));

  const check = useEffectEvent(() => {
    if (initialUserInfo && !isPublicPath(path)) {
      confirmSession(initialUserInfo, { isLocalMode: () => isInLocalMode() });
    }
  });
  useEffect(() => check(), []);

  return children;
}

interface ScreenOfStack {
  route: { key: string; name: string };
  navigation: NavigationProp<ParamListBase>;
  children: ReactElement;
}

/**
 * A link, or the browser's history, may open any page: with nobody signed in, one that needs a user
 * gives way to the login screen before it is drawn. What lies below stays, such as work on a robot.
 */
export function GuardedScreen({ route, navigation, children }: ScreenOfStack) {
  const [mayOpen] = useState(
    () => isPublicPath(`/${route.name}`) || Boolean(useUserStore.getState().token),
  );

  const leave = useEffectEvent(() => {
    // Another link may have opened a page above this one.
    navigation.dispatch(({ key: target, routes }) => {
      const below = routes[routes.findIndex(({ key }) => key === route.key) - 1];
      const isThere = below?.name === 'login/index';
      const action = isThere ? StackActions.pop() : StackActions.replace('login/index');
      return { ...action, source: route.key, target };
    });
  });
  useEffect(() => {
    if (!mayOpen) leave();
  }, [mayOpen]);

  return mayOpen ? children : null;
}
