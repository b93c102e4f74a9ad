import type { Page } from 'playwright-core';
import { launchApp } from './launch';
import { button, expectNothingBehind, tabs } from './pages';

const app = launchApp();

const alarm = {
  type: 'malfunction',
  category: 3,
  uuid: 'alarm-1',
  title: 'Brush stuck',
  msg: 'Clean the side brush',
  robotId: '101',
  SN: '230101DRQ00AA0001',
};

const login = (page: Page) => button(page, 'Log In');
const alarms = (page: Page) => page.getByRole('link', { name: 'All warnings' });
const back = (page: Page) => page.getByRole('button', { name: 'Back' }).last();

test('without a session the app opens at the login screen, and no tab is ever drawn', async () => {
  const page = await app.open('/', {
    initScript: () =>
      new MutationObserver(() => {
        const drawn = document.body?.textContent?.includes('Notification');
        if (drawn) Object.assign(window, { tabWasDrawn: true });
      }).observe(document, { childList: true, subtree: true }),
  });
  await login(page).waitFor();

  expect(await page.evaluate('window.tabWasDrawn')).toBeUndefined();
  expect(await page.title()).toBe('DuroRod');
  expect(new URL(page.url()).pathname).toBe('/login');
  expect(app.simulators.received.all).toEqual([]);
  await expectNothingBehind(page);

  // The router would list all addresses there.
  await page.goto(`${app.url}/_sitemap`);
  await login(page).waitFor();
});

test('an alarm raises a notification, and a tap on it opens the alarm list', async () => {
  const page = await app.open('/', { account: 'demo' });
  await app.simulators.received.until(({ path }) => path.startsWith('/websocketapp/'));
  app.simulators.push('fleet', alarm);
  await page.getByRole('button', { name: 'Brush stuck Clean the side brush' }).tap();
  await alarms(page).waitFor();
  await page.keyboard.press('Escape');
  await tabs(page).waitFor();
  await alarms(page).waitFor({ state: 'detached' });
});

describe('the agreement', () => {
  const agree = (page: Page) => page.getByRole('button', { name: 'I agree' });

  test('can be read, and is asked for until it is accepted', async () => {
    const page = await app.open('/', { newcomer: true });
    await page.getByRole('link', { name: 'User Service Agreement' }).tap();
    const frame = page.locator('iframe');
    expect(await frame.getAttribute('sandbox')).not.toContain('allow-scripts');
    await frame.contentFrame().getByRole('heading', { name: 'User Agreement' }).waitFor();
    await back(page).tap();

    app.simulators.answer({ path: '/about/private', drop: true, times: 1 });
    await page.getByRole('link', { name: 'Privacy Policy' }).tap();
    await page.getByRole('button', { name: 'resend' }).tap();
    await frame.contentFrame().getByRole('heading').first().waitFor();
    await back(page).tap();

    await page.reload();
    await agree(page).tap();
    await login(page).waitFor();
    // The failed document's alert was for the welcome.
    expect(await page.getByRole('alert').count()).toBe(0);
    await page.reload();
    await login(page).waitFor();
  });

  test('whoever declines it leaves the app', async () => {
    const page = await app.open('/', { newcomer: true });
    await page.getByRole('button', { name: /don't agree/ }).tap();
    await page.waitForURL('about:blank');
  });
});
