import type { Page } from 'playwright-core';
import { launchApp } from './launch';
import { settle, slide } from './map';
import { button, field } from './pages';

const app = launchApp();

/** What the middle of the map looks like once it rests. */
async function pictureOf(page: Page) {
  await page.getByText('Map loading').waitFor({ state: 'detached' });
  await settle(page, 500);
  const { x, y, width, height } = (await page.locator('canvas').last().boundingBox())!;
  const clip = { x, y: y + height / 3, width, height: height / 3 };
  return (await page.screenshot({ clip })).toString('base64');
}

test('what is drawn on a map becomes its picture for everybody, and the first one comes back', async () => {
  const { received } = app.simulators;
  const page = await app.open('/pages-locale/home', { scene: 'idle' });
  await field(page, 'Account').fill('demo');
  await field(page, 'Password').fill('demo');
  await button(page, 'Log In').last().tap();
  await button(page, 'Maps').tap();
  await page.getByRole('button', { name: /Lobby.*1F/ }).tap();
  const before = await pictureOf(page);

  /** Draws on the map, or changes its picture in another way, and comes back to its page. */
  const change = async (draw: () => Promise<unknown>) => {
    await page.getByText('Sketchpad', { exact: true }).tap();
    await page.getByText('Loading...').waitFor({ state: 'detached' });
    await draw();
    received.clear();
    await button(page, 'Save').tap();
    await page.getByText('Success').waitFor();
    await button(page, 'Back').last().tap();
    await received.until(({ path }) => path === '/files/map/11.png');
    return pictureOf(page);
  };
  const drawn = await change(async () => {
    await page.getByRole('radio', { name: 'Brush' }).tap();
    // Else the browser glides on, and the next tap only stops that.
    const isHeld = page.evaluate(
      () =>
        new Promise((tell) => {
          addEventListener('touchmove', (event) => tell(event.defaultPrevented), { once: true });
        }),
    );
    await slide(page, [
      [
        [100, 400],
        [300, 460],
      ],
    ]);
    expect(await isHeld).toBe(true);
  });
  expect(drawn).not.toBe(before);
  const cloud = await app.open('/map-page', { account: 'demo' });
  const seenThere = await pictureOf(cloud);
  await cloud.context().close();

  const restored = await change(async () => {
    await button(page, 'Original').tap();
    await button(page, 'Confirm').tap();
    await page.getByText('Strokes: 0').waitFor();
  });
  expect(restored).toBe(before);
  expect(await pictureOf(await app.open('/map-page', { account: 'demo' }))).not.toBe(seenThere);
});
