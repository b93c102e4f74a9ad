export const isConnected = async (): Promise<boolean> => globalThis.navigator?.onLine !== false;

export function onReconnected(listener: () => void): () => void {
  globalThis.addEventListener?.('online', listener);
  return () => globalThis.removeEventListener?.('online', listener);
}

/** A browser doesn't tell. */
export const isRefusal = () => true;

/** A browser keeps its address to itself. */
export const getOwnAddress = async (): Promise<string | null> => null;
