import { parseArgs } from 'node:util';
import { screenshot, startApp } from '../e2e/app';
import { buildWeb } from './bundles.mjs';

const usage = `npx tsx scripts/look.ts PATH... [options]
  --lang ru_RU     language of the texts
  --account NAME   fleet account that is signed in
  --scene NAME     scene of the simulated servers
  --build FOLDER   an exported browser build; without it, one is made when sources changed
  --out FOLDER     where the pictures go; without it, .cache/screens
  --insets         leave room for a phone's status bar and home bar
  --wait MS        how long each screen settles first (3500)`;

async function look() {
  const { values, positionals } = parseArgs({
    allowPositionals: true,
    options: {
      lang: { type: 'string', default: 'en_US' },
      account: { type: 'string' },
      scene: { type: 'string' },
      build: { type: 'string' },
      out: { type: 'string' },
      insets: { type: 'boolean' },
      wait: { type: 'string', default: '3500' },
    },
  });
  if (positionals.length === 0) return console.log(usage);

  const app = await startApp(values.build ?? (await buildWeb()));
  try {
    for (const path of positionals) {
      const page = await app.open(path, {
        account: values.account,
        scene: values.scene,
        deviceScaleFactor: 2,
        storage: { local: { 'user-language': values.lang } },
      });
      if (values.insets) {
        const devtools = await page.context().newCDPSession(page);
        await devtools.send('Emulation.setSafeAreaInsetsOverride', {
          insets: { top: 47, bottom: 34 },
        });
      }
      await page.waitForTimeout(Number(values.wait));
      console.log(await screenshot(page, path, values.out));
      await page.context().close();
    }
    for (const error of app.errors) console.error(error);
  } finally {
    await app.stop();
  }
}

look();
