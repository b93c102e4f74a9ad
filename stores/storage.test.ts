/*
 * Puts the storage module through a secure storage that works, is unavailable or fails, as
 * `standIns.secureStorage` says. The tests also look behind the module: `sessionStorage` holds
 * what the secure storage has taken, `localStorage` the plain copies. Values held in memory belong
 * to one instance of the module, so a test that needs a restart loads it anew.
 */
import { standIns } from '@/platform/stand-ins';
import {
  readStorageItem,
  readStorageJson,
  removeStorageItem,
  writeStorageItem,
  writeStorageJson,
} from './storage';

const SECRET = 'userInfo';
const OPEN = 'username';

beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  standIns.secureStorage = 'works';
  // Has to be there before the first operation, which checks it once per loaded module and would
  // otherwise remove the secrets as those of a former user.
  localStorage.setItem('welcome_agreement_confirmed', '1');
  // Removing through the module also drops secrets that it still holds in memory.
  await Promise.all([SECRET, OPEN].map(removeStorageItem));
});

test('a value is found again, in the storage that suits it', async () => {
  expect(await readStorageItem(SECRET)).toBeNull();
  await writeStorageJson(SECRET, { token: 'a' });
  await writeStorageItem(OPEN, 'Ann');

  expect(await readStorageJson(SECRET)).toEqual({ token: 'a' });
  expect(localStorage.getItem(SECRET)).toBeNull();
  expect(localStorage.getItem(OPEN)).toBe('Ann');

  await writeStorageItem(SECRET, '');
  expect(await readStorageItem(SECRET)).toBe('');
  expect(await readStorageJson(SECRET)).toBeNull();
});

test.each(['unavailable', 'fails'] as const)(
  'where the secure storage is %s, a secret lives in memory alone',
  async (state) => {
    localStorage.setItem(SECRET, 'left by an older version');
    standIns.secureStorage = state;
    // Nothing is held yet and the secure storage gives nothing, so the plain copy answers. It
    // stays, as it can't be moved.
    expect(await readStorageItem(SECRET)).toBe('left by an older version');

    await writeStorageItem(SECRET, 'new');
    await writeStorageItem(OPEN, 'Ann');
    expect(await readStorageItem(SECRET)).toBe('new');
    expect(await readStorageItem(OPEN)).toBe('Ann');
    expect(localStorage.getItem(SECRET)).toBe('');
  },
);

test.each([
  ['emptied', () => writeStorageItem(SECRET, '')],
  ['removed', () => removeStorageItem(SECRET)],
  ['replaced', () => writeStorageItem(SECRET, 'new')],
])('a secret that was %s while the secure storage failed does not return', async (_, change) => {
  await writeStorageItem(SECRET, 'old');
  standIns.secureStorage = 'fails';
  await change();
  standIns.secureStorage = 'works';
  // The old secret has survived the change. Only the empty plain copy now tells that it no longer
  // counts.
  expect(sessionStorage.getItem(SECRET)).toBe('old');

  await jest.isolateModulesAsync(async () => {
    const afterRestart: typeof import('./storage') = require('./storage');
    // Also when it was replaced: "new" was held in memory alone and is gone with the first
    // instance.
    expect(await afterRestart.readStorageItem(SECRET)).toBe('');
  });
  // That read has put "" over the old secret, and only then was the plain marker removed.
  expect([sessionStorage.getItem(SECRET), localStorage.getItem(SECRET)]).toEqual(['', null]);
});

test('a plain copy of a secret moves into the secure storage when it is read', async () => {
  localStorage.setItem(SECRET, 'old');
  expect(await readStorageItem(SECRET)).toBe('old');
  expect([localStorage.getItem(SECRET), sessionStorage.getItem(SECRET)]).toEqual([null, 'old']);
});

test.each([SECRET, OPEN])('a refused secure write of %s leaves no older copy', async (key) => {
  await writeStorageItem(key, 'signed in');
  jest.spyOn(sessionStorage, 'setItem').mockImplementationOnce(() => {
    throw new Error('too large');
  });
  await writeStorageItem(key, '');

  // Reads of an open key ask the secure storage first too: a leftover "signed in" would win over
  // the plain "".
  expect(sessionStorage.getItem(key)).toBeNull();
  expect(await readStorageItem(key)).toBe('');
});

test('a refused write costs no saved account at the next start', async () => {
  const key = 'userList';
  await writeStorageItem(key, '[1]');
  jest.spyOn(sessionStorage, 'setItem').mockImplementationOnce(() => {
    throw new Error('too large');
  });
  await writeStorageItem(key, '[1,2]');
  expect(await readStorageItem(key)).toBe('[1,2]');
  // The saved accounts are the exception: "[1,2]" is held in memory, and the next start falls back
  // to "[1]".
  expect(sessionStorage.getItem(key)).toBe('[1]');

  await removeStorageItem(key);
  localStorage.setItem(key, '[3]');
  standIns.secureStorage = 'fails';
  await writeStorageItem(key, '[3,4]');
  // No empty marker for this key either, as it would wipe the list at the next start.
  expect(localStorage.getItem(key)).toBe('[3]');
});

test.each([
  ['of an app that was just installed are gone', null, [null, null]],
  ['outlive a restart', '1', ['left', 'left']],
])('secrets %s', async (_, agreement, found) => {
  const keys = ['userInfo', 'locale-user-auth-storage'];
  for (const key of keys) sessionStorage.setItem(key, 'left');
  if (!agreement) localStorage.removeItem('welcome_agreement_confirmed');
  await jest.isolateModulesAsync(async () => {
    const storage: typeof import('./storage') = require('./storage');
    const { plainStorage } = require('@/platform/plain-storage');
    // Whether the app is new takes a phone a moment to read: nothing may overtake that.
    const slowly = () => new Promise((answer) => setTimeout(answer, 10, agreement));
    // The first plain read is the one of the agreement, so the delay hits just that check.
    jest.spyOn(plainStorage, 'getItem').mockImplementationOnce(slowly);
    // Two keys at once: waiting in turn per key would not hold back the second one.
    expect(await Promise.all(keys.map(storage.readStorageItem))).toEqual(found);
  });
});

test('operations on one key keep their order', async () => {
  // The first write takes longer: it is refused, and cleans up.
  jest.spyOn(sessionStorage, 'setItem').mockImplementationOnce(() => {
    throw new Error('too large');
  });
  const edit = writeStorageItem(SECRET, 'edited profile');
  const signOut = writeStorageItem(SECRET, '');
  // Had the sign-out overtaken the edit, the edit's late cleanup would leave "edited profile" held
  // in memory, and this read would give it.
  expect(await readStorageItem(SECRET)).toBe('');
  await Promise.all([edit, signOut]);
  expect(await readStorageItem(SECRET)).toBe('');
});
