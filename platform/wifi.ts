import {
  getForegroundPermissionsAsync,
  type LocationPermissionResponse,
  requestForegroundPermissionsAsync,
} from 'expo-location';
import { Platform } from 'react-native';
import WifiManager from 'react-native-wifi-reborn';
import { logFailure } from '@/lib/log';
import { openAppSettings } from './app-settings';
import type { Permission } from './permission';

const JOIN_SECONDS = 30;
const REBIND_MS = 5000;

const onAndroid = () => Platform.OS === 'android';

/** Android hides the names of networks from an app that knows the location only roughly. */
const precise = ({ granted, canAskAgain, android }: LocationPermissionResponse): Permission => ({
  granted: granted && android?.accuracy !== 'coarse',
  canAskAgain,
});

/**
 * The location permission, without which no network can be seen or joined. `explain` tells the user
 * why, and answers whether to ask. Who refused for good is taken to the settings if `mayLeave`.
 */
export async function requestWifiPermission(
  explain: () => Promise<boolean>,
  mayLeave = false,
): Promise<boolean> {
  const { granted, canAskAgain } = precise(await getForegroundPermissionsAsync());
  if (granted) return true;
  if (!canAskAgain) {
    if (mayLeave && (await explain())) await openAppSettings();
    return false;
  }
  // An iPhone's own question gives the reason.
  if (onAndroid() && !(await explain())) return false;
  return precise(await requestForegroundPermissionsAsync()).granted;
}

/** The name of the network that the phone is on; rejects when there is none. May never answer. */
export const getWifiName = (): Promise<string> => WifiManager.getCurrentWifiSSID();

let holders = 0;
let binding = false;
/** The phone stays on a network that the app joined, and an iPhone returns to it, until the app leaves. */
let joined: string | undefined;

/** Joins a WPA network; rejects when that fails. The system may ask the user first. */
export async function joinWifi(name: string, password: string): Promise<void> {
  joined = name;
  try {
    await WifiManager.connectToProtectedWifiSSID({
      ssid: name,
      password,
      isWEP: false,
      isHidden: false,
      timeout: JOIN_SECONDS,
    });
  } finally {
    if (holders === 0) await release();
  }
}

/**
 * Android prefers mobile data to a Wi-Fi without internet: until the returned function is called, all
 * traffic of the app goes over the Wi-Fi that the phone is on. Then the phone leaves what was joined.
 */
export function keepTrafficOnWifi(): () => void {
  holders++;
  bind();
  // What is bound to a network stays bound to it when the phone has left it for another one.
  const timer = setInterval(bind, REBIND_MS);
  return () => {
    clearInterval(timer);
    holders--;
    if (holders === 0) release();
  };
}

async function bind() {
  if (binding || !onAndroid()) return;
  binding = true;
  try {
    // Answers as soon as there is a Wi-Fi, which may be long after the last holder has gone.
    await WifiManager.forceWifiUsageWithOptions(true, { noInternet: true });
    if (holders === 0) await release();
  } catch (error) {
    logFailure('[wifi] binding failed:', error);
  } finally {
    binding = false;
  }
}

async function release() {
  const left = joined;
  joined = undefined;
  try {
    if (onAndroid()) await WifiManager.forceWifiUsageWithOptions(false, { noInternet: false });
    if (!left) return;
    if (onAndroid()) await WifiManager.isRemoveWifiNetwork(left);
    else await WifiManager.disconnectFromSSID(left);
  } catch (error) {
    logFailure('[wifi] release failed:', error);
  }
}
