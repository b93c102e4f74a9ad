/*
 * Turns the build's settings into the servers on offer and the three addresses of the one in use.
 * Most of it is settled at load: the variant picks a list of codes, the codes pick rows, and the
 * first row gives the starting addresses. Later changeIp overwrites those addresses in place, so
 * that whoever imported the object sees the new server.
 */
import type { TextKey } from '@/locales';
import { buildSettings } from './build';

export interface ServerItem {
  /** The server's name. */
  label: TextKey;
  code: string;
  /** An IPv4 address or a host name. */
  ip: string;
}

/** None ends with a slash. */
export interface ServerUrls {
  baseHttpUrl: string;
  baseHost: string;
  baseWsUrl: string;
}

type ServerCode =
  | 'test_server'
  | 'chinese_mainland'
  | 'Japan'
  | 'russia_server'
  | 'russia_test_server';

/**
 * The union of codes lets the compiler check that each label built here is a known text key.
 */
const row = (code: ServerCode, ip: string): ServerItem => ({ label: `t_${code}`, code, ip });

export const serverObj: Readonly<Record<string, ServerItem>> = {
  test_server: row('test_server', buildSettings.testServer),
  chinese_mainland: row('chinese_mainland', buildSettings.chineseMainlandServer),
  Japan: row('Japan', buildSettings.japanServer),
  russia_server: row('russia_server', buildSettings.russiaServer),
  russia_test_server: row('russia_test_server', buildSettings.russiaTestServer),
};

export const DEFAULT_SERVER_CODES: readonly string[] = ['test_server', 'chinese_mainland', 'Japan'];

const RELEASE_SERVER_CODES: readonly string[] = ['chinese_mainland', 'Japan'];

export const VARIANT_SERVER_CODES: Readonly<Record<string, readonly string[]>> = {
  dev: DEFAULT_SERVER_CODES,
  internal: DEFAULT_SERVER_CODES,
  cn: RELEASE_SERVER_CODES,
  jp: RELEASE_SERVER_CODES,
  ploma: RELEASE_SERVER_CODES,
  channel: RELEASE_SERVER_CODES,
  kr: RELEASE_SERVER_CODES,
};

/** The servers that this build offers, the default one first. */
export const serverList: readonly ServerItem[] = (
  VARIANT_SERVER_CODES[buildSettings.appVariant] ?? DEFAULT_SERVER_CODES
).flatMap((code) => serverObj[code] ?? []);

/**
 * The fallback matters only when the list is empty.
 */
export const defaultServerCode = serverList[0]?.code ?? 'test_server';

/**
 * A code without a row gives undefined, not an error.
 */
export const getServerIpByCode = (code: string): string | undefined => serverObj[code]?.ip;

export const getServerLabelByCode = (code: string): TextKey | undefined => serverObj[code]?.label;

const TLS_HOSTS = [buildSettings.russiaServer, buildSettings.russiaTestServer];

function urlsOf(address: string): ServerUrls {
  const tls = TLS_HOSTS.includes(address);
  const host = tls ? `${address}/api` : `${address}:28080`;
  const secure = tls ? 's' : '';
  return {
    baseHttpUrl: `http${secure}://${host}/fleetapi`,
    baseHost: `http${secure}://${host}`,
    baseWsUrl: `ws${secure}://${host}/fleetapi/websocketapp`,
  };
}

/** Where every request to the fleet server goes. Read its fields when you need them: they change. */
export const myServerUrlObj: ServerUrls = urlsOf(getServerIpByCode(defaultServerCode) ?? '');

export function changeIp(address: string) {
  Object.assign(myServerUrlObj, urlsOf(address));
}
