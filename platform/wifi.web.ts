/*
 * Plays the phone's Wi-Fi in a browser on one shared state object, without touching a real
 * network. A join sets the network that getWifiName then reads, and holders are counted but bind
 * no traffic.
 */
import { pause } from '@/lib/pause';
import { standIns } from './stand-ins';
import type { WifiOutcome, WifiPermission } from './wifi';

const JOIN_MS = 1000;

const state = standIns.wifi;

export const asksForLocalNetwork = () => state.asksForLocalNetwork;

export const getWifiPermission = async (): Promise<WifiPermission> => state.permission;

export async function requestWifiPermission(
  explain: () => Promise<boolean>,
): Promise<WifiPermission> {
  if (await explain()) state.permission = 'granted';
  return state.permission;
}

export async function getWifiName(): Promise<string> {
  if (state.network === null) throw new Error('not on a Wi-Fi');
  return state.network;
}

const isRobot = (name: string) => /^\d{6}[a-z]{3}/i.test(name);

export async function joinWifi(
  names: readonly string[],
  _password: string,
  signal?: AbortSignal,
): Promise<WifiOutcome> {
  if (state.off) return state.off;
  // Without a list in `inRange` the form of the name decides, so '123456abc_R' is found; an empty
  // list finds none.
  const name = names.find((each) => state.inRange?.includes(each) ?? isRobot(each));
  state.joins.push(name ?? '');
  await pause(JOIN_MS);
  if (!name || signal?.aborted) return 'refused';
  state.network = name;
  return 'joined';
}

export const untilTrafficIsOnWifi = (): Promise<void> => state.binding;

export function keepTrafficOnWifi(): () => void {
  state.holders++;
  return () => {
    state.holders--;
  };
}

export async function leaveFormerWifi(): Promise<void> {
  // A network that is not among the recorded joins stays, as does one that still has a holder.
  if (state.holders === 0 && state.joins.includes(state.network ?? '')) state.network = null;
}
