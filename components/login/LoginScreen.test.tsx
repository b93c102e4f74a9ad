import { act, fireEvent, screen } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Text } from 'react-native';
import { AppOverlayHost } from '@/components/feedback/AppOverlayHost';
import { launchSimulators } from '@/simulator/in-test';
import { useUserStore } from '@/stores';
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
  jest.useRealTimers();
  fireEvent.changeText(screen.getByLabelText('Account'), 'demo');
  fireEvent.changeText(screen.getByLabelText('Password'), 'пароль');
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

  expect(sim.received.last('/account/login')?.form.password).toBe('0L/QsNGA0L7Qu9GM');
  screen.getByDisplayValue('пароль');
  expect(sessionStorage.getItem('userList')).toBeNull();
});

test('whoever goes to another page meanwhile is not signed in there', async () => {
  sim.answer({ path: '/account/login', code: 200, data: { openid: '1', token: 't' }, delay: 80 });
  logIn();
  await sim.received.until(({ path }) => path === '/account/login');
  act(() => router.push('/privacy'));
  await act(() => new Promise((resolve) => setTimeout(resolve, 120)));
  expect(useUserStore.getState().userInfo).toBeNull();
  screen.getByText('Privacy');
});
