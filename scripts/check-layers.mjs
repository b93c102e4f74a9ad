// Imports go down the layers, never up; the app imports no development tool; and only platform/
// touches packages that a browser lacks or plays differently. (Biome finds import circles.)
import { readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { projectFiles, root } from './files.mjs';

const layers = [
  ['routes'],
  ['components'],
  ['stores', 'api', 'api-locale', 'src'],
  ['config', 'locales', 'platform'],
  ['lib'],
];
const tools = ['dev', 'simulator', 'e2e', 'scripts', 'jest'];
const drawing = 'router|asset|font|constants';
const native = new RegExp(
  `^(expo-(?!(${drawing})(/|$))|@react-native-|react-native-(webview|wifi-reborn|view-shot)(/|$))`,
);
const nativeNames = /\b(Alert|BackHandler|NativeModules|PermissionsAndroid)\b/;

const layerOf = (folder) => layers.findIndex((layer) => layer.includes(folder));

function fault(file, names, source) {
  const [folder] = file.split('/');
  const local = source.startsWith('@/')
    ? source.slice(2)
    : source.startsWith('.') && join(dirname(file), source);
  if (local) {
    const [target] = local.split('/');
    if (tools.includes(target)) return 'the app never imports development tools';
    if (layerOf(target) >= 0 && layerOf(target) < layerOf(folder)) {
      return `${folder}/ stands below ${target}/`;
    }
  } else if (folder !== 'platform') {
    if (native.test(source)) return 'only platform/ imports this package';
    if (source === 'react-native' && nativeNames.test(names)) return 'platform/ has a form for it';
  }
}

const imports =
  /(?:^|\n)(?:import|export)\b([^'";]*?)(?:from\s*)?'([^']+)'|\b(?:require|import)\(\s*'([^']+)'/g;
const faults = projectFiles()
  .filter((file) => /\.tsx?$/.test(file) && !/\.test\.tsx?$/.test(file))
  .filter((file) => layerOf(file.split('/')[0]) >= 0)
  .flatMap((file) =>
    [...readFileSync(join(root, file), 'utf8').matchAll(imports)].flatMap(
      ([, names, from, call]) => {
        const why = fault(file, names ?? '', from ?? call);
        return why ? [`${file} imports ${from ?? call}: ${why}`] : [];
      },
    ),
  );

console.log(faults.join('\n'));
process.exitCode = faults.length > 0 ? 1 : 0;
