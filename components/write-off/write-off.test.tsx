/*
 * Walks through the deletion of an account in the whole app against simulated servers, from the
 * notice to the login page. Besides the plain way it covers a refusal and an answer that arrives
 * after the user has left.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { fill, openApp, pathname, press } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';
import { useUserStore } from '@/stores';
import { useToastV2Store } from '@/stores/feedback/toasts';
import { getUserList } from '@/stores/saved-accounts';

const sim = launchSimulators();
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

const saved = (username: string, serverCode = 'test_server') => ({
  username,
  password: 'dmlld2Vy',
  avatar: '',
  serverCode,
});
/**
 * Two records share a name but not a server: only the first may go, which is why the tests expect
 * `slice(1)`.
 */
const accounts = [saved('viewer'), saved('viewer', 'Japan'), saved('manager')];

async function openCodePage(account = 'viewer') {
  const secrets = { userList: JSON.stringify(accounts) };
  await openApp(sim, '/write-off', { account, secrets });
  expect(await screen.findByRole('button', { name: 'Next' })).toBeDisabled();
  await press(/^I agree/, 'checkbox');
  await press('Next');
  await press('Email verification');
  await fill('Email', `${account}@example.com`);
  await press('send code');
  await screen.findByText(/^Sent\(\d+\)$/);
  await fill('Code', '123456');
}

const at = (path: string) => waitFor(() => expect(pathname()).toBe(path));
const user = () => useUserStore.getState().userInfo?.username;

test('an account goes for good, once it belongs to no project', async () => {
  await openCodePage();
  // Whoever wants to see the page again presses the return key.
  fireEvent(screen.getByLabelText('Code'), 'submitEditing');
  // The return key must not send the request; a busy button would show that it had.
  expect(screen.getByRole('button', { name: 'Confirm to cancel' })).not.toBeBusy();
  await press('Confirm to cancel');
  await screen.findByText('The account still belongs to a project');
  // After the refusal the page and the session are as before.
  expect([pathname(), user()]).toEqual(['/write-off/emailNotarize', 'viewer']);

  const viewer = sim.world.users.find(({ username }) => username === 'viewer');
  // Mutates the simulated server's own record, so the same code and button now succeed.
  if (viewer) viewer.projectIds = [];
  await press('Confirm to cancel');
  await at('/login');
  // The login page must have no history, or back would lead into the deleted account's pages.
  expect([user(), router.canGoBack()]).toEqual([undefined, false]);
  expect(useToastV2Store.getState().toasts.at(-1)?.title).toBe('success');
  expect(await getUserList()).toEqual(accounts.slice(1));
});

test.each([
  ['ends the session two pages further back', 'viewer', '/login', 1],
  ['leaves the next user alone', 'manager', '/write-off', 1],
])('a late answer %s', async (_, next, path, removed) => {
  await openCodePage();
  sim.answer({ path: '/account/unregister', delay: 150, code: 200, times: 1 });
  await press('Confirm to cancel');
  // Only once the server has the request does the user leave; the answer is still held back by 150
  // ms.
  await sim.received.until(({ path }) => path === '/account/unregister');
  router.dismissTo('/write-off');
  if (next !== 'viewer') {
    await useUserStore.getState().login({ username: next, password: btoa(next) });
  }
  await at(path);
  await waitFor(async () => expect(await getUserList()).toEqual(accounts.slice(removed)));
  await waitFor(() => expect(useToastV2Store.getState().toasts.at(-1)?.title).toBe('success'));
  expect(user()).toBe(next === 'viewer' ? undefined : next);
  // Checked again after the toast, because '/write-off' was already true before the answer came.
  expect(pathname()).toBe(path);
});
