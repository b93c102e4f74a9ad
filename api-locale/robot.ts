import type { Quaternion } from '@/config/point-types';
import { ROBOT_MODULE_TYPES } from '@/config/robot-states';
import type { RobotHardwareConfig } from '@/config/robots/hardware';
import type { Order } from '@/lib/order';
import { afterWrites, writing } from '@/lib/writes';
import type { BackendPosition } from '@/src/skiav1/converters/types';
import type { LocalRequestOptions } from './request';
import { get, post, put } from './verbs';

export { ROBOT_MODULE_TYPES };

/** What the robot says of itself. Any of it may be missing. */
export interface LocalRobotInfo {
  /** The serial number. */
  robotBatch?: string;
  robotId?: string;
  robotName?: string;
  robotAlias?: string;
  robotType?: number;
  identifyTriangle?: boolean;
  /** The map in use. */
  map?: { mapId?: string; mapName?: string } | null;
  org?: { orgName?: string } | null;
  project?: { projectName?: string } | null;
}

/** The parameters of one module of `ROBOT_MODULE_TYPES`, by their names. */
export type RobotParams = Record<string, unknown>;

/** A task mode and its intensity. */
export interface CleanGear {
  modeType: number;
  cleanIntensityType: number;
}

/** One page of alarms or operations. */
export interface LogQuery {
  /** From 1. */
  page: number;
  pageSize: number;
  /** One of `LOG_PERIODS`. */
  period: number;
}

export const getRobotInfo = (options?: LocalRequestOptions) =>
  get<LocalRobotInfo>('/robot/robotInfo', {}, options);

export const getHWConf = () => get<RobotHardwareConfig>('/robot/hwConf');

/** `type` 1 begins remote control, 2 ends it. */
export const setNavControl = (params: { type: 1 | 2 }, order: Order) =>
  get('/robot/navigation', params, { keepalive: true, ...order });

const moduleOf = ({ moduleType }: { moduleType: number }) => `module ${moduleType}`;

export const getRobotParam = (
  params: { moduleType: number; modeType?: number },
  options?: LocalRequestOptions,
) => afterWrites(moduleOf(params), () => get<RobotParams>('/robot/param', params, options));

/** The gears of a task mode at one intensity. */
export interface ChassisModeParams {
  cleanIntensityType: number;
  /** The robot works with this one. */
  applyIntensity?: boolean;
  paramsChassisItem?: RobotParams;
}

export const getRobotModeConfig = (
  params: { moduleType: 0; modeType: number },
  options?: LocalRequestOptions,
) => afterWrites(moduleOf(params), () => get<ChassisModeParams[]>('/robot/param', params, options));

export const setRobotParam = (data: { moduleType: number } & RobotParams, order: Order) =>
  writing(moduleOf(data), put('/robot/param', data, order));

export const setRobotModeConfig = (
  data: { moduleType: 0; paramsChassisItem: unknown } & CleanGear,
  order: Order,
) => writing(moduleOf(data), put('/robot/param', data, order));

export const resetChassisParam = ({ modeType, cleanIntensityType }: CleanGear, order: Order) => {
  const gear = [modeType, cleanIntensityType].map(encodeURIComponent).join('/');
  const { CHASSIS_CONTROL: moduleType } = ROBOT_MODULE_TYPES;
  return writing(
    moduleOf({ moduleType }),
    put(`/robot/param/chassis/reset/${gear}`, undefined, order),
  );
};

/** The map that the robot works on from now on. */
export const setRobotMap = (data: { mapId: string }, order: Order) =>
  put('/robot/robotMap', data, order);

/** The robot looks for itself near this pose; the result comes as notices. */
export const SendInitPoint = (
  data: { position: BackendPosition; orientation: Quaternion },
  order: Order,
) => post('/robot/initPoint', data, order);

/** Stops the gear that is at work. `data` true: done. */
export const closeRobotCleanDevice = (params: { moduleType: 0 } & CleanGear, order: Order) =>
  get<boolean>('/robot/closeCleanDevice', params, order);

/** Puts the gear to work. `data` true: done. */
export const applyRobotParam = (data: { moduleType: 0 } & CleanGear, order: Order) =>
  post<boolean>('/robot/param', data, order);

/** The list and its total may also stand beside `data`. */
export interface LocalLogPage<Entry> {
  list?: Entry[];
  /** Of the whole period. */
  total?: number;
}

/** `occurTime` is shown as it is sent. */
export const getMalfunctionAlertList = (params: LogQuery, options?: LocalRequestOptions) =>
  get<LocalLogPage<{ detail?: string; occurTime?: string }>>('/robot/malfunction', params, options);

export const getOperateLogList = (params: LogQuery, options?: LocalRequestOptions) =>
  get<LocalLogPage<{ message?: string; occurTime?: string }>>(
    '/robot/operateMessage',
    params,
    options,
  );

/** `emergencyStopType` 1 frees the wheels, so that the robot can be pushed; 0 ends that. */
export const robotControl = (
  data: { controlType: 9; emergencyStopType: 0 | 1 } | { controlType: 8; useEba: boolean },
  order: Order,
) => post('/robot/control', data, order);

/** Resets the emergency stop. */
export const closeEmergencyStop = (data: { emergencyStopType: 2 }, order: Order) =>
  post('/robot/emergencyStop', data, order);

/** `currentLanguage` is a catalogue code such as "zh_CN". */
export const setLanguage = (data: { moduleType: 100; currentLanguage: string }, order: Order) =>
  put('/robot/language', data, order);

export const getElevatorManufacturerList = () =>
  get<{ manufacturerId: number; manufacturerName: string }[]>('/robot/elevatorManufacturer');

const VENDOR = 'elevator vendor';

export const getElevatorManufacturer = () =>
  afterWrites(VENDOR, () => get<{ manufacturerId: number }>('/robot/currentElevatorManufacturer'));

export const setElevatorManufacturer = (
  params: { manufacturerIdentification: string },
  order: Order,
) => writing(VENDOR, post('/robot/elevatorManufacturer', undefined, { params, ...order }));

const TIME_ZONE = 'time zone';

export const getTimeZoneList = () =>
  afterWrites(TIME_ZONE, () => get<{ current?: string }>('/robot/timeZones'));

export const setTimeZone = (data: { timeZoneStr: string }, order: Order) =>
  writing(TIME_ZONE, post('/robot/timeZones', data, order));
