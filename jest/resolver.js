// Jest takes one resolver: React Native's, with the one of react-native-worklets
// inside it (worklets must resolve to their plain JavaScript files, not *.native.ts).
const reactNative = require('@react-native/jest-preset/jest/resolver');
const worklets = require('react-native-worklets/jest/resolver');

/**
 * Modules of platform/ whose native side is missing: the browser's form works, and tests can look into
 * it. (`covered` would hide from them what lies below an alert.) They stand here since each change of
 * Jest's settings has every file translated anew.
 */
const playedInTests = [
  'app-manifest',
  'app-settings',
  'cache-file',
  'covered',
  'file-part',
  'network',
  'notifications',
  'plain-storage',
  'public-download',
  'qr-camera',
  'secure-storage',
  'splash',
  'wifi',
  'window-pause',
];
const played = new RegExp(`/platform/(${playedInTests.join('|')})$`);

module.exports = (request, options) =>
  reactNative(request.replace(played, '$&.web'), {
    ...options,
    defaultResolver: (r, o) => worklets(r, { ...o, defaultResolver: options.defaultResolver }),
  });
