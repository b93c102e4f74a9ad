import { router } from 'expo-router';
import {
  CommonActions,
  type NavigationProp,
  type ParamListBase,
  StackActions,
} from 'expo-router/react-navigation';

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

/** It shows what the robot tells its home, which connects to it. */
const ROBOT_LIVE = 'pages-locale/realtime/index';
const ROBOT_HOME = 'pages-locale/home/index';
const LOGIN = 'login/index';

/** The router may not have taken in a screen that is just drawn: then it hears a request again, in ms. */
export const LATER = 100;

/**
 * As the stack is first drawn, with a page that a link names on top: with nobody signed in it opens
 * on the login screen, with no tab to go back to.
 */
export function openFirst(navigation: NavigationProp<ParamListBase>, isSignedIn: boolean) {
  const layout = navigation.getState()?.routes.find(({ name }) => name === ROOT_LAYOUT);
  // Where a link that came during the welcome still waits.
  const { screen, params }: { screen?: string; params?: object } = layout?.params ?? {};
  const linked = screen ? { name: screen, params } : layout?.state?.routes.at(-1);
  const isLive = linked?.name === ROBOT_LIVE;
  if (!layout || (isSignedIn && !screen && !isLive)) return;
  const first = isSignedIn ? '(tabs)' : LOGIN;
  const routes: { name: string; params?: object }[] = [{ name: first }];
  const isOther = linked && !['(tabs)', LOGIN, '+not-found'].includes(linked.name);
  if (isOther && (isSignedIn || isPublicPath(`/${linked.name}`))) {
    routes.push(isLive ? { name: ROBOT_HOME } : { name: linked.name, params: linked.params });
  }
  navigation.reset({ routes: [{ ...layout, params: undefined, state: { routes } }] });
  // In a step of its own, which a browser's way back can undo.
  if (isLive) setTimeout(() => router.push('/pages-locale/realtime'), LATER);
}

type Stack = ReturnType<NavigationProp<ParamListBase>['getState']>;

const isRobotHome = ({ name }: { name: string }) => name === ROBOT_HOME;

/** Whether a screen that opens on the stack needs a robot's home below it, and there is none. */
export const lacksHome = (name: string, { routes }: Stack) =>
  name === ROBOT_LIVE && !routes.some(isRobotHome);

/** Puts a robot's home below the screen of that key, unless there is one. */
export function putHomeBelow(state: Stack, screen: string) {
  const { routes } = state;
  const place = routes.findIndex(({ key }) => key === screen);
  const isMissing = place >= 0 && !routes.slice(0, place).some(isRobotHome);
  const all = isMissing
    ? [...routes.slice(0, place), { name: ROBOT_HOME }, ...routes.slice(place)]
    : routes;
  return CommonActions.reset({ ...state, index: all.length - 1, routes: all } as Stack);
}

/** Puts the login screen in the place of the screen of that key, whatever has opened above it. */
export function giveWayToLogin({ key: target, routes }: Stack, screen: string) {
  const below = routes[routes.findIndex(({ key }) => key === screen) - 1];
  const action = below?.name === LOGIN ? StackActions.pop() : StackActions.replace(LOGIN);
  return { ...action, source: screen, target };
}
