/*
 * Runs the exported app in a browser against simulated servers, and checks the profile picture,
 * the long list of people and the way out to the login screen. The tests share one app, but each
 * opens a page of its own. What was uploaded is read from the requests that the simulators
 * received.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { launchApp } from './launch';
import { button, expectNothingBehind } from './pages';

const app = launchApp();

/**
 * Gathers the files of all matching requests received so far, so a second upload adds to the list.
 */
const sent = () =>
  app.simulators.received.find('/account/updateuserinfo').flatMap(({ files }) => files);

/** A PNG tells its width and height from the 16th byte on. */
const sizeOf = (png: Buffer) => [png.readUInt32BE(16), png.readUInt32BE(20)];

const root = join(__dirname, '..');
const picture = {
  name: 'me.png',
  mimeType: 'image/png',
  buffer: readFileSync(join(root, 'assets/images/img_splash_bg.png')),
};

/** Chooses the file, and gives the address at which the page then looks for the picture. */
async function choose(page: Page) {
  // Listening starts before the taps, or a quick request could pass unnoticed. It is awaited only
  // at the end, once the file is chosen.
  const asked = page.waitForRequest((request) => request.url().includes('/files/'));
  await page.getByRole('button', { name: 'Profile photo' }).tap();
  // The wait for the chooser has to be in place before the tap that opens it.
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    button(page, 'Album').tap(),
  ]);
  await chooser.setFiles(picture);
  return (await asked).url();
}

test('a profile picture is cut to a square, and a second one shows at the same address', async () => {
  const page = await app.open('/user-safety', { account: 'demo' });
  const first = await choose(page);
  expect(sent().map(({ name, type, bytes }) => [name, type, sizeOf(bytes)])).toEqual([
    ['me.png', 'image/png', [1170, 1170]],
  ]);
  const second = await choose(page);
  const [address, again] = [first, second].map((url) => new URL(url).pathname);
  expect(again).toBe(address);
  // The path is the same, yet the whole address must differ, or the browser could go on showing
  // the picture it has already loaded.
  expect(second).not.toBe(first);
});

test('only the people near the window are drawn', async () => {
  const page = await app.open('/userlist', { account: 'demo', scene: 'hundreds-of-people' });
  const rows = page.getByRole('button', { name: /^Remove / });
  await rows.first().waitFor();
  expect(await rows.count()).toBeLessThan(60);
  // The wheel acts on what lies under the mouse, so the mouse goes over the list first.
  await page.mouse.move(195, 500);
  await page.mouse.wheel(0, 20_000);
  await page.getByText('colleague-2', { exact: false }).last().waitFor();
  // After the long way down more rows may be mounted than at the start, but still a bounded
  // number.
  expect(await rows.count()).toBeLessThan(120);
});

test('nothing lies behind the login screen, whichever tabs were open', async () => {
  const page = await app.open('/', { account: 'demo' });
  await page.getByRole('tab', { name: 'Me', exact: true }).tap();
  await button(page, 'Log out').tap();
  await button(page, 'Confirm').tap();
  await button(page, 'Log In').waitFor();
  await expectNothingBehind(page);
});
