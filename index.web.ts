// Must stay first: fast refresh.
import '@expo/metro-runtime';
import { LoadSkiaWeb } from '@shopify/react-native-skia/lib/module/web';
import { Asset } from 'expo-asset';

// Skia's JavaScript reads global.CanvasKit when it is first imported, so no
// route may be evaluated before the wasm file has been compiled.
const wasm = Asset.fromModule(require('canvaskit-wasm/bin/full/canvaskit.wasm')).uri;

LoadSkiaWeb({ locateFile: () => wasm }).then(() => {
  require('expo-router/entry');
});
