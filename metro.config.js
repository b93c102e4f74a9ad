const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// CanvasKit (Skia for the web) is served as a hashed asset of the bundle.
config.resolver.assetExts.push('wasm');

// The browser's bundle holds the app's configuration: a changed setting must not meet an old cache.
config.cacheVersion = JSON.stringify(require('./app.config'));

module.exports = config;
