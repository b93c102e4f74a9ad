/*
 * Keeps text in `localStorage`; being async, the methods turn its exceptions into rejections.
 */
import type { TextStorage } from './plain-storage';

export const plainStorage: TextStorage = {
  getItem: async (key) => localStorage.getItem(key),
  setItem: async (key, value) => localStorage.setItem(key, value),
  removeItem: async (key) => localStorage.removeItem(key),
};
