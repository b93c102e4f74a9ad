import { untilTrafficIsOnWifi } from '@/platform/wifi';
import { useApiConfigStore } from '@/stores/locale';
import { normalizeDeviceHost } from '@/stores/locale/api-config-store';
import {
  getCurrentConnectedWifiSsid,
  isRobotWifiSsid,
  normalizeWifiSsid,
  probeRobotWifiHotspotIp,
  resolveRobotWifiHotspotIp,
} from '@/stores/locale/discovery';

/** Networks on which a robot has its usual address, even when it does not answer at once. */
const KNOWN_NETWORKS = ['QORV'];

const isHomeInitWifiWhitelisted = (ssid: string | null) =>
  KNOWN_NETWORKS.some((name) => normalizeWifiSsid(ssid).startsWith(name));

interface FindOptions {
  /** Whether the phone may ask for the permission that reading the network's name needs. */
  mayAskForWifi: boolean;
  /** Nothing is stored once it says no. */
  isHeld: () => boolean;
}

/**
 * Stores where the robot is: at the address given, or at one of the usual ones. The stored address stays
 * while anything answers there, since whoever gets another one also gets the user's token; and it stays
 * without a sign of a robot elsewhere.
 */
export async function findRobot(ip: string, { mayAskForWifi, isHeld }: FindOptions) {
  const address = ip.trim() || (await findUsualAddress(mayAskForWifi));
  if (address && isHeld()) useApiConfigStore.getState().setBaseHttpUrl(address);
}

async function findUsualAddress(mayAskForWifi: boolean): Promise<string | null> {
  await untilTrafficIsOnWifi();
  const stored = normalizeDeviceHost(useApiConfigStore.getState().baseHttpUrl);
  if (stored && (await probeRobotWifiHotspotIp(stored))) return null;
  const { robotIp, matchedBy } = await resolveRobotWifiHotspotIp();
  if (matchedBy === 'probe') return robotIp;
  const ssid = mayAskForWifi ? await getCurrentConnectedWifiSsid() : null;
  return isRobotWifiSsid(ssid) || isHomeInitWifiWhitelisted(ssid) ? robotIp : null;
}
