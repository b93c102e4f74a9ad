import {
  getForegroundPermissionsAsync,
  hasServicesEnabledAsync,
  type LocationPermissionResponse,
  requestForegroundPermissionsAsync,
} from 'expo-location';
import { Platform } from 'react-native';
import WifiManager from 'react-native-wifi-reborn';
import { logFailure } from '@/lib/log';
import { pause } from '@/lib/pause';
import { getOwnAddress } from './network';
import { plainStorage } from './plain-storage';

const JOIN_SECONDS = 30;
/** Longer than Android takes; an iPhone may never answer. */
const PATIENCE_MS = 60_000;
const ADDRESS_MS = 10_000;
const SEARCH_MS = 5000;
const REBIND_MS = 5000;
const FIRST_BINDING_MS = 1000;

const onAndroid = () => Platform.OS === 'android';

/** An iPhone asks whether an app may reach what is near, and tells nobody that the user has refused. */
export const asksForLocalNetwork = () => !onAndroid();

/**
 * Whether the app may see and join networks, by the location permission. "open": the phone can still ask.
 * "approximate": Android hides the names of networks from an app that knows the location only roughly.
 */
export type WifiPermission = 'granted' | 'open' | 'approximate' | 'denied' | 'locationOff';

async function read({
  granted,
  canAskAgain,
  android,
}: LocationPermissionResponse): Promise<WifiPermission> {
  if (granted) return android?.accuracy === 'coarse' ? 'approximate' : 'granted';
  // An iPhone denies it then, whatever the user has said, and may leave a question unanswered.
  if (!(await hasServicesEnabledAsync())) return 'locationOff';
  return canAskAgain ? 'open' : 'denied';
}

export const getWifiPermission = async () => read(await getForegroundPermissionsAsync());

/** `explain` tells the user why, and answers whether to ask; an iPhone's own question gives the reason. */
export async function requestWifiPermission(
  explain: () => Promise<boolean>,
): Promise<WifiPermission> {
  if (onAndroid() && !(await explain())) return 'open';
  return read(await requestForegroundPermissionsAsync());
}

/** The name of the network that the phone is on; rejects when there is none. May never answer. */
export const getWifiName = (): Promise<string> => WifiManager.getCurrentWifiSSID();

let holders = 0;
let binding: Promise<void> | undefined;
let firstBinding: Promise<unknown> = Promise.resolve();
/** The phone stays on networks that the app joined, and an iPhone returns to them, until the app leaves. */
const joined = new Set<string>();

const JOINED_KEY = 'joined-wifi-networks';

/** They outlive an app that ends there: the next run leaves them. Ends with the last step taken. */
let kept = restoreJoined();

async function restoreJoined() {
  try {
    const names: string[] = JSON.parse((await plainStorage.getItem(JOINED_KEY)) ?? '[]');
    for (const name of names) joined.add(name);
  } catch (error) {
    logFailure('[wifi] reading the joined networks failed:', error);
  }
}

function keepJoined(tried: readonly string[] = []) {
  kept = kept
    .then(() => plainStorage.setItem(JOINED_KEY, JSON.stringify([...joined, ...tried])))
    .catch((error) => logFailure('[wifi] keeping the joined networks failed:', error));
}

/** Leaves the network of a robot at which the app ended, unless the user is back there. */
export async function leaveFormerWifi(): Promise<void> {
  await kept;
  if (holders === 0) await forget([...joined]);
}

/**
 * What came of it: most likely joined, refused by the user or the phone, or what is switched off. "noWifi":
 * the phone is on none, and doesn't say whether its Wi-Fi is on.
 */
export type WifiOutcome = 'joined' | 'refused' | 'wifiOff' | 'noWifi' | 'locationOff';

const OUTCOMES: Record<string, WifiOutcome> = {
  couldNotEnableWifi: 'wifiOff',
  locationServicesOff: 'locationOff',
  // The library reads the network's name at once, which may come later, or not at all.
  unableToConnect: 'joined',
  android10ImmediatelyDroppedConnection: 'joined',
};

let joining: Promise<unknown> = Promise.resolve();

/**
 * Joins the WPA network that has one of these names, all of which begin with the first one. The system
 * asks the user once at most. Whoever has given up stays on no network that is joined later.
 */
export function joinWifi(
  names: readonly string[],
  password: string,
  signal?: AbortSignal,
): Promise<WifiOutcome> {
  // When the time of one ends, the library drops whatever another one has joined meanwhile.
  const own = joining.then(() =>
    Promise.race([
      join(names, password, signal),
      pause(PATIENCE_MS).then((): WifiOutcome => 'refused'),
    ]),
  );
  joining = own;
  return own;
}

async function join(
  names: readonly string[],
  password: string,
  signal?: AbortSignal,
): Promise<WifiOutcome> {
  const [beginning = ''] = names;
  const ssid = onAndroid() ? ((await findInRange(names)) ?? beginning) : undefined;
  if (signal?.aborted) return 'refused';
  // An iPhone doesn't tell which name it was, and forgets one that it doesn't know without a word.
  const tried = ssid === undefined ? names : [ssid];
  keepJoined(tried);
  try {
    if (ssid === undefined) {
      await WifiManager.connectToProtectedSSIDPrefix(beginning, password, false);
    } else {
      const network = { ssid, password, isWEP: false, isHidden: false, timeout: JOIN_SECONDS };
      await WifiManager.connectToProtectedWifiSSID(network);
    }
    return 'joined';
  } catch (error) {
    logFailure('[wifi] joining failed:', error);
    const outcome = OUTCOMES[(error as { code?: string }).code ?? ''] ?? 'refused';
    return outcome !== 'joined' || onAndroid() || (await isOnWifi()) ? outcome : 'noWifi';
  } finally {
    for (const name of tried) joined.add(name);
    if (holders === 0) await release();
    else if (signal?.aborted) await forget(tried);
  }
}

/** Also right after joining, when the phone has no address there yet. */
async function isOnWifi(): Promise<boolean> {
  const deadline = Date.now() + ADDRESS_MS;
  while (!(await getOwnAddress().catch(() => null))) {
    if (Date.now() >= deadline) return false;
    await pause(1000);
  }
  return true;
}

/** The first of the names that Android sees. Whatever keeps it from looking, joining tells it, too. */
async function findInRange(names: readonly string[]): Promise<string | undefined> {
  const find = async () => {
    const networks = await WifiManager.loadWifiList();
    return names.find((name) => networks.some(({ SSID }) => SSID === name));
  };
  try {
    const name = await find();
    if (name) return name;
    // What it saw last may be old. A new search may be refused, or never end.
    await Promise.race([WifiManager.reScanAndLoadWifiList(), pause(SEARCH_MS)]);
    return await find();
  } catch {
    return undefined;
  }
}

/**
 * Android prefers mobile data to a Wi-Fi without internet: until the returned function is called, all
 * traffic of the app goes over the Wi-Fi that the phone is on. Then the phone leaves what was joined.
 */
export function keepTrafficOnWifi(): () => void {
  holders++;
  if (onAndroid()) firstBinding = Promise.race([bind(), pause(FIRST_BINDING_MS)]);
  // What is bound to a network stays bound to it when the phone has left it for another one.
  const timer = onAndroid() ? setInterval(bind, REBIND_MS) : undefined;
  return () => {
    clearInterval(timer);
    holders--;
    if (holders === 0) release();
  };
}

/** Whoever asks before sends over mobile data. There may be no Wi-Fi: then it soon ends, too. */
export async function untilTrafficIsOnWifi(): Promise<void> {
  await firstBinding;
}

function bind() {
  binding ??= bindOnce();
  return binding;
}

async function bindOnce() {
  try {
    // Answers as soon as there is a Wi-Fi, which may be long after the last holder has gone.
    await WifiManager.forceWifiUsageWithOptions(true, { noInternet: true });
    if (holders === 0) await release();
  } catch (error) {
    logFailure('[wifi] binding failed:', error);
  } finally {
    binding = undefined;
  }
}

async function release() {
  try {
    if (onAndroid()) await WifiManager.forceWifiUsageWithOptions(false, { noInternet: false });
  } catch (error) {
    logFailure('[wifi] release failed:', error);
  }
  await forget([...joined]);
}

async function forget(names: readonly string[]) {
  for (const name of names) {
    if (!joined.delete(name)) continue;
    try {
      if (onAndroid()) await WifiManager.isRemoveWifiNetwork(name);
      else await WifiManager.disconnectFromSSID(name);
    } catch (error) {
      logFailure('[wifi] leaving failed:', error);
    }
  }
  if (names.length > 0) keepJoined();
}
