/*
 * Checks the "Me" tab in the running app: who sees the user management, how the address of the
 * profile picture is built, and how signing out goes. The first two change the user in the store
 * directly and look at what the screen makes of it.
 */
import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { ProfilePicture } from '@/components/widgets/ProfilePicture';
import { openApp, pathname, press } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';
import { useUserStore } from '@/stores';

const sim = launchSimulators();

test('only those who look after people get to them', async () => {
  await openApp(sim, '/mine', { account: 'demo' });
  await screen.findByText('Account setting');
  // `act` lets the screen render the new role before it is searched. `queryByText` gives null for
  // a missing row, where `getByText` would throw.
  const seenBy = (is_admin?: string | number) => {
    act(() => useUserStore.getState().updateUser({ is_admin }));
    return screen.queryByText('User Management') !== null;
  };
  expect([1, '1', 2, '2'].map(seenBy)).toEqual([true, true, true, true]);
  expect([0, '0', 3, '3', undefined].map(seenBy)).toEqual([false, false, false, false, false]);
});

test('the picture is asked for anew, also at an address with a query', async () => {
  await openApp(sim, '/mine', { account: 'demo' });
  await screen.findByText('Account setting');
  // Reads the address handed to the picture component, so no image has to load.
  const picture = (avatar: string) => {
    act(() => useUserStore.getState().updateUser({ avatar }));
    return screen.UNSAFE_getByType(ProfilePicture).props.uri;
  };
  // The added time starts a query with `?` here, but joins the existing one with `&` below.
  expect(picture('http://fleet/a.png')).toMatch(/a\.png\?t=\d+$/);
  expect(picture('http://fleet/a?id=1')).toMatch(/a\?id=1&t=\d+$/);
});

test('signing out asks first, and ends at the login screen though nobody answers', async () => {
  await openApp(sim, '/mine', { account: 'demo' });
  await press('Log out');
  await press('Cancel');
  expect(useUserStore.getState().userInfo?.username).toBe('demo');
  // The logout request gets no answer, once. The user must still end up signed out on this phone.
  sim.answer({ path: '/account/logout', drop: true, times: 1 });
  await press('Log out');
  await press('Confirm');
  // Path and history are compared together: `false` means that nothing lies behind the login
  // screen.
  await waitFor(() => expect([pathname(), router.canGoBack()]).toEqual(['/login', false]));
  expect(useUserStore.getState().userInfo).toBeNull();
});
