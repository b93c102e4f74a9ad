import type { Order } from '@/lib/order';
import { get, put } from './verbs';

type Section = Record<string, unknown> | null;

/** What the robot found out about itself: by component, whether it works, and readings. */
export interface SelfCheckReport {
  communicationCheck?: Section;
  hardwareCheck?: Section;
  navigationCheck?: Section;
}

/** How a structured light camera was calibrated. */
export interface CameraCalibration {
  /** Some robots spell the first one so. */
  senorExist?: boolean | null;
  sensorExist?: boolean | null;
  operationResult?: boolean;
  /** Degrees. */
  calibrationValue?: number | null;
  /** The first text has the codes of the errors, with commas between them. */
  errorInfo?: unknown;
}

/** How a line laser is calibrated; `errorCode` 0 is none. */
export interface LaserCalibration {
  open?: boolean;
  errorCode?: number;
  calibrationValue?: number | null;
}

export const startChecking = (order: Order) =>
  get<SelfCheckReport | null>('/robot/autoSelfCheck', {}, order);

/** No alert comes over what stops a part. */
const SWITCH = { noNetworkAlert: true };

/** Which `motorType` is which motor depends on the robot's model. */
export const motorSelfCheck = (
  params: {
    motorType: number;
    enable: boolean;
    /** For a pump that runs both ways. */
    isForward?: boolean;
  },
  order: Order,
) => get('/robot/motorSelfCheck', params, { ...SWITCH, ...order });

/** Answers once the lights have shown all their colours. */
export const lightSelfCheck = (order: Order) =>
  get('/robot/manualLightSelfCheck', {}, { timeout: 50_000, ...order });

export const getSpeaker = (order: Order) => get('/robot/speaker', {}, order);

/** `tofType` 0 is the lower camera, 1 the upper one. */
export const tofChecking = (params: { tofType: 0 | 1 }, order: Order) =>
  get<CameraCalibration | null>('/robot/calibration', params, order);

export const getLineLaserCalibration = (order: Order) =>
  get<{ lineLaserCalibrationValue?: unknown } | null>('/robot/lineLaserCalibration', {}, order);

/** `sensorType` 0 is in the clean water tank, 1 in the other. */
export const getCheckWaterBox = (params: { sensorType: 0 | 1 }, order: Order) =>
  get('/robot/calibration/waterSensor', params, order);

/** The robot takes the time from the internet. */
export const getTimeAligned = (order: Order) => put('/robot/sysClock', undefined, order);

/** Turns a part of the base station on or off. */
export const getBaseStationControl = (
  params: { componentType: number; enable: boolean },
  order: Order,
) => get('/robot/baseStationControl', params, { ...SWITCH, ...order });
