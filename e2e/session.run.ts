import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { launchApp } from './launch';
import { button, expectNothingBehind, field, tabs } from './pages';

const app = launchApp();

test('a document is closed in its frame, its links open beside it; whoever declines leaves the app', async () => {
  const page = await app.open('/', { newcomer: true });
  await page.getByRole('link', { name: 'User Service Agreement' }).tap();
  const frame = page.locator('iframe');
  const title = frame.contentFrame().getByRole('heading', { name: 'User Agreement' });
  await title.waitFor();
  expect(await frame.getAttribute('sandbox')).not.toContain('allow-scripts');
  const opened = page.context().waitForEvent('page');
  const link = frame.contentFrame().getByRole('link');
  // A window that has just come up may take the focus back, and with it the key.
  const presses = setInterval(() => link.press('Enter').catch(() => {}), 3000);
  await link.press('Enter');
  const tab = await opened.finally(() => clearInterval(presses));
  await tab.getByRole('heading', { name: 'Privacy Policy' }).waitFor();
  await title.waitFor();
  await tab.close();

  await button(page, 'Back').tap();
  await page.getByRole('button', { name: /don't agree/ }).tap();
  await page.waitForURL('about:blank');
});

/** A PNG tells its width and height from the 16th byte on. */
const sizeOf = (png: Buffer) => [png.readUInt32BE(16), png.readUInt32BE(20)];

const picture = {
  name: 'me.png',
  mimeType: 'image/png',
  buffer: readFileSync(join(__dirname, '../assets/images/img_splash_bg.png')),
};

/** Chooses the file, and gives the address at which the page then looks for the picture. */
async function choosePicture(page: Page) {
  const asked = page.waitForRequest((request) => request.url().includes('/files/'));
  await page.getByRole('button', { name: 'Profile photo' }).tap();
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    button(page, 'Album').tap(),
  ]);
  await chooser.setFiles(picture);
  return (await asked).url();
}

test('from the login screen through the own account and back, with nothing behind either', async () => {
  // The router would list all addresses there.
  const page = await app.open('/_sitemap', { scene: 'hundreds-of-people' });
  app.simulators.world.live = false;
  await button(page, 'Log In').waitFor();
  expect([await page.title(), new URL(page.url()).pathname]).toEqual(['DuroRod', '/login']);
  await expectNothingBehind(page);

  // A long list jumps to a letter.
  await page.getByRole('tab', { name: 'SMS Login' }).tap();
  await button(page, 'Region +86').tap();
  await button(page, 'C').tap();
  await page.getByText('+1', { exact: true }).tap();
  await button(page, 'Region +1').waitFor();

  await page.getByRole('tab', { name: 'Password Login' }).tap();
  await page.getByText('Forget password').tap();
  await button(page, 'Back').tap();
  await page.getByRole('checkbox').tap();
  await field(page, 'Account').fill('demo');
  await field(page, 'Password').click();
  await page.keyboard.type('demo');
  await button(page, 'Log In').dblclick();
  await tabs(page).waitFor();
  await expectNothingBehind(page);

  // A strip stands for the phone's notification, and Escape is the back key.
  const alarms = page.getByRole('link', { name: 'All warnings' });
  await app.simulators.received.until(({ path }) => path.startsWith('/websocketapp/'));
  app.simulators.raise();
  await page.getByRole('button', { name: /The sewage tank is full/ }).tap();
  await alarms.waitFor();
  await page.keyboard.press('Escape');
  await alarms.waitFor({ state: 'detached' });

  // A picture is cut to a square, and a second one shows at the same address.
  await page.getByRole('tab', { name: 'Me', exact: true }).tap();
  await page.getByRole('button', { name: 'Account setting' }).tap();
  const first = await choosePicture(page);
  const [sent] = app.simulators.received.find('/account/updateuserinfo');
  expect(sent!.files.map(({ name, type, bytes }) => [name, type, sizeOf(bytes)])).toEqual([
    ['me.png', 'image/png', [1170, 1170]],
  ]);
  const second = await choosePicture(page);
  expect(new URL(second).pathname).toBe(new URL(first).pathname);
  expect(second).not.toBe(first);

  // Only the people near the window are drawn.
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'User Management' }).tap();
  const rows = page.getByRole('button', { name: /^Remove / });
  await rows.first().waitFor();
  expect(await rows.count()).toBeLessThan(60);
  await page.mouse.move(195, 500);
  await page.mouse.wheel(0, 20_000);
  await page.getByText('colleague-2', { exact: false }).last().waitFor();
  expect(await rows.count()).toBeLessThan(120);
  await page.keyboard.press('Escape');

  // A document in its frame can't be pulled down: a button reloads it.
  await page.getByRole('button', { name: 'Privacy' }).tap();
  await page.getByRole('button', { name: 'User Service Agreement' }).tap();
  await page.locator('iframe').waitFor();
  await Promise.all([
    page.waitForRequest((request) => request.url().includes('/about/useragreement')),
    button(page, 'Reload').tap(),
  ]);
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');

  await button(page, 'Log out').tap();
  await button(page, 'Confirm').tap();
  await button(page, 'Log In').waitFor();
  await expectNothingBehind(page);

  // Nor when pages lay between.
  await button(page, 'Register: Phone number').tap();
  await page.getByRole('link', { name: 'Log In' }).tap();
  await button(page, 'Log In').waitFor();
  await expectNothingBehind(page);
});
