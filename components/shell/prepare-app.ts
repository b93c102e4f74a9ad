import type { UserInfo } from '@/api/account';
import { changeIp, serverList } from '@/config/servers';
import { logFailure } from '@/lib/log';
import { initLanguage } from '@/locales';
import { plainStorage } from '@/platform/plain-storage';
import { leaveFormerWifi } from '@/platform/wifi';
import { useAppStore, useUserStore } from '@/stores';
import { AGREEMENT_CONFIRMED_KEY, readStorageItem, writeStorageItem } from '@/stores/storage';

// They tell requests who asks, and where the robot is.
import '@/stores/locale/user-store';
import '@/stores/user-store';

export const SERVER_KEY = 'server_url_code';
const USER_KEY = 'userInfo';

export interface PreparedApp {
  /** The session that the last run left. */
  session: UserInfo | null;
  agreementConfirmed: boolean;
}

/**
 * Brings back what the app had when it ended, one step after another. A failing step ends the
 * preparation: the app then starts without a session and asks for the agreement.
 */
export async function prepareApp(): Promise<PreparedApp> {
  const prepared: PreparedApp = { session: null, agreementConfirmed: false };
  try {
    await chooseServer();
    await initLanguage();
    prepared.session = await restoreSession();
    // On a robot's own network nobody reaches the fleet server.
    if (prepared.session) leaveFormerWifi();
    prepared.agreementConfirmed = (await plainStorage.getItem(AGREEMENT_CONFIRMED_KEY)) === '1';
  } catch (error) {
    logFailure('[start]', error);
  }
  return prepared;
}

async function chooseServer() {
  const stored = await plainStorage.getItem(SERVER_KEY);
  if (!stored) return;
  const chosen = serverList.find(({ code }) => code === stored);
  // The session goes with its server: no other one must see the token.
  if (!chosen) useUserStore.getState().clearAllInfoAndToLogin();
  const server = chosen ?? serverList[0];
  if (!server) return plainStorage.removeItem(SERVER_KEY);
  if (server.ip) changeIp(server.ip);
  useAppStore.getState().setServerCode(server.code);
  if (server.code !== stored) await plainStorage.setItem(SERVER_KEY, server.code);
}

/** The channel stays closed until the server has confirmed the session. */
async function restoreSession(): Promise<UserInfo | null> {
  const text = await readStorageItem(USER_KEY);
  if (!text) return null;
  const session = readSession(text);
  if (session) {
    useUserStore.getState().SET_TOKEN(session.token);
    useUserStore.getState().SET_USER_INFO(session);
  } else {
    writeStorageItem(USER_KEY, '');
  }
  return session;
}

function readSession(text: string): UserInfo | null {
  try {
    const record = JSON.parse(text);
    return record?.openid && record.token ? record : null;
  } catch {
    return null;
  }
}
