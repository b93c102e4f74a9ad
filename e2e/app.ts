import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import { buildWeb } from '../scripts/bundles.mjs';
import { findChromium } from '../scripts/setup.mjs';
import { startSimulators } from '../simulator';
import { serve } from './serve';

/** The addresses at which the app looks for a robot on that robot's own network. */
const robotHosts = ['10.42.0.1', '192.168.8.188', '192.168.100.188', '127.0.0.1'];

const screens = join(__dirname, '../.cache/screens');

export interface AppOptions {
  scene?: string;
  /** Folder of the browser build; without it, the sources are built when they changed. */
  build?: string;
}

export interface OpenOptions extends BrowserContextOptions {
  /** Plain storage and the tab's own, as they stand when the app starts. */
  storage?: { local?: Record<string, string>; session?: Record<string, string> };
}

export type App = Awaited<ReturnType<typeof startApp>>;

/** The built app in a browser of its own, with a fleet server and a robot of its own. */
export async function startApp({ scene, build }: AppOptions = {}) {
  const served = await serve(build ?? (await buildWeb()));
  const simulators = await startSimulators({
    fleetPort: 0,
    robotHttpPort: 0,
    robotSocketPort: 0,
    scene,
  });
  const { fleet, robot } = simulators;
  const addresses = [
    `MAP 127.0.0.1:28080 127.0.0.1:${fleet.port}`,
    ...robotHosts.flatMap((host) => [
      `MAP ${host}:29876 127.0.0.1:${robot.httpPort}`,
      `MAP ${host}:29997 127.0.0.1:${robot.socketPort}`,
    ]),
  ];
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: [
      `--host-resolver-rules=${addresses}`,
      '--no-proxy-server',
      '--disable-quic',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      '--no-first-run',
    ],
  });
  const errors: string[] = [];

  return {
    url: served.url,
    simulators,
    /** What the app threw or logged as an error; a run that expects some takes them out. */
    errors,

    async open(path: string, { storage, ...context }: OpenOptions = {}): Promise<Page> {
      const tab = await browser.newContext({
        viewport: { width: 390, height: 844 },
        hasTouch: true,
        isMobile: true,
        locale: 'en-US',
        ...context,
      });
      const page = await tab.newPage();
      if (storage) {
        await page.goto(`${served.url}/no-such.file`);
        await page.evaluate(({ local = {}, session = {} }) => {
          for (const [key, value] of Object.entries(local)) localStorage.setItem(key, value);
          for (const [key, value] of Object.entries(session)) sessionStorage.setItem(key, value);
        }, storage);
      }
      page.on('pageerror', (error) => errors.push(error.stack ?? error.message));
      page.on('console', (message) => {
        // A refused request to a server is the run's doing; one to the app's own files isn't.
        const ofServer =
          /^https?:/.test(message.location().url) && !message.location().url.startsWith(served.url);
        if (message.type() === 'error' && !ofServer) errors.push(message.text());
      });
      await page.goto(served.url + path);
      return page;
    },

    pages: () => browser.contexts().flatMap((context) => context.pages()),

    async stop() {
      await browser.close();
      await Promise.all([served.stop(), simulators.stop()]);
    },
  };
}

/** Saves what a page shows into .cache/screens and gives the file. */
export async function screenshot(page: Page, name: string, folder = screens) {
  mkdirSync(folder, { recursive: true });
  const file = join(
    folder,
    `${name.replace(/[^\p{L}\d]+/gu, '-').replace(/^-|-$/g, '') || 'index'}.png`,
  );
  await page.screenshot({ path: file });
  return file;
}
