import { addNetworkStateListener, getIpAddressAsync, getNetworkStateAsync } from 'expo-network';
import { toldOnce } from '@/lib/told-once';

/** False only when the phone says that it has no connection. */
export const isConnected = async (): Promise<boolean> =>
  (await getNetworkStateAsync()).isConnected !== false;

/** Tells when a phone without a connection has one again. Returns its own undo. */
export function onReconnected(listener: () => void): () => void {
  const tell = toldOnce(true, (connected) => connected && listener());
  const subscription = addNetworkStateListener((state) => tell(state.isConnected !== false));
  return () => subscription.remove();
}

/** The phone's own IP address, or null when it has none. */
export async function getOwnAddress(): Promise<string | null> {
  const address = await getIpAddressAsync();
  return address && address !== '0.0.0.0' ? address : null;
}
