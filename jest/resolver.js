// Jest takes one resolver: React Native's, with the one of react-native-worklets
// inside it (worklets must resolve to their plain JavaScript files, not *.native.ts).
const reactNative = require('@react-native/jest-preset/jest/resolver');
const worklets = require('react-native-worklets/jest/resolver');

module.exports = (request, options) =>
  reactNative(request, {
    ...options,
    defaultResolver: (r, o) => worklets(r, { ...o, defaultResolver: options.defaultResolver }),
  });
