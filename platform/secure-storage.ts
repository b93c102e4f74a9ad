/*
 * Passes text to `expo-secure-store` through the same methods as the plain storage, and adds a
 * check whether the device offers it at all.
 */
import * as SecureStore from 'expo-secure-store';
import type { TextStorage } from './plain-storage';

export interface SecureStorage extends TextStorage {
  isAvailable(): Promise<boolean>;
}

/** Encrypted by the system. */
export const secureStorage: SecureStorage = {
  isAvailable: () => SecureStore.isAvailableAsync(),
  getItem: (key) => SecureStore.getItemAsync(key),
  setItem: (key, value) => SecureStore.setItemAsync(key, value),
  removeItem: (key) => SecureStore.deleteItemAsync(key),
};
