/*
 * Drives the settings pages of a running app against simulated servers: language, change of
 * server, documents and push notices. The tests press what is on screen, then look at the texts or
 * at the requests that arrived. Answers queued with `sim.answer` make single requests fail, wait
 * or get lost.
 */
import { screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { ScrollView } from 'react-native';
import { getServerIpByCode, myServerUrlObj } from '@/config/servers';
import { openApp, pathname, press, startAgain, turnSwitch } from '@/jest/open-app';
import { launchSimulators, pointAt } from '@/simulator/in-test';

const sim = launchSimulators();

const languageOf = async (path: string) =>
  (await sim.received.until((request) => request.path === path)).headers.language;

test('a language changes texts and requests at once, and at every later start', async () => {
  await openApp(sim, '/setting', { account: 'demo' });
  await press(/^Language/);
  await screen.findByRole('button', { name: 'Save', disabled: true });
  await press('Русский', 'radio');
  await press('Save');
  await screen.findByText('Сохранено');

  sim.received.clear();
  await press('Уведомления');
  expect(await languageOf('/user/msgCnf')).toBe('ru_RU');
  // Otherwise the request from before the restart would satisfy the check after it.
  sim.received.clear();
  await startAgain(sim, '/setting/messageSetting');
  await screen.findByText('Неисправности');
  expect(await languageOf('/user/msgCnf')).toBe('ru_RU');
});

test('whoever opens a public page by its address goes on to the login screen', async () => {
  await openApp(sim, '/language-management');
  await press('日本語', 'radio');
  await press('Save');
  await screen.findByRole('button', { name: 'ログイン' });
  expect(pathname()).toBe('/login');
});

test('another server never sees the session, even when the old one can not be told', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  await openApp(sim, '/setting', { account: 'demo' });
  await press(/^Server/);
  await press('Japan', 'radio');
  await press('Save');
  await press('Cancel');
  // Cancelling the reminder leaves the session alone, so no logout goes out.
  expect(sim.received.find('/account/logout')).toEqual([]);

  // The lost logout plays an old server that can't be reached. Its delay of 300 ms leaves time to
  // see that the address is not switched before the logout is over.
  sim.answer({ path: '/account/logout', drop: true, delay: 300 });
  await press('Save');
  await press('Confirm');
  await sim.received.until(({ path }) => path === '/account/logout');
  // Whatever else the app asks for until then still names the session.
  expect(myServerUrlObj.baseHttpUrl).toBe(sim.fleet.url);
  await screen.findByRole('link', { name: 'Japan' });
  // With no history left, Back can't lead to pages of the ended session.
  expect(router.canGoBack()).toBe(false);
  expect(sim.received.last('/account/logout')?.headers.token).toBeTruthy();
  expect(myServerUrlObj.baseHttpUrl).toBe(`http://${getServerIpByCode('Japan')}:28080/fleetapi`);

  sim.received.clear();
  await startAgain(sim, '/setting');
  await screen.findByRole('link', { name: 'Japan' });
  // The app now holds the address of the chosen server, so it is pointed at the simulator again
  // for its requests to be recorded.
  pointAt(sim);
  await press(/Privacy Policy/, 'link');
  await screen.findByLabelText(/Privacy Policy/);
  // The document is the only request since the clear and carries no token, so the restart did not
  // bring the old session back.
  expect(sim.received.all.map(({ path, headers }) => [path, headers.token])).toEqual([
    ['/about/private', undefined],
  ]);
});

test('a document that failed is loaded by a tap, and anew on demand', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  sim.answer({ path: '/about/useragreement', status: 502, times: 1 });
  await openApp(sim, '/privacy', { account: 'demo' });
  await press(/User Service Agreement/);
  await screen.findByText('Load failed');
  await press('Reload');
  const document = await screen.findByLabelText(/User Service Agreement/);
  expect(document.props.source.html).toContain('User Agreement</h1>');
  // The handler of the refresh control is called directly, in place of a pull on the page.
  screen.UNSAFE_getAllByType(ScrollView).at(-1)!.props.refreshControl.props.onReload();
  // Three requests: the failed one, the tap on Reload and this refresh.
  await waitFor(() => expect(sim.received.find('/about/useragreement')).toHaveLength(3));
});

test('notices show once the server has told them; one that it refuses to turn goes back', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  sim.answer({ path: '/user/msgCnf', status: 500, times: 1 });
  const isOn = (name: string, checked: boolean) =>
    waitFor(() => screen.getByRole('switch', { name, checked }));
  await openApp(sim, '/setting/messageSetting', { account: 'demo' });
  await screen.findByText('Load failed');
  // `untold` has both notices on while the simulator has the operation log off, so a switch shown
  // before a successful load would mislead.
  expect(screen.queryAllByRole('switch')).toEqual([]);
  await press('Reload');
  await isOn('Operation Log', false);

  sim.answer({ path: '/user/msgCnf', code: 400, message: 'Not now', times: 1 });
  await turnSwitch('Warning', false);
  await screen.findByText('Not now');
  await isOn('Warning', true);

  // After a lost answer the server is asked.
  sim.received.clear();
  // The simulator carries out the change and loses only its answer, so the GET that follows tells
  // that the warning is off.
  sim.answer({ path: '/user/msgCnf', method: 'PUT', drop: 'answer', times: 1 });
  await turnSwitch('Warning', false);
  await sim.received.until(({ method }) => method === 'GET');
  await press('Confirm');
  // The switch stood at off before the second look as well, so it gets time to jump back if the
  // answer were misread.
  await new Promise((passed) => setTimeout(passed, 100));
  await isOn('Warning', false);

  await turnSwitch('Operation Log', true);
  // The restart waits for the request, or the change might not be stored by then.
  await sim.received.until(({ json }) => json?.msgType === '2');
  await startAgain(sim, '/setting/messageSetting');
  await isOn('Operation Log', true);
});
