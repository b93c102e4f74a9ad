import { render } from '@testing-library/react-native';
import { ExpoRoot } from 'expo-router';
import { store } from 'expo-router/build/global-state/router-store';
import { getMockContext } from 'expo-router/testing-library';
import { standIns } from '@/platform/stand-ins';
import type { Simulators } from '@/simulator';
import { pointAt } from '@/simulator/in-test';
import { storedSession } from '@/simulator/stored-session';

declare const resetStores: () => void;

interface OpenOptions {
  /** Name of a fleet account (it is also the password) that is signed in already. */
  account?: string;
  /** Nobody has accepted the agreement on this phone yet. */
  newcomer?: boolean;
  /** Secure storage, as it stands when the app starts. */
  secrets?: Record<string, string>;
}

/** The whole app, as it starts at an address. Look at it through `screen`. */
export async function openApp(
  sim: Simulators,
  path: string,
  { account, newcomer, secrets }: OpenOptions = {},
) {
  resetStores();
  pointAt(sim);
  localStorage.clear();
  sessionStorage.clear();
  if (!newcomer) localStorage.setItem('welcome_agreement_confirmed', '1');
  const session = account && (await storedSession(sim.fleet.url, account));
  for (const [key, value] of Object.entries({ ...session, ...secrets })) {
    sessionStorage.setItem(key, value);
  }
  standIns.welcomeMs = 0;
  process.env.EXPO_ROUTER_IMPORT_MODE = 'sync';
  render(<ExpoRoot context={getMockContext('./routes')} location={path} />);
}

/** The address of the screen in front. */
export const pathname = () => store.getRouteInfo().pathname;
