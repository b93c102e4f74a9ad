import AsyncStorage from '@react-native-async-storage/async-storage';

export interface TextStorage {
  /** Null for a key that holds nothing. */
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
  removeItem(key: string): Promise<void>;
}

/** Survives restarts; anyone with the phone's files can read it. */
export const plainStorage: TextStorage = AsyncStorage;
