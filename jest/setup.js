Object.assign(globalThis, globalThis.nodeNetwork);

// As the phone's own does, it promises an image's size; the preset's expects a callback.
Object.defineProperty(require('react-native').NativeModules, 'ImageLoader', {
  value: { getSize: async () => [320, 240], prefetchImage: async () => true },
});

// React notes for each element where the code made it, which takes a seventh of a test's time.
Object.defineProperty(
  require('react').__CLIENT_INTERNALS_DO_NOT_USE_OR_WARN_USERS_THEY_CANNOT_UPGRADE,
  'recentlyCreatedOwnerStacks',
  { get: () => Number.POSITIVE_INFINITY, set: () => {} },
);

const { requestAnimationFrame } = globalThis;
require('react-native-gesture-handler/jestSetup');
require('react-native-reanimated').setUpTests();
// The animations' own would draw as often as the machine can, so that time barely passes.
globalThis.requestAnimationFrame = requestAnimationFrame;

// Beside other work a first screen may take a while.
require('@testing-library/react-native').configure({ asyncUtilTimeout: 30_000 });

jest.mock('@react-native-async-storage/async-storage', () =>
  require('@react-native-async-storage/async-storage/jest/async-storage-mock'),
);
require('@shopify/react-native-skia/jestSetup');
jest.mock(
  'react-native-safe-area-context',
  () => require('react-native-safe-area-context/jest/mock').default,
);
// Else every icon draws itself once more, outside of what a test waits for.
jest.mock('expo-font', () => ({ ...jest.requireActual('expo-font'), isLoaded: () => true }));
jest.mock('react-native-webview', () => ({ WebView: require('react-native').View }));
// The router's test tools would put a toy in the place of Reanimated, which the map can't run on.
jest.mock('expo-router/build/testing-library/mocks', () => ({}));

// The preset's views and switches lack it. All lie at one place.
require('react').Component.prototype.getBoundingClientRect = () => ({ x: 0, y: 0 });
