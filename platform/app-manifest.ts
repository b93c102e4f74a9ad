import Constants from 'expo-constants';

export interface AppManifest {
  version?: string;
  extra?: Record<string, unknown>;
}

/** The app's configuration as it was built. */
export const appManifest: AppManifest = Constants.expoConfig ?? {};
