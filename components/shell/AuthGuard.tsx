import { usePathname } from 'expo-router';
import type { NavigationProp, ParamListBase } from 'expo-router/react-navigation';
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
import {
  giveWayToLogin,
  isLocalMode,
  isPublicPath,
  LATER,
  lacksHome,
  putHomeBelow,
} from './first-route';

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
 * gives way to the login screen before it is drawn. What lies below stays, such as work on a robot. A
 * robot's live screen gets that robot's home below it, unless there is one.
 */
export function GuardedScreen({ route, navigation, children }: ScreenOfStack) {
  const [mayOpen] = useState(
    () => isPublicPath(`/${route.name}`) || Boolean(useUserStore.getState().token),
  );

  const settle = useEffectEvent(() => {
    const change = mayOpen ? putHomeBelow : giveWayToLogin;
    navigation.dispatch((state) => change(state, route.key));
  });
  const [isSettled] = useState(() => mayOpen && !lacksHome(route.name, navigation.getState()));
  useEffect(() => {
    if (isSettled) return;
    settle();
    const timer = setTimeout(settle, LATER);
    return () => clearTimeout(timer);
  }, [isSettled]);

  return mayOpen ? children : null;
}
