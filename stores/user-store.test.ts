import { Realtime_WS } from '@/api/realtime';
import { launchSimulators } from '@/simulator/in-test';
import { useRobotStore, useUserStore } from '.';
import { readStorageItem } from './storage';

const sim = launchSimulators();
afterEach(() => useUserStore.getState().clearAllInfoAndToLogin());

const session = () => useUserStore.getState();
const signIn = (username = 'demo') => session().login({ username, password: btoa(username) });

test('a sign-in is kept, opens the channel, and ends with the sign-out', async () => {
  const opened = new Promise<void>((resolve) => {
    const undo = Realtime_WS.on('open', () => {
      undo();
      resolve();
    });
  });
  const user = await signIn();
  if (!user) throw new Error('refused');
  await opened;
  expect(session().getOpenidAndToken()).toEqual({ openid: user.openid, token: user.token });
  expect(JSON.parse((await readStorageItem('userInfo')) ?? '')).toEqual(user);
  expect(await readStorageItem('username')).toBe('demo');

  await session().logout();
  expect(session()).toMatchObject({ userInfo: null, token: null });
  expect(await readStorageItem('userInfo')).toBe('');
  expect(Realtime_WS.currentServerAddr).toBe('');
});

test('who signs out without a network is signed out all the same', async () => {
  await signIn();
  sim.answer({ path: '/account/logout', drop: true });
  await expect(session().logout()).resolves.toBeDefined();
  expect(session()).toMatchObject({ userInfo: null, token: null });
  expect(await readStorageItem('userInfo')).toBe('');
});

test.each([
  ['a refusal', { code: 400, message: 'No' }],
  ['a success without a record', { code: 200 }],
])('%s signs nobody in', async (_, rule) => {
  jest.spyOn(console, 'log').mockImplementation(() => {});
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  sim.answer({ path: '/account/login', ...rule });
  expect(await signIn()).toBe(false);
  expect(session().userInfo).toBeNull();
  expect(Realtime_WS.currentServerAddr).toBe('');
});

test("the next user does not find the former one's robot", async () => {
  await signIn();
  useRobotStore.getState().SET_ROBOT_INFO({ id: '101' });
  await session().logout();
  await signIn();
  expect(useRobotStore.getState().robotInfo).toEqual({ id: '101' });
  await session().logout();
  await signIn('viewer');
  expect(useRobotStore.getState().robotInfo).toBeNull();
});
