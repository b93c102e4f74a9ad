import { accessSync, constants, existsSync, readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { delimiter, join } from 'node:path';
import { root, tool } from './files.mjs';
import { Problem, run, withProgress } from './processes.mjs';

const readJson = (file) => JSON.parse(readFileSync(join(root, file), 'utf8'));

export function checkNode() {
  const needed = readJson('package.json').engines.node.replace('>=', '');
  const [have, want] = [process.versions.node, needed].map((v) => v.split('.').map(Number));
  const differs = want.findIndex((part, i) => part !== have[i]);
  if (differs >= 0 && have[differs] < want[differs]) {
    throw new Problem(`This needs Node ${needed} or later; this is Node ${process.versions.node}.`);
  }
}

function packagesAreCurrent() {
  if (!existsSync(join(root, 'node_modules/.package-lock.json'))) return false;
  const { '': _, ...wanted } = readJson('package-lock.json').packages;
  const installed = readJson('node_modules/.package-lock.json').packages;
  // Optional packages are left out where they don't fit the machine.
  return Object.entries(wanted).every(
    ([path, { version, optional }]) => optional || installed[path]?.version === version,
  );
}

/** Mends packages as patches/ says. What is mended already stays as it is. */
const patchPackages = () => run(tool('patch-package'), ['--error-on-fail']);

export async function installPackages() {
  // A package that an older patch has mended is installed anew.
  if (packagesAreCurrent() && (await patchPackages()).code === 0) return;
  console.log('Installing the packages; this takes about a minute.');
  // But for the patches, install scripts only fetch what phone builds need.
  const { code, output } = await withProgress('npm ci', () =>
    run('npm', ['ci', '--ignore-scripts', '--no-audit', '--no-fund', '--loglevel=error']),
  );
  if (code !== 0) {
    // The first lines are fields for machines, such as "code" and "errno".
    const reason = output.match(/npm error (?!(?:code|errno|syscall|path|dest) )(.+)/)?.[1];
    throw new Problem(`The packages could not be installed: ${reason ?? output.trim()}`);
  }
  const patched = await patchPackages();
  if (patched.code !== 0) throw new Problem(patched.output.trim());
}

const isProgram = (file) => {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
};

/**
 * The browser for the runs: CHROMIUM, one on PATH, or the one that Playwright downloaded. Without a window
 * to keep, the first one does the same for half the work.
 */
export function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  const names = [
    'chromium-headless-shell',
    'chromium',
    'chromium-browser',
    'google-chrome',
    'google-chrome-stable',
  ];
  const folders = process.env.PATH.split(delimiter);
  return [
    ...names.flatMap((name) => folders.map((folder) => join(folder, name))),
    '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
    createRequire(import.meta.url)('playwright-core').chromium.executablePath(),
  ].find(isProgram);
}

export async function installChromium() {
  if (findChromium()) return;
  const asRoot = process.getuid?.() === 0 && existsSync('/etc/debian_version');
  const install = (name) => `apt-get install -y --no-install-recommends ${name}`;
  const script = asRoot
    ? `apt-get update && { ${install('chromium-headless-shell')} || ${install('chromium')}; }`
    : 'npx playwright-core install chromium';
  const { code } = await withProgress('installing Chromium', () =>
    run('sh', ['-c', script], {
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    }),
  );
  if (code !== 0 || !findChromium()) {
    throw new Problem(
      'The browser runs need Chromium: install it, or name its program in the variable CHROMIUM.',
    );
  }
}
