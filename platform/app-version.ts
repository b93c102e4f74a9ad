import { nativeApplicationVersion } from 'expo-application';
import { appManifest } from './app-manifest';

export const appVersion = nativeApplicationVersion ?? appManifest.version ?? '';
