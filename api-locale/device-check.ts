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

export const startChecking = () => get<SelfCheckReport | null>('/robot/autoSelfCheck');

/** The next press has to stop what may run: it waits 5 s at most, and no alert comes over it. */
const SWITCH = { timeout: 5000, noNetworkAlert: true };

/** Which `motorType` is which motor depends on the robot's model. */
export const motorSelfCheck = (params: {
  motorType: number;
  enable: boolean;
  /** For a pump that runs both ways. */
  isForward?: boolean;
}) => get('/robot/motorSelfCheck', params, SWITCH);

/** Answers once the lights have shown all their colours. */
export const lightSelfCheck = () => get('/robot/manualLightSelfCheck', {}, { timeout: 50_000 });

export const getSpeaker = () => get('/robot/speaker');

/** `tofType` 0 is the lower camera, 1 the upper one. */
export const tofChecking = (params: { tofType: 0 | 1 }) =>
  get<CameraCalibration | null>('/robot/calibration', params);

export const getLineLaserCalibration = () =>
  get<{ lineLaserCalibrationValue?: unknown } | null>('/robot/lineLaserCalibration');

/** `sensorType` 0 is in the clean water tank, 1 in the other. */
export const getCheckWaterBox = (params: { sensorType: 0 | 1 }) =>
  get('/robot/calibration/waterSensor', params);

/** The robot takes the time from the internet. */
export const getTimeAligned = () => put('/robot/sysClock');

/** Turns a part of the base station on or off. */
export const getBaseStationControl = (params: { componentType: number; enable: boolean }) =>
  get('/robot/baseStationControl', params, SWITCH);
