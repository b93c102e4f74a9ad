/*
 * Keeps one login under a single storage key, so saving replaces the previous one, and reading
 * gives back either a complete pair or null.
 */
import { readStorageJson, removeStorageItem, writeStorageJson } from '@/stores/storage';

/** The login with which the user last signed in on a robot. */
export interface LocaleCredentials {
  account: string;
  password: string;
}

const KEY = 'locale-login-credential-storage';

export const saveLocaleCredentials = ({ account, password }: LocaleCredentials): Promise<void> =>
  writeStorageJson(KEY, { account, password });

export async function readLocaleCredentials(): Promise<LocaleCredentials | null> {
  const stored = await readStorageJson<Record<keyof LocaleCredentials, unknown>>(KEY);
  // Whatever is not a string becomes '', and blanks around a value are cut: { account: ' demo ',
  // password: 5 } is read as null.
  const [account, password] = [stored?.account, stored?.password].map((value) =>
    typeof value === 'string' ? value.trim() : '',
  );
  return account && password ? { account, password } : null;
}

export const clearLocaleCredentials = (): Promise<void> => removeStorageItem(KEY);
