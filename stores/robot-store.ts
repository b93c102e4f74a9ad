import { create } from 'zustand';
import type { CloudRobotInfo, RobotFeatureFlags } from '@/api/device';
import type { CloudMapRecord } from '@/api/map';
import { Realtime_WS } from '@/api/realtime';
import { getRobotType, productCodeOf, ROBOT_TYPES, type RobotModel } from '@/config/robots/models';

/** Scene radians and scene units. */
export interface RobotPose {
  angle: number;
  x: number;
  y: number;
}

const emptyRealtime = {
  serial: '',
  speed: 0,
  pose: { angle: 0, x: 0, y: 0 } as RobotPose,
  location: false,
  haveTaskRunning: false,
  mapRecording: false,
};
export type RobotRealtime = typeof emptyRealtime;

/** A robot's record, with its state as the number that the state tables know. */
export type RobotRecord = CloudRobotInfo & { robotStatus?: number };

export const readRobot = ({ robotStatus: state, ...record }: CloudRobotInfo): RobotRecord => ({
  ...record,
  robotStatus: typeof state === 'string' ? (state ? Number(state) : undefined) : state,
});

/** What is known of one robot beside its record. */
const nothingKnown = { robotName: '', robotMapId: '', robotMapName: '', realtime: emptyRealtime };

const emptyRobot = {
  ...nothingKnown,
  robotInfo: null as RobotRecord | null,
  /** The last record that had an id: `robotInfo` goes while the robot is offline. */
  lastRobot: null as RobotRecord | null,
  /** Its id as long as it is the user's, else "". */
  usedRobotId: '',
  /** After how many gaps in the realtime channel the last record with an id came, and when. */
  heardIn: 0,
  heardAt: Number.NEGATIVE_INFINITY,
  robotModel: ROBOT_TYPES.Q7 as RobotModel,
  robotId: '',
  mapId: '',
  mapName: '',
  mapPath: '',
  identifyTriangle: false as CloudMapRecord['identifyTriangle'],
  floor: '1' as CloudMapRecord['floor'],
  resolution: 0.05,
  original: { x: 0, y: 0, z: 0 },
  is_use: false as unknown,
  is_add: false as unknown,
  is_navback: false as unknown,
  baseInfo: null as CloudMapRecord | null,
};

interface RobotActions {
  /** Another robot's record also empties what was known of the last one; one on another map names that. */
  SET_ROBOT_INFO(record: CloudRobotInfo | null): void;
  SET_ROBOT_NAME(robotName: string): void;
  SET_ROBOT_MAP_ID(robotMapId: string): void;
  SET_ROBOT_MAP_NAME(robotMapName?: string): void;
  UPDATE_MAP_DATA(map: CloudMapRecord): void;
  SET_BASE_INFO(map: CloudMapRecord | null): void;
  updateRobotMotion(patch: {
    serial?: string | null;
    speed?: number | null;
    pose?: Partial<RobotPose>;
  }): void;
  /** The robot is no longer the user's, which is more than one that is out of reach. */
  loseRobot(): void;
  /** Another user has signed in: nothing of the former one's robot may stay. */
  clearRobot(): void;
}

/** By its serial number; null for one that this app doesn't know. */
export const knownModelOf = (record: CloudRobotInfo | null) =>
  getRobotType(productCodeOf(record?.sn));

/** The same, or a Q7. */
export const modelOf = (record: CloudRobotInfo | null): RobotModel =>
  knownModelOf(record) ?? ROBOT_TYPES.Q7;

export const useRobotStore = create<typeof emptyRobot & RobotActions>((set) => ({
  ...emptyRobot,
  SET_ROBOT_INFO: (record) =>
    set(({ lastRobot, usedRobotId, robotMapId, realtime }) => {
      const robotInfo = record && readRobot(record);
      const isOther = lastRobot && robotInfo?.id && robotInfo.id !== lastRobot.id;
      const mapId = robotInfo?.mapId;
      // Until its map is loaded, the name of the new one is not known.
      const hasChangedMap = !isOther && lastRobot?.mapId && mapId && mapId !== lastRobot.mapId;
      return {
        ...(isOther && nothingKnown),
        // It has told its place before its record.
        ...(robotInfo?.sn && robotInfo.sn === realtime.serial && { realtime }),
        ...(hasChangedMap && mapId !== robotMapId && { robotMapId: mapId, robotMapName: '' }),
        lastRobot: robotInfo?.id ? robotInfo : lastRobot,
        usedRobotId: robotInfo?.id || usedRobotId,
        ...(robotInfo?.id && { heardIn: Realtime_WS.gaps, heardAt: performance.now() }),
        robotInfo,
        robotModel: modelOf(record),
      };
    }),
  SET_ROBOT_NAME: (robotName) => set({ robotName }),
  SET_ROBOT_MAP_ID: (robotMapId) => set({ robotMapId }),
  SET_ROBOT_MAP_NAME: (robotMapName = '') => set({ robotMapName }),
  UPDATE_MAP_DATA: (map) =>
    set({
      mapId: map.id,
      mapName: map.name,
      mapPath: map.avatar,
      floor: map.floor,
      resolution: map.resolution,
      original: map.original,
      identifyTriangle: map.identifyTriangle,
      is_navback: map.is_navback,
      is_use: map.is_use,
      is_add: map.is_add,
    }),
  SET_BASE_INFO: (baseInfo) => set({ baseInfo }),
  updateRobotMotion: ({ serial, speed, pose }) =>
    set(({ realtime }) => ({
      realtime: {
        ...realtime,
        serial: serial ?? realtime.serial,
        speed: speed ?? realtime.speed,
        pose: { ...realtime.pose, ...pose },
      },
    })),
  loseRobot: () => set({ robotInfo: null, usedRobotId: '', robotModel: modelOf(null) }),
  clearRobot: () => set(emptyRobot),
}));

/* Both of the robot last heard of: its pages don't change while it is out of reach. */

export const useRobotModel = () => useRobotStore(({ lastRobot }) => modelOf(lastRobot));

/** What the robot says of one thing that not every robot can do. */
export const useRobotFeature = (name: keyof RobotFeatureFlags) =>
  useRobotStore(({ lastRobot }) => lastRobot?.robotFeature?.[name]);

/** Whether no other robot, and no other user, has come in between. A lost link changes no robot. */
export function isSameRobot(robotId: string | undefined): boolean {
  const { lastRobot, usedRobotId } = useRobotStore.getState();
  return !lastRobot || usedRobotId === robotId;
}

/** Whether the robot can find its charging pile by itself. */
export const getChargePileDetectSupportFromMeta = (record: CloudRobotInfo | null) =>
  record?.robotFeature?.chargePileDetectSupport === true;
