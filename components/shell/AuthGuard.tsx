import { usePathname } from 'expo-router';
import { type PropsWithChildren, useEffect, useEffectEvent } from 'react';
import type { UserInfo } from '@/api/account';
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
