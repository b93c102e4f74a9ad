// Imports go down the floors, never up; a screen's folder belongs to its routes; the app imports no
// development tool; and only platform/ touches packages that a browser lacks or plays differently.
// (Biome finds import circles.)
import { readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { projectFiles, root } from './files.mjs';

/** The map engine's own floors, from the top. */
const engine = [
  ['view'],
  ['canvas', 'layers'],
  ['editing', 'overlay'],
  ['drawing', 'scene', 'plans'],
  ['dev', 'names'],
  ['converters'],
  ['geometry'],
  ['graphics'],
  ['constants', 'images'],
].map((folders) => folders.map((folder) => `src/skiav1/${folder}`));

/** From the top. */
const floors = [
  ['routes'],
  ['components'],
  ['stores'],
  ['api', 'api-locale'],
  ['src'],
  ...engine,
  ['stores/feedback'],
  ['config', 'locales', 'platform'],
  ['lib'],
];
/** What any screen may use of components/. Every other folder there is a screen's own. */
const shared = [
  'clean-mode',
  'device-list',
  'documents',
  'feedback',
  'form',
  'map-edit',
  'map-info',
  'map-scene',
  'more-functions',
  'page',
  'pickers',
  'plans',
  'recording',
  'remote-control',
  'reports',
  'robot',
  'robot-settings',
  'shell',
  'task-start',
  'theme',
  'verify',
  'welcome',
  'widgets',
];
const tools = ['dev', 'simulator', 'e2e', 'phone', 'random', 'scripts', 'jest'];
const drawing = 'router|asset|font|constants';
/**
 * Catches expo-camera but lets expo-router and expo-router/x pass: after the four exempt names
 * must come a slash or the end.
 */
const native = new RegExp(
  `^(expo-(?!(${drawing})(/|$))|@react-native-|react-native-(webview|wifi-reborn|view-shot)(/|$))`,
);
const nativeNames = /\b(Alert|BackHandler|NativeModules|PermissionsAndroid)\b/;

/** Of two rooms that fit, the lower one lies inside the other. */
const roomOf = (path) => floors.flat().findLast((room) => `${path}/`.startsWith(`${room}/`));
/**
 * A smaller number is a higher floor: routes is 0, components 1.
 */
const floorOf = (room) => floors.findIndex((rooms) => rooms.includes(room));
/**
 * components/login/X gives 'login'; a shared folder or another room gives undefined.
 */
const screenOf = (file) => {
  const [room, folder] = file.split('/');
  return room === 'components' && !shared.includes(folder) ? folder : undefined;
};

/**
 * Gives the first broken rule as text, or undefined. An import of the app's own files becomes a
 * path from the root, so '@/lib/x' and a relative form are judged alike; a package leaves target
 * false.
 */
function fault(file, names, source) {
  const room = roomOf(file);
  const target = source.startsWith('@/')
    ? source.slice(2)
    : source.startsWith('.') && join(dirname(file), source);
  if (target) {
    // Comes before the floors because the tools stand on none: roomOf finds no room for them, and
    // the next check would let them pass.
    if (tools.includes(target.split('/')[0])) return 'the app never imports development tools';
    const below = roomOf(target);
    // Rooms on one floor may import each other, as api and api-locale do; stores importing
    // components is 1 < 2, a fault.
    if (below && floorOf(below) < floorOf(room)) return `${room}/ stands below ${below}/`;
    const screen = screenOf(target);
    if (screen && room !== 'routes' && screen !== screenOf(file)) {
      return 'only routes import the folder of a screen; what several use moves out of it';
    }
  } else if (room !== 'platform') {
    if (native.test(source)) return 'only platform/ imports this package';
    if (source === 'react-native' && nativeNames.test(names)) return 'platform/ has a form for it';
  }
}

/**
 * The first half takes import and export statements, also over several lines, with the names
 * before from; the second takes require and import() of a fixed text. Only single quotes are
 * matched.
 */
const imports =
  /(?:^|\n)(?:import|export)\b([^'";]*?)(?:from\s*)?'([^']+)'|\b(?:require|import)\(\s*'([^']+)'/g;
/**
 * Files outside every floor, the tools among them, are not judged as importers.
 */
const files = projectFiles().filter((file) => /\.tsx?$/.test(file) && roomOf(file));
const read = (file) => readFileSync(join(root, file), 'utf8');

const importFaults = files
  .filter((file) => !/\.test\.tsx?$/.test(file))
  .flatMap((file) =>
    [...read(file).matchAll(imports)].flatMap(([, names, from, call]) => {
      // A require or import() has no names and fills call instead of from.
      const why = fault(file, names ?? '', from ?? call);
      return why ? [`${file} imports ${from ?? call}: ${why}`] : [];
    }),
  );

/**
 * Makes folder and address comparable: high-setting becomes highsetting, which is found in
 * routes/highSetting/index.tsx once that is lowered too.
 */
const plain = (path) => path.toLowerCase().replaceAll('-', '');
const addresses = files.filter((file) => file.startsWith('routes/')).map(plain);
const nameFaults = [...new Set(files.map(screenOf))]
  .filter((folder) => folder && !addresses.some((address) => address.includes(plain(folder))))
  .map(
    (folder) =>
      `components/${folder}: a screen's folder bears a word of its address; name one that any screen may use in scripts/check-layers.mjs`,
  );

const twins = read('platform/twins.ts');
/**
 * For platform/camera.web.ts the twin is camera.web, and twins.ts must hold './camera.web' in
 * single quotes.
 */
const twinFaults = files
  .map((file) => /^platform\/(.*\.web)\.tsx?$/.exec(file)?.[1])
  .filter((twin) => twin && !twins.includes(`'./${twin}'`))
  .map((twin) => `platform/${twin} has no line in platform/twins.ts`);

/**
 * The heading must stay word for word: without it pieces is undefined and the search below throws.
 */
const [, pieces] = read('components/README.md').split('# What is there to use');
const code = projectFiles().filter((file) => /\.tsx?$/.test(file));
/**
 * Full file names and the single words in the code. \w+ stops at a hyphen, so a listed name with
 * one can match only as a file name with its ending.
 */
const words = new Set(
  code.flatMap((file) => [file.split('/').at(-1), ...(read(file).match(/\w+/g) ?? [])]),
);
const listFaults = [...pieces.matchAll(/`([\w-]+(?:\.tsx?)?)`/g)]
  .filter(([, name]) => !words.has(name))
  .map(([name]) => `components/README.md lists ${name}, which no file has`);

const faults = [...importFaults, ...nameFaults, ...twinFaults, ...listFaults];
console.log(faults.join('\n'));
// Setting the code instead of calling exit lets the printed list go out whole.
process.exitCode = faults.length > 0 ? 1 : 0;
