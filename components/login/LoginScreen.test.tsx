import { fireEvent, render, screen } from '@testing-library/react-native';
import { AppOverlayHost } from '@/components/feedback/AppOverlayHost';
import { launchSimulators } from '@/simulator/in-test';
import { LoginScreen } from './LoginScreen';

const sim = launchSimulators();

test.each([
  ['refused', { code: 400, message: 'Not today' }, 'Not today'],
  ['failed', { status: 502 }, 'Failed to get data'],
  ['dropped', { drop: true }, /^Network connection/],
])('a %s sign-in says so and keeps the form', async (_, answer, message) => {
  jest.spyOn(console, 'log').mockImplementation(() => {});
  render(
    <>
      <LoginScreen />
      <AppOverlayHost />
    </>,
  );
  fireEvent.changeText(screen.getByLabelText('Account'), 'demo');
  fireEvent.changeText(screen.getByLabelText('Password'), 'пароль');
  fireEvent.press(screen.getByRole('checkbox'));
  sim.answer({ path: '/account/login', times: 1, ...answer });
  fireEvent.press(screen.getByRole('button', { name: 'Log In' }));
  await screen.findByText(message);

  expect(sim.received.last('/account/login')?.form.password).toBe('0L/QsNGA0L7Qu9GM');
  screen.getByDisplayValue('пароль');
  expect(sessionStorage.getItem('userList')).toBeNull();
});
