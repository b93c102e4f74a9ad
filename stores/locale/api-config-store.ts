import { create } from 'zustand';
import { logFailure } from '@/lib/log';
import { textOf } from '@/lib/values';
import { readStorageJson, removeStorageItem, writeStorageJson } from '@/stores/storage';

const KEY = 'locale-api-config-storage';
export const HTTP_PORT = 29876;
const WEBSOCKET_PORT = 29997;

/** Where the robot is. Both addresses are of one host, or "". */
interface LocalApiConfig {
  baseHttpUrl: string;
  baseWebsocketUrl: string;
  /** The stored addresses were read, or can't be. */
  hasHydrated: boolean;
}

interface LocalApiConfigActions {
  /** Takes a host with or without scheme, port and path; "" forgets the robot. */
  setBaseHttpUrl(input: string): void;
  clearBaseHttpUrl(): void;
  markHydrated(hasHydrated: boolean): void;
}

/** The bare host of what somebody typed, or "". */
export function normalizeDeviceHost(input: string): string {
  const text = input.trim();
  if (!text) return '';
  try {
    return new URL(/^[a-z]+:\/\//i.test(text) ? text : `http://${text}`).hostname.trim();
  } catch {
    return text
      .replace(/^[a-z]+:\/\//i, '')
      .replace(/\/.*$/, '')
      .replace(/:\d+$/, '')
      .trim();
  }
}

const addressesOf = (host: string) => ({
  baseHttpUrl: host && `http://${host}:${HTTP_PORT}`,
  baseWebsocketUrl: host && `ws://${host}:${WEBSOCKET_PORT}/robot`,
});

/** Before it, nobody has named an address in this run. */
let isNamed = false;

export const useApiConfigStore = create<LocalApiConfig & LocalApiConfigActions>((set, get) => ({
  baseHttpUrl: '',
  baseWebsocketUrl: '',
  hasHydrated: false,
  setBaseHttpUrl(input) {
    isNamed = true;
    set(addressesOf(normalizeDeviceHost(input)));
    const { baseHttpUrl, baseWebsocketUrl } = get();
    if (baseHttpUrl) writeStorageJson(KEY, { baseHttpUrl, baseWebsocketUrl });
    else removeStorageItem(KEY);
  },
  clearBaseHttpUrl: () => get().setBaseHttpUrl(''),
  markHydrated: (hasHydrated) => set({ hasHydrated }),
}));

async function hydrateLocaleApiConfigStore() {
  const { markHydrated } = useApiConfigStore.getState();
  try {
    const stored = await readStorageJson<Record<keyof LocalApiConfig, unknown>>(KEY);
    if (stored && !isNamed) {
      useApiConfigStore.setState({
        baseHttpUrl: textOf(stored.baseHttpUrl),
        baseWebsocketUrl: textOf(stored.baseWebsocketUrl),
      });
    }
  } catch (error) {
    logFailure('[store-locale/useApiConfigStore] reading the stored address failed:', error);
  }
  markHydrated(true);
}

hydrateLocaleApiConfigStore();
