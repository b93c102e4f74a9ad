/*
 * Signs in by password, by SMS code and by registering, each time through the visible forms and
 * until the tabs appear. The recorded requests then show what was sent and how often, and
 * `sessionStorage` shows which account names were kept.
 */
import type { Page } from 'playwright-core';
import { stringToBase64 } from '@/lib/base64';
import { launchApp } from './launch';
import { button, expectNothingBehind, field, tabs } from './pages';

const app = launchApp();

/**
 * A missing `userList` counts as an empty list, so the result is an array even before anyone has
 * signed in.
 */
const savedNames = async (page: Page) => {
  const list = await page.evaluate(() => sessionStorage.getItem('userList'));
  return (JSON.parse(list ?? '[]') as { username: string }[]).map(({ username }) => username);
};

async function openLogin() {
  const page = await app.open('/login');
  await page.getByRole('checkbox').tap();
  return page;
}

test('a password signs in once, however often the button is tapped', async () => {
  const page = await openLogin();
  // The detour comes after the checkbox is ticked, so the login runs on a form that was left and
  // returned to.
  await page.getByText('Forget password').tap();
  await page.getByRole('button', { name: 'Back' }).tap();
  await field(page, 'Account').fill('+8613800000001');
  await field(page, 'Password').click();
  await page.keyboard.type('demo');
  // A double click presses twice, yet exactly one login request may arrive.
  await button(page, 'Log In').dblclick();
  await tabs(page).waitFor();

  expect(app.simulators.received.find('/account/login')).toHaveLength(1);
  expect(await savedNames(page)).toEqual(['demo']);
  await expectNothingBehind(page);
});

test('a code signs in and leaves no account behind', async () => {
  const page = await openLogin();
  await page.getByRole('tab', { name: 'SMS Login' }).tap();
  await button(page, 'Region +86').tap();
  await field(page, 'Search').fill('canada');
  await page.getByText('+1').tap();
  await button(page, 'Region +1').tap();
  await button(page, 'clear').tap();
  await button(page, 'C').tap();
  // `exact` leaves out longer texts that merely contain the code, such as "Region +86".
  await page.getByText('+86', { exact: true }).last().tap();

  await field(page, 'Please enter phone number').fill('13800000001');
  await button(page, 'send code').tap();
  // The number in brackets may change while the test waits, so any digits will do.
  await page.getByText(/^Sent\(\d+\)$/).waitFor();
  await field(page, 'Code').fill('123456');
  await button(page, 'Log In').tap();
  await tabs(page).waitFor();
  expect(await savedNames(page)).toEqual([]);
});

test('a new account signs in, and no password shows in an address', async () => {
  // An unescaped plus sign becomes a space in form data, and Cyrillic letters don't fit into
  // Latin-1, so an encoding mistake would show in the forms compared below.
  const password = 'Пароль+1';
  const account = { username: 'newcomer1', password: stringToBase64(password) };
  const sent = (path: string) => app.simulators.received.find(path).map(({ form }) => form);

  const page = await app.open('/login');
  await button(page, 'Register: Phone number').tap();
  await field(page, 'Username').fill(account.username);
  await field(page, 'Password').last().fill(password);
  await field(page, 'Re-enter password').fill(password);
  await page.getByRole('checkbox').last().tap();
  await button(page, 'Next').dblclick();
  await page.getByRole('heading', { name: 'Link mobile', exact: true }).waitFor();
  expect(sent('/account/verifyunphone')).toEqual([account]);
  // The whole query is compared: the username may travel in it, but nothing else.
  expect(new URL(page.url()).search).toBe('?username=newcomer1');

  await field(page, 'Please enter phone number').fill('13900000009');
  await button(page, 'send code').tap();
  await page.getByText(/^Sent\(\d+\)$/).waitFor();
  await field(page, 'Code').fill('000000');
  await page.getByRole('checkbox').last().tap();
  await button(page, 'Register').last().tap();
  // The refusal must be seen before the code is replaced, so the two attempts stay apart.
  await page.getByText('Wrong verification code').first().waitFor();
  await field(page, 'Code').fill('123456');
  await button(page, 'Register').last().dblclick();
  await tabs(page).waitFor();

  const phone = '+8613900000009';
  // Three presses give two requests: one with the wrong code, and one for the double click. Both
  // carry the account from the earlier screen, and the phone number with +86 in front.
  expect(sent('/account/register')).toEqual([
    { ...account, phone, verifycode: '000000' },
    { ...account, phone, verifycode: '123456' },
  ]);
  expect(await savedNames(page)).toEqual([account.username]);
  await expectNothingBehind(page);
});
