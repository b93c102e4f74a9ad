import type { Order } from '@/lib/order';
import { afterWrites, writing } from '@/lib/writes';
import type { ChoiceId } from './account';
import { getQuery, postJson, putJson } from './verbs';

/** null lets every device through. */
export interface DeviceListQuery {
  deviceOnlineStatus: ChoiceId | null;
  deviceType: null;
  /** Of the serial number or the name. */
  keyword: string;
  /** From 1. */
  pageNum: number;
  pageSize: number;
  projectIds: ChoiceId[] | null;
  useStatus: ChoiceId | null;
  deviceTS: ChoiceId | null;
}

export interface CloudDeviceListItem {
  deviceId: string;
  deviceName: string;
  deviceSN: string;
  /** A `ROBOT_STATE_CODE`; nothing is offline. */
  deviceStatus?: number | null;
  /** Names the model: "Q7", "Q7_pro" or "Q9_mini". */
  deviceTSCode: string;
  deviceTSName: string;
  /** Address of its own picture, or "". */
  avatar?: string;
  /** 0: free, 1: used by this user, 2: used by another. */
  useStatus: number;
}

/** Each the Base64 text of the password. */
export interface SecureConfig {
  screenLockPassword: string;
  securePassword: string;
}

/** Code 513: the user belongs to no project. */
export const getRobotDeviceLisApi = (data: DeviceListQuery) =>
  postJson<{ list?: CloudDeviceListItem[] }>('/robot/deviceList', data, { canWait: true });

export const robotDeviceStatusApi = (params: { deviceId: string }) =>
  getQuery('/robot/deviceStatus', params);

/** `emergencyType` 2 resets the emergency stop. */
export const robotEmergencyStopApi = (data: { robotId: string; emergencyType: 2 }, order: Order) =>
  postJson('/robot/emergencyStop', data, order);

export const wearPartsOf = (robotId: string | undefined) => `wear parts of ${robotId}`;

/** `consumablesConfig`: every usage time of the model, -1 for the one to reset, else 0. */
export const resetRobotConsumablesApi = (
  data: { robotId: string; consumablesConfig: Record<string, number> },
  order: Order,
) =>
  writing(
    wearPartsOf(data.robotId),
    putJson('/robot/consumables/reset', data, { headers: { 'Robot-Id': data.robotId }, ...order }),
  );

const passwordsOf = (robotId: string) => `passwords of ${robotId}`;

export const getRobotSecureConfigApi = (robotId: string) =>
  afterWrites(passwordsOf(robotId), () =>
    getQuery<SecureConfig>('/robot/secureConfig', { robotId }),
  );

/** The password that stays is sent as "". */
export const updateSecureConfigApi = (data: SecureConfig & { robotId: string }, order: Order) =>
  writing(passwordsOf(data.robotId), postJson('/robot/secureConfig', data, order));

export const resetRobotSecureConfigScreenApi = (data: { robotId: string }, order: Order) =>
  writing(passwordsOf(data.robotId), postJson('/robot/secureConfig/screen/reset', data, order));

export const resetRobotSecureConfigSecureApi = (data: { robotId: string }, order: Order) =>
  writing(passwordsOf(data.robotId), postJson('/robot/secureConfig/secure/reset', data, order));

export interface BackupMapRobot {
  robotId: string;
  robotName: string;
  /** The serial number. */
  robotBatch: string;
}

/** The robots that hold a copy of the map. */
export const getBakMapRobotApi = (params: { parentMapId: string }) =>
  getQuery<BackupMapRobot[]>('/robot/bakMapRobot', params);
