import { execFile } from 'node:child_process';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { root, tool } from '../scripts/files.mjs';

const sources = { android: /\.(kt|java)$/, ios: /\.(swift|mm?)$/ };

/** The folders of the native code that a build for the system links in, as the build itself finds them. */
export async function linkedFolders(system) {
  const ask = async (question) => {
    const args = [question, '--platform', system, '--json'];
    const { stdout } = await promisify(execFile)(tool('expo-modules-autolinking'), args, {
      cwd: root,
      maxBuffer: 2 ** 26,
    });
    return JSON.parse(stdout);
  };
  const [expo, others] = await Promise.all([ask('resolve'), ask('react-native-config')]);
  return {
    expo: expo.modules.flatMap(({ projects = [], pods = [] }) => [
      ...projects.map(({ sourceDir }) => sourceDir),
      ...pods.map(({ podspecDir }) => podspecDir),
    ]),
    others: Object.values(others.dependencies).map((dependency) => dependency.root),
  };
}

export const filesIn = (folder, ending) =>
  readdirSync(folder, { recursive: true })
    .filter(
      (file) => ending.test(file) && !/(^|\/)(node_modules|__tests__|\w*[tT]ests?)\//.test(file),
    )
    .map((file) => readFileSync(join(folder, file), 'utf8'));

const kinds = Object.entries({
  string: /\bstring\b/i,
  boolean: /\bboolean\b/i,
  number: /\b(number|int|integer|long|float|double)\b/i,
  list: /\bReadableArray\b/,
  record: /\bReadableMap\b/,
});

/** The kinds of value that parameters ask for, in whatever language, up to the first that isn't simple. */
const kindsIn = (parameters = '') =>
  parameters
    .split(/[<{(]/)[0]
    .replace(/\w*\[[^\]]*\]/g, '')
    .split(',')
    .map((one) => kinds.find(([, type]) => type.test(one.split(':').at(-1)))?.[0]);

/** Expo's modules say it in the same words in Kotlin and in Swift. */
function readExpo(text) {
  const name = /\b(?:Name\(|moduleName = )"(\w+)"/.exec(text)?.[1];
  const functions = text.matchAll(
    /\b(Async)?Function(?:<[^>]*>)?\(\s*"(\w+)"(?:\)\s*(?:Coroutine\s*)?\{\s*\(?([^{}>)]*)(?:->|\) in\b))?/g,
  );
  const classes = text.matchAll(/\bClass\(\s*"?(\w+)/g);
  return {
    name,
    functions: [...functions].map(([, isLater, called, args]) => [
      called,
      { isLater: Boolean(isLater), takes: kindsIn(args) },
    ]),
    classes: [...classes].map(([, called]) => called),
  };
}

/** React Native's own and most others: their native side is made from a specification in TypeScript or Flow. */
function readSpec(text) {
  const name = /\bget(?:Enforcing)?<Spec>\(\s*['"](\w+)/.exec(text)?.[1];
  const body = /interface Spec extends \w+ \{([\s\S]*?)\n\}/.exec(text)?.[1] ?? '';
  const functions = body.split(';').flatMap((member) => {
    const [, called, args] = /^\s*(?:readonly |\+)?(\w+)\??(?:: )?\(([^)]*)/m.exec(member) ?? [];
    const isLater = /(=>|\):)\s*Promise</.test(member);
    return called ? [[called, { isLater, takes: kindsIn(args) }]] : [];
  });
  return { name, functions };
}

/** The old bridge. */
const readBridge = {
  android(text) {
    const functions = text.matchAll(/@ReactMethod\s+(?:public )?(?:void|fun) (\w+)\(([^)]*)/g);
    return {
      name: /getName\(\) \{\s*return "(\w+)"/.exec(text)?.[1],
      functions: [...functions].map(([, called, args]) => [
        called,
        { isLater: /Promise/.test(args), takes: kindsIn(args) },
      ]),
    };
  },
  ios(text) {
    const functions = text.matchAll(/RCT_(?:EXPORT|REMAP)_METHOD\((\w+)([^{]*)/g);
    return {
      name: /RCT_EXPORT_MODULE/.test(text) && /@implementation (\w+)/.exec(text)?.[1],
      functions: [...functions].map(([, called, args]) => [
        called,
        { isLater: /Promise/.test(args), takes: [] },
      ]),
    };
  },
};

/**
 * The kind that Android's views take in a property, by the names of both; under "" for all views. With
 * another one the app ends.
 */
function readProperties(folders) {
  const ofReactNative = join(
    root,
    'node_modules/react-native/ReactAndroid/src/main/java/com/facebook/react',
  );
  const [constants] = filesIn(ofReactNative, /uimanager\/ViewProps\.kt$/);
  const names = Object.fromEntries(
    [...constants.matchAll(/const val (\w+): String = "(\w+)"/g)].map((found) => found.slice(1)),
  );
  const views = {};
  const add = (view, name, kind) => {
    views[view] ??= {};
    views[view][names[name] ?? name] = kind;
  };
  for (const text of filesIn(ofReactNative, /(BaseView|views\/.*)Manager\.(kt|java)$/)) {
    const view = /REACT_CLASS(?:: String)? = "(\w+)"/.exec(text)?.[1] ?? '';
    // A colour may also be a record.
    const setters = text.matchAll(
      /@ReactProp\(\s*name = (?:ViewProps\.)?"?(\w+)(?![^)]*customType)[\s\S]*?\b(?:fun|void) \w+\([^,)]*,([^)]*)\)/g,
    );
    for (const [, name, value] of setters) add(view, name, kindsIn(value)[0]);
  }
  for (const text of folders.flatMap((folder) => filesIn(folder, /ManagerDelegate\.java$/))) {
    const [, view] = /class (\w+)ManagerDelegate/.exec(text);
    const setters = text.matchAll(/case "(\w+)":\s*mViewManager[^;]*?\((\w+)\) value/g);
    for (const [, name, type] of setters) add(view, name, kindsIn(type)[0]);
  }
  return views;
}

/** Skia's things, which are no modules but objects in C++. */
function readSkia(texts) {
  const find = (pattern) => [
    ...new Set(texts.flatMap((text) => [...text.matchAll(pattern)].map(([, name]) => name))),
  ];
  return {
    functions: find(/\b(?:JSI_EXPORT_FUNC\(\w+,|installFunction\()\s*"?(\w+)/g),
    properties: find(/\b(?:JSI_PROPERTY_GET|installReadonlyProperty)\(\s*"?(\w+)/g),
  };
}

export async function readNativeNames(system) {
  const { expo, others } = await linkedFolders(system);
  const reactNative = join(root, 'node_modules/react-native/src/private');
  const collect = (folders, ending, read) => {
    const modules = {};
    for (const text of folders.flatMap((folder) => filesIn(folder, ending))) {
      const { name, functions, classes = [] } = read(text);
      if (!name) continue;
      modules[name] ??= { functions: {}, classes: [] };
      Object.assign(modules[name].functions, Object.fromEntries(functions));
      modules[name].classes.push(...classes);
    }
    return modules;
  };
  return {
    views: system === 'android' ? readProperties(others) : {},
    skia: readSkia(
      filesIn(join(root, 'node_modules/@shopify/react-native-skia/cpp/'), /^(api|rnskia)\/.*\.h$/),
    ),
    expo: collect(expo, sources[system], readExpo),
    react: {
      ...collect(others, sources[system], readBridge[system]),
      ...collect([reactNative, ...others], /Native\w+\.(js|ts)$/, readSpec),
    },
  };
}
