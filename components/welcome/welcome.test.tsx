/*
 * Walks through the welcome against launched simulators: reading both agreements, one of them
 * after a failed load, then accepting.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { press, startAgain } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';

const sim = launchSimulators();
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

/**
 * Several Back buttons may be mounted at once; the last in the tree is taken.
 */
const back = () => fireEvent.press(screen.getAllByRole('button', { name: 'Back' }).at(-1)!);

test('the agreement can be read, and is asked for until it is accepted', async () => {
  localStorage.clear();
  sessionStorage.clear();
  await startAgain(sim, '/');
  await press(/User Service Agreement/, 'link');
  const { source } = (await screen.findByLabelText(/User Service Agreement/)).props;
  expect(source.html).toContain('<h1>User Agreement</h1>');
  back();

  // Storage isn't cleared again: having read an agreement must not count as accepting it.
  await startAgain(sim, '/');
  // Drops a single request, so the first load fails and Reload succeeds.
  sim.answer({ path: '/about/private', drop: true, times: 1 });
  await press(/Privacy Policy/, 'link');
  await screen.findByText(/^Network connection/);
  await press('Reload');
  await screen.findByLabelText(/Privacy Policy/);
  back();
  await press('I agree');
  await screen.findByText('Log In');
  // The failed document's alert was for the welcome.
  expect(screen.queryByText(/^Network connection/)).toBeNull();

  // Now the stored answer has to keep the dialog away.
  await startAgain(sim, '/');
  await screen.findByText('Log In');
  await waitFor(() => expect(screen.queryByText('I agree')).toBeNull());
});
