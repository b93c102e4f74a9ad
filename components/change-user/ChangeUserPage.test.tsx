/*
 * Drives the account list through the running app against a simulated server, and checks who is
 * signed in, which accounts stay saved and which page comes next. `openAccounts` seeds the saved
 * list, opens the page as `demo` and then forgets the requests received so far, so that a test
 * sees the traffic of its own steps. Outcomes are mostly read from the stores, the saved list and
 * the router.
 */
import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { ProfilePicture } from '@/components/widgets/ProfilePicture';
import { fill, openApp, pathname, press } from '@/jest/open-app';
import { stringToBase64 } from '@/lib/base64';
import { launchSimulators } from '@/simulator/in-test';
import { useUserStore } from '@/stores';
import { useAppLoadingStore } from '@/stores/feedback/loading';
import { getUserList } from '@/stores/saved-accounts';

const sim = launchSimulators();
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

/**
 * An account as the storage holds it, with an encoded password. The password is the name itself
 * unless a second argument gives another, such as `outdated`.
 */
const saved = (username: string, password = username) => ({
  username,
  password: stringToBase64(password),
  avatar: '',
  serverCode: 'test_server',
});

async function openAccounts(...accounts: object[]) {
  await openApp(sim, '/change-user', {
    account: 'demo',
    secrets: { userList: JSON.stringify(accounts) },
  });
  await screen.findByText('Selected');
  sim.received.clear();
}

const user = () => useUserStore.getState().userInfo?.username;
const savedNames = async () => (await getUserList()).map(({ username }) => username);

/**
 * Path and history are checked together on each retry: a page pushed on top of another would have
 * the right path but could still go back.
 */
const at = (path: string) =>
  waitFor(() => expect([pathname(), router.canGoBack()]).toEqual([path, false]));

test('a picture is fetched anew, also from an address with a query', async () => {
  // This address has a query already, so the time must be joined with `&`, not with a second `?`.
  await openAccounts(saved('demo'), { ...saved('manager'), avatar: 'http://fleet/a.png?v=2' });
  const pictures = screen.UNSAFE_getAllByType(ProfilePicture).map(({ props }) => props.uri);
  expect(pictures).toContainEqual(expect.stringMatching(/a\.png\?v=2&t=\d+$/));
});

test('nobody can go anywhere between the former user and the next', async () => {
  await openAccounts(saved('demo'), saved('manager'));
  const isHeld = () => useAppLoadingStore.getState().visible;
  // The delay keeps the login unanswered long enough to look at the state in between.
  sim.answer({ path: '/account/login', delay: 60, times: 1 });
  await press('manager');
  await sim.received.until(({ path }) => path === '/account/login');
  // The request has arrived but is not answered yet: the former user is gone and the loading
  // overlay is up.
  expect([user(), isHeld()]).toEqual([undefined, true]);
  await at('/');
  expect([user(), isHeld()]).toEqual(['manager', false]);
});

test('once the session has ended, nobody signs in without a password', async () => {
  await openAccounts(saved('demo'), saved('manager'));
  // Changed while the page is open, because `changeSession` reads the token only at the tap. It
  // then leaves for the login screen before it sends a request.
  useUserStore.getState().SET_TOKEN('');
  await press('manager');
  await at('/login');
  expect(sim.received.find('/account/login')).toEqual([]);
});

test('an account is added, and one tap switches to another', async () => {
  await openAccounts(saved('demo'), saved('manager'));
  await press('Add account');
  await fill('Account', '+8613800000004');
  await fill('Password', 'wrong');
  await press(/^I read/, 'checkbox');
  const opened = () => sim.received.all.filter(({ path }) => path.startsWith('/websocketapp'));
  // Taken before the attempt, so that the check below sees exactly one new connection after the
  // failed sign-in.
  const before = opened().length;
  await press('Log In');
  await screen.findByText(/^Wrong user name/);
  // The one who is still signed in goes on hearing of his robot.
  await waitFor(() => expect(opened()).toHaveLength(before + 1));
  await fill('Password', 'viewer');
  await press('Log In');
  await screen.findByText('viewer');

  await press('manager');
  await at('/');
  expect(user()).toBe('manager');
  expect(await savedNames()).toEqual(['demo', 'manager', 'viewer']);
});

// Only a clear refusal removes the account; a dropped or unusable answer keeps it. The empty
// answer in the first row leaves the login to the simulator, which refuses the outdated password.
test.each([
  ['refuses', 'forgotten', {}, /^Wrong user name/, ['demo']],
  ['does not answer', 'kept', { drop: true }, /^Network connection/, ['demo', 'manager']],
  ['does not know yet', 'kept', { status: 404 }, /^Network connection/, ['demo', 'manager']],
])('an account whose sign-in the server %s is %s', async (_, _fate, answer, message, names) => {
  await openAccounts(saved('demo'), saved('manager', 'outdated'));
  if (Object.keys(answer).length) sim.answer({ path: '/account/login', times: 1, ...answer });
  await press('manager');
  await screen.findByText(message);
  await at('/login');
  expect(await savedNames()).toEqual(names);
});

test('whoever has logged out is still on the list, and signs in with his password', async () => {
  await openAccounts(saved('demo'), saved('manager'), saved('13800000001', 'demo'));
  act(() => router.dismissTo('/mine'));
  await press('Log out');
  await press('Confirm');
  await at('/login');
  // Logging out changes the entries of the signed-in user under both his names and leaves
  // `manager` whole.
  expect(await getUserList()).toMatchObject([
    { username: 'demo', password: '' },
    saved('manager'),
    // So an older release has kept him.
    { username: '13800000001', password: '' },
  ]);

  await fill('Account', 'manager');
  await fill('Password', 'manager');
  await press(/^I read/, 'checkbox');
  await press('Log In');
  await at('/');
  act(() => router.push('/change-user'));
  await press('demo');
  await at('/login');
  // The name was stored by `changeSession` on its way to the login screen.
  await waitFor(() => expect(screen.getByLabelText('Account')).toHaveProp('value', 'demo'));
  expect(user()).toBeUndefined();
});

test('clearing the current account signs out', async () => {
  await openAccounts(saved('demo'), saved('manager'));
  await press('manage');
  // The other account goes first, since clearing the current one leaves the page. Only the second
  // step logs out, hence the single request below.
  await press('clear manager');
  await press('clear demo');
  await at('/login');
  expect(await savedNames()).toEqual([]);
  expect(sim.received.find('/account/logout')).toHaveLength(1);
});
