/** What an iPhone shows when it asks the user, by language. Names are as in Info.plist. */
const permissionReasons = require('./locales/permission-reasons.json');

const env = process.env;

const BLUE = '#2459E0';

// The robots and most fleet servers speak plain HTTP.
const plainHttp = {
  android: { usesCleartextTraffic: true },
  ios: { NSAppTransportSecurity: { NSAllowsArbitraryLoads: true } },
};

/** @type {import("expo/config").ExpoConfig} */
const config = {
  name: 'DuroRod',
  slug: 'robot-app',
  scheme: 'robotapp',
  version: '1.0.0',
  orientation: 'portrait',
  icon: './assets/images/icon.png',
  userInterfaceStyle: 'light',
  platforms: ['android', 'ios', 'web'],
  ios: {
    bundleIdentifier: 'com.example.robotapp',
    supportsTablet: true,
    infoPlist: {
      ...plainHttp.ios,
      ...permissionReasons.en,
      // The system's own windows in the app speak the phone's language, whatever the app has.
      CFBundleAllowMixedLocalizations: true,
    },
  },
  android: {
    package: 'com.example.robotapp',
    adaptiveIcon: {
      backgroundColor: BLUE,
      foregroundImage: './assets/images/android-icon-foreground.png',
      monochromeImage: './assets/images/android-icon-monochrome.png',
    },
    // To draw over other apps, which only the developers' menu does.
    blockedPermissions: ['android.permission.SYSTEM_ALERT_WINDOW'],
  },
  locales: Object.fromEntries(
    Object.entries(permissionReasons).map(([language, ios]) => [language, { ios }]),
  ),
  web: { bundler: 'metro', output: 'single', favicon: './assets/images/favicon.png' },
  plugins: [
    // The map's workshop has routes of its own, so that the app carries none of it.
    // The router's own list of all addresses would lead past the sign-in.
    ['expo-router', { root: env.APP_ROUTES ?? 'routes', sitemap: false }],
    [
      'expo-splash-screen',
      { backgroundColor: '#EFF3FB', image: './assets/images/splash-icon.png', imageWidth: 96 },
    ],
    [
      'expo-build-properties',
      // iOS 27 ends apps that open their window outside of a scene.
      { android: plainHttp.android, ios: { enableSceneSupport: true } },
    ],
    // Each package would add reasons for what the app never asks.
    ['expo-secure-store', { faceIDPermission: false }],
    'expo-localization',
    ['expo-notifications', { icon: './assets/images/notification-icon.png', color: BLUE }],
    ['expo-camera', { microphonePermission: false, recordAudioAndroid: false }],
    ['expo-image-picker', { microphonePermission: false }],
    'react-native-wifi-reborn',
    [
      'expo-location',
      {
        locationAlwaysPermission: false,
        locationAlwaysAndWhenInUsePermission: false,
      },
    ],
  ],
  experiments: { typedRoutes: true },
  // Read by config/build.ts, where the defaults stand.
  extra: {
    appVariant: env.APP_VARIANT,
    testServer: env.APP_TEST_SERVER,
    chineseMainlandServer: env.APP_CHINESE_MAINLAND_SERVER,
    japanServer: env.APP_JAPAN_SERVER,
    russiaServer: env.APP_RUSSIA_SERVER,
    russiaTestServer: env.APP_RUSSIA_TEST_SERVER,
    serviceHotline: env.APP_SERVICE_HOTLINE,
    robotWifiPassword: env.APP_ROBOT_WIFI_PASSWORD,
    robotAddresses: env.APP_ROBOT_ADDRESSES,
  },
};

module.exports = config;
