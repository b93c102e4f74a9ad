import { appManifest } from '@/platform/app-manifest';

/** What a deployer supplies; app.config.js fills it from the environment. */
export interface BuildSettings {
  /** Which servers the build offers. */
  appVariant: string;
  testServer: string;
  chineseMainlandServer: string;
  japanServer: string;
  /** A host name that is reached over TLS, like the next one. */
  russiaServer: string;
  russiaTestServer: string;
  /** In its international form. */
  serviceHotline: string;
}

const defaults: BuildSettings = {
  appVariant: 'dev',
  testServer: '127.0.0.1',
  chineseMainlandServer: '127.0.0.1',
  japanServer: '127.0.0.1',
  russiaServer: '',
  russiaTestServer: '',
  serviceHotline: '',
};

/** A setting that is there but empty counts as none. */
const given = Object.entries(appManifest.extra ?? {}).filter(([, value]) => value !== '');

export const buildSettings: Readonly<BuildSettings> = {
  ...defaults,
  ...Object.fromEntries(given),
};
