import type { NavigationProp, ParamListBase } from 'expo-router/react-navigation';

/** The router's own name for the route that draws `routes/_layout`. */
const ROOT_LAYOUT = '__root';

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

/** Whether the user works straight with a robot, on its own network. */
export const isLocalMode = (path: string) => path.startsWith('/pages-locale/');

/**
 * As the stack is first drawn, with nobody signed in: it opens on the login screen, with the public
 * page that a link names above it, and no tab below to go back to.
 */
export function openSignedOut(navigation: NavigationProp<ParamListBase>, path: string) {
  const layout = navigation.getState()?.routes.find(({ name }) => name === ROOT_LAYOUT);
  if (!layout) return;
  const routes: { name: string; params?: object }[] = [{ name: 'login/index' }];
  const linked = layout.state?.routes.at(-1);
  if (linked && !['login/index', '+not-found'].includes(linked.name) && isPublicPath(path)) {
    routes.push({ name: linked.name, params: linked.params });
  }
  navigation.reset({ routes: [{ ...layout, state: { routes } }] });
}
