/*
 * Checks the message tab against a simulated server: which categories show and in what order, when
 * the unread dots come and go, and that marking all as read needs a confirmation.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { openApp, pathname, press } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';

const sim = launchSimulators();
const LIST = '/message/newlist';
const category = (type: number, unreads?: number) => ({
  id: type,
  type,
  title: `Log ${type}`,
  msg: `Newest of ${type}`,
  unreads,
});

test('the two logs show in the order of the server, with a dot for what is unread', async () => {
  // Types 1 and 4 have no log to open and are left out, unread or not. That leaves 3 before 2, and
  // one dot, for 3.
  const data = [category(1, 1), category(3, 1), category(4, 1), category(2, 0)];
  sim.answer({ path: LIST, code: 200, data });
  await openApp(sim, '/message', { account: 'demo' });
  await screen.findByText('Newest of 3');
  expect(screen.getAllByText(/^Log/).map(({ props }) => props.children)).toEqual([
    'Log 3',
    'Log 2',
  ]);
  expect(screen.getAllByTestId('unread')).toHaveLength(1);
  fireEvent.press(screen.getByText('Log 2'));
  await waitFor(() => expect(pathname()).toBe('/alarm-operation-list/operation-log'));

  // What was read there has no dot any more.
  sim.answer({ path: LIST, code: 200, data: [{ ...category(3), msg: 'Read' }] });
  // Coming back loads the list again, which is how the new text and the missing dot arrive.
  router.back();
  await screen.findByText('Read');
  expect(screen.queryAllByTestId('unread')).toHaveLength(0);
});

test('all is marked read once the user has confirmed it', async () => {
  await openApp(sim, '/message', { account: 'demo' });
  await screen.findByText('Fault alarm');
  // The button's label and the question share this wording.
  await press('Mark all notifications as read?');
  await press('Cancel');
  expect(screen.getAllByTestId('unread')).toHaveLength(2);
  await press('Mark all notifications as read?');
  await press('Confirm');
  // The button stays busy through the request and the reload that follows it.
  expect(screen.getByRole('button', { name: /^Mark all/ })).toBeBusy();
  await waitFor(() => expect(screen.queryAllByTestId('unread').length).toBe(0));
  // One request in all: the cancelled attempt sent none.
  expect(sim.received.find('/notice/unread')).toHaveLength(1);
});
