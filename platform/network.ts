import { addNetworkStateListener, getIpAddressAsync, getNetworkStateAsync } from 'expo-network';
import { toldOnce } from '@/lib/told-once';

/** False only when the phone says that it has no connection. */
export const isConnected = (): Promise<boolean> =>
  getNetworkStateAsync().then(
    (state) => state.isConnected !== false,
    () => true,
  );

/** Tells when a phone without a connection has one again. Returns its own undo. */
export function onReconnected(listener: () => void): () => void {
  // An Android phone that began without one tells nothing before that.
  const tell = toldOnce<boolean | undefined>(undefined, (connected) => connected && listener());
  const subscription = addNetworkStateListener((state) => tell(state.isConnected !== false));
  return () => subscription.remove();
}

/**
 * Whether a server has refused a websocket's handshake, such as for a session that has ended: a phone says
 * so in words alone. One that can't be reached has refused nothing.
 */
export const isRefusal = ({ code, reason }: Pick<CloseEvent, 'code' | 'reason'>) =>
  code !== 1006 || /(response but was '|response code from server: )4/.test(reason);

/** The phone's own IP address, or null when it has none. */
export async function getOwnAddress(): Promise<string | null> {
  const address = await getIpAddressAsync();
  return address && address !== '0.0.0.0' ? address : null;
}
