import { type Href, router, useLocalSearchParams, usePathname } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { goBackOr } from './open-fresh';

/** "/setting/index" is another way to write "/setting"; any other unknown address leads back, or home. */
export function UnknownAddress() {
  const path = usePathname();
  const { 'not-found': _, ...params } = useLocalSearchParams();

  const goOn = useEffectEvent(() => {
    const pathname = path.endsWith('/index') && path.slice(0, -'/index'.length);
    if (pathname) router.dismissTo({ pathname, params } as Href);
    else goBackOr('/');
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each address is looked at anew
  useEffect(() => goOn(), [path]);

  return null;
}
