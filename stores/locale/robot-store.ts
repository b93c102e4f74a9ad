import { create } from 'zustand';
import { Realtime_WS } from '@/api-locale/realtime';
import { type FeatureFlagName, isFeatureEnabled } from '@/config/feature-flags';
import { ROBOT_TYPES, type RobotModel } from '@/config/robots/models';
import type { RobotPose } from '@/stores/robot-store';
import { isRecord, type RobotRecord } from './readers';

const emptyBaseInfo = {
  /** The serial number. */
  robotBatch: '',
  robotId: '',
  robotName: '',
  /** The map that the robot works on. */
  robotMapId: '',
  robotMapName: '',
  returnMapId: '',
  /** The map that the screens are about. */
  mapId: '',
  mapName: '',
  floorNum: '',
  /** With triangle recognition the robot has a charging point, else a start point. */
  identifyTriangle: true,
  robotModel: ROBOT_TYPES.Q7 as RobotModel,
  robotType: 0,
};
export type LocalRobotBaseInfo = typeof emptyBaseInfo;

const emptyRealtime = {
  serial: '',
  speed: 0,
  /** Scene radians and scene units; null until it has told its place. */
  pose: null as RobotPose | null,
  /** A `ROBOT_STATE_CODE`. */
  robotState: 0,
  chassisStatus: null as RobotRecord | null,
  navStatus: 2,
  robotModuleStatus: null as RobotRecord | null,
  /** Has internet access. */
  networkStatus: false,
  robotConnected: false,
  bluetoothStatus: false,
  sweepStatus: [] as RobotRecord[],
  mapRecording: false,
  recordingMapName: '',
  localization: false,
  gpsFixed: false,
  encounterObstruction: false,
  localPlannerCode: '',
  /** A `TASK_MODE`. */
  currentApplyMode: 0,
  currentApplyCleanIntensity: 0,
  haveTaskRunning: false,
  cleanDeviceOpened: false,
  lowBatteryThreshold: 0,
  highBatteryThreshold: 0,
  timeZone: '',
  wifiStatusVo: null as RobotRecord | null,
  locked: 0,
  robotUpdateStatus: 0,
  /** The bits of `FEATURE_FLAGS`. */
  featureFlag: 0,
  lineLaserData: null as RobotRecord | null,
  mapRetouching: false,
};
export type LocalRobotRealtime = typeof emptyRealtime;

const emptyMeta = {
  /** The last status as the robot sent it. */
  rawRealtime: null as RobotRecord | null,
  /** What the robot reports beside the fields above, and its serial number and language. */
  extraRealtime: {} as RobotRecord,
};

export type Update<T> = { [Field in keyof T]?: T[Field] | null };

export type RobotRealtimeUpdate = Update<LocalRobotRealtime> & {
  rawRealtime?: RobotRecord | null;
  extraRealtime?: RobotRecord;
};

export type RobotMotionUpdate = Pick<RobotRealtimeUpdate, 'serial' | 'speed' | 'pose'>;

const emptyRobot = {
  baseInfo: emptyBaseInfo,
  realtime: emptyRealtime,
  meta: emptyMeta,
  productCode: '',
  /** After how many gaps in the robot's channel its last status came, and when. */
  heardIn: 0,
  heardAt: Number.NEGATIVE_INFINITY,
};
export type LocalRobotState = typeof emptyRobot;

interface LocalRobotActions {
  setRobotBaseInfo(patch: Partial<LocalRobotBaseInfo>): void;
  setProductCode(productCode: string): void;
  /** A missing value keeps the stored one; records and lists go when the robot sends none. */
  updateRobotRealtime(update: RobotRealtimeUpdate): void;
  updateRobotMotion(update: RobotMotionUpdate): void;
  resetRobotRealtime(): void;
}

/** Every status replaces them, also by nothing. */
const REPLACED: ReadonlySet<string> = new Set([
  'chassisStatus',
  'robotModuleStatus',
  'sweepStatus',
  'wifiStatusVo',
  'lineLaserData',
]);

/** The stored record itself when the patch changes nothing in it. */
function overlay<T extends object>(stored: T, patch: Partial<T>): T {
  const changed = Object.entries(patch).some(
    ([key, value]) => !Object.is(stored[key as keyof T], value),
  );
  return changed ? { ...stored, ...patch } : stored;
}

const present = <T extends object>(update: T, isKept = (_: string) => false) =>
  Object.fromEntries(
    Object.entries(update).filter(
      ([key, value]) => value !== undefined && (value !== null || isKept(key)),
    ),
  );

function mergeRealtime(stored: LocalRobotRealtime, update: RobotRealtimeUpdate) {
  const { pose, rawRealtime, extraRealtime, ...fields } = update;
  return overlay(stored, {
    ...present(fields, (key) => REPLACED.has(key)),
    pose: pose ? overlay(stored.pose ?? pose, pose) : stored.pose,
  });
}

/** The robot on whose own network the phone is. */
export const useLocaleRobotStore = create<LocalRobotState & LocalRobotActions>((set) => ({
  ...emptyRobot,
  setRobotBaseInfo: (patch) => set(({ baseInfo }) => ({ baseInfo: { ...baseInfo, ...patch } })),
  setProductCode: (productCode) => set({ productCode }),
  updateRobotRealtime: (update) =>
    set(({ realtime, meta }) => ({
      // Without a connection it is the app that says what became of the robot.
      ...(update.rawRealtime &&
        Realtime_WS.connected && { heardIn: Realtime_WS.gaps, heardAt: performance.now() }),
      realtime: mergeRealtime(realtime, update),
      meta: overlay(meta, {
        ...(update.rawRealtime !== undefined && { rawRealtime: update.rawRealtime }),
        extraRealtime: overlay(meta.extraRealtime, update.extraRealtime ?? {}),
      }),
    })),
  updateRobotMotion: ({ serial, speed, pose }) =>
    set(({ realtime }) => ({ realtime: mergeRealtime(realtime, { serial, speed, pose }) })),
  resetRobotRealtime: () => set({ realtime: emptyRealtime, meta: emptyMeta }),
}));

/** Whether the robot can find its charging pile by itself. */
export const getChargePileDetectSupportFromMeta = ({ extraRealtime }: LocalRobotState['meta']) =>
  isRecord(extraRealtime.robotFeature) &&
  extraRealtime.robotFeature.chargePileDetectSupport === true;

/** Whether the robot's software offers a feature; redraws only when that changes. */
export const useFeatureFlag = (name: FeatureFlagName) =>
  useLocaleRobotStore(({ realtime }) => isFeatureEnabled(realtime.featureFlag, name));

/** Whether the robot has told how it is since the user has come to it. */
export const useHasReported = () => useLocaleRobotStore(({ meta }) => meta.rawRealtime !== null);
