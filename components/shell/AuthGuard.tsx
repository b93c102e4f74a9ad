import { usePathname } from 'expo-router';
import {
  CommonActions,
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
import { isLocalMode, isPublicPath, LATER, ROBOT_HOME, ROBOT_LIVE } from './first-route';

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

const isRobotHome = ({ name }: { name: string }) => name === ROBOT_HOME;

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
    // Another link may have opened a page above this one.
    navigation.dispatch((state) => {
      const { key: target, routes } = state;
      const place = routes.findIndex(({ key }) => key === route.key);
      const below = routes.slice(0, Math.max(place, 0));
      if (mayOpen) {
        const hasHome = place < 0 || below.some(isRobotHome);
        const home = hasHome ? [] : [{ name: ROBOT_HOME }];
        const all = [...below, ...home, ...routes.slice(below.length)];
        return CommonActions.reset({
          ...state,
          index: all.length - 1,
          routes: all,
        } as typeof state);
      }
      const isThere = below.at(-1)?.name === 'login/index';
      const action = isThere ? StackActions.pop() : StackActions.replace('login/index');
      return { ...action, source: route.key, target };
    });
  });
  const [isSettled] = useState(
    () => mayOpen && (route.name !== ROBOT_LIVE || navigation.getState().routes.some(isRobotHome)),
  );
  useEffect(() => {
    if (isSettled) return;
    settle();
    const timer = setTimeout(settle, LATER);
    return () => clearTimeout(timer);
  }, [isSettled]);

  return mayOpen ? children : null;
}
