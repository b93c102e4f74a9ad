import type { SecureStorage } from './secure-storage';
import { standIns } from './stand-ins';

function storage() {
  if (standIns.secureStorage !== 'works')
    throw new Error(`secure storage ${standIns.secureStorage}`);
  return sessionStorage;
}

/** Ends with the tab: a browser has no storage that is closed to whoever uses it next. */
export const secureStorage: SecureStorage = {
  isAvailable: async () => standIns.secureStorage !== 'unavailable',
  getItem: async (key) => storage().getItem(key),
  setItem: async (key, value) => storage().setItem(key, value),
  removeItem: async (key) => storage().removeItem(key),
};
