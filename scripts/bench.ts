// npm run bench             measures and compares with the last figures, as JSON
// npm run bench -- --save   also makes these the last figures
import { readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { type App, startApp } from '../e2e/app';
import { measureMap } from '../e2e/map-bench';
import { buildNative, buildWeb } from './bundles.mjs';

const lastFile = join(__dirname, '../e2e/bench.json');

type Figures = Record<string, number>;

/**
 * Adds up sizes on disk, uncompressed, of what lies directly in the platform's folder.
 */
function scriptBytes(build: string, platform: string) {
  const folder = join(build, '_expo/static/js', platform);
  return readdirSync(folder).reduce((sum, file) => sum + statSync(join(folder, file)).size, 0);
}

async function bundleSizes(): Promise<Figures> {
  const web = await buildWeb();
  const native = await buildNative();
  return {
    webBytes: scriptBytes(web, 'web'),
    androidBytes: scriptBytes(native, 'android'),
    iosBytes: scriptBytes(native, 'ios'),
  };
}

/**
 * Sorts the given array in place. Of five times it takes index 5 >> 1 = 2, the third; of an even
 * count, the upper middle.
 */
const median = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1]!;

/** From asking for the page, with an empty cache, to the first text on it. */
async function firstScreen(app: App): Promise<Figures> {
  const times: number[] = [];
  for (let i = 0; i < 5; i++) {
    const page = await app.open('/', { newcomer: true });
    // An empty root keeps the wait going; once there is text, the result is the page's own clock,
    // in milliseconds since its navigation began.
    const shown = await page.waitForFunction(
      () => document.getElementById('root')?.textContent && performance.now(),
    );
    times.push(Number(await shown.jsonValue()));
    await app.closePages();
  }
  return { firstScreenMs: Math.round(median(times)) };
}

async function bench() {
  const sizes = await bundleSizes();
  const app = await startApp();
  const start = await firstScreen(app);
  // Stopped before measureMap starts, so that this app does not run beside the map's measurement.
  await app.stop();
  const figures = { ...sizes, ...start, ...(await measureMap()) };

  const last: Figures = JSON.parse(readFileSync(lastFile, 'utf8'));
  const compared = Object.entries(figures).map(([name, now]) => {
    // A figure without an earlier value, or with 0, shows only now; 1100 after 1000 gives the
    // ratio 1.1.
    const before = last[name];
    return [
      name,
      before ? { now, last: before, ratio: Number((now / before).toFixed(3)) } : { now },
    ];
  });
  console.log(JSON.stringify(Object.fromEntries(compared), null, 2));
  // Saving comes after the comparison, so the printed ratios still refer to the earlier figures.
  if (process.argv.includes('--save')) {
    writeFileSync(lastFile, `${JSON.stringify(figures, null, 2)}\n`);
  }
}

bench();
