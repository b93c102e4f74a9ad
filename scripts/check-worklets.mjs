// Functions that run on the UI thread call only their like. A browser has one thread for both, and so
// have the tests: a forgotten 'worklet', or a store that is read there, would fail on a phone alone.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { transformSync } from '@babel/core';
import { projectFiles, root } from './files.mjs';

const usesThread = /'worklet'|from 'react-native-(reanimated|gesture-handler|worklets)'/;
/** Packages whose functions run on either thread. */
const packages = /^(react-native-(reanimated|worklets)|@shopify\/react-native-skia)$/;
const marked = /^\s*(?:export )?(?:function|const) (\w+)[^;]*?\{\s*'worklet';/gm;
const named = /^import[^;{]*\{([^}]*)\} from '([^']+)'/gm;

const files = projectFiles()
  .filter((file) => /^(src|components|stores|platform|lib)\/.*\.tsx?$/.test(file))
  .filter((file) => !/\.test\.tsx?$/.test(file))
  .map((file) => ({ file, source: readFileSync(join(root, file), 'utf8') }))
  .filter(({ source }) => usesThread.test(source));

const worklets = new Set(
  files.flatMap(({ source }) => [...source.matchAll(marked)].map(([, name]) => name)),
);

/** The text of every function that the phone hands to its UI thread, with the names it takes along. */
function handedOver({ file, source }) {
  const { code } = transformSync(source, {
    filename: join(root, file),
    babelrc: false,
    configFile: false,
    parserOpts: { plugins: ['typescript', ...(file.endsWith('x') ? ['jsx'] : [])] },
    plugins: ['react-native-worklets/plugin'],
  });
  return [...code.matchAll(/^ {2}code: (".*"),$/gm)].map(([, text]) => {
    const body = JSON.parse(text);
    const taken = body.match(/const\{([^}]*)\}=this\.__closure;/)?.[1] ?? '';
    return { body, taken: taken.split(',').filter(Boolean) };
  });
}

const faults = files.flatMap((module) => {
  const fromPackages = [...module.source.matchAll(named)]
    .filter(([, , from]) => packages.test(from))
    .flatMap(([, names]) => names.match(/\w+/g));
  return handedOver(module).flatMap(({ body, taken }) =>
    taken
      .filter((name) => !worklets.has(name) && !fromPackages.includes(name))
      .filter((name) => new RegExp(`(?<![.\\w])${name}(\\.getState)?\\(`).test(body))
      .map((name) => `${module.file}: ${name} can't be called on the UI thread`),
  );
});

console.log([...new Set(faults)].join('\n'));
process.exitCode = faults.length > 0 ? 1 : 0;
