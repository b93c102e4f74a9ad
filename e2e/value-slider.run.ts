import type { Page } from 'playwright-core';
import { launchWorkshop } from './launch';
import { settle } from './map';

const app = launchWorkshop();

const sliderOf = (page: Page, label: string) => page.getByRole('slider', { name: label });

/** What the sliders have told since the last look: how many steps, and the ends. */
async function told(page: Page) {
  const reports = (await page.evaluate('reports.splice(0)')) as string[];
  const ends = reports.filter((report) => report.endsWith('end'));
  return { steps: reports.length - ends.length, ends };
}

/** From part to part of the slider's width; 0 and 1 are the ends of the thumb's way. */
async function placesOf(page: Page, label: string, parts: number[]) {
  const { x, y, width, height } = (await sliderOf(page, label).boundingBox())!;
  return parts.map((part) => [x + 11 + part * (width - 22), y + height / 2] as const);
}

test('arrow keys, a finger and a mouse move the thumb', async () => {
  const page = await app.open('/settings');
  await page.getByRole('slider').first().waitFor();

  // Step by step, without a binary rest.
  await sliderOf(page, 'Speed').focus();
  for (const key of ['ArrowRight', 'ArrowUp', 'ArrowRight']) await page.keyboard.press(key);
  expect(await told(page)).toEqual({
    steps: 3,
    ends: ['Speed 0.4 end', 'Speed 0.5 end', 'Speed 0.6 end'],
  });
  // Held down, a key repeats.
  for (let i = 0; i < 4; i++) await page.keyboard.down('ArrowLeft');
  await page.keyboard.up('ArrowLeft');
  expect(await told(page)).toEqual({ steps: 3, ends: ['Speed 0.3 end'] });

  // A finger drags the thumb sideways, and the page up and down.
  const session = await page.context().newCDPSession(page);
  const touch = async (type: string, ...at: (readonly [number, number])[]) => {
    const touchPoints = at.map(([x, y], id) => ({ x, y, id }));
    await session.send('Input.dispatchTouchEvent', {
      type: `touch${type}` as 'touchStart',
      touchPoints,
    });
    await settle(page, 16);
  };
  const scrolled = () =>
    page.evaluate(() => {
      const all = [...document.querySelectorAll('div')];
      return Math.max(...all.map((element) => element.scrollTop));
    });

  const way = await placesOf(page, 'Suction', [0, 0.1, 0.2, 0.3, 0.4, 0.5]);
  await touch('Start', way[0]!);
  for (const place of way) await touch('Move', place);
  await touch('End');
  expect((await told(page)).ends).toEqual(['Suction 20 end']);

  // The system takes the touch away.
  await touch('Start', way[5]!);
  for (const place of way.slice(0, 5).reverse()) await touch('Move', place);
  await touch('Cancel');
  expect((await told(page)).ends).toEqual(['Suction 0 end']);

  const before = await scrolled();
  const [x, y] = way[3]!;
  await touch('Start', [x, y]);
  for (let i = 1; i <= 10; i++) await touch('Move', [x + i / 2, y - 15 * i]);
  await touch('End');
  expect(await told(page)).toEqual({ steps: 0, ends: [] });
  expect((await scrolled()) - before).toBeGreaterThan(50);

  // A mouse drags it, also out of the window, and a click calls it.
  await sliderOf(page, 'Pressure').scrollIntoViewIfNeeded();
  const [left, middle] = await placesOf(page, 'Pressure', [0, 0.5]);
  await page.mouse.move(...left!);
  await page.mouse.down();
  await page.mouse.move(...middle!, { steps: 20 });
  await page.mouse.up();
  const first = await told(page);
  expect(first.ends).toEqual(['Pressure 20 end']);
  expect(first.steps).toBeGreaterThan(5);

  await page.mouse.down();
  await page.mouse.move(-50, middle![1], { steps: 5 });
  await page.mouse.up();
  expect((await told(page)).ends).toEqual(['Pressure 0 end']);

  await page.mouse.click(...middle!);
  await page.mouse.click(...middle!);
  expect(await told(page)).toEqual({ steps: 1, ends: ['Pressure 20 end'] });

  // A new range moves the thumb, and nobody else hears of it.
  await page.getByRole('button', { name: 'Восстановить' }).click();
  await settle(page);
  expect(await told(page)).toEqual({ steps: 0, ends: [] });

  // The page is left while the button is down.
  await page.mouse.move(...left!);
  await page.mouse.down();
  await page.mouse.move(...middle!, { steps: 5 });
  const remove = page.getByRole('button', { name: 'Delete' }).first();
  await remove.evaluate((button: HTMLElement) => button.click());
  await sliderOf(page, 'Pressure').waitFor({ state: 'detached' });
  await page.mouse.up();
  expect((await told(page)).ends).toEqual([]);
});
