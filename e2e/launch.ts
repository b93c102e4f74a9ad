import { spawnSync } from 'node:child_process';
import { cpus } from 'node:os';
import { join } from 'node:path';
import { type App, screenshot, startApp } from './app';

/** For a page that lives seconds, the second and better translation of the drawing engine doesn't pay. */
const browserArgs = ['--js-flags=--liftoff-only --single-threaded'];

interface LaunchOptions {
  /** The next test finds the pages of the one before it. */
  keepsPages?: boolean;
}

/**
 * Maps are drawn in software here, on as many processors as there are, and a fifth of the work goes into
 * sharing it out. Each worker and its browser keep to two; where this can't be said, all goes on as before.
 */
function keepToTwoProcessors() {
  // All that there are: a worker that keeps to two of them is told of no others.
  const all = cpus().length;
  const first = (2 * Number(process.env.JEST_WORKER_ID)) % all;
  spawnSync('taskset', ['-cp', `${first},${(first + 1) % all}`, `${process.pid}`]);
}

/**
 * The app, or another build, for the tests of one file. Each begins with fresh servers and no open
 * page, leaves its last picture in .cache/screens, and fails when the app logged an error.
 */
export function launchApp(build?: string, { keepsPages = false }: LaunchOptions = {}) {
  const app = {} as App;
  beforeAll(async () => {
    keepToTwoProcessors();
    Object.assign(app, await startApp(build, browserArgs));
  });
  afterEach(async () => {
    const name = expect.getState().currentTestName!;
    const [page] = app.pages().slice(-1);
    if (page) await screenshot(page, name);
    if (!keepsPages) await app.closePages();
    app.simulators.reset();
    expect(app.errors.splice(0)).toEqual([]);
  });
  afterAll(() => app.stop());
  return app;
}

/** The same for what `dev/routes` shows. */
export const launchWorkshop = (options?: LaunchOptions) =>
  launchApp(join(__dirname, '../dist/workshop'), options);
