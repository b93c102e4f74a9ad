/*
 * Stores logins of various shapes directly and checks that reading trims account and password,
 * keeps inner spaces, and gives null for a blank password, an account that isn't text or a value
 * that isn't an object.
 */
import { readStorageJson, writeStorageJson } from '@/stores/storage';
import { clearLocaleCredentials, readLocaleCredentials } from './credentials';

const KEY = 'locale-login-credential-storage';

test.each([
  [
    { account: ' demo ', password: ' a b ' },
    { account: 'demo', password: 'a b' },
  ],
  [{ account: 'demo', password: '  ' }, null],
  [{ account: 1, password: 'secret' }, null],
  ['demo', null],
])('the stored login %j reads as %j', async (stored, login) => {
  await writeStorageJson(KEY, stored);
  expect(await readLocaleCredentials()).toEqual(login);
  await clearLocaleCredentials();
  expect(await readStorageJson(KEY)).toBeNull();
});
