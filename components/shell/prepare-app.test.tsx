/*
 * Checks what `prepareApp` brings back from storage: the server, the language, the session and the
 * agreement. The tests fill `localStorage` and `sessionStorage`, run it, then compare its result
 * with the stores, the storage and the address of the server. Stores and storage outlive a single
 * test, so they are reset before the next one.
 */
import { myServerUrlObj } from '@/config/servers';
import { i18n } from '@/locales';
import { standIns } from '@/platform/stand-ins';
import { useAppStore, useUserStore } from '@/stores';
import { readStorageItem } from '@/stores/storage';
import { prepareApp } from './prepare-app';

const session = { openid: 'openid-demo', token: 'token', username: 'demo' };

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
  localStorage.setItem('welcome_agreement_confirmed', '1');
  // `true` replaces the whole state instead of merging into it, so no field of an earlier test
  // survives.
  useAppStore.setState(useAppStore.getInitialState(), true);
  useUserStore.setState(useUserStore.getInitialState(), true);
});

test('what the last run left is back before anything shows', async () => {
  localStorage.setItem('server_url_code', 'Japan');
  localStorage.setItem('user-language', 'ru_RU');
  sessionStorage.setItem('userInfo', JSON.stringify(session));
  // The app has ended at a robot, on whose network nobody reaches the fleet server.
  Object.assign(standIns.wifi, { joins: ['robot'], network: 'robot' });

  expect(await prepareApp()).toEqual({ session, agreementConfirmed: true });
  // The network is left because a session came back; without one `prepareApp` does not get to that
  // step.
  expect(standIns.wifi.network).toBeNull();
  expect(useAppStore.getState()).toMatchObject({ serverCode: 'Japan', language: 'ru_RU' });
  expect(i18n.language).toBe('ru_RU');
  expect(useUserStore.getState()).toMatchObject({ userInfo: session, token: 'token' });
});

test('requests go to the server that was chosen before the restart', async () => {
  const extra = {
    testServer: '192.0.2.1',
    chineseMainlandServer: '192.0.2.2',
    japanServer: '192.0.2.3',
  };
  // Has to be set before the modules load, since the fresh server list takes its addresses from
  // here.
  process.env.APP_MANIFEST = JSON.stringify({ extra });
  localStorage.setItem('server_url_code', 'Japan');
  await jest.isolateModulesAsync(async () => {
    // Both modules are loaded inside the same isolation, so `prepareApp` changes the very object
    // that is checked here and not the one imported at the top.
    const { myServerUrlObj }: typeof import('@/config/servers') = require('@/config/servers');
    expect(myServerUrlObj.baseHost).toBe('http://192.0.2.1:28080');
    await require('./prepare-app').prepareApp();
    expect(myServerUrlObj.baseHost).toBe('http://192.0.2.3:28080');
  });
  delete process.env.APP_MANIFEST;
});

test('a server that this build no longer offers gives way to the first one, without its session', async () => {
  localStorage.setItem('server_url_code', 'russia_server');
  sessionStorage.setItem('userInfo', JSON.stringify(session));
  expect((await prepareApp()).session).toBeNull();
  // A session is wiped by writing an empty text, which `restoreSession` then reads as none.
  expect(sessionStorage.getItem('userInfo')).toBe('');
  expect(useAppStore.getState().serverCode).toBe('test_server');
  // The replacement is stored too, so the next start finds a code that is on the list.
  expect(localStorage.getItem('server_url_code')).toBe('test_server');
  expect(myServerUrlObj.baseHttpUrl).toBe('http://127.0.0.1:28080/fleetapi');
});

// They fail at different points: the first in `JSON.parse`, `null` at the `?.`, and the other two
// because they have no `openid`.
test.each(['not JSON', 'null', '{}', '"text"'])('%s is no session and goes', async (text) => {
  sessionStorage.setItem('userInfo', text);
  // Only "1" counts as confirmed, so "true" leads to the agreement again.
  localStorage.setItem('welcome_agreement_confirmed', 'true');
  expect(await prepareApp()).toEqual({ session: null, agreementConfirmed: false });
  expect(await readStorageItem('userInfo')).toBe('');
});

test('a storage that fails ends the preparation, not the start', async () => {
  sessionStorage.setItem('userInfo', JSON.stringify(session));
  // The code of the server is read first, so the failure comes before the session and the
  // agreement are looked at. Both are in storage, yet neither is reported.
  const broken = jest.spyOn(localStorage, 'getItem').mockImplementation(() => {
    throw new Error('disk full');
  });
  const log = jest.spyOn(console, 'warn').mockImplementation();
  expect(await prepareApp()).toEqual({ session: null, agreementConfirmed: false });
  expect(log).toHaveBeenCalledWith('[start] disk full');
  broken.mockRestore();
});
