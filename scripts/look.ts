/*
 * Takes a picture of the app for each path on the command line. The app starts from the given
 * build or from the one that buildWeb yields, and each path gets a page of its own, which settles
 * before the screenshot. For the robot, a page starts at the robot's home, and the wanted screen
 * is then pushed over it from inside the page. The app is stopped at the end, even when a path
 * fails.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import { screenshot, startApp } from '../e2e/app';
import { buildWeb } from './bundles.mjs';
import { root } from './files.mjs';

const usage = `npx tsx scripts/look.ts PATH... [options]
  --lang ru_RU     language of the texts
  --account NAME   fleet account that is signed in
  --robot          "demo" is signed in on the robot; for paths that begin with /pages-locale
  --scene NAME     scene of the simulated servers
  --build FOLDER   an exported browser build; without it, one is made when sources changed
  --out FOLDER     where the pictures go; without it, .cache/screens
  --letters 2      as many times larger, as people set them on their phones
  --size 320x568   of the window
  --insets         leave room for a phone's status bar and home bar
  --wait MS        how long each screen settles first (3500)`;

const ROBOT_HOME = '/pages-locale/home';

/** What React keeps of a part of the page: here, of a screen. */
interface Drawn {
  memoizedProps: { navigation?: { push(route: string, params: object): void } };
  return: Drawn;
}

/** Opens a screen over the robot's home, which goes on telling what the robot reports. */
function openOverHome(page: Page, path: string) {
  const { pathname, searchParams } = new URL(path, 'http://app');
  const file = pathname.slice(1);
  // For /pages-locale/home this tries routes/pages-locale/home.tsx, then
  // routes/pages-locale/home/index.tsx; the name that exists becomes the route.
  const route = [file, `${file}/index`].find((name) =>
    existsSync(join(root, 'routes', `${name}.tsx`)),
  );
  if (!route) throw new Error(`No screen has the address ${pathname}`);
  // The function runs in the browser, out of reach of this module's variables, so route and
  // parameters go along as its argument.
  return page.evaluate(
    ([name, params]) => {
      const button = document.querySelector('[role=button]')!;
      // React DOM keeps its fiber on an element under a key with a random ending, so only the
      // beginning can be matched.
      const key = Object.keys(button).find((own) => own.startsWith('__reactFiber'));
      let part: Drawn = button[key as never];
      // Climbs from the button to its nearest ancestor that was given a navigation prop.
      while (!part.memoizedProps.navigation) part = part.return;
      part.memoizedProps.navigation.push(name, params);
    },
    [route, Object.fromEntries(searchParams)] as const,
  );
}

async function look() {
  const { values, positionals } = parseArgs({
    allowPositionals: true,
    options: {
      lang: { type: 'string', default: 'en_US' },
      account: { type: 'string' },
      robot: { type: 'boolean' },
      scene: { type: 'string' },
      build: { type: 'string' },
      out: { type: 'string' },
      letters: { type: 'string', default: '1' },
      size: { type: 'string', default: '390x844' },
      insets: { type: 'boolean' },
      wait: { type: 'string', default: '3500' },
      help: { type: 'boolean' },
    },
  });
  if (values.help || positionals.length === 0) return console.log(usage);

  const [width, height] = values.size.split('x').map(Number) as [number, number];
  const app = await startApp(values.build ?? (await buildWeb()));
  try {
    for (const path of positionals) {
      const page = await app.open(values.robot ? ROBOT_HOME : path, {
        account: values.account,
        onRobot: values.robot,
        scene: values.scene,
        deviceScaleFactor: 2,
        viewport: { width, height },
        letters: Number(values.letters),
        storage: { local: { 'user-language': values.lang } },
      });
      // Set before the wait, so that the layout has time to follow the new margins.
      if (values.insets) {
        const devtools = await page.context().newCDPSession(page);
        await devtools.send('Emulation.setSafeAreaInsetsOverride', {
          insets: { top: 47, bottom: 34 },
        });
      }
      await page.waitForTimeout(Number(values.wait));
      // The home is open already, so only another path is pushed, and it gets a full wait of its
      // own.
      if (values.robot && path !== ROBOT_HOME) {
        await openOverHome(page, path);
        await page.waitForTimeout(Number(values.wait));
      }
      console.log(await screenshot(page, path, values.out));
      await page.context().close();
    }
    for (const error of app.errors) console.error(error);
  } finally {
    await app.stop();
  }
}

look();
