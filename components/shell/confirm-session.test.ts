/*
 * Runs `confirmSession` against a simulated server, with the real user store and realtime channel.
 * Most tests sign in, close the channel as a restart would, and choose how the server answers the
 * check. They then count the requests and compare the channel's address. Alert and channel are
 * shared by all tests, so the one is hidden before each and the other ended after it.
 */
import { Realtime_WS } from '@/api/realtime';
import { myServerUrlObj } from '@/config/servers';
import { launchSimulators } from '@/simulator/in-test';
import { useUserStore } from '@/stores';
import { hideAppAlert, useAppAlertStore } from '@/stores/feedback/alert';
import { dismissAppToastV2, useToastV2Store } from '@/stores/feedback/toasts';
import { readStorageJson } from '@/stores/storage';
import { confirmSession } from './confirm-session';

const CHECK = '/account/userinfo';
/**
 * Replaces the usual wait of 5000 ms between two questions.
 */
const fast = { repeatMs: 20 };

const sim = launchSimulators();
beforeEach(hideAppAlert);
afterEach(() => Realtime_WS.end());

const signIn = async (name: string) => {
  const user = await useUserStore.getState().login({ username: name, password: btoa(name) });
  if (!user) throw new Error(`${name} was refused`);
  return user;
};

/** Signed in, as after a restart: the server knows the session and no channel is open. */
async function restored(name = 'demo') {
  const user = await signIn(name);
  Realtime_WS.end();
  return user;
}

/**
 * Contains both user and token, so an equal address shows whose session the channel was opened
 * for.
 */
const addressOf = ({ openid, token }: { openid: string; token: string }) =>
  `${myServerUrlObj.baseWsUrl}/${openid}/${token}`;

test('a start without network is repeated quietly until the server answers', async () => {
  const user = await restored();
  sim.answer({ path: CHECK, drop: true, times: 2 });
  // Subscribed before the call, so that the first alert cannot be missed.
  const alerted = new Promise((raised) => useAppAlertStore.subscribe(raised));
  const done = confirmSession(user, fast);
  await alerted;
  expect(useAppAlertStore.getState().visible).toBe(true);
  hideAppAlert();
  await done;

  // Two dropped requests and the one answered make three. The alert stays hidden after the first
  // failure because repeats ask with `noNetworkAlert`.
  expect(sim.received.find(CHECK)).toHaveLength(3);
  expect(useAppAlertStore.getState().visible).toBe(false);
  expect(Realtime_WS.currentServerAddr).toBe(addressOf(user));
});

test('a server that is busy at the start is asked again, with one word about it', async () => {
  dismissAppToastV2();
  jest.spyOn(console, 'warn').mockImplementation();
  const user = await restored();
  sim.answer({ path: CHECK, code: 500, message: 'Busy', times: 3 });
  // A set of ids, since the store may report the same toast several times.
  const told = new Set<number>();
  const undo = useToastV2Store.subscribe(({ toasts }) => {
    for (const { id } of toasts) told.add(id);
  });
  await confirmSession(user, fast);
  undo();
  // Three busy answers and a good one; only the first question lets a business error be shown.
  expect([sim.received.find(CHECK).length, told.size]).toEqual([4, 1]);
  expect(Realtime_WS.currentServerAddr).toBe(addressOf(user));
});

test('of several that ask only the newest goes on', async () => {
  const user = await restored();
  const answerAgain = sim.answer({ path: CHECK, drop: true });
  const over = jest.fn();
  confirmSession(user, fast).then(over);
  const newest = confirmSession(user, fast);
  // The older call asks once, finds after its pause that it is no longer the newest, and ends. The
  // other five requests come from the newest, which goes on until `answerAgain` stops the
  // dropping.
  await sim.received.until(() => sim.received.find(CHECK).length === 6);
  expect(over).toHaveBeenCalled();
  answerAgain();
  await newest;
  expect(Realtime_WS.currentServerAddr).toBe(addressOf(user));
});

test('a role that was changed since the sign-in holds from now on, if the answer names one', async () => {
  const user = await restored('operator');
  // A success without data still confirms the session, but `takeRole` ignores a role that is not
  // made of digits, so the user stays as he was.
  sim.answer({ path: CHECK, code: 200, data: null, times: 1 });
  await confirmSession(user, fast);
  expect(useUserStore.getState().userInfo).toEqual(user);

  Object.assign(sim.world.users.find(({ username }) => username === 'operator')!, { role: '0' });
  await confirmSession(user, fast);
  expect(useUserStore.getState().userInfo).toEqual({ ...user, is_admin: '0' });
  // The new role must reach the storage as well, or the next start would restore the old one.
  expect(await readStorageJson('userInfo')).toMatchObject({ is_admin: '0' });
});

test('a refused session is asked about once and opens no channel', async () => {
  const user = await restored();
  sim.answer({ path: CHECK, code: 504, message: 'Expired' });
  await confirmSession(user, fast);
  // This code ends the session, so the loop returns instead of pausing for another try.
  expect(sim.received.find(CHECK)).toHaveLength(1);
  expect(Realtime_WS.currentServerAddr).toBe('');
});

test('a late answer says nothing about the next user', async () => {
  const user = await restored();
  sim.answer({ path: CHECK, delay: 100 });
  const done = confirmSession(user, fast);
  // Signs in during the 100 ms delay: the late answer then finds another user in the store, and
  // the channel opened by this sign-in is left alone.
  const next = await signIn('manager');
  await done;
  expect(Realtime_WS.currentServerAddr).toBe(addressOf(next));
});

test('the channel waits while the user works straight with a robot', async () => {
  const user = await restored();
  let isLocalMode = true;
  const done = confirmSession(user, { ...fast, isLocalMode: () => isLocalMode });
  // Time for about three rounds of 20 ms, which pass without a request while the local mode lasts.
  await new Promise((resolve) => setTimeout(resolve, 60));
  expect(sim.received.find(CHECK)).toHaveLength(0);
  isLocalMode = false;
  await done;
  expect(Realtime_WS.currentServerAddr).toBe(addressOf(user));
});
