// Functions that run on the UI thread use only their like. A browser has one thread for both, and so
// have the tests: a forgotten 'worklet', or a store that is read there, would fail on a phone alone.
import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { parseSync, transformSync, traverse } from '@babel/core';
import { projectFiles, root } from './files.mjs';

const usesThread = /'worklet'|from 'react-native-(reanimated|gesture-handler|worklets)'/;
/** Packages whose functions run on either thread. */
const packages = /^(react-native-(reanimated|worklets)|@shopify\/react-native-skia)$/;
/** They take a function of the other thread along. */
const bridges = ['scheduleOnRN', 'runOnJS'];

/** A UI-thread function, as a phone gets it: made by a call that hands it what it takes along. */
const isWorklet = (node) =>
  node?.type === 'CallExpression' && /Factory$/.test(node.callee.id?.name ?? '');

/** What a definition gives, as far as it says so. */
function kindOf(node) {
  const value = node.type === 'VariableDeclarator' ? node.init : node;
  if (isWorklet(value)) return 'worklet';
  return /Function/.test(value?.type) ? 'function' : 'unknown';
}

const modules = new Map();

/** A module with its UI-thread functions, and what its own names stand for. */
function read(file) {
  if (modules.has(file)) return modules.get(file);
  const options = {
    filename: join(root, file),
    babelrc: false,
    configFile: false,
    parserOpts: { plugins: ['typescript', ...(file.endsWith('x') ? ['jsx'] : [])] },
  };
  const source = readFileSync(options.filename, 'utf8');
  const plugins = ['react-native-worklets/plugin'];
  const code = usesThread.test(source)
    ? transformSync(source, { ...options, plugins }).code
    : source;
  const module = { worklets: [], kinds: new Map() };
  modules.set(file, module);
  traverse(parseSync(code, options), {
    Program({ scope }) {
      for (const [name, { path }] of Object.entries(scope.bindings)) {
        module.kinds.set(name, kindOf(path.node));
      }
    },
    CallExpression(path) {
      if (isWorklet(path.node)) module.worklets.push(path);
    },
  });
  return module;
}

function fileBehind(source, importer) {
  if (!/^(\.|@\/)/.test(source)) return undefined;
  const path = source.startsWith('@/') ? source.slice(2) : join(dirname(importer), source);
  return ['.ts', '.tsx', '/index.ts', '/index.tsx']
    .map((end) => path + end)
    .find((file) => existsSync(join(root, file)));
}

function kindOfBinding({ kind, path }, file) {
  if (kind === 'param') return 'unknown';
  if (kind !== 'module') return kindOf(path.node);
  const source = path.parent.source.value;
  if (packages.test(source)) return 'worklet';
  const target = fileBehind(source, file);
  return (target && read(target).kinds.get(path.node.imported?.name)) ?? 'unknown';
}

const isCalled = ({ key, parent, parentPath }) =>
  (parent.type === 'CallExpression' && key === 'callee') ||
  (parent.property?.name === 'getState' && parentPath.key === 'callee');

const isHandedOn = ({ key, listKey, parent }) =>
  listKey === 'arguments' && !(key === 0 && bridges.includes(parent.callee.name));

const files = projectFiles()
  .filter((file) => /^(src|components|stores|platform|lib)\/.*\.tsx?$/.test(file))
  .filter((file) => !/\.test\.tsx?$/.test(file))
  .filter((file) => usesThread.test(readFileSync(join(root, file), 'utf8')));

/** Those of objects, too: they are taken out of them by name. */
const workletNames = new Set(
  files.flatMap((file) =>
    read(file).worklets.map(({ parent }) => parent.id?.name ?? parent.key?.name),
  ),
);

/** The first line of a UI-thread function fetches what it takes along: too late for its parameters. */
const isOfParameters = (use, factory) =>
  use.findParent(
    ({ listKey, parentPath }) => listKey === 'params' && parentPath.getFunctionParent() === factory,
  );

function faultOf(name, worklet, file) {
  const binding = worklet.scope.getBinding(name);
  const kind = binding ? kindOfBinding(binding, file) : 'worklet';
  const factory = worklet.get('callee');
  const uses = factory.scope.getBinding(name).referencePaths;
  if (uses.some((use) => isOfParameters(use, factory))) {
    return 'is unknown to the default values of a UI-thread function: set them inside it';
  }
  const isFault =
    kind === 'function'
      ? uses.some((use) => isCalled(use) || isHandedOn(use))
      : kind === 'unknown' && !workletNames.has(name) && uses.some(isCalled);
  return isFault && "can't be used on the UI thread";
}

const faults = files.flatMap((file) =>
  read(file).worklets.flatMap((worklet) =>
    worklet.node.arguments[0].properties
      .map(({ key }) => key.name)
      .map((name) => [name, faultOf(name, worklet, file)])
      .filter(([, fault]) => fault)
      .map(([name, fault]) => `${file}: ${name} ${fault}`),
  ),
);

console.log([...new Set(faults)].join('\n'));
process.exitCode = faults.length > 0 ? 1 : 0;
