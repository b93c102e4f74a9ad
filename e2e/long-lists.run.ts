/*
 * Tests long lists of robots, maps and past runs: however many entries there are, only those near
 * the window may be in the page. The first test also uses the last robot of the list, and the last
 * test also turns a run with twelve jobs into a PDF. That file is read back inside the page by
 * readPdf, which finds the picture in it and looks for green on each map card.
 */
import type { StandIns } from '@/platform/stand-ins';
import { launchApp } from './launch';
import { settle } from './map';
import { button } from './pages';

const app = launchApp();

test('of 500 robots those near the window are drawn; the last one is swiped open and used', async () => {
  const page = await app.open('/', { account: 'demo', scene: 'hundreds-of-robots' });
  const serials = page.getByText(/^SN: /);
  await page.getByText('Lobby robot').waitFor();
  app.simulators.world.live = false;
  await page.getByText('All devices').tap();
  await serials.first().waitFor();
  const last = page.getByText('Entrance 500');
  // The last robot is not in the page until its entries are loaded and drawn, so each round
  // scrolls from the last row that is there.
  while (!(await last.isVisible())) {
    await serials.last().hover();
    await page.mouse.wheel(0, 5000);
    await settle(page);
  }
  await page.getByText('No more entries').hover();
  await settle(page, 500);
  const pages = app.simulators.received.find('/robot/deviceList').map(({ json }) => json.pageNum);
  expect(pages).toEqual(Array.from({ length: 26 }, (_, i) => i + 1));
  expect(await serials.count()).toBeLessThan(50);
  // Noted before the swipe: once this serial leaves the page, the list has gone back to its
  // beginning.
  const lastSerial = (await serials.last().textContent())!;

  const { x, y } = (await last.boundingBox())!;
  // The row is pulled 140 pixels to the left, which uncovers its button.
  await page.mouse.move(x + 200, y);
  await page.mouse.down();
  await page.mouse.move(x + 60, y, { steps: 8 });
  await page.mouse.up();
  await button(page, 'Use').last().tap();
  // The list begins anew.
  await page.getByText(lastSerial).waitFor({ state: 'detached' });
  await button(page, 'Back').tap();
  // Home is about it from now on.
  await page.getByText('Entrance 500').waitFor();
  await page.getByText('Lobby robot').waitFor({ state: 'detached' });
});

test('of 80 maps those near the window load their pictures, however high it is', async () => {
  const { world } = app.simulators;
  const [lobby] = world.maps;
  // 77 copies of the first map, each with its own id and name.
  for (let i = 1; i < 78; i++) world.maps.push({ ...lobby!, id: `L${i}`, name: `Level ${i}` });
  const page = await app.open('/map-manage', { account: 'demo' });
  const pictures = page.locator('img[src*="/files/map/"]');
  await pictures.first().waitFor();
  // What is drawn comes to end on a row, and between two.
  for (let height = 844; height > 800; height -= 3) {
    // Fifteen heights, from 844 down to 802 in steps of 3, so the lower edge falls on different
    // places of a row.
    await page.setViewportSize({ width: 390, height });
    await settle(page, 200);
    expect(await pictures.count()).toBeLessThan(30);
  }
});

test('of 1000 past runs, too; one of twelve jobs becomes a PDF, also when a picture is slow, or broken', async () => {
  const { answer, received, world } = app.simulators;
  const page = await app.open('/clean-record?id=101', {
    account: 'demo',
    scene: 'many-runs',
    deviceScaleFactor: 3,
  });
  const rows = page.getByRole('button', { name: /Morning round|Evening round|Büro/ });
  await rows.nth(3).waitFor();
  world.live = false;
  for (const run of world.runs) {
    // The end moves by as much as the start, so the run keeps its length. It has to come first:
    // with the start already set to now, the shift would be about 0.
    run.end += Date.now() - run.start;
    run.start = Date.now();
  }
  await button(page, 'Time range').tap();
  const today = new Intl.DateTimeFormat('en-US', { dateStyle: 'full' }).format();
  await button(page, today).tap();
  await button(page, today).tap();
  await button(page, 'Confirm').tap();
  await received.until(({ path, form }) => path === '/clean/logslist' && !form.page);
  await rows.nth(3).waitFor();
  await settle(page, 500);
  expect(await rows.count()).toBeLessThan(60);

  const { jobs } = world.runs[0]!;
  // Counted from 0: the third job's picture comes after 1.5 seconds and the eighth's is not found.
  // Both answers are set before the report is opened, as its pictures may load from then on.
  const coverageOf = (place: number) =>
    `/files/coverage/${encodeURIComponent(jobs[place]!.id)}.png`;
  answer({ path: coverageOf(2), delay: 1500 });
  answer({ path: coverageOf(7), status: 404 });
  await rows.first().tap();
  await page.getByText('Operator').waitFor();
  await button(page, 'Export').tap();
  await page.getByText('Report preview').waitFor();
  // It lies where the last one lay.
  await settle(page, 1000);
  await button(page, 'Export').last().tap();
  await button(page, 'Confirm').tap();
  await page.getByText('Report saved').waitFor();

  const { covered, pages, size } = await page.evaluate(readPdf);
  // The slow picture has to be in the PDF; only the card of the broken one may lack its green.
  expect(covered).toEqual(Array.from({ length: 12 }, (_, i) => i !== 7));
  expect(pages).toBe(1);
  // As wide as the page in its own pixels, not in the threefold ones of the screen, and with a
  // height of four digits.
  expect(size).toMatch(/^390 \d{4}$/);
});

/** Runs in the page: the first PDF, and on which of its map cards there is something green. */
async function readPdf() {
  const { standIns } = globalThis as unknown as { standIns: StandIns };
  const { bytes } = standIns.downloads.files[0]!;
  // This decoding gives one character for each byte, so a place found in the text is also the
  // place in the bytes.
  const text = new TextDecoder('latin1').decode(bytes);
  // The first three bytes of a JPEG, FF D8 FF, read as characters. The picture runs from here to
  // the end of its PDF stream.
  const start = text.indexOf('ÿØÿ');
  const picture = await createImageBitmap(
    new Blob([bytes.slice(start, text.indexOf('\nendstream', start)) as Uint8Array<ArrayBuffer>]),
  );
  // Pixels of the picture for each pixel of the page: a picture 1170 wide in a window of 390 gives
  // 3.
  const scale = picture.width / innerWidth;
  const context = new OffscreenCanvas(picture.width, picture.height).getContext('2d')!;
  context.drawImage(picture, 0, 0);
  // Elements without children whose text ends in a floor such as "/2F"; the parent of each is
  // taken as the card to look at.
  const names = [...document.querySelectorAll('[aria-hidden] *')].filter(
    ({ childElementCount, textContent }) => !childElementCount && /\/\dF$/.test(textContent),
  );
  const covered = names.map((name) => {
    const { left, top, width, height } = name.parentElement!.getBoundingClientRect();
    // The report is laid out 10,000 pixels left of the window. A card at -9,990 thus lies at 10 in
    // the picture, and at 30 with a scale of 3.
    const box = [left + 10_000, top, width, height].map((side) => Math.round(side * scale));
    const { data } = context.getImageData(...(box as [number, number, number, number]));
    // Four bytes make a pixel: red, green, blue, alpha. Bytes 1, 5, 9 and so on are green, and the
    // one before each is its red. Grey and white have both alike, so they don't count.
    return data.some((green, i) => i % 4 === 1 && green > data[i - 1]! + 40);
  });
  // The word boundary keeps "/Type /Pages", the node that holds the pages, out of the count.
  return {
    covered,
    pages: text.match(/\/Type \/Page\b/g)!.length,
    size: text.match(/MediaBox \[0 0 (\d+ \d+)/)![1],
  };
}
