import type { ComponentType } from 'react';
import type { GearModeId } from '@/components/clean-mode/gears';
import type { MapSceneState } from '@/components/map-scene/use-map-scene';
import type { TaskModeOption } from '@/config/robot-features';
import type { LiveOverlayScope } from '@/src/skiav1/scene/live-overlay-store';
import { type DeviceLevels, NO_VALUE, type TaskProgress } from './metrics';
import type { TaskCommand } from './task-actions';

/** What a robot says of itself and its task. */
export interface RobotReport {
  /** A `ROBOT_STATE_CODE`; null until it has said anything. */
  state: number | null;
  stateTitle: string;
  levels: DeviceLevels | null;
  /** Missing while none runs. */
  task?: { title: string; isReclean: boolean };
  progress: TaskProgress;
}

/** Of a robot that nobody hears: not even whether it works is known. */
export const NO_REPORT: RobotReport = {
  state: null,
  stateTitle: NO_VALUE,
  levels: null,
  task: { title: NO_VALUE, isReclean: false },
  progress: { cleanArea: null, percentage: null, workingTime: null },
};

/** What the robot cleans with at this moment. */
interface CleanDevice {
  modeOptions: TaskModeOption[];
  /** The gear at work. */
  gear: GearModeId;
  /** Puts a level of a task mode to work, or stops it, and tells the user what has come of it. */
  turn(mode: number, level: number, isOn: boolean): Promise<void>;
}

export interface LiveMap {
  scene: MapSceneState;
  /** The map is on its way. */
  isLoading: boolean;
  /** Asks once more for the map; there while nobody could say which it is. */
  onReload?: () => void;
  /** Of a robot that is only watched, once it is known. */
  mapName?: string;
}

export interface MoreSheetProps {
  visible: boolean;
  onClose: () => void;
}

/**
 * Sends it, if the robot is still the user's, and tells him what has come of it. Gives whether the robot
 * follows; undefined when nobody knows.
 */
export type SendCommand = (signal: AbortSignal) => Promise<boolean | undefined>;

/** What the realtime screen does not share between the fleet server and a robot itself. */
export interface RealtimeMode {
  /** Of the live map, remote control and following. */
  scope: LiveOverlayScope;
  useRobotName(): string;
  useMapName(): string;
  /** The last one reported, as `taskStateOf` gives it. */
  useRobotState(): number | undefined;
  /** Asks for a robot that reports nothing; `onAnswer` follows each new word of it. */
  useSilence(onAnswer: () => void): void;
  /** Draws anew with each status. Of a robot that is only watched, when its id is given. */
  useReport(watchedId?: string): RobotReport;
  /** Of the current robot, or of one that is only watched. */
  useLiveMap(watchedId?: string): LiveMap;
  useCleanDevice(): CleanDevice;
  /** Stops what the user has put to work. */
  stopOwnGear(): Promise<void>;
  isTaskRunning(): boolean;
  /** A command for the robot of this moment; without one the user hears what is missing. */
  prepare(command: TaskCommand): SendCommand | undefined;
  /** Opens the alarms of a robot, the current one when absent; missing where none can be seen. */
  openAlarms?(watched?: { id: string; name: string }): void;
  /** What else can be done with the robot. */
  MoreSheet: ComponentType<MoreSheetProps>;
}
