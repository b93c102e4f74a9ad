import type { AppManifest } from './app-manifest';

// Expo's bundler writes the manifest here, as JSON text.
export const appManifest: AppManifest = JSON.parse(process.env.APP_MANIFEST ?? '{}');
