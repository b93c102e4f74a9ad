require('react-native-gesture-handler/jestSetup');
require('react-native-reanimated').setUpTests();

jest.mock('@react-native-async-storage/async-storage', () =>
  require('@react-native-async-storage/async-storage/jest/async-storage-mock'),
);
require('@shopify/react-native-skia/jestSetup');
jest.mock('react-native-webview', () => ({ WebView: require('react-native').View }));
