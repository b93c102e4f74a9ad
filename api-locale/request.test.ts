/*
 * Runs the robot's request client, stores and endpoints against a simulator and checks how a
 * sign-in's token is taken, replaced and dropped. Delayed answers force the order in which
 * requests, sign-ins and sign-outs overlap. Each test starts signed out at 127.0.0.1. The last
 * tests cover pending saves, the spreadsheet download and the cleaning of an address.
 */
import { order } from '@/jest/order';
import { launchSimulators } from '@/simulator/in-test';
import { hideAppAlert, useAppAlertStore } from '@/stores/feedback/alert';
import { normalizeDeviceHost, useApiConfigStore } from '@/stores/locale/api-config-store';
import { useLocaleUserStore } from '@/stores/locale/user-store';
import { readStorageItem } from '@/stores/storage';
import { Realtime_WS } from './realtime';
import { getHWConf, getRobotParam, setRobotParam } from './robot';
import { taskReportExcelApi } from './task';

const sim = launchSimulators();
const path = '/robot/hwConf';
const { setBaseHttpUrl } = useApiConfigStore.getState();
const user = () => useLocaleUserStore.getState();
const stored = () => readStorageItem('locale-user-auth-storage');
const alert = () => useAppAlertStore.getState().currentAlert;

let now = 0;
beforeEach(async () => {
  hideAppAlert();
  setBaseHttpUrl('127.0.0.1');
  now += 60_000;
  // The clock stands still during a test and jumps a minute before the next, so time measured with
  // it never passes between two calls of one test.
  jest.spyOn(performance, 'now').mockImplementation(() => now);
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  await user().clearAuth();
});

test('a sign-in brings the token, in a header, and survives a restart', async () => {
  expect(await user().login({ account: 'demo', password: 'wrong' })).toBe(false);
  expect(alert()?.message).toBe('Wrong account or password');
  expect(user().token).toBe('');

  expect(await user().login({ account: 'demo', password: 'demo' })).toBe(true);
  expect(user()).toMatchObject({ token: sim.world.robotToken, account: 'demo', username: 'Demo' });
  expect(JSON.parse((await stored()) ?? '')).toMatchObject({ token: sim.world.robotToken });
  await getHWConf();
  expect(sim.received.last(path)?.headers['x-token']).toBe(sim.world.robotToken);

  await user().logout();
  expect([user().token, await stored()]).toEqual(['', null]);
  // Only the headers sent matter here, so a rejected request is ignored.
  await getHWConf().catch(() => {});
  expect(sim.received.last(path)?.headers).not.toHaveProperty('x-token');
});

test('the robot ends a sign-in once, whatever its answers bring along', async () => {
  const left = jest.fn();
  const undo = Realtime_WS.on('logout', left);
  await user().login({ account: 'demo', password: 'demo' });
  // 505 is a session-ending code, so `receive` must leave `next` alone although it differs from
  // the current token. All three requests get this answer, yet `logout` may fire just once.
  sim.answer({ path, code: 505, message: 'Gone', headers: { 'x-token': 'next' } });
  await Promise.all([getHWConf(), getHWConf(), getHWConf()]);
  expect(left).toHaveBeenCalledTimes(1);
  expect([user().token, await stored(), alert()]).toEqual(['', null, null]);
  undo();
});

test.each([
  ['a sign-out', () => user().clearAuth()],
  ['another address', () => setBaseHttpUrl('127.0.0.9')],
  ['another sign-in', () => user().login({ account: 'demo', password: 'demo' })],
])('a late answer after %s brings no token', async (_, leave) => {
  // With 150 ms of delay, `leave` runs while the request is under way. The answer then belongs to
  // an earlier `visit`, and `isCurrent` rejects its token.
  sim.answer({ path, code: 200, headers: { 'x-token': 'late' }, delay: 150 });
  const answer = getHWConf();
  await sim.received.until((r) => r.path === path);
  await leave();
  await answer;
  expect(user().token).not.toBe('late');

  setBaseHttpUrl('127.0.0.1');
  // The prepared answer still applies. Asked within the current visit, the same header is taken,
  // which shows that the visit alone made the difference.
  await getHWConf();
  expect(user().token).toBe('late');
});

test('a renewed token stays, and what was refused for the former one is sent again', async () => {
  await user().login({ account: 'demo', password: 'demo' });
  const former = sim.world.robotToken;
  sim.answer({ path, delay: 100, times: 1 });
  const refused = getHWConf();
  await sim.received.until((r) => r.path === path);
  // This answer brings back the token its request was sent with. `receive` compares it with
  // `asker.token` and must not put it over `renewed`.
  sim.answer({ path, delay: 200, times: 1, code: 200, headers: { 'x-token': former } });
  const late = getHWConf();
  await sim.received.until(() => sim.received.find(path).length === 2);

  // Both earlier requests have reached the simulator by now, so the next prepared answer goes to
  // the third one.
  sim.world.robotToken = 'renewed';
  sim.answer({ path, times: 1, code: 200, headers: { 'x-token': 'renewed' } });
  await getHWConf();
  expect([(await refused).code, (await late).code, user().token]).toEqual([200, 200, 'renewed']);
});

test('a refusal that comes before the renewed token ends no session', async () => {
  await user().login({ account: 'demo', password: 'demo' });
  sim.answer({ path, delay: 200, times: 1, code: 200, headers: { 'x-token': 'renewed' } });
  const renewing = getHWConf();
  await sim.received.until((r) => r.path === path);
  sim.world.robotToken = 'renewed';
  // The second request is refused while the renewing answer is still up to 200 ms away, so
  // `hasNewToken` cannot yet be true. Both calls must still end with 200.
  expect([(await getHWConf()).code, (await renewing).code]).toEqual([200, 200]);
  expect(user().token).toBe('renewed');
});

// Signing in takes two requests, and leaving during either must make `login` return false and
// store nothing.
test.each(['/user/login', '/user/info'])(
  'who left before %s was answered stays away',
  async (slow) => {
    sim.answer({ path: slow, delay: 150 });
    const signedIn = user().login({ account: 'demo', password: 'demo' });
    await sim.received.until((r) => r.path === slow);
    await user().clearAuth();
    expect(await signedIn).toBe(false);
    expect([user().token, user().account, await stored()]).toEqual(['', '', null]);
  },
);

test('what the robot says about the last sign-in does not end the next one', async () => {
  // The 504 arrives after 50 ms, in the middle of a login that takes 150 ms. It answers a request
  // sent before that login.
  sim.answer({ path, code: 504, delay: 50, times: 1 });
  sim.answer({ path: '/user/login', delay: 150 });
  const late = getHWConf();
  expect(await user().login({ account: 'demo', password: 'demo' })).toBe(true);
  await late;
  expect(user().token).toBe(sim.world.robotToken);
});

test('a save that one robot never answers holds up no other one', async () => {
  const changes = { moduleType: 100 };
  sim.answer({ path: '/robot/param', method: 'PUT', delay: 5000 });
  const saved = setRobotParam(changes, order).then(() => 'saved');
  await user().login({ account: 'demo', password: 'demo' });
  // Save and read share the key `module 100`, and the save is held back for 5 seconds. With a new
  // sign-in between them, the read must not queue behind it.
  const read = getRobotParam(changes).then(() => 'read');
  expect(await Promise.race([saved, read])).toBe('read');
  // Waiting here keeps the slow save from running on into the next test.
  await saved;
});

test('a refusal in place of a spreadsheet is none', async () => {
  const excel = '/task/report/excel';
  sim.answer({ path: excel, code: 500, message: 'Disk full', times: 1 });
  await expect(taskReportExcelApi(['1'])).rejects.toThrow('Disk full');
  // Signed out, the download still sends the header, with an empty token, whereas `localRequest`
  // leaves it out.
  expect(sim.received.last(excel)).toMatchObject({ json: ['1'], headers: { 'x-token': '' } });
  expect(alert()).toBeNull();
});

test.each([
  [' 192.168.8.188 ', '192.168.8.188'],
  ['http://10.42.0.1:8080/robot', '10.42.0.1'],
  ['robot.local:80', 'robot.local'],
  ['  ', ''],
])('"%s" leads to "%s"', (input, host) => expect(normalizeDeviceHost(input)).toBe(host));
