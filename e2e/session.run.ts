import type { Page } from 'playwright-core';
import type { StandIns } from '../platform/stand-ins';
import { launchApp } from './launch';
import { button, expectNothingBehind, field, tabs } from './pages';

const app = launchApp();

const alarm = {
  type: 'malfunction',
  category: 3,
  uuid: 'alarm-1',
  title: 'Brush stuck',
  msg: 'Clean the side brush',
  robotId: '7',
  SN: 'DR-0007',
};

const login = (page: Page) => button(page, 'Log In');
const alarms = (page: Page) => page.getByRole('heading', { name: 'Alarm operation list' });
const back = (page: Page) => page.getByRole('button', { name: 'Back' }).last();

/** The checks of the session and the channels that were opened, in their order. */
const sessionRequests = () =>
  app.simulators.received.all
    .filter(({ method }) => method !== 'FRAME')
    .map(({ path }) => path)
    .filter((path) => /^\/(account\/userinfo|websocketapp\/.*)$/.test(path));

/** Opens a page of a signed-in user and waits until the server can push to it. */
async function openSignedIn(path: string, standIns?: object) {
  const page = await app.open(path, { account: 'demo', standIns });
  await app.simulators.received.until(({ path }) => path.startsWith('/websocketapp/'));
  return page;
}

/** The system reports a tap on the notification that also launched the app. */
const tapNotification = (page: Page) =>
  page.evaluate((data) => {
    const { notifications } = (window as unknown as { standIns: StandIns }).standIns;
    notifications.tap({ id: '1', data });
  }, alarm);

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

test('a restored session is checked once, then one channel opens', async () => {
  const page = await app.open('/', { account: 'demo' });
  await tabs(page).waitFor();
  await page.waitForTimeout(1000);

  const { openid, token } = app.simulators.received.last('/account/userinfo')!.query;
  expect(sessionRequests()).toEqual(['/account/userinfo', `/websocketapp/${openid}/${token}`]);
});

test('a session that the server has ended leads to the login screen', async () => {
  app.simulators.answer({ path: '/account/userinfo', code: 504, message: 'Expired' });
  const page = await app.open('/user-safety', { account: 'demo' });
  await page.getByRole('alert').getByRole('button').tap();
  await login(page).waitFor();

  expect(sessionRequests()).toEqual(['/account/userinfo']);
  await expectNothingBehind(page);
});

test('a sign-in elsewhere ends the session here, each time', async () => {
  const page = await openSignedIn('/user-safety');
  app.simulators.push('fleet', { type: 'otherlogin', message: 'Signed in on another phone' });
  await page.getByText('Signed in on another phone').waitFor();
  await login(page).waitFor();
  expect(await page.evaluate(() => sessionStorage.getItem('userInfo'))).toBe('');

  // A refusal on the login screen itself must not use up the next end of a session.
  await field(page, 'Account').fill('demo');
  await field(page, 'Password').fill('demo');
  await page.getByRole('checkbox').tap();
  app.simulators.answer({ path: '/account/login', code: 401, message: 'No', times: 1 });
  await login(page).tap();
  await page.getByRole('alert').getByRole('button').tap();
  await login(page).tap();
  await tabs(page).waitFor();
  app.simulators.push('fleet', { type: 'otherlogin', message: 'And once more' });
  await page.getByText('And once more').waitFor();
  await login(page).waitFor();
  await expectNothingBehind(page);
});

test('another user who takes the robot brings the home tab back', async () => {
  const page = await openSignedIn('/user-safety');
  app.simulators.push('fleet', { type: 'has_use_device', name: 'Ann' });
  await page.getByText('Ann').waitFor();
  await tabs(page).waitFor();
  expect(new URL(page.url()).pathname).toBe('/');
  await expectNothingBehind(page);
});

test('an alarm raises a notification, and a tap on it opens the alarm list', async () => {
  const page = await openSignedIn('/');
  app.simulators.push('fleet', alarm);
  await page.getByRole('button', { name: 'Brush stuck Clean the side brush' }).tap();
  await alarms(page).waitFor();
  await page.keyboard.press('Escape');
  await tabs(page).waitFor();
  await alarms(page).waitFor({ state: 'detached' });
});

test('an alert goes with the page that it was raised on', async () => {
  app.simulators.answer({ path: '/account/userinfo', code: 504, message: 'Expired' });
  const page = await app.open('/', { account: 'demo' });
  const alert = page.getByRole('alert');
  await alert.waitFor();
  await tapNotification(page);
  await alarms(page).waitFor();
  await alert.waitFor({ state: 'detached' });
});

describe('a notification that launched the app', () => {
  const standIns = { notifications: { launching: { id: '1', data: alarm } } };

  test('opens the alarm list once, above the tabs', async () => {
    const page = await openSignedIn('/', standIns);
    await alarms(page).waitFor();
    await tapNotification(page);
    await back(page).tap();
    await tabs(page).waitFor();
  });

  test('opens nothing when nobody is signed in', async () => {
    const page = await app.open('/', { standIns });
    await login(page).waitFor();
    await page.waitForTimeout(300);
    expect(new URL(page.url()).pathname).toBe('/login');
  });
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
