import { logFailure } from '@/lib/log';
import { plainStorage } from '@/platform/plain-storage';
import { secureStorage } from '@/platform/secure-storage';

/** "1" once the user has accepted the agreement. Lies in the plain storage alone. */
export const AGREEMENT_CONFIRMED_KEY = 'welcome_agreement_confirmed';

const TOKEN_KEY = 'nubheqi-bqqnl';

const SAVED_ACCOUNTS_KEY = 'userList';

/** Their values are never written to the plain storage. */
const SECRET_KEYS: ReadonlySet<string> = new Set([
  'userInfo',
  TOKEN_KEY,
  SAVED_ACCOUNTS_KEY,
  'locale-user-auth-storage',
  'locale-login-credential-storage',
]);

/** Secrets that the secure storage did not take: kept until the app ends. */
const heldSecrets = new Map<string, string>();

/** Every operation waits for it. */
let formerGone: Promise<void> | undefined;

/** The last operation on each key: the next one waits for it. */
const lastOperation = new Map<string, Promise<unknown>>();

/** Operations never reject, so none blocks those behind it. */
function inTurn<T>(key: string, operation: () => Promise<T>): Promise<T> {
  formerGone ??= forgetFormerUser();
  const result = (lastOperation.get(key) ?? formerGone).then(operation);
  lastOperation.set(key, result);
  return result;
}

/** Whether the step succeeded; a failure is logged. */
async function attempt(name: string, step: () => Promise<void>): Promise<boolean> {
  try {
    await step();
    return true;
  } catch (error) {
    logFailure(`[localeStoreStorage] ${name} failed:`, error);
    return false;
  }
}

async function read(name: string, step: () => Promise<string | null>): Promise<string | null> {
  let value: string | null = null;
  await attempt(name, async () => {
    value = await step();
  });
  return value;
}

const isSecureAvailable = () => secureStorage.isAvailable().catch(() => false);

const removeSecure = (key: string) => attempt('secure delete', () => secureStorage.removeItem(key));
const removePlain = (key: string) => attempt('plain delete', () => plainStorage.removeItem(key));

/**
 * An older value behind a refused one would win every later read, and undo a sign-out. Only the
 * saved accounts are better old than gone.
 */
const mayStayOld = (key: string) => key === SAVED_ACCOUNTS_KEY;

async function writeSecure(key: string, value: string): Promise<boolean> {
  if (!(await isSecureAvailable())) return false;
  const written = await attempt('secure write', () => secureStorage.setItem(key, value));
  if (!written && !mayStayOld(key)) await removeSecure(key);
  return written;
}

/**
 * A secure storage that fails may still hold an older secret and give it back after a restart. An
 * empty plain copy tells that there is none any more.
 */
const disownSecret = (key: string) => attempt('plain write', () => plainStorage.setItem(key, ''));

async function writeSecret(key: string, value: string) {
  if (await writeSecure(key, value)) {
    heldSecrets.delete(key);
    await removePlain(key);
  } else {
    heldSecrets.set(key, value);
    if (!mayStayOld(key)) await disownSecret(key);
  }
}

async function remove(key: string) {
  heldSecrets.delete(key);
  const removed = (await isSecureAvailable()) && (await removeSecure(key));
  if (removed || !SECRET_KEYS.has(key)) await removePlain(key);
  else await disownSecret(key);
}

/**
 * An iPhone's secure storage outlives the app, its plain one doesn't: with no word about the agreement
 * there, the app was just installed, and secrets are left from whoever had it before.
 */
async function forgetFormerUser() {
  const isNew = await plainStorage.getItem(AGREEMENT_CONFIRMED_KEY).then(
    (agreement) => agreement === null,
    () => false,
  );
  if (isNew) await Promise.all([...SECRET_KEYS].map(remove));
}

/** The value as text, or null when there is none. */
export function readStorageItem(key: string): Promise<string | null> {
  return inTurn(key, async () => {
    const held = heldSecrets.get(key);
    if (held !== undefined) return held;

    const isSecret = SECRET_KEYS.has(key);
    const plain = await read('plain read', () => plainStorage.getItem(key));
    if (isSecret && plain === '') {
      await writeSecret(key, '');
      return '';
    }
    const secure = await isSecureAvailable();
    const value = secure ? await read('secure read', () => secureStorage.getItem(key)) : null;
    if (value !== null) return value;

    // Left by an older version of the app, or by a phone whose secure storage was missing.
    if (plain !== null && isSecret && (await writeSecure(key, plain))) await removePlain(key);
    return plain;
  });
}

export function writeStorageItem(key: string, value: string): Promise<void> {
  return inTurn(key, async () => {
    if (SECRET_KEYS.has(key)) return writeSecret(key, value);
    await writeSecure(key, value);
    await attempt('plain write', () => plainStorage.setItem(key, value));
  });
}

export const removeStorageItem = (key: string): Promise<void> => inTurn(key, () => remove(key));

/** Null when the key is missing, or its text empty or no JSON. */
export async function readStorageJson<T>(key: string): Promise<T | null> {
  const text = await readStorageItem(key);
  try {
    return text ? JSON.parse(text) : null;
  } catch {
    return null;
  }
}

export const writeStorageJson = (key: string, value: unknown): Promise<void> =>
  writeStorageItem(key, JSON.stringify(value));

/** Stores the session token; "" clears it. */
export const setToken = (token: string): Promise<void> => writeStorageItem(TOKEN_KEY, token);
