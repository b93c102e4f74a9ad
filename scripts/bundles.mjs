import { createHash } from 'node:crypto';
import { existsSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { constants } from 'node:os';
import { join } from 'node:path';
import { projectFiles, root, tool } from './files.mjs';
import { Problem, run } from './processes.mjs';

/** Expo's tools, kept from looking things up and from downloading debuggers. */
export const expoEnvironment = {
  ...process.env,
  EXPO_OFFLINE: '1',
  EXPO_NO_TELEMETRY: '1',
  EXPO_UNSTABLE_HEADLESS: '1',
};

const notOfTheApp = /^(dev|e2e|jest|phone|random|scripts|simulator)\/|\.md$|\.test\.tsx?$/;
const notOfTheWorkshop =
  /^(e2e|jest|phone|random|scripts|simulator|routes|components\/(?!map-scene|page|robot-settings|sketchpad|widgets))\/|\.md$|\.test\.tsx?$/;

/** Changes with every file and setting that the bundles are made of. */
function sourcesMark(left) {
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('APP_'));
  const hash = createHash('sha1').update(JSON.stringify(settings.sort()));
  for (const file of projectFiles().filter((path) => !left.test(path))) {
    hash.update(file).update(readFileSync(join(root, file)));
  }
  return hash.digest('hex');
}

/** Exports the bundles when the app's sources changed; gives their folder. */
async function build(
  folder,
  platforms,
  { left = notOfTheApp, settings, priority, options = [] } = {},
) {
  const target = join(root, 'dist', folder);
  const markFile = join(target, '.sources');
  const mark = sourcesMark(left);
  if (existsSync(markFile) && readFileSync(markFile, 'utf8') === mark) return target;

  // Whoever has the old build open keeps it until the new one is whole.
  const fresh = `${target}-${process.pid}`;
  const wanted = platforms.flatMap((platform) => ['--platform', platform]);
  const args = ['export', '--output-dir', fresh, ...wanted, ...options];
  try {
    const { code, output } = await run(tool('expo'), args, {
      env: { ...expoEnvironment, ...settings, CI: '1' },
      priority,
    });
    if (code !== 0)
      throw new Problem(`The build for ${platforms.join(' and ')} failed.\n${output}`);
    writeFileSync(join(fresh, '.sources'), mark);
    rmSync(target, { recursive: true, force: true });
    try {
      renameSync(fresh, target);
    } catch (error) {
      // Another run of the tests may have put the same build there in between.
      if (readFileSync(markFile, 'utf8') !== mark) throw error;
    }
  } finally {
    rmSync(fresh, { recursive: true, force: true });
  }
  return target;
}

export const buildWeb = () => build('web', ['web']);

export const buildNative = () => build('native', ['android', 'ios']);

/** Leaves the processors to the tests beside it: some of them watch the clock. */
export const inBackground = { priority: constants.priority.PRIORITY_BELOW_NORMAL };

/** The same, but readable: as text, with the places in the sources. */
export const buildForPhones = () =>
  build('phones', ['android', 'ios'], {
    ...inBackground,
    options: ['--no-minify', '--no-bytecode', '--source-maps'],
  });

/** The map by itself: dev/routes in place of the app's. */
export const buildWorkshop = () =>
  build('workshop', ['web'], { left: notOfTheWorkshop, settings: { APP_ROUTES: 'dev/routes' } });

const builds = { web: buildWeb, workshop: buildWorkshop };

/** All that the browser runs open, or what RUNS_OPEN names: made once, before they start side by side. */
export const buildForRuns = () =>
  Promise.all((process.env.RUNS_OPEN ?? 'web workshop').split(' ').map((name) => builds[name]()));

/** Which of the builds these runs open. */
export const buildsOf = (files) => {
  const texts = files.map((file) => readFileSync(join(root, file), 'utf8'));
  const opened = { web: /launchApp\(/, workshop: /launchWorkshop\(/ };
  return Object.keys(opened).filter((name) => texts.some((text) => opened[name].test(text)));
};
