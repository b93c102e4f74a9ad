/*
 * Sends requests through `cloudRequest` and the device calls to a simulated server, then checks
 * three sides: what the server received, how the promise settled, and what the user was shown as a
 * toast or an alert. Session, alert and toasts live in global stores, so they are emptied before
 * each test; a test that needs a session puts one there with `hold`, without signing in at the
 * server. Of the rules given to `sim.answer` the newest applies first, and one with `times` gives
 * way to the older ones once it is used up.
 */
import { changeIp } from '@/config/servers';
import { order } from '@/jest/order';
import { CanceledRequestError } from '@/lib/http';
import { launchSimulators, pointAt, startForApp } from '@/simulator/in-test';
import { useUserStore } from '@/stores';
import { hideAppAlert, pressAlertAction, useAppAlertStore } from '@/stores/feedback/alert';
import { dismissAppToastV2, useToastV2Store } from '@/stores/feedback/toasts';
import { getCleanmodeApi, getDeviceUsemapApi, taskActionApi, updateCleanmodeApi } from './device';
import { Realtime_WS } from './realtime';
import { cloudRequest } from './request';

const sim = launchSimulators();
beforeEach(() => {
  hideAppAlert();
  dismissAppToastV2();
  useUserStore.setState({ userInfo: null, token: null });
  jest.spyOn(console, 'warn').mockImplementation(() => {});
});

const path = '/account/userinfo';
const ask = (options = {}) => cloudRequest({ url: path, method: 'post', ...options });
const alert = () => useAppAlertStore.getState().currentAlert;
const toasts = () => useToastV2Store.getState().toasts.map(({ title }) => title);
/**
 * The token stands in two places of the store, and both are set, as a real session would have
 * them.
 */
const hold = (openid: string, token: string) =>
  useUserStore.setState({ userInfo: { openid, token }, token });

test('a request says who asks, in which language and for which robot', async () => {
  sim.answer({ path, code: 200 });
  await ask();
  hold('7', 'secret');
  await ask({ headers: { 'Robot-Id': '102', Token: 'forged' } });
  await ask({ headers: { 'Robot-Id': null } });

  const [before, signedIn, plain] = sim.received.find(path).map(({ headers }) => headers);
  // Without a robot the header still goes out, as the text "null"; it is left out just when the
  // caller passes null, as the third request does. A token among the caller's headers loses to
  // that of the session.
  expect(before).toMatchObject({ 'x-api-version': '201', language: 'en_US', 'robot-id': 'null' });
  expect(before).not.toHaveProperty('token');
  expect(before).not.toHaveProperty('mobile-user-id');
  expect(signedIn).toMatchObject({ token: 'secret', 'mobile-user-id': '7', 'robot-id': '102' });
  expect(plain).not.toHaveProperty('robot-id');
});

test('its fields name who is signed in as it is made, or whom the caller took before', async () => {
  const gears = { id: '101', type: 3 };
  hold('7', 'secret');
  // Both calls are made under user 7, and user 8 takes over before either is awaited. The fields
  // must therefore be taken at the call itself: read only when the request leaves, they would name
  // user 8.
  const waiting = [updateCleanmodeApi({ ...gears, mode: '[]' }, order), getCleanmodeApi(gears)];
  hold('8', 'newer');
  await Promise.all([
    ...waiting,
    getDeviceUsemapApi({ id: '101' }),
    getDeviceUsemapApi({ id: '101', openid: '7', token: 'secret' }),
  ]);
  const askers = (at: string) => sim.received.find(at).map(({ form }) => [form.openid, form.token]);
  // Two requests run at the same time and may arrive in either order, hence the sorting.
  expect(askers('/device/cleanmode/get')).toEqual([['7', 'secret']]);
  expect(askers('/device/usemap').sort()).toEqual([
    ['7', 'secret'],
    ['8', 'newer'],
  ]);
});

test.each([
  ['a refusal is shown', { code: 400, message: 'No' }, {}, ['No']],
  ['unless the caller shows it', { code: 400, message: 'No' }, { showBusinessError: false }, []],
  ['the silent code says nothing', { code: 1121, message: 'No' }, {}, []],
  ['nor does an empty message', { code: 400, message: '' }, {}, []],
])('%s', async (_, rule, options, shown) => {
  sim.answer({ path, ...rule });
  // A refusal resolves with its code and doesn't reject, so a caller has to look at `code` even
  // where the user has been told.
  await expect(ask(options)).resolves.toMatchObject({ code: rule.code });
  expect(toasts()).toEqual(shown);
  expect(alert()).toBeNull();
});

describe('when the server ends the session', () => {
  beforeEach(() => hold('7', 'secret'));

  test('the user is told once, and the token goes with his confirmation', async () => {
    const left = jest.fn();
    const undo = Realtime_WS.on('logout', left);
    sim.answer({ path, code: 504, message: 'Gone' });
    const show = jest.spyOn(useAppAlertStore.getState(), 'showAlert');
    // Three endings at the same time make one alert, and `showBusinessError: false` doesn't keep
    // it back. Until the user confirms, the session stays in the store; then "logout" goes out
    // over the websocket object and the token becomes "", while the user's id remains.
    await Promise.all([ask(), ask(), ask({ showBusinessError: false })]);
    const shown = alert();
    expect(shown?.actions).toMatchObject([{ key: 'logout-confirm' }]);
    expect(toasts()).toEqual([]);
    expect(show.mock.calls.length).toBeLessThanOrEqual(1);

    if (shown?.actions?.[0]) await pressAlertAction(shown, shown.actions[0]);
    expect(left).toHaveBeenCalledTimes(1);
    expect(useUserStore.getState()).toMatchObject({ token: '', userInfo: { openid: '7' } });
    undo();
  });

  test('nobody hears of it who has signed in since', async () => {
    const before = { openid: '7', token: 'secret' };
    hold('8', 'newer');
    sim.answer({ path: '/device/usemap', code: 504, message: 'Gone' });
    // The fields name the session of user 7, while user 8 is in the store: the end of a session
    // counts only if it is still the current one.
    await getDeviceUsemapApi({ id: '101', ...before });
    expect(alert()).toBeNull();
    await getDeviceUsemapApi({ id: '101' });
    expect(alert()).not.toBeNull();
  });

  test('an alert that went away unread comes again, whatever code ends the session', async () => {
    for (const code of [503, 504, 505, 602]) {
      sim.answer({ path, code, times: 1 });
      await ask();
      expect([code, alert()?.actions?.[0]?.key]).toEqual([code, 'logout-confirm']);
      // Taking the alert away must also clear the way for the next one, or the second code in the
      // list would find none.
      hideAppAlert();
    }
  });

  test('the status 401 counts too, other statuses only reject', async () => {
    sim.answer({ path, status: 503 });
    // Here 503 is the HTTP status, not the code in a body as above: it rejects and leaves the
    // session alone. It isn't sent again in spite of `retry`, because the server did answer.
    await expect(ask({ retry: 1, retryDelay: 10 })).rejects.toMatchObject({ code: 503 });
    expect(alert()).toBeNull();
    expect(sim.received.find(path)).toHaveLength(1);
    sim.answer({ path, status: 401 });
    await expect(ask()).rejects.toMatchObject({ code: 401 });
    expect(alert()).not.toBeNull();
  });

  test('a confirmation that comes after the next sign-in ends nothing', async () => {
    sim.answer({ path, code: 504 });
    await ask();
    const shown = alert();
    hold('8', 'newer');
    if (shown?.actions?.[0]) await pressAlertAction(shown, shown.actions[0]);
    expect(useUserStore.getState().token).toBe('newer');
  });

  const signOut = () => useUserStore.setState({ userInfo: null, token: null });
  const changeServer = () => changeIp('192.0.2.1');
  test.each([
    ['the end of his session', { code: 504 }, signOut],
    ['a refusal', { code: 400, message: 'No' }, signOut],
    ['a missing answer', { drop: true }, signOut],
    ['a refusal of another server', { code: 400, message: 'No' }, changeServer],
  ])('whoever has left does not hear of %s', async (_, rule, leave) => {
    sim.answer({ path, ...rule, delay: 60 });
    const late = ask().catch(() => {});
    // The user must leave after the request has arrived and before its answer, which the delay of
    // 60 ms holds back. Leaving earlier would test a request of the new state instead.
    await sim.received.until((r) => r.path === path);
    leave();
    await late;
    // One of the cases has moved the app to another server; the tests after it need this one
    // again.
    pointAt(sim);
    expect([alert(), toasts()]).toEqual([null, []]);
  });
});

describe('without an answer', () => {
  test('the user is told, and the caller gets the failure', async () => {
    sim.answer({ path, drop: true });
    await expect(ask()).rejects.toMatchObject({ code: 'network' });
    expect(alert()?.message).toMatch(/network|网络/i);
    hideAppAlert();
    await expect(ask({ noNetworkAlert: true })).rejects.toThrow();
    expect(alert()).toBeNull();

    sim.reset();
    sim.answer({ path, delay: 200 });
    await expect(ask({ timeout: 30 })).rejects.toMatchObject({ code: 'timeout' });
    // A time-out of 0 means no limit, so the answer after 200 ms is awaited. Its code is 504
    // because nobody is signed in, and that resolves like any other code.
    await expect(ask({ timeout: 0 })).resolves.toMatchObject({ code: 504 });
    sim.answer({ path, delay: 30_000 });
    await expect(ask()).rejects.toMatchObject({ code: 'timeout' });
  });

  test('a page of something in between is none', async () => {
    const page = { url: '/about/useragreement', method: 'get' };
    // The same page fails or succeeds by what was asked for: HTML where JSON is expected counts as
    // no answer, but as text or bytes it is handed over.
    await expect(cloudRequest(page)).rejects.toMatchObject({ code: 'network' });
    expect(alert()).not.toBeNull();
    expect(await cloudRequest({ ...page, responseType: 'text' })).toContain('<');
    expect(await cloudRequest({ ...page, responseType: 'bytes' })).toBeInstanceOf(Uint8Array);
  });

  test.each(['text', 'bytes'] as const)(
    'half a body (%s) is none, though the phone hands it out',
    async (responseType) => {
      // The header promises 5000 bytes and the body has 15; the mismatch alone gives the loss
      // away, since reading the body raises no error.
      const headers = { 'Content-Length': '5000' };
      const stub = jest
        .spyOn(globalThis, 'fetch')
        .mockResolvedValue(new Response('<p>The user agr', { headers }));
      await expect(ask({ responseType })).rejects.toMatchObject({ code: 'network' });
      stub.mockRestore();
    },
  );

  test('a body that was cut by the time-out is none, though the phone hands it out', async () => {
    const { fetch } = globalThis;
    const stub = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, init) => {
      // Without the signal the time-out can't abort this fetch, and 60 ms later the body arrives
      // whole and valid. The request must still fail, as its 30 ms were over by then.
      const answer = await fetch(address, { ...init, signal: null });
      const text = async () => {
        await new Promise((resolve) => setTimeout(resolve, 60));
        return '{"code":200}';
      };
      return Object.assign(answer, { text });
    });
    await expect(ask({ timeout: 30 })).rejects.toMatchObject({ code: 'timeout' });
    stub.mockRestore();
  });

  test('a resend is a new request: other server, other session', async () => {
    const other = await startForApp();
    pointAt(sim);
    hold('7', 'secret');
    sim.answer({ path, drop: true });
    const answer = ask({ retry: 1, retryDelay: 80 });
    // The first attempt has to reach this server before session and server change; the 80 ms
    // before the resend leave time for both.
    await sim.received.until((r) => r.path === path);
    useUserStore.setState({ userInfo: null, token: null });
    pointAt(other);
    await answer;
    expect(sim.received.find(path)).toHaveLength(1);
    expect(other.received.find(path)).toHaveLength(1);
    expect(other.received.last(path)?.headers).not.toHaveProperty('token');
    pointAt(sim);
  });

  test('a caller who cancels is not bothered', async () => {
    const cancel = new AbortController();
    sim.answer({ path, delay: 200 });
    const answer = ask({ signal: cancel.signal, retry: 3 });
    await sim.received.until((r) => r.path === path);
    cancel.abort();
    await expect(answer).rejects.toBeInstanceOf(CanceledRequestError);
    expect(alert()).toBeNull();
  });
});

/** Four connections to a server; whatever comes later waits for one. */
function behaveAsAnIPhone() {
  const { fetch } = globalThis;
  let open = 0;
  let line: (() => void)[] = [];
  return jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, init) => {
    // A finished request wakes all who wait, so each checks again: with two waiting and one place
    // free, the first takes it and the second queues anew.
    while (open === 4) await new Promise<void>((go) => line.push(go));
    open++;
    try {
      const answer = await fetch(address, init);
      // The body is read before the place is given up, as a connection stays busy until then.
      return new Response(await answer.text(), answer);
    } finally {
      open--;
      const next = line;
      line = [];
      for (const go of next) go();
    }
  });
}

test('a command never waits, whatever hangs, and what made room for it is read after it', async () => {
  const stub = behaveAsAnIPhone();
  const robot = { id: '101', openid: '7', token: 'secret' };
  // Turns success and failure alike into a code, so that `Promise.all` can gather both.
  const outcome = (request: Promise<{ code: number }>) =>
    request.then(
      ({ code }) => code,
      ({ code }) => code,
    );
  const began = Date.now();
  sim.answer({ path: '/device/usemap', code: 200 });
  sim.answer({ path: '/device/usemap', delay: 60_000, times: 4 });
  const maps = Array.from({ length: 6 }, () => outcome(getDeviceUsemapApi(robot)));
  await sim.received.until(() => sim.received.find('/device/usemap').length === 4);

  const pause = () => outcome(taskActionApi({ ...robot, type: 1 }, order));
  sim.answer({ path: '/device/taskaction', code: 200 });
  sim.answer({ path: '/device/taskaction', delay: 60_000, times: 2 });
  const lost = [pause(), pause()];
  await sim.received.until(() => sim.received.find('/device/taskaction').length === 2);
  expect(await pause()).toBe(200);
  // Four reads hang and two wait for a place. Each of the three commands gets through by
  // displacing a hanging read, which is sent again later; the rule for hanging is used up by then,
  // so it gets 200. That makes five with the two that waited. The first read is never displaced
  // and ends in a time-out, as do the two lost commands. The limit of 10 s shows that the five
  // didn't wait for those time-outs.
  expect(await Promise.all(maps.slice(1))).toEqual(Array(5).fill(200));
  expect(Date.now() - began).toBeLessThan(10_000);
  expect(await Promise.all([maps[0], ...lost])).toEqual(Array(3).fill('timeout'));
  stub.mockRestore();
});
