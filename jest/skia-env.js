// React Native's environment plus the real CanvasKit. The wasm file is
// compiled once for each worker, not once for each test file.
const NativeEnvironment = require('@react-native/jest-preset/jest/react-native-env');
const CanvasKitInit = require('canvaskit-wasm/bin/full/canvaskit');

let canvasKit;

/** How the app reaches a server: a phone's ways have no native side here. */
const network = ['fetch', 'Headers', 'Request', 'Response', 'FormData', 'Blob', 'URL'];

module.exports = class SkiaEnvironment extends NativeEnvironment {
  async setup() {
    await super.setup();
    canvasKit ??= CanvasKitInit({});
    this.global.CanvasKit = await canvasKit;
    // React Native replaces them next; jest/setup.js puts them back.
    this.global.nodeNetwork = Object.fromEntries(network.map((name) => [name, globalThis[name]]));
  }

  /** A matcher's error holds what it compared. With an element that is all of React: no worker could report it. */
  handleTestEvent({ error }) {
    delete error?.matcherResult;
  }
};
