import { standIns } from './stand-ins';

const JOIN_MS = 1000;

const state = standIns.wifi;

export async function requestWifiPermission(
  explain: () => Promise<boolean>,
  mayLeave = false,
): Promise<boolean> {
  const { permission } = state;
  if (permission.granted) return true;
  if (permission.canAskAgain) permission.granted = await explain();
  else if (mayLeave && (await explain())) standIns.settingsVisits++;
  return permission.granted;
}

export async function getWifiName(): Promise<string> {
  if (state.network === null) throw new Error('not on a Wi-Fi');
  return state.network;
}

const isInRange = (name: string) =>
  state.inRange ? state.inRange.includes(name) : /^\d{6}[a-z]{3}/i.test(name);

export async function joinWifi(name: string, _password: string): Promise<void> {
  state.joins.push(name);
  await new Promise((joined) => setTimeout(joined, JOIN_MS));
  if (!isInRange(name)) throw new Error(`no network ${name}`);
  state.network = name;
}

export function keepTrafficOnWifi(): () => void {
  state.holders++;
  return () => {
    state.holders--;
  };
}
