import { appManifest } from '@/platform/app-manifest';

/** What a deployer supplies; app.config.js fills it from the environment. */
interface BuildSettings {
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
  /** Of every robot's own Wi-Fi. */
  robotWifiPassword: string;
  /** Where a robot may answer on its own network: IPv4 addresses between commas, the likeliest first. */
  robotAddresses: string;
}

const defaults: BuildSettings = {
  appVariant: 'dev',
  testServer: '127.0.0.1',
  chineseMainlandServer: '127.0.0.1',
  japanServer: '127.0.0.1',
  russiaServer: '',
  russiaTestServer: '',
  serviceHotline: '',
  robotWifiPassword: 'Mopr4821',
  robotAddresses: '10.42.0.1,192.168.8.188,192.168.100.188',
};

/** A setting that is there but empty counts as none. */
const given = Object.entries(appManifest.extra ?? {}).filter(([, value]) => value !== '');

export const buildSettings: Readonly<BuildSettings> = {
  ...defaults,
  ...Object.fromEntries(given),
};
