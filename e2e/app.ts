import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import { findChromium } from '../scripts/setup.mjs';
import { startSimulators } from '../simulator';
import { storedRobotSession, storedSession } from '../simulator/stored-session';
import { growLetters } from './letters';
import { serve } from './serve';

/** The addresses at which the app looks for a robot on that robot's own network. */
const robotHosts = ['10.42.0.1', '192.168.8.188', '192.168.100.188', '127.0.0.1'];

const root = join(__dirname, '..');

/** Only the last list counts, so it holds what Playwright's own keeps away, too. */
const unusedFeatures = [
  // Pages of the browser's address bar: for every new context more work than the app itself.
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  'AvoidCorsURLLoaderRestartOnRedirect',
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'HttpsFirstBalancedModeAutoEnable',
  'HttpsUpgrades',
  'LensOverlay',
  'MediaRouter',
  'PaintHolding',
  'ThirdPartyStoragePartitioning',
  'AimEnabled',
  'NetworkTimeServiceQuerying',
  'OptimizationHints',
  'PreconnectToSearch',
];

interface OpenOptions extends BrowserContextOptions {
  /** Scene of the simulated servers, begun anew. */
  scene?: string;
  /** Name of a fleet account (it is also the password) that is signed in already. */
  account?: string;
  /** "demo" is signed in on the robot, too. */
  onRobot?: boolean;
  /** Nobody has accepted the agreement on this phone yet. */
  newcomer?: boolean;
  /** Plain storage (local) and secure storage (session), as they stand when the app starts. */
  storage?: { local?: Record<string, string>; session?: Record<string, string> };
  /** What the browser plays in the place of a phone's abilities: see platform/stand-ins.ts. */
  standIns?: object;
  /** How many times larger than normal the phone's letters are set. */
  letters?: number;
  /** Runs in the page before the app does. */
  initScript?: string | (() => void);
}

export type App = Awaited<ReturnType<typeof startApp>>;

/** An exported browser build in a browser of its own, with a fleet server and a robot of its own. */
export async function startApp(build = join(root, 'dist/web'), browserArgs: string[] = []) {
  const served = await serve(build);
  const simulators = await startSimulators({ fleetPort: 0, robotHttpPort: 0, robotSocketPort: 0 });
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
      `--disable-features=${unusedFeatures}`,
      '--no-first-run',
      ...browserArgs,
    ],
  });
  const errors: string[] = [];

  return {
    url: served.url,
    simulators,
    /** What the app threw or logged as an error; a run that expects some takes them out. */
    errors,

    async open(path: string, options: OpenOptions = {}): Promise<Page> {
      const {
        scene,
        account,
        onRobot,
        newcomer,
        storage,
        standIns,
        letters = 1,
        initScript,
        ...context
      } = options;
      if (scene) simulators.reset(scene);
      const tab = await browser.newContext({
        viewport: { width: 390, height: 844 },
        hasTouch: true,
        isMobile: true,
        locale: 'en-US',
        ...context,
      });
      await tab.addInitScript((given) => Object.assign(window, given), {
        standIns: { welcomeMs: 0, ...standIns },
      });
      if (letters !== 1) await growLetters(tab, letters);
      if (initScript) await tab.addInitScript(initScript);
      const page = await tab.newPage();
      await page.goto(`${served.url}/no-such.file`);
      await page.evaluate(
        ({ local, session }) => {
          for (const [key, value] of Object.entries(local)) localStorage.setItem(key, value);
          for (const [key, value] of Object.entries(session)) sessionStorage.setItem(key, value);
        },
        {
          local: {
            ...(!newcomer && { welcome_agreement_confirmed: '1' }),
            ...storage?.local,
          },
          session: {
            ...(account && (await storedSession(fleet.url, account))),
            ...(onRobot && (await storedRobotSession(robot.httpPort))),
            ...storage?.session,
          },
        },
      );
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

    async closePages() {
      for (const context of browser.contexts()) await context.close();
    },

    async stop() {
      await browser.close();
      await Promise.all([served.stop(), simulators.stop()]);
    },
  };
}

/** Saves what a page shows into .cache/screens and gives the file. */
export async function screenshot(page: Page, name: string, folder = join(root, '.cache/screens')) {
  mkdirSync(folder, { recursive: true });
  const plain = name.replace(/[^\p{L}\d]+/gu, '-').replace(/^-|-$/g, '');
  const file = join(folder, `${plain || 'index'}.png`);
  await page.screenshot({ path: file });
  return file;
}
