/*
 * Drives the settings and document screens in a browser against simulated servers, and judges them
 * by the screen and by the requests those servers recorded. Each failure is set up before the
 * action that meets it. The first test changes the server while logout gets no reply; the second
 * recovers from a failed load.
 */
import type { Page } from 'playwright-core';
import { launchApp } from './launch';
import { button } from './pages';

const app = launchApp();

const row = (page: Page, name: string) => page.getByRole('button', { name });
const choice = (page: Page, name: string) => page.getByRole('radio', { name, exact: true });
const open = (path: string) => app.open(path, { account: 'demo' });

test('another server never sees the session, even when the old one can not be told', async () => {
  const page = await open('/setting');
  await row(page, 'Server Test Server').tap();
  await choice(page, 'Japan').tap();
  await button(page, 'Save').tap();
  await button(page, 'Cancel').tap();
  // Neither Save nor Cancel may send anything: logout has to wait for Confirm.
  expect(app.simulators.received.find('/account/logout')).toEqual([]);

  app.simulators.answer({ path: '/account/logout', drop: true });
  await button(page, 'Save').tap();
  await button(page, 'Confirm').tap();
  await page.getByRole('link', { name: 'Japan' }).waitFor();
  // The old server is told with the session's own token, although its reply is dropped.
  expect(app.simulators.received.last('/account/logout')?.headers.token).toBeTruthy();

  // Emptied before the reload, so the exact list below covers only requests made after the change:
  // one document, without a token.
  app.simulators.received.clear();
  await page.reload();
  await page.getByRole('link', { name: 'Japan' }).waitFor();
  await page.getByRole('link', { name: 'Privacy Policy' }).tap();
  await page.locator('iframe').waitFor();
  expect(app.simulators.received.all.map(({ path, headers }) => [path, headers.token])).toEqual([
    ['/about/private', undefined],
  ]);
});

test('a document that failed is loaded by a tap, and anew on demand', async () => {
  app.simulators.answer({ path: '/about/useragreement', status: 502, times: 1 });
  const page = await open('/privacy');
  await row(page, 'User Service Agreement').tap();
  await page.getByText('Load failed').first().waitFor();
  await button(page, 'resend').tap();
  const document = page.locator('iframe');
  const title = document.contentFrame().getByRole('heading', { name: 'User Agreement' });
  await title.waitFor();
  expect(await document.getAttribute('sandbox')).not.toContain('allow-scripts');

  // Listening starts before the key press, or the new tab could open unnoticed.
  const [tab] = await Promise.all([
    page.context().waitForEvent('page'),
    document.contentFrame().getByRole('link').press('Enter'),
  ]);
  await tab.getByRole('heading', { name: 'Privacy Policy' }).waitFor();
  await title.waitFor();

  await button(page, 'Reload').tap();
  await title.waitFor();
  // One failed load, one resend and one Reload make three.
  expect(app.simulators.received.find('/about/useragreement')).toHaveLength(3);
});
