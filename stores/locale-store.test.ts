/*
 * Pins down where the key-value functions of `locale-store` put their values and what is left when
 * a storage refuses. `userInfo` belongs in the secure storage, whose contents the tests look up in
 * `sessionStorage`, and `username` in `localStorage`. Setting `secureStorage` makes the secure
 * side work, be absent or fail.
 */
import { standIns } from '@/platform/stand-ins';
import {
  readLocaleStoreItem,
  readLocaleStoreJson,
  removeLocaleStoreItem,
  writeLocaleStoreItem,
  writeLocaleStoreJson,
} from './locale-store';

const SECRET = 'userInfo';
const OPEN = 'username';

beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  // Comes before the removals, since an earlier test may have left the secure storage failing.
  standIns.secureStorage = 'works';
  await Promise.all([SECRET, OPEN].map(removeLocaleStoreItem));
});

test('a value is found again, in the storage that suits it', async () => {
  expect(await readLocaleStoreItem(SECRET)).toBeNull();
  await writeLocaleStoreJson(SECRET, { token: 'a' });
  await writeLocaleStoreItem(OPEN, 'Ann');

  expect(await readLocaleStoreJson(SECRET)).toEqual({ token: 'a' });
  expect(localStorage.getItem(SECRET)).toBeNull();
  expect(localStorage.getItem(OPEN)).toBe('Ann');

  // An empty string is a stored value and reads back as '', unlike a missing key, which gives
  // null; read as JSON it gives null too.
  await writeLocaleStoreItem(SECRET, '');
  expect(await readLocaleStoreItem(SECRET)).toBe('');
  expect(await readLocaleStoreJson(SECRET)).toBeNull();
});

test.each(['unavailable', 'fails'] as const)(
  'where the secure storage is %s, a secret lives in memory alone',
  async (state) => {
    localStorage.setItem(SECRET, 'left by an older version');
    standIns.secureStorage = state;
    expect(await readLocaleStoreItem(SECRET)).toBe('left by an older version');

    await writeLocaleStoreItem(SECRET, 'new');
    await writeLocaleStoreItem(OPEN, 'Ann');
    expect(await readLocaleStoreItem(SECRET)).toBe('new');
    expect(await readLocaleStoreItem(OPEN)).toBe('Ann');
    // The plain copy goes even though the new value is held in memory alone.
    expect(localStorage.getItem(SECRET)).toBeNull();
  },
);

test('a plain copy of a secret moves into the secure storage when it is read', async () => {
  localStorage.setItem(SECRET, 'old');
  expect(await readLocaleStoreItem(SECRET)).toBe('old');
  expect([localStorage.getItem(SECRET), sessionStorage.getItem(SECRET)]).toEqual([null, 'old']);
});

test.each([SECRET, OPEN])('a refused secure write of %s leaves no older copy', async (key) => {
  await writeLocaleStoreItem(key, 'signed in');
  jest.spyOn(sessionStorage, 'setItem').mockImplementationOnce(() => {
    throw new Error('too large');
  });
  // If 'signed in' stayed in the secure storage after this refusal, it would outlive the newer
  // value, which is only in memory.
  await writeLocaleStoreItem(key, '');

  expect(sessionStorage.getItem(key)).toBeNull();
  expect(await readLocaleStoreItem(key)).toBe('');
});

test('a refused write costs no saved account at the next start', async () => {
  const key = 'userList';
  await writeLocaleStoreItem(key, '[1]');
  jest.spyOn(sessionStorage, 'setItem').mockImplementationOnce(() => {
    throw new Error('too large');
  });
  await writeLocaleStoreItem(key, '[1,2]');
  expect(await readLocaleStoreItem(key)).toBe('[1,2]');
  // `userList` follows the opposite rule to `userInfo`: this run reads the new list from memory,
  // while the last list that was stored stays, as losing it would lose the accounts.
  expect(sessionStorage.getItem(key)).toBe('[1]');

  await removeLocaleStoreItem(key);
  localStorage.setItem(key, '[3]');
  standIns.secureStorage = 'fails';
  await writeLocaleStoreItem(key, '[3,4]');
  // The same holds for a plain copy: with the secure storage failing, '[3]' is not removed.
  expect(localStorage.getItem(key)).toBe('[3]');
});

test('operations on one key keep their order', async () => {
  // The first write takes longer: it is refused, and cleans up.
  jest.spyOn(sessionStorage, 'setItem').mockImplementationOnce(() => {
    throw new Error('too large');
  });
  // Neither write is awaited, so both are under way when the read begins. Without an order per
  // key, the late clean-up of the first could undo the second.
  const edit = writeLocaleStoreItem(SECRET, 'edited profile');
  const signOut = writeLocaleStoreItem(SECRET, '');
  expect(await readLocaleStoreItem(SECRET)).toBe('');
  await Promise.all([edit, signOut]);
  expect(await readLocaleStoreItem(SECRET)).toBe('');
});
