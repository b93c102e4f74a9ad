/*
 * Drives the user store against a simulated server: signing in and out, the two overlapping, and
 * what is left in storage and in the robot store. The stores, the channel and the storage are
 * shared by the tests, so the session is ended after each one. Races are made by giving an answer
 * a delay, starting that request without awaiting it, and acting before it settles.
 */
import { Realtime_WS } from '@/api/realtime';
import { launchSimulators, pointAt, startForApp } from '@/simulator/in-test';
import { useRobotStore, useUserStore } from '.';
import { hideAppAlert, useAppAlertStore } from './feedback/alert';
import { dismissAppToastV2, useToastV2Store } from './feedback/toasts';
import { readStorageItem } from './storage';
import { type SignedIn, updateSignedIn, whoIsSignedIn } from './user-store';

const sim = launchSimulators();
beforeEach(hideAppAlert);
afterEach(() => useUserStore.getState().clearAllInfoAndToLogin());

const session = () => useUserStore.getState();
const signIn = (username = 'demo') => session().login({ username, password: btoa(username) });
/**
 * `login` reports a refusal as false and an overtaken attempt as null; throwing here keeps either
 * from passing as a user.
 */
const signedIn = async (username?: string) => {
  const user = await signIn(username);
  if (!user) throw new Error('refused');
  return user;
};

test('a sign-in is kept, opens the channel, and ends with the sign-out', async () => {
  // Listens before the sign-in, since `login` opens the channel itself and the event could
  // otherwise pass unheard.
  const opened = new Promise<void>((resolve) => {
    const undo = Realtime_WS.on('open', () => {
      undo();
      resolve();
    });
  });
  const user = await signedIn();
  await opened;
  expect(session().getOpenidAndToken()).toEqual({ openid: user.openid, token: user.token });
  expect(JSON.parse((await readStorageItem('userInfo')) ?? '')).toEqual(user);
  expect(await readStorageItem('username')).toBe('demo');

  await session().logout();
  expect(session()).toMatchObject({ userInfo: null, token: null });
  expect(Realtime_WS.currentServerAddr).toBe('');
});

test('an app that is ended while it signs out stays signed out', async () => {
  await signedIn();
  sim.answer({ path: '/account/logout', delay: 100, drop: true });
  const done = session().logout();
  // By the time the request arrives the stored record must already be blank, because `logout`
  // empties it before asking the server.
  await sim.received.until(({ path }) => path === '/account/logout');
  expect(await readStorageItem('userInfo')).toBe('');
  await done;
  expect(session()).toMatchObject({ userInfo: null, token: null });
  expect(useAppAlertStore.getState().currentAlert).toBeNull();
});

test('nobody waits long to sign out from a server that is out of reach', async () => {
  await signedIn();
  sim.answer({ path: '/account/logout', delay: 30_000 });
  const begun = Date.now();
  await session().logout();
  // `logout` sets no time limit of its own, so this holds only if the request gives up long before
  // the 30 s answer.
  expect(Date.now() - begun).toBeLessThan(6000);
  expect(session()).toMatchObject({ userInfo: null, token: null });
});

test('a token that the server gives again counts as any other', async () => {
  const user = await signedIn();
  sim.answer({ path: '/account/login', code: 200, data: user });
  await session().logout();
  await signedIn();
  // The first sign-out left this token in `leaving`. Had the sign-in not reset it,
  // `isStillSignedIn` would be false and the patch dropped.
  updateSignedIn(whoIsSignedIn()!, { nike: 'Ann' });
  expect(session().userInfo?.nike).toBe('Ann');

  sim.answer({ path: '/account/logout', delay: 80 });
  const done = session().logout();
  await signedIn();
  await done;
  expect(session().token).toBe(user.token);
});

test.each([
  ['before', 80, 0],
  ['after', 40, 80],
])('who signs in while the sign-out runs stays: answered %s it', async (_, out, into) => {
  await signedIn();
  sim.answer({ path: '/account/logout', delay: out });
  // With 80 and 0 the new sign-in resets `leaving` first, so the late sign-out clears nothing.
  // With 40 and 80 the sign-out clears first and the sign-in then fills store and storage.
  const done = session().logout();
  sim.answer({ path: '/account/login', delay: into });
  const next = await signedIn('manager');
  await done;
  expect(session().token).toBe(next.token);
  expect(JSON.parse((await readStorageItem('userInfo')) ?? '')).toEqual(next);
});

test.each([
  ['a refusal', { code: 400, message: 'No' }, 'No'],
  ['one that the client keeps to itself', { code: 1121 }, 'Failed to get data'],
  ['a success without a record', { code: 200 }, 'Failed to get data'],
  [
    'one that does not name the user',
    { code: 200, message: 'Success', data: { token: 'T' } },
    'Failed to get data',
  ],
])('%s signs nobody in, and says so once', async (_, rule, reason) => {
  dismissAppToastV2();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  sim.answer({ path: '/account/login', ...rule });
  expect(await signIn()).toBe(false);
  // Compares the whole list, so a second toast fails too. The server's message counts only when
  // the code is not 200, which is why "Success" gives way to the fallback text.
  expect(useToastV2Store.getState().toasts.map(({ title }) => title)).toEqual([reason]);
  expect(session().userInfo).toBeNull();
  expect(Realtime_WS.currentServerAddr).toBe('');
});

test.each([
  ['another sign-in', () => signIn('manager'), 'manager'],
  ['a sign-out, and so a change of server', () => session().logout(), undefined],
  ['the end of the session before', () => session().clearAllInfoAndToLogin(), undefined],
  ['leaving its page', () => session().endSignIn(), undefined],
])('%s overtakes a slow sign-in', async (_, overtake, username) => {
  // Only the first sign-in is slowed, so the manager's can overtake it.
  sim.answer({ path: '/account/login', delay: 80, times: 1 });
  const late = signIn();
  await sim.received.until(({ path }) => path === '/account/login');
  await overtake();
  expect(await late).toBeNull();
  expect(session().userInfo?.username).toBe(username);
  expect(sim.sockets.some(({ openid }) => openid === 'openid-demo')).toBe(false);
});

test('a sign-in that follows other steps gives way to one that came between', async () => {
  const turn = session().endSignIn();
  const next = await signedIn('manager');
  // The manager's sign-in took a new turn and thereby aborted this one, so `login` gives null and
  // leaves the store alone.
  expect(await session().login({ username: 'demo', password: btoa('demo') }, turn)).toBeNull();
  expect(session().token).toBe(next.token);
});

test("the next user does not find the former one's robot, nor does the same name elsewhere", async () => {
  const { SET_ROBOT_INFO } = useRobotStore.getState();
  const robot = () => useRobotStore.getState().robotInfo;
  await signedIn();
  SET_ROBOT_INFO({ id: '101' });
  await session().logout();
  await signedIn();
  // The sign-out alone does not clear the robot; that waits for a user with another `openid` or
  // server address.
  expect(robot()).toEqual({ id: '101' });
  await session().logout();
  await signedIn('viewer');
  expect(robot()).toBeNull();

  SET_ROBOT_INFO({ id: '102' });
  await session().logout();
  await startForApp();
  await signedIn('viewer');
  expect(robot()).toBeNull();
  pointAt(sim);
});

test("an accepted change is kept in the user's own record alone", async () => {
  const stored = async () => JSON.parse((await readStorageItem('userInfo')) || 'null');
  await signedIn();
  const demo = whoIsSignedIn() as SignedIn;
  updateSignedIn(demo, { nike: 'Ann' });
  // The patch goes over the store's current record, not over the older `demo` snapshot, so the
  // name set before survives.
  updateSignedIn(demo, { phone: '5' });
  expect(session().userInfo).toMatchObject({ username: 'demo', nike: 'Ann', phone: '5' });
  expect(await stored()).toEqual(session().userInfo);

  sim.answer({ path: '/account/logout', delay: 60 });
  const done = session().logout();
  // The user is still in the store during the request; only `leaving` stops this from writing the
  // record back to storage.
  updateSignedIn(demo, { nike: 'too late' });
  expect(await stored()).toBeNull();
  await done;

  const manager = await signedIn('manager');
  updateSignedIn(demo, { nike: 'Ann' });
  expect(session().userInfo).toEqual(manager);
  expect(await stored()).toEqual(manager);
});
