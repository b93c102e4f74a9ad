import type { Page } from 'playwright-core';
import { stringToBase64 } from '@/lib/base64';
import { launchApp } from './launch';
import { button, expectNothingBehind, field, tabs } from './pages';

const app = launchApp();

const saved = (username: string, password = username) => ({
  username,
  password: stringToBase64(password),
  avatar: '',
  serverCode: 'test_server',
});

const savedNames = async (page: Page) => {
  const list = await page.evaluate(() => sessionStorage.getItem('userList'));
  return (JSON.parse(list ?? '[]') as { username: string }[]).map(({ username }) => username);
};

async function openLogin() {
  const page = await app.open('/login');
  await page.getByRole('checkbox').tap();
  return page;
}

async function openAccounts(...accounts: object[]) {
  const session = { userList: JSON.stringify(accounts) };
  const page = await app.open('/change-user', { account: 'demo', storage: { session } });
  await page.getByText('Selected').waitFor();
  return page;
}

test('a password signs in once, however often the button is tapped', async () => {
  const page = await openLogin();
  await page.getByText('Forget password').tap();
  await page.getByRole('button', { name: 'Back' }).tap();
  await field(page, 'Account').fill('+8613800000001');
  await field(page, 'Password').click();
  await page.keyboard.type('demo');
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
  await page.getByText('+86', { exact: true }).last().tap();

  await field(page, 'Please enter phone number').fill('13800000001');
  await button(page, 'send code').tap();
  await page.getByText(/^Sent\(\d+\)$/).waitFor();
  await field(page, 'Code').fill('123456');
  await button(page, 'Log In').tap();
  await tabs(page).waitFor();
  expect(await savedNames(page)).toEqual([]);
});

test('an account is added, and one tap switches to another', async () => {
  const page = await openAccounts(saved('demo'), saved('manager'));
  await page.getByText('Add account').tap();
  await field(page, 'Account').fill('viewer');
  await field(page, 'Password').fill('viewer');
  await page.getByRole('checkbox').tap();
  await button(page, 'Log In').tap();
  await page.getByRole('button', { name: 'viewer Selected' }).waitFor();

  await button(page, 'manager').tap();
  await tabs(page).waitFor();
  const user = await page.evaluate(() => sessionStorage.getItem('userInfo'));
  expect(JSON.parse(user!)).toMatchObject({ username: 'manager' });
  expect(await savedNames(page)).toEqual(['demo', 'manager', 'viewer']);
  await expectNothingBehind(page);
});

test.each([
  ['refuses', 'forgotten', {}, 'Wrong user name', ['demo']],
  ['does not answer', 'kept', { drop: true }, 'Network connection', ['demo', 'manager']],
])('an account whose sign-in the server %s is %s', async (_, _fate, answer, message, names) => {
  const page = await openAccounts(saved('demo'), saved('manager', 'outdated'));
  if ('drop' in answer) app.simulators.answer({ path: '/account/login', times: 1, ...answer });
  await button(page, 'manager').tap();
  await button(page, 'Log In').waitFor();
  await page.getByText(message).waitFor();
  expect(await savedNames(page)).toEqual(names);
  await expectNothingBehind(page);
});

test('clearing the current account signs out', async () => {
  const page = await openAccounts(saved('demo'), saved('manager'));
  await button(page, 'manage').tap();
  await button(page, 'clear manager').tap();
  await button(page, 'clear demo').tap();
  await button(page, 'Log In').waitFor();
  expect(await savedNames(page)).toEqual([]);
  expect(app.simulators.received.find('/account/logout')).toHaveLength(1);
  await expectNothingBehind(page);
});
