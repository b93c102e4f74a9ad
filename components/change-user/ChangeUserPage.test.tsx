import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Text } from 'react-native';
import { stringToBase64 } from '@/lib/base64';
import { launchSimulators } from '@/simulator/in-test';
import { useUserStore } from '@/stores';
import { useAppLoadingStore } from '@/stores/feedback/loading';
import { setUserList } from '@/stores/saved-accounts';
import { ChangeUserPage } from './ChangeUserPage';

const sim = launchSimulators();

const saved = (username: string) => ({
  username,
  password: stringToBase64(username),
  avatar: '',
  serverCode: 'test_server',
});

test('nobody can go anywhere between the former user and the next', async () => {
  await setUserList([saved('demo'), saved('manager')]);
  await useUserStore.getState().login(saved('demo'));
  const app = renderRouter(
    {
      _layout: () => <Stack />,
      'change-user': ChangeUserPage,
      '(tabs)/index': () => <Text>Home</Text>,
    },
    { initialUrl: '/change-user' },
  );
  jest.useRealTimers();
  const isHeld = () => useAppLoadingStore.getState().visible;

  sim.received.clear();
  sim.answer({ path: '/account/login', delay: 60, times: 1 });
  fireEvent.press(await screen.findByRole('button', { name: /manager/ }));
  await act(() => sim.received.until(({ path }) => path === '/account/login'));
  expect([useUserStore.getState().userInfo, isHeld()]).toEqual([null, true]);
  await waitFor(() => expect(app.getPathname()).toBe('/'));
  expect([useUserStore.getState().userInfo?.username, isHeld()]).toEqual(['manager', false]);
});
