const { join } = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// CanvasKit (Skia for the web) is served as a hashed asset of the bundle.
config.resolver.assetExts.push('wasm');

// The browser's bundle holds the app's configuration: a changed setting must not meet an old cache.
config.cacheVersion = JSON.stringify(require('./app.config'));

// Each start would run a thousand modules that the first screens don't need: a phone runs one once something
// of it is used. In a browser the question before unsaved edits would break.
config.transformer.getTransformOptions = async (_entries, { platform }) => ({
  transform: { experimentalImportSupport: true, inlineRequires: platform !== 'web' },
});

// In the map's workshop a browser can also draw like a phone.
if (process.env.APP_ROUTES === 'dev/routes') {
  const canvas = join(__dirname, 'src/skiav1/canvas/SceneCanvas.web.tsx');
  const choice = join(__dirname, 'dev/SceneCanvas.tsx');
  config.resolver.resolveRequest = (context, name, platform) => {
    const found = context.resolveRequest(context, name, platform);
    const isReplaced = found.filePath === canvas && context.originModulePath !== choice;
    return isReplaced ? { ...found, filePath: choice } : found;
  };
}

module.exports = config;
