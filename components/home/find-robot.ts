import { useApiConfigStore } from '@/stores/locale';
import {
  getCurrentConnectedWifiSsid,
  isRobotWifiSsid,
  normalizeWifiSsid,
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
 * Stores where the robot is: at the address given, or at one of the usual ones. Without a sign of a
 * robot there, the stored address stays.
 */
export async function findRobot(ip: string, { mayAskForWifi, isHeld }: FindOptions) {
  const address = ip.trim() || (await findUsualAddress(mayAskForWifi));
  if (address && isHeld()) useApiConfigStore.getState().setBaseHttpUrl(address);
}

async function findUsualAddress(mayAskForWifi: boolean): Promise<string | null> {
  const { robotIp, matchedBy } = await resolveRobotWifiHotspotIp();
  if (matchedBy === 'probe') return robotIp;
  const ssid = mayAskForWifi ? await getCurrentConnectedWifiSsid() : null;
  return isRobotWifiSsid(ssid) || isHomeInitWifiWhitelisted(ssid) ? robotIp : null;
}
