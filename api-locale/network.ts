import type { Order } from '@/lib/order';
import { afterWrites, writing } from '@/lib/writes';
import type { LocalRequestOptions } from './request';
import { del, get, post, put } from './verbs';

/** Numbers may come as texts. */
export interface WifiStatus {
  wifiStatus?: unknown;
  connectedStatus?: number | string;
  wifiName?: string;
}

export interface WifiNetwork {
  wifiName?: string;
  /** 1: the robot is on this one. */
  connectedStatus?: number | string;
  /** dBm up to 0, percent above. */
  intensity?: number | string;
  channel?: number;
  /** Of the access point. */
  mac?: string;
  /** What the robot remembers. */
  wifiPassword?: string;
}

/** How the robot reaches the internet through a mobile network. */
export interface ApnConf {
  apnEnabled?: unknown;
  apnName?: string;
  apnUsername?: string;
  apnPassword?: string;
  apnAuthType?: number | null;
}

export interface TelCallConfig {
  configId: string;
  robotId: string;
  /** The robot's serial number. */
  robotSn: string;
  /** The gateway's. */
  deviceSn: string;
  regionCode: string;
  phoneNum: string;
}

export const isConnected = ({ connectedStatus }: WifiStatus | WifiNetwork) =>
  String(connectedStatus) === '1';

const [WIFI, ROUTER_APN, MODULE_APN, TEL_CALL] = ['wifi', 'router apn', '5g apn', 'tel call'];

export const getNetworkStatus = (options?: LocalRequestOptions) =>
  afterWrites(WIFI, () => get<WifiStatus>('/wifi/wifiStatus', {}, options));

export const getNetworkList = (options?: LocalRequestOptions) =>
  afterWrites(WIFI, () =>
    get<WifiNetwork[]>('/wifi/wifiList', {}, { timeout: 15_000, ...options }),
  );

/** The robot takes the network later, and tells so: nothing has to wait for this. */
export const connectWifi = (
  data: Required<Pick<WifiNetwork, 'wifiName' | 'wifiPassword' | 'channel' | 'mac'>>,
  order: Order,
) => post('/wifi/connectWifi', data, order);

export const switchWifi = (params: { wifiStaConnection: 0 | 1 }, order: Order) =>
  writing(WIFI, post('/wifi/controlWifi', undefined, { params, ...order }));

export const getRouterVersion = () => get('/wifi/router/version');

/** Of the robot's router. */
export const getApnConf = () => afterWrites(ROUTER_APN, () => get<ApnConf>('/wifi/apnConf'));
export const saveApnConf = (data: ApnConf, order: Order) =>
  writing(ROUTER_APN, post('/wifi/apnConf', data, order));

/** Of its 5G module. */
export const get5GApnConf = () =>
  afterWrites(MODULE_APN, () => get<ApnConf>('/network/cellular/apn'));
export const save5GApnConf = (data: ApnConf, order: Order) =>
  writing(MODULE_APN, put('/network/cellular/apn', data, order));

/** Codes by their names. */
export const getApnAuthType = () => get<Record<string, unknown>>('/network/apnAuthType');

export const getTelCallConfig = (params: { telCallType: 0 }) =>
  afterWrites(TEL_CALL, () => get<Partial<TelCallConfig>[]>('/telCall/telCallConfig', params));
export const setTelCallConfig = (data: TelCallConfig, order: Order) =>
  writing(TEL_CALL, post('/telCall/telCallConfig', data, order));
export const delTelCallConfig = (data: Pick<TelCallConfig, 'configId' | 'robotId'>, order: Order) =>
  writing(TEL_CALL, del('/telCall/telCallConfig', data, order));
