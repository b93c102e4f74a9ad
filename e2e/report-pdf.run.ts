/*
 * Exports the report of a cleaning run as a PDF and looks into the file for the map pictures. One
 * picture is made slow and one is missing, so the export has to wait for the first and do without
 * the second. Afterwards a hundred reports must leave the page undrawn.
 */
import type { StandIns } from '@/platform/stand-ins';
import { reportsOf } from '../simulator/reports';
import { launchApp } from './launch';
import { countRenders, settle } from './map';
import { button } from './pages';

const app = launchApp();

/** Runs in the page: the first PDF, and on which of its map cards there is something green. */
async function readPdf() {
  const { standIns } = globalThis as unknown as { standIns: StandIns };
  const { bytes } = standIns.downloads.files[0]!;
  // Latin-1 gives one character per byte, so an index in the text is also an offset in the bytes.
  // The JPEG begins with the bytes FF D8 FF, which read as "ÿØÿ".
  const text = new TextDecoder('latin1').decode(bytes);
  const start = text.indexOf('ÿØÿ');
  const picture = await createImageBitmap(
    new Blob([bytes.slice(start, text.indexOf('\nendstream', start)) as Uint8Array<ArrayBuffer>]),
  );
  // Pixels of the picture for one CSS pixel: 1170 across a window of 390 give 3.
  const scale = picture.width / innerWidth;
  const context = new OffscreenCanvas(picture.width, picture.height).getContext('2d')!;
  context.drawImage(picture, 0, 0);
  const names = [...document.querySelectorAll('[aria-hidden] *')].filter(
    ({ childElementCount, textContent }) => !childElementCount && /\/\dF$/.test(textContent),
  );
  const covered = names.map((name) => {
    const { left, top, width, height } = name.parentElement!.getBoundingClientRect();
    // The cards stand 10,000 px left of where the picture has them. A left of -9980 becomes 20,
    // and at scale 3 pixel 60.
    const box = [left + 10_000, top, width, height].map((side) => Math.round(side * scale));
    const { data } = context.getImageData(...(box as [number, number, number, number]));
    // Four bytes make a pixel, red first, so i % 4 === 1 is green and i - 1 its red. White and
    // grey have both alike and don't count.
    return data.some((green, i) => i % 4 === 1 && green > data[i - 1]! + 40);
  });
  return {
    covered,
    pages: text.match(/\/Type \/Page\b/g)!.length,
    size: text.match(/MediaBox \[0 0 (\d+ \d+)/)![1],
  };
}

test('a run of twelve jobs becomes one page, also when a picture is slow, or broken', async () => {
  const page = await app.open('/clean-record?id=101', {
    account: 'demo',
    scene: 'long-run',
    deviceScaleFactor: 3,
    initScript: countRenders,
  });
  const { answer, world } = app.simulators;
  const run = world.runs[0]!;
  const coverageOf = (place: number) =>
    `/files/coverage/${encodeURIComponent(run.jobs[place]!.id)}.png`;
  answer({ path: coverageOf(2), delay: 1500 });
  answer({ path: coverageOf(7), status: 404 });
  await page.getByText(run.name).first().tap();
  await page.getByText('Operator').waitFor();
  await button(page, 'Export').tap();
  await page.getByText('Report preview').waitFor();
  await button(page, 'Export').last().tap();
  await button(page, 'Confirm').tap();
  await page.getByText('Report saved').waitFor();

  const { covered, pages, size } = await page.evaluate(readPdf);
  expect(covered).toEqual(Array.from({ length: 12 }, (_, i) => i !== 7));
  expect(pages).toBe(1);
  // As wide as the window, with a height of four digits: the single page grows with its content.
  expect(size).toMatch(/^390 \d{4}$/);

  world.live = false;
  // The message has to be gone first, since its going would itself draw.
  await page.getByText('Report saved').waitFor({ state: 'detached' });
  await settle(page, 500);
  await page.evaluate('renders = 0');
  for (let i = 0; i < 100; i++) reportsOf(app).fleet(i);
  await settle(page, 500);
  expect(await page.evaluate('renders')).toBe(0);
});
