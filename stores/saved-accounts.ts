import type { UserInfo } from '@/api/account';
import { wordsOf } from '@/lib/values';
import { useAppStore } from './app-store';
import { readStorageJson, writeStorageJson } from './storage';

const LIST_KEY = 'userList';

/** An account that this phone remembers; user name and server tell which one it is. */
export interface SavedAccount {
  username: string;
  /** Base64 of its UTF-8 bytes, as the sign-in request carries it. "" once its user has logged out. */
  password: string;
  /** Address of the profile picture, or "". */
  avatar: string;
  serverCode: string;
}

type Change = (list: SavedAccount[]) => SavedAccount[];

/** Each operation builds on what the one before it has stored. None of them rejects. */
let last: Promise<unknown> = Promise.resolve();
function inTurn<T>(operation: () => Promise<T>): Promise<T> {
  const result = last.then(operation);
  last = result;
  return result;
}

async function readList(): Promise<SavedAccount[]> {
  const list = await readStorageJson<unknown>(LIST_KEY);
  return Array.isArray(list) ? list : [];
}

/** Gives the new list. A change that gives the same list back stores nothing. */
const changeList = (change: Change) =>
  inTurn(async () => {
    const list = await readList();
    const changed = change(list);
    if (changed !== list) await writeStorageJson(LIST_KEY, changed);
    return changed;
  });

const isSame =
  ({ username, serverCode }: Pick<SavedAccount, 'username' | 'serverCode'>) =>
  (other: SavedAccount) =>
    other.username === username && other.serverCode === serverCode;

export const getUserList = () => inTurn(readList);

export const setUserList = async (list: SavedAccount[]) => {
  await changeList(() => list);
};

export const saveUserToList = (account: SavedAccount) =>
  changeList((list) => {
    const known = list.find(isSame(account));
    return known ? list.map((one) => (one === known ? account : one)) : [...list, account];
  });

/** For whoever has just signed in: he may have typed a phone number, and the server knows his user name. */
export const saveSignedIn = (
  { username, avatar }: UserInfo,
  typed: Pick<SavedAccount, 'username' | 'password'>,
) =>
  saveUserToList({
    username: username || typed.username,
    password: typed.password,
    avatar: avatar || '',
    serverCode: useAppStore.getState().serverCode,
  });

export const updateUserInList = (
  username: string,
  serverCode: string,
  patch: Partial<SavedAccount>,
) =>
  changeList((list) => {
    const entry = list.find(isSame({ username, serverCode }));
    return entry ? list.map((one) => (one === entry ? { ...one, ...patch } : one)) : list;
  });

/** For whoever logs out. Older releases have kept an account under the phone number that was typed. */
export const forgetPassword = ({ username, phone }: UserInfo, serverCode: string) =>
  changeList((list) =>
    list.map((one) => {
      // It may have been typed without its zone.
      const isPhone = /^\+?\d{7,}$/.test(one.username) && wordsOf(phone).endsWith(one.username);
      const isOwn = one.serverCode === serverCode && (one.username === username || isPhone);
      return isOwn ? { ...one, password: '' } : one;
    }),
  );

export const removeUserFromList = (account: Pick<SavedAccount, 'username' | 'serverCode'>) =>
  changeList((list) => {
    const isRemoved = isSame(account);
    return list.filter((one) => !isRemoved(one));
  });
