import type { useNavigationContainerRef } from 'expo-router';

/** They need no signed-in user. */
const PUBLIC_PATHS = [
  '/login',
  '/pages-locale',
  '/language-management',
  '/setting/serverSetting',
  '/privacy/userServer',
  '/privacy/privacyPolicy',
];

export const isPublicPath = (path: string) =>
  PUBLIC_PATHS.some((prefix) => path === prefix || path.startsWith(`${prefix}/`));

/**
 * Before the stack is first drawn, and with nobody signed in: it opens on the login screen, or on
 * the public page that a link names, with no tab below to go back to.
 */
export function openSignedOut(
  navigation: ReturnType<typeof useNavigationContainerRef>,
  path: string,
) {
  const layout = navigation.getRootState()?.routes[0];
  if (!layout) return;
  const linked = isPublicPath(path) ? layout.state?.routes.at(-1) : undefined;
  const { name, params } = linked ?? { name: 'login/index' };
  navigation.resetRoot({ routes: [{ ...layout, state: { routes: [{ name, params }] } }] });
}
