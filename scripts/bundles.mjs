import { createHash } from 'node:crypto';
import { existsSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { projectFiles, root, tool } from './files.mjs';
import { Problem, run } from './processes.mjs';

const webBuild = join(root, 'dist/web');

/** Expo's tools, kept from looking things up and from downloading debuggers. */
export const expoEnvironment = {
  ...process.env,
  EXPO_OFFLINE: '1',
  EXPO_NO_TELEMETRY: '1',
  EXPO_UNSTABLE_HEADLESS: '1',
};

async function exportBundles(platforms, folder) {
  const wanted = platforms.flatMap((platform) => ['--platform', platform]);
  const { code, output } = await run(tool('expo'), ['export', '--output-dir', folder, ...wanted], {
    env: { ...expoEnvironment, CI: '1' },
  });
  if (code !== 0) throw new Problem(`The build for ${platforms.join(' and ')} failed.\n${output}`);
}

const notOfTheApp = /^(e2e|jest|scripts|simulator)\/|\.md$|\.test\.tsx?$/;

/** Changes with every file and setting that the browser build is made of. */
function sourcesMark() {
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('APP_'));
  const hash = createHash('sha1').update(JSON.stringify(settings.sort()));
  for (const file of projectFiles().filter((path) => !notOfTheApp.test(path))) {
    hash.update(file).update(readFileSync(join(root, file)));
  }
  return hash.digest('hex');
}

/** The browser build, made anew only when the app's sources changed; gives its folder. */
export async function buildWeb() {
  const mark = sourcesMark();
  const markFile = join(webBuild, '.sources');
  if (existsSync(markFile) && readFileSync(markFile, 'utf8') === mark) return webBuild;
  const fresh = `${webBuild}-${process.pid}`;
  try {
    await exportBundles(['web'], fresh);
    writeFileSync(join(fresh, '.sources'), mark);
    rmSync(webBuild, { recursive: true, force: true });
    renameSync(fresh, webBuild);
  } finally {
    rmSync(fresh, { recursive: true, force: true });
  }
  return webBuild;
}

export const buildNative = () => exportBundles(['android', 'ios'], join(root, 'dist/native'));
