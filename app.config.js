const env = process.env;

// The robots and most fleet servers speak plain HTTP.
const plainHttp = {
  android: { usesCleartextTraffic: true },
  ios: { NSAppTransportSecurity: { NSAllowsArbitraryLoads: true } },
};

// The app asks for the one "when in use"; Apple wants a text for all that the package could ask for.
const locationText = "Find the robot's own Wi-Fi";
const locationTexts = {
  locationWhenInUsePermission: locationText,
  locationAlwaysPermission: locationText,
  locationAlwaysAndWhenInUsePermission: locationText,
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
      NSLocalNetworkUsageDescription: 'Operate a robot on its own Wi-Fi',
    },
  },
  android: {
    package: 'com.example.robotapp',
    adaptiveIcon: {
      backgroundColor: '#2459E0',
      foregroundImage: './assets/images/android-icon-foreground.png',
    },
  },
  web: { bundler: 'metro', output: 'single', favicon: './assets/images/favicon.png' },
  plugins: [
    // The map's workshop has routes of its own, so that the app carries none of it.
    // The router's own list of all addresses would lead past the sign-in.
    ['expo-router', { root: env.APP_ROUTES ?? 'routes', sitemap: false }],
    [
      'expo-splash-screen',
      { backgroundColor: '#EFF3FB', image: './assets/images/splash-icon.png', imageWidth: 96 },
    ],
    ['expo-build-properties', { android: plainHttp.android }],
    'expo-secure-store',
    'expo-localization',
    'expo-notifications',
    [
      'expo-camera',
      {
        cameraPermission: 'Scan the code on the robot, or take a profile picture',
        microphonePermission: false,
        recordAudioAndroid: false,
      },
    ],
    ['expo-image-picker', { microphonePermission: false }],
    'react-native-wifi-reborn',
    ['expo-location', locationTexts],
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
