/*
 * Checks signing in at two levels. The first tests mount the screen in a small router with one
 * plain page beside it, and look at failures and at leaving early; the later ones open the whole
 * app and sign in by password and by code. The simulator scripts the answers and records the
 * requests, while the user store and the list of saved accounts show what is left on the device.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Text, TextInput } from 'react-native';
import { AppOverlayHost } from '@/components/feedback/AppOverlayHost';
import { fill, openApp, pathname, press } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';
import { useUserStore } from '@/stores';
import { getUserList } from '@/stores/saved-accounts';
import { LoginScreen } from './LoginScreen';

const sim = launchSimulators();

function logIn() {
  renderRouter(
    {
      _layout: () => (
        <>
          <Stack />
          <AppOverlayHost />
        </>
      ),
      login: LoginScreen,
      privacy: () => <Text>Privacy</Text>,
    },
    { initialUrl: '/login' },
  );
  // renderRouter works with fake timers. The simulator's delays and the setTimeout below have to
  // elapse for real.
  jest.useRealTimers();
  fireEvent.changeText(screen.getByLabelText('Account'), 'demo');
  fireEvent.changeText(screen.getByLabelText('Password'), 'пароль');
  // Filled fields are not enough: the button stays disabled until the agreement is ticked.
  expect(screen.getByRole('button', { name: 'Log In' })).toBeDisabled();
  fireEvent.press(screen.getByRole('checkbox'));
  fireEvent.press(screen.getByRole('button', { name: 'Log In' }));
}

test.each([
  ['refused', { code: 400, message: 'Not today' }, 'Not today'],
  ['failed', { status: 502 }, 'Failed to get data'],
  ['dropped', { drop: true }, /^Network connection/],
])('a %s sign-in says so and keeps the form', async (_, answer, message) => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  sim.answer({ path: '/account/login', ...answer });
  logIn();
  await screen.findByText(message);

  // Base64 of the UTF-8 bytes: six Cyrillic letters take 12 bytes, which give 16 characters
  // without padding. Plain btoa would throw on these letters.
  expect(sim.received.last('/account/login')?.form.password).toBe('0L/QsNGA0L7Qu9GM');
  // getByDisplayValue throws when nothing matches, so it needs no expect.
  screen.getByDisplayValue('пароль');
  expect(sessionStorage.getItem('userList')).toBeNull();
});

test('whoever goes to another page meanwhile is not signed in there', async () => {
  sim.answer({ path: '/account/login', code: 200, data: { openid: '1', token: 't' }, delay: 80 });
  logIn();
  await sim.received.until(({ path }) => path === '/account/login');
  act(() => router.push('/privacy'));
  // The answer comes 80 ms after the request, so a wait of 120 ms outlasts it and the check below
  // sees its effect, if it had one.
  await act(() => new Promise((resolve) => setTimeout(resolve, 120)));
  expect(useUserStore.getState().userInfo).toBeNull();
  screen.getByText('Privacy');
});

describe('in the whole app', () => {
  beforeEach(() => openApp(sim, '/login', { secrets: { username: 'the last one' } }));

  const pressReturn = (field: string) => fireEvent(screen.getByLabelText(field), 'submitEditing');

  async function expectHome(lastField: string) {
    pressReturn(lastField);
    // The return key does nothing before the agreement is ticked, just like the disabled button.
    expect(screen.getByRole('button', { name: 'Log In' })).not.toBeBusy();
    await press(/^I read/, 'checkbox');
    // The delay keeps the sign-in begun with the return key pending while the button is pressed
    // too. The single request counted below shows that the second attempt sent nothing.
    sim.answer({ path: '/account/login', delay: 100 });
    pressReturn(lastField);
    await sim.received.until(({ path }) => path === '/account/login');
    await press('Log In');
    await screen.findByText('Notification');
    expect([pathname(), router.canGoBack()]).toEqual(['/', false]);
    expect(sim.received.find('/account/login')).toHaveLength(1);
  }

  test('a password signs in once, and its account is kept by its user name', async () => {
    await screen.findByDisplayValue('the last one');
    await fill('Account', '+8613800000001');
    await fill('Password', 'demo');
    const focus = jest.spyOn(TextInput.prototype, 'focus');
    pressReturn('Account');
    // The contexts are the inputs on which focus was called: return in the account field moves on
    // to the password, once, and does not send the form.
    expect(focus.mock.contexts).toMatchObject([{ props: { accessibilityLabel: 'Password' } }]);
    await expectHome('Password');
    // The user signed in with a phone number, yet the list holds the user name 'demo' that came
    // with the answer.
    expect(await getUserList()).toEqual([
      { username: 'demo', password: btoa('demo'), avatar: '', serverCode: 'test_server' },
    ]);
  });

  test('a code signs in and leaves no account behind', async () => {
    await press('SMS Login', 'tab');
    await press('Region +86');
    await fill('Search', 'canada');
    // The end anchor keeps longer codes that merely contain +1 from matching.
    await press(/\+1$/);
    await press('Region +1');
    // It opens again on the last search.
    await press('clear');
    await fill('Search', 'china');
    await press(/\+86$/);
    await fill('Please enter phone number', '13800000001');
    await press('send code');
    await screen.findByText(/^Sent\(\d+\)$/);
    await fill('Code', '123456');
    await expectHome('Code');
    // A sign-in by code has no password to keep, so the list stays empty.
    expect(await getUserList()).toEqual([]);
  });
});
