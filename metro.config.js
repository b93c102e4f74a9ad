const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// CanvasKit (Skia for the web) is served as a hashed asset of the bundle.
config.resolver.assetExts.push('wasm');

module.exports = config;
