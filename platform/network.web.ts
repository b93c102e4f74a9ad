export const isConnected = async (): Promise<boolean> => globalThis.navigator?.onLine !== false;

/** A browser keeps its address to itself. */
export const getOwnAddress = async (): Promise<string | null> => null;
