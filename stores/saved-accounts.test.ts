/*
 * Runs changes to the saved account list and compares what the calls return, and what lies stored
 * under `userList`, with the expected list. Ann is there on two servers and Bob shares one with
 * her, so a match on name or server alone would hit a wrong entry.
 */
import { readStorageJson, writeStorageItem } from '@/stores/storage';
import {
  getUserList,
  removeUserFromList,
  type SavedAccount,
  saveUserToList,
  setUserList,
  updateUserInList,
} from './saved-accounts';

const account = (username: string, serverCode = 'Japan', password = 'old'): SavedAccount => ({
  username,
  password,
  avatar: '',
  serverCode,
});

const [ann, annElsewhere, bob] = [account('ann'), account('ann', 'test_server'), account('bob')];

beforeEach(() => setUserList([ann, annElsewhere, bob]));

test('an account is known by its name and server: it is replaced in its place, or added', async () => {
  const changed = account('ann', 'test_server', 'new');
  const added = account('bob', 'test_server');
  await saveUserToList(changed);
  expect(await saveUserToList(added)).toEqual([ann, changed, bob, added]);
  expect(await readStorageJson('userList')).toEqual([ann, changed, bob, added]);
});

test('a new picture goes to the account of that server alone', async () => {
  const patch = { avatar: 'picture' };
  expect((await updateUserInList('ann', 'test_server', patch))[1]).toEqual({
    ...annElsewhere,
    ...patch,
  });
  // Bob is saved for Japan only: no entry matches, and the list comes back as it was.
  expect(await updateUserInList('bob', 'test_server', patch)).toContainEqual(bob);
});

test('removals at the same time all count', async () => {
  // Had both read the list before either stored it, the later write would bring one account back.
  await Promise.all(['ann', 'bob'].map((name) => removeUserFromList(account(name, 'Japan', ''))));
  expect(await getUserList()).toEqual([annElsewhere]);
});

test.each(['{"username":"ann"}', 'null', 'no JSON', ''])(
  'the stored text %j is an empty list',
  async (text) => {
    await writeStorageItem('userList', text);
    expect(await getUserList()).toEqual([]);
    expect(await saveUserToList(ann)).toEqual([ann]);
  },
);
