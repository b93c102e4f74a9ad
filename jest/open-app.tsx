import { cleanup, fireEvent, render, screen } from '@testing-library/react-native';
import { ExpoRoot } from 'expo-router';
import { store } from 'expo-router/build/global-state/router-store';
import { getMockContext } from 'expo-router/testing-library';
import type { ComponentType } from 'react';
import type { ReactTestInstance } from 'react-test-renderer';
import { Realtime_WS } from '@/api/realtime';
import { Realtime_WS as Robot_WS } from '@/api-locale/realtime';
import type { openLink } from '@/components/shell/open-link';
import { pause } from '@/lib/pause';
import { i18n } from '@/locales';
import { standIns } from '@/platform/stand-ins';
import type { Simulators } from '@/simulator';
import { pointAt } from '@/simulator/in-test';
import { storedSession } from '@/simulator/stored-session';
import { MapScene } from '@/src/skiav1/view/MapScene';
import { useApiConfigStore, useLocaleUserStore } from '@/stores/locale';

declare const resetStores: () => void;

interface OpenOptions {
  /** Name of a fleet account (it is also the password) that is signed in already. */
  account?: string;
  /** "demo" is signed in on the robot, too. */
  onRobot?: boolean;
  /** Secure storage, as it stands when the app starts. */
  secrets?: Record<string, string>;
  /** In the place of the app's own, by the file of their route: "realtime/index". */
  screens?: Record<string, ComponentType>;
}

/** The whole app, as it starts at an address on a phone without a past. Look at it through `screen`. */
export async function openApp(
  sim: Simulators,
  path: string,
  { account, onRobot, secrets, screens }: OpenOptions = {},
) {
  await i18n.changeLanguage('en_US');
  localStorage.clear();
  sessionStorage.clear();
  localStorage.setItem('welcome_agreement_confirmed', '1');
  const session = account && (await storedSession(sim.fleet.url, account));
  for (const [key, value] of Object.entries({ ...session, ...secrets })) {
    sessionStorage.setItem(key, value);
  }
  await startAgain(sim, path, { onRobot, screens });
}

/** The same on the phone as it is. */
export async function startAgain(
  sim: Simulators,
  path: string,
  { onRobot, screens = {} }: Pick<OpenOptions, 'onRobot' | 'screens'> = {},
) {
  cleanup();
  // React needs a moment to end what it drew.
  await pause();
  Realtime_WS.end();
  Robot_WS.end();
  resetStores();
  pointAt(sim);
  useApiConfigStore.getState().markHydrated(true);
  useLocaleUserStore.getState().markHydrated(true);
  if (onRobot) await useLocaleUserStore.getState().login({ account: 'demo', password: 'demo' });
  standIns.welcomeMs = 0;
  process.env.EXPO_ROUTER_IMPORT_MODE = 'sync';
  render(<ExpoRoot context={routesWith(screens)} location={path} />);
}

function routesWith(screens: Record<string, ComponentType>) {
  const routes = getMockContext('./routes');
  const open = (file: string) => {
    if (file.includes('+native-intent')) return linksOf(routes(file));
    const screen = screens[file.replace(/^\.\/|\.tsx$/g, '')];
    return screen ? { default: screen } : routes(file);
  };
  return Object.assign(open, routes);
}

/** An address at which a test begins is no link from outside. */
const linksOf = ({ redirectSystemPath }: { redirectSystemPath: typeof openLink }) => ({
  redirectSystemPath: (link: Parameters<typeof openLink>[0]) =>
    link.initial ? link.path : redirectSystemPath(link),
});

type Role = 'button' | 'checkbox' | 'link' | 'radio' | 'switch' | 'tab';

/** Presses what has the name, once it is there. Doesn't wait for what follows. */
export async function press(name: string | RegExp, role: Role = 'button') {
  const target = await screen.findByRole(role, { name });
  fireEvent.press(target);
}

/** As a finger does, which the others are not: it may mean another button, see `Pressable`. */
export async function tap(name: string, at: { pageX: number; pageY: number }) {
  const target = await screen.findByRole('button', { name });
  const nativeEvent = { ...at, timestamp: performance.now(), touches: [] };
  fireEvent(target, 'touchStart', { nativeEvent });
  fireEvent.press(target, { nativeEvent });
}

/** The same once it can be pressed: what comes in another's place can't at first. */
export async function pressReady(name: string) {
  fireEvent.press(await screen.findByRole('button', { name, disabled: false }, { timeout: 6000 }));
}

/** Types into a field, once it is there. */
export async function fill(label: string, text: string) {
  const field = await screen.findByLabelText(label);
  fireEvent.changeText(field, text);
}

export async function turnSwitch(label: string, on: boolean) {
  const target = await screen.findByRole('switch', { name: label });
  fireEvent(target, 'valueChange', on);
}

/**
 * Tells each map on the screen its size, as a phone does: a map image counts as loaded once it has been
 * fitted to that. Call it inside of `waitFor`, since the map may come later.
 */
export function layOutMaps() {
  const layout = { width: 390, height: 600 };
  for (const view of screen.UNSAFE_queryAllByType(MapScene)) {
    fireEvent(view.children[0] as ReactTestInstance, 'layout', { nativeEvent: { layout } });
  }
}

/** All that a part of the screen says, in reading order. Icons are left out. */
export function textOf(part: ReactTestInstance): string {
  const read = (node: ReactTestInstance | string): string =>
    typeof node === 'string' ? node : node.children.map(read).join(' ');
  return read(part)
    .replace(/\p{Co}|\p{Cf}/gu, '')
    .replace(/\s+/g, ' ')
    .trim();
}

/** The address of the screen in front. */
export const pathname = () => store.getRouteInfo().pathname;

/** What that address hands to it. */
export const params = () => store.getRouteInfo().params as Record<string, string>;
