import { buildSettings } from '@/config/build';
import { sendHttp, TransportError } from '@/lib/http';
import { pause } from '@/lib/pause';
import type { TextKey } from '@/locales';
import { visitAppSettings } from '@/platform/app-settings';
import { getOwnAddress, isConnected } from '@/platform/network';
import {
  getWifiName,
  getWifiPermission,
  joinWifi,
  requestWifiPermission,
  type WifiOutcome,
  type WifiPermission,
} from '@/platform/wifi';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { HTTP_PORT } from './api-config-store';

export const DEFAULT_ROBOT_WIFI_PASSWORD = buildSettings.robotWifiPassword;
/** An iPhone joins by the beginning of a name: less may lead to a neighbour's robot. */
export const SERIAL_NUMBER_LENGTH = 17;

const PROBE_MS = 1500;
const READ_NAME_MS = 2500;
const WAIT_MS = 30_000;
const WAIT_AFTER_JOIN_MS = 15_000;
const FIRST_ANSWER_MS = 10_000;
const POLL_MS = 1000;
const PROBE_SPACING_MS = 3000;

/** The address with each part as a plain decimal, or null: what parses a URL reads "010" as 8. */
export function toPlainIpv4(text: string): string | null {
  const parts = text.trim().split('.');
  const valid = parts.length === 4 && parts.every((part) => /^\d+$/.test(part) && +part <= 255);
  return valid ? parts.map(Number).join('.') : null;
}

export const isIpv4Address = (text: string): boolean => toPlainIpv4(text) !== null;

export const buildRobotWifiCandidateIps = (
  addresses: readonly string[] = buildSettings.robotAddresses.split(','),
): string[] => [...new Set(addresses.filter(isIpv4Address))];

/** Whether anything answers there, whatever it says. */
export async function probeRobotWifiHotspotIp(
  address: string,
  port = HTTP_PORT,
  path = '/robot/robotInfo',
  timeout = PROBE_MS,
): Promise<boolean> {
  const url = `http://${address}:${port}${path}`;
  try {
    await sendHttp({ url, method: 'GET', headers: { Accept: 'application/json' }, timeout });
    return true;
  } catch (error) {
    return error instanceof TransportError && typeof error.code === 'number';
  }
}

export interface RobotHotspotResolution {
  robotIp: string | null;
  /** The phone's own. */
  deviceIp?: string;
  candidates: string[];
  /** "fallback": nobody answered, and `robotIp` is only the likeliest address. */
  matchedBy: 'probe' | 'fallback' | 'none';
}

interface ResolveOptions {
  fallbackIps?: readonly string[];
  probePort?: number;
  probePath?: string;
  probeTimeoutMs?: number;
}

async function readDeviceIp(): Promise<string | undefined> {
  const connected = await isConnected();
  const address = connected ? await getOwnAddress().catch(() => null) : null;
  return address ?? undefined;
}

/** Looks for a robot at all its usual addresses at once; the first in their order wins. */
export async function resolveRobotWifiHotspotIp({
  fallbackIps,
  probePort,
  probePath,
  probeTimeoutMs,
}: ResolveOptions = {}): Promise<RobotHotspotResolution> {
  const deviceIp = await readDeviceIp();
  const candidates = buildRobotWifiCandidateIps(fallbackIps);
  const answers = await Promise.all(
    candidates.map((ip) => probeRobotWifiHotspotIp(ip, probePort, probePath, probeTimeoutMs)),
  );
  const answering = candidates.find((_, index) => answers[index]);
  const [likeliest = null] = candidates;
  return {
    robotIp: answering ?? likeliest,
    deviceIp,
    candidates,
    matchedBy: answering ? 'probe' : likeliest ? 'fallback' : 'none',
  };
}

/** The names that the hotspot of this robot may have. */
export function buildRobotWifiSsidCandidates(serialNumber: string): string[] {
  const serial = serialNumber.trim();
  if (!serial) return [];
  const names = [serial, serial.toUpperCase()].flatMap((base) =>
    ['', '_R', ' R', 'R', '_A', ' A', 'A'].map((suffix) => base + suffix),
  );
  return [...new Set(names)];
}

type WifiName = string | null | undefined;

/** Phones report names in quotes, too. */
export const normalizeWifiSsid = (name: WifiName): string =>
  (name ?? '')
    .trim()
    .replace(/^["']+|["']+$/g, '')
    .replace(/\s+/g, ' ')
    .toUpperCase();

/** Whether a network is named like the hotspot of a robot: by a serial number. */
export const isRobotWifiSsid = (name: WifiName): boolean =>
  /^\d{6}[A-Z]{3}[A-Z\d]{3}[A-Z]\d{4}([_ ]?[RA])?$/.test(normalizeWifiSsid(name));

type Obstacle = Exclude<WifiPermission | WifiOutcome, 'granted' | 'open' | 'joined' | 'refused'>;

/** What can keep a phone from the robot's network. */
const OBSTACLES: Record<Obstacle, TextKey> = {
  denied: 't_common_permission_message_wifi_location',
  approximate: 't_wifi_needs_precise_location',
  locationOff: 't_wifi_needs_location',
  wifiOff: 't_wifi_off',
  noWifi: 't_wifi_missing',
};
const LOCATION_PERMISSION: TextKey = 't_common_permission_location';

/** Asks for the location permission where the phone still can. */
async function requestWifiConnectionPermission(): Promise<WifiPermission> {
  const permission = await getWifiPermission();
  return permission === 'open'
    ? requestWifiPermission(() =>
        confirmAppAlert({ title: LOCATION_PERMISSION, message: OBSTACLES.denied }),
      )
    : permission;
}

/** Null when it rejects or takes too long. */
async function within<T>(time: number, answer: Promise<T>): Promise<T | null> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<null>((end) => {
    timer = setTimeout(end, time, null);
  });
  try {
    return await Promise.race([answer, late]);
  } catch {
    return null;
  } finally {
    clearTimeout(timer);
  }
}

/** The name of the phone's Wi-Fi, normalised. May ask for the location permission. */
export async function getCurrentConnectedWifiSsid(): Promise<string | null> {
  const permission = await requestWifiConnectionPermission().catch(() => null);
  if (permission !== 'granted') return null;
  return normalizeWifiSsid(await within(READ_NAME_MS, getWifiName())) || null;
}

interface WaitOptions {
  limitMs?: number;
  pollMs?: number;
  signal?: AbortSignal;
}

/**
 * Whether the phone reaches the robot with this serial number within the time: by the name of its
 * network, or, on a network that is no robot's own, by an address that answers.
 */
export async function waitForRobotWifiConnection(
  serialNumber: string,
  { limitMs = WAIT_MS, pollMs = POLL_MS, signal }: WaitOptions = {},
): Promise<boolean> {
  const expected = buildRobotWifiSsidCandidates(serialNumber).map(normalizeWifiSsid);
  const deadline = Date.now() + limitMs;
  let probedAt = 0;
  while (Date.now() <= deadline && !signal?.aborted) {
    const name = await getCurrentConnectedWifiSsid();
    if (name && expected.includes(name)) return !signal?.aborted;
    // All robots have the same addresses: on another one's network they tell nothing.
    if (!isRobotWifiSsid(name) && Date.now() - probedAt >= PROBE_SPACING_MS) {
      probedAt = Date.now();
      const { matchedBy } = await resolveRobotWifiHotspotIp();
      if (matchedBy === 'probe') return !signal?.aborted;
    }
    if (Date.now() >= deadline) return false;
    await pause(pollMs);
  }
  return false;
}

/** Says what keeps the phone from the network; whether the user has seen to it, and wants to go on. */
async function isMended(obstacle: Obstacle): Promise<boolean> {
  const isAppSetting = obstacle === 'denied' || obstacle === 'approximate';
  const goesOn = await confirmAppAlert({
    title: isAppSetting ? LOCATION_PERMISSION : 't_tip',
    message: OBSTACLES[obstacle],
    confirmLabel: isAppSetting ? 't_setting' : 't_home_qr_scan_retry',
  });
  if (goesOn && isAppSetting) await visitAppSettings();
  return goesOn;
}

/** Joins the robot's own network, whose exact name nobody knows, unless the phone is on it. */
export async function connectToRobotWifi(
  serialNumber: string,
  signal?: AbortSignal,
): Promise<boolean> {
  const names = buildRobotWifiSsidCandidates(serialNumber.toUpperCase());
  if (names.length === 0) return false;
  while (!signal?.aborted) {
    const permission = await requestWifiConnectionPermission();
    const mayJoin = permission === 'granted';
    if (mayJoin && names.includes((await getCurrentConnectedWifiSsid()) ?? '')) break;
    const outcome = mayJoin
      ? await joinWifi(names, DEFAULT_ROBOT_WIFI_PASSWORD, signal)
      : permission;
    if (outcome === 'joined') {
      return waitForRobotWifiConnection(serialNumber, { limitMs: WAIT_AFTER_JOIN_MS, signal });
    }
    if (outcome === 'open' || outcome === 'refused' || !(await isMended(outcome))) return false;
  }
  return !signal?.aborted;
}

/**
 * Where the robot is, right after the phone has joined its network: it may have no address there yet. Takes
 * the likeliest one when nobody answers for a while.
 */
export async function findRobotAfterJoining(signal: AbortSignal): Promise<string | null> {
  const deadline = Date.now() + FIRST_ANSWER_MS;
  while (true) {
    const { robotIp, matchedBy } = await resolveRobotWifiHotspotIp();
    if (matchedBy === 'probe' || signal.aborted || Date.now() >= deadline) return robotIp;
    await pause(POLL_MS);
  }
}
