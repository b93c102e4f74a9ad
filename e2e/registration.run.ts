/*
 * Walks through registration and the replacement of a forgotten password, by phone and by e-mail,
 * and compares the forms that reached the simulator with what was typed. Both flows share the code
 * form: an address is filled in, a code is requested, and the code is entered once the page says
 * it was sent. Buttons that send something are often double-clicked, and the exact lists of
 * requests then show that one press counted. Most flows end by checking that no page is left
 * behind the current one.
 */
import type { Page } from 'playwright-core';
import { stringToBase64 } from '@/lib/base64';
import { launchApp } from './launch';
import { button, expectNothingBehind, field, tabs } from './pages';

const app = launchApp();

const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });
/**
 * Gives the forms in the order of arrival, so a comparison with toEqual also fails on a request
 * too many.
 */
const sent = (path: string) => app.simulators.received.find(path).map(({ form }) => form);

const openLogin = () => app.open('/login');

/** The address field of the code form that shows, filled, and a code sent there. */
async function fillCodeForm(page: Page, label: string, address: string, code = '123456') {
  await field(page, label).fill(address);
  await button(page, 'send code').tap();
  await page.getByText(/^Sent\(\d+\)$/).waitFor();
  await field(page, 'Code').fill(code);
}

describe('registration', () => {
  // Cyrillic letters lie outside Latin-1, so a plain btoa would throw on this password.
  const password = 'Пароль+1';
  const account = { username: 'newcomer1', password: stringToBase64(password) };

  /** Up to the page that asks for the phone number or the e-mail address. */
  async function openSecondPage(by: 'Phone number' | 'Email') {
    const page = await openLogin();
    await button(page, `Register: ${by}`).tap();
    await field(page, 'Username').fill(account.username);
    // The locator may match more than one field, and Playwright refuses to act on several; last()
    // takes the latest in the document.
    await field(page, 'Password').last().fill(password);
    await field(page, 'Re-enter password').fill(password);
    await page.getByRole('checkbox').last().tap();
    await button(page, 'Next').dblclick();
    await heading(page, by === 'Email' ? 'Link Email' : 'Link mobile').waitFor();
    await page.getByRole('checkbox').last().tap();
    return page;
  }

  const register = (page: Page) => button(page, 'Register').last();

  // Without a saved list getItem gives null, which is read as an empty list.
  const savedAccounts = async (page: Page) =>
    JSON.parse((await page.evaluate(() => sessionStorage.getItem('userList'))) ?? '[]');

  // The phone number is typed without its country code and must be sent with +86 in front. The
  // plus in the e-mail address must arrive as a plus; left bare in a URL-encoded form, it would be
  // read as a space.
  test.each([
    {
      by: 'Phone number',
      label: 'Please enter phone number',
      typed: '13900000009',
      path: '/account/register',
      target: { phone: '+8613900000009' },
    },
    {
      by: 'Email',
      label: 'Email',
      typed: 'new+1@example.com',
      path: '/account/registerByMailbox',
      target: { mailbox: 'new+1@example.com' },
    },
  ] as const)('by $by signs the new user in', async ({ by, label, typed, path, target }) => {
    const page = await openSecondPage(by);
    // One entry, although "Next" was double-clicked.
    expect(sent('/account/verifyunphone')).toEqual([account]);
    // The address carries the name alone; the password must not show up in it.
    expect(new URL(page.url()).search).toBe('?username=newcomer1');

    // The wrong code comes first, to show that the page can be used again afterwards: the second
    // attempt changes the code and nothing else.
    await fillCodeForm(page, label, typed, '000000');
    await register(page).tap();
    await page.getByText('Wrong verification code').first().waitFor();
    await field(page, 'Code').fill('123456');
    await register(page).dblclick();
    await tabs(page).waitFor();

    // Two requests from three presses: one with the wrong code, and one from the double click.
    expect(sent(path)).toEqual([
      { ...account, ...target, verifycode: '000000' },
      { ...account, ...target, verifycode: '123456' },
    ]);
    expect(await savedAccounts(page)).toMatchObject([{ ...account, avatar: '' }]);
    await expectNothingBehind(page);
  });

  test('keeps the new account when its first sign-in fails', async () => {
    const page = await openSecondPage('Email');
    await fillCodeForm(page, 'Email', 'new@example.com');
    // The registration itself goes through; the sign-in that follows it is what fails.
    app.simulators.answer({ path: '/account/login', code: 1121, times: 1 });
    await register(page).tap();
    await page.getByText('Failed to get data').waitFor();
    expect(await savedAccounts(page)).toMatchObject([account]);

    await page.getByRole('link', { name: 'Log In' }).last().tap();
    await button(page, 'Log In').waitFor();
    await expectNothingBehind(page);
  });

  test('sends nothing when its second page opens without the first', async () => {
    // The address brings the name but no password, which would have been typed on the first page.
    const page = await app.open('/login/registerEmail?username=newcomer1', { account: 'demo' });
    await fillCodeForm(page, 'Email', 'new@example.com');
    await page.getByRole('checkbox').tap();
    await register(page).tap();
    await page.getByText('Failed to get data').waitFor();
    expect(sent('/account/registerByMailbox')).toEqual([]);
  });
});

describe('a forgotten password', () => {
  const password = 'Новый-пароль';
  const encoded = stringToBase64(password);

  async function openCodeForm(method: string) {
    const page = await openLogin();
    await page.getByText('Forget password').tap();
    await button(page, method).tap();
    await heading(page, method).waitFor();
    return page;
  }

  // Starts on the code form with a code that will be accepted, and ends at the log-in page.
  async function choosePassword(page: Page) {
    await button(page, 'Next').tap();
    await field(page, 'New Password').fill(password);
    await field(page, 'Re-enter password').fill(password);
    await button(page, 'Confirm').dblclick();
    await button(page, 'Log In').waitFor();
  }

  test('is replaced by phone, and the new one signs in', async () => {
    const page = await openCodeForm('Phone number verification');
    await fillCodeForm(page, 'Please enter phone number', '13800000001', '1');
    await button(page, 'Next').tap();
    await page.getByText('Wrong verification code').first().waitFor();
    await field(page, 'Code').fill('123456');
    await choosePassword(page);

    const phone = '+8613800000001';
    expect(sent('/account/sendsms')).toEqual([{ phone, type: '2' }]);
    // The last request counts, as an earlier one may hold the wrong code.
    expect(sent('/account/verify').at(-1)).toEqual({
      ...{ phone, verifycode: '123456', type: '2' },
      ...{ openid: '', token: '' },
    });
    expect(sent('/account/forgetpassword')).toEqual([
      { password: encoded, verifycode: '123456', phone },
    ]);

    await field(page, 'Account').fill('demo');
    // Signing in with the plain new password shows that the simulator took over the encoded one.
    await field(page, 'Password').fill(password);
    await page.getByRole('checkbox').tap();
    await button(page, 'Log In').tap();
    await tabs(page).waitFor();
    await expectNothingBehind(page);
  });

  test('is replaced by e-mail, with a short code filled up', async () => {
    const page = await openCodeForm('Email verification');
    // These fixed answers let the flow pass with an address and a code of the test's own choosing.
    app.simulators.answer({ path: '/account/sendemail', code: 200 });
    app.simulators.answer({ path: '/account/verify', code: 200 });
    app.simulators.answer({ path: '/account/forgetpassword', code: 200 });
    await fillCodeForm(page, 'Email', 'a%2Bb@example.com', '1234');
    await choosePassword(page);
    expect(sent('/account/verify')).toMatchObject([{ verifycode: '1234' }]);
    // The check gets the code as typed, but the replacement gets six digits: 1234 becomes 001234.
    expect(sent('/account/forgetpassword')).toEqual([
      { password: encoded, verifycode: '001234', mailbox: 'a%2Bb@example.com' },
    ]);
    await expectNothingBehind(page);
  });
});
