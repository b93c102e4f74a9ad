import { getIpAddressAsync, getNetworkStateAsync } from 'expo-network';

/** False only when the phone says that it has no connection. */
export const isConnected = async (): Promise<boolean> =>
  (await getNetworkStateAsync()).isConnected !== false;

/** The phone's own IP address, or null when it has none. */
export async function getOwnAddress(): Promise<string | null> {
  const address = await getIpAddressAsync();
  return address && address !== '0.0.0.0' ? address : null;
}
