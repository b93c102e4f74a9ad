// npm test                everything: checks, tests, and runs of the built app in a browser
// npm test -- NAME        only the tests and runs that have NAME in their path, or else in their title
// npm test -- phone       only what a phone would show
// npm test -- --bundles   everything, and what a phone would show
import { cpSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import {
  buildForPhones,
  buildForRuns,
  buildsOf,
  expoEnvironment,
  inBackground,
} from './bundles.mjs';
import { projectFiles, root, tool } from './files.mjs';
import { main, Problem, run, withProgress } from './processes.mjs';
import { checkNode, installChromium, installPackages } from './setup.mjs';

async function check(command, ...args) {
  const { code, output } = await run(command, args, { env: expoEnvironment });
  return { passed: code === 0 ? 1 : 0, failed: code === 0 ? 0 : 1, output };
}

async function types() {
  // Writes the types of the routes, which links are checked against.
  const routes = await check(tool('expo'), 'customize', 'tsconfig.json');
  return routes.failed ? routes : check(tool('tsc'), '--noEmit');
}

const workerOptions = [
  // Every processor has a test to run, so none has time to help another with its memory and its code.
  '--single-threaded',
  // What a test leaves behind dies young, and is cheaper to clear away with some room for it.
  '--min-semi-space-size=32',
  '--max-semi-space-size=64',
  // The next test file runs the same code. Few of its functions run often enough to be worth a better translation.
  '--no-flush-bytecode',
  '--interrupt-budget=600000',
];

async function jest(config, ...args) {
  const report = join(root, '.cache', `${config.replace('/', '-')}.json`);
  rmSync(report, { force: true });
  const { code, output } = await run(process.execPath, [
    ...workerOptions,
    tool('jest'),
    '--config',
    config,
    '--json',
    '--outputFile',
    report,
    ...args,
  ]);
  try {
    const counts = JSON.parse(readFileSync(report, 'utf8'));
    const failed = counts.numFailedTests + counts.numRuntimeErrorTestSuites;
    return { passed: counts.numPassedTests, failed: failed || Number(code !== 0), output };
  } catch {
    return { passed: 0, failed: 1, output };
  }
}

const tests = (...args) => jest('jest.config.js', ...args);

async function browserRuns(...args) {
  await Promise.all([installChromium(), buildForRuns()]);
  return jest('e2e/jest.config.js', ...args);
}

async function phoneRuns() {
  const folder = await buildForPhones();
  const { output } = await run(tool('tsx'), ['phone/run.mjs', folder], inBackground);
  const [, passed, failed] = /(\d+) passed, (\d+) failed\n$/.exec(output) ?? [output, 0, 1];
  return { passed: Number(passed), failed: Number(failed), output };
}

/** What Android Studio and Xcode open, laid out in a copy: a checkout may have its own. */
async function nativeProjects() {
  const libraries = await check(process.execPath, 'scripts/check-gradle.mjs');
  if (libraries.failed) return libraries;
  const copy = mkdtempSync(join(tmpdir(), 'robot-app-'));
  try {
    for (const file of projectFiles()) cpSync(join(root, file), join(copy, file));
    symlinkSync(join(root, 'node_modules'), join(copy, 'node_modules'));
    // Expo leaves its template among the temporary files.
    const made = await check(
      'env',
      `TMPDIR=${copy}`,
      tool('expo'),
      'prebuild',
      copy,
      '--no-install',
    );
    return made.failed ? made : check(process.execPath, 'scripts/check-iphone.mjs', copy);
  } finally {
    rmSync(copy, { recursive: true, force: true });
  }
}

const onPhones = { 'phone runs': phoneRuns, 'native projects': nativeProjects };

function everything(withBundles) {
  return {
    'lint and format': () => check(tool('biome'), 'check', '--error-on-warnings', '.'),
    layers: () => check(process.execPath, 'scripts/check-layers.mjs'),
    'UI thread': () => check(process.execPath, 'scripts/check-worklets.mjs'),
    types,
    tests,
    'browser runs': browserRuns,
    ...(withBundles && onPhones),
  };
}

function matching(name) {
  if (name === 'phone') return onPhones;
  const all = projectFiles().filter((file) => /\.(test\.tsx?|run\.ts)$/.test(file));
  const has = (text) => text.toLowerCase().includes(name.toLowerCase());
  const byPath = all.filter(has);
  const files = byPath.length
    ? byPath
    : all.filter((file) => has(readFileSync(join(root, file), 'utf8')));
  if (files.length === 0) throw new Problem(`No test has "${name}" in its path or its title.`);
  const title = byPath.length ? [] : ['-t', name.replace(/[^\w\s]/g, '\\$&')];
  const isRun = (file) => file.endsWith('.run.ts');
  const runs = files.filter(isRun);
  if (runs.length) process.env.RUNS_OPEN = buildsOf(runs).join(' ');
  const others = files.filter((file) => !isRun(file));
  return {
    ...(others.length && { tests: () => tests(...title, '--runTestsByPath', ...others) }),
    ...(runs.length && {
      'browser runs': () => browserRuns(...title, '--runTestsByPath', ...runs),
    }),
  };
}

main(async () => {
  const args = process.argv.slice(2);
  checkNode();
  await installPackages();
  const withBundles = args.includes('--bundles');
  const steps =
    args.length > 0 && !withBundles ? matching(args.join(' ')) : everything(withBundles);

  const results = await Promise.all(
    Object.entries(steps).map(async ([title, step]) => {
      const since = performance.now();
      const result = await withProgress(title, step).catch((error) => ({
        passed: 0,
        failed: 1,
        output: error instanceof Problem ? error.message : error.stack,
      }));
      const seconds = ((performance.now() - since) / 1000).toFixed(1);
      console.log(
        `${result.failed ? '✗' : '✓'} ${title}: ${result.passed} passed, ${result.failed} failed (${seconds} s)`,
      );
      return { title, ...result };
    }),
  );

  for (const { title, output } of results.filter((result) => result.failed)) {
    console.log(`\n── ${title}\n\n${output.replace(/^PASS .*\n/gm, '').trim()}`);
  }
  const sum = (count) => results.reduce((total, result) => total + result[count], 0);
  console.log(`\n${sum('passed')} passed, ${sum('failed')} failed`);
  return sum('passed') > 0 && sum('failed') === 0 ? 0 : 1;
});
