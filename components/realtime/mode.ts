import type { ComponentType } from 'react';
import type { GearModeId } from '@/components/clean-mode/gears';
import type { MapSceneState } from '@/components/map-scene/use-map-scene';
import type { TaskModeOption } from '@/config/robot-features';
import type { ApiResponse } from '@/lib/client';
import type { Order } from '@/lib/order';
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

/** What the robot can clean with at this moment. */
interface CleanDevice {
  modeOptions: TaskModeOption[];
  /** The gear at work, "" for none; missing where nobody tells. */
  reported?: GearModeId;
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

/** What the realtime screen does not share between the fleet server and a robot itself. */
export interface RealtimeMode {
  /** Of the live map, remote control and following. */
  scope: LiveOverlayScope;
  useRobotName(): string;
  useMapName(): string;
  /** Draws anew with each status. Of a robot that is only watched, when its id is given. */
  useReport(watchedId?: string): RobotReport;
  /** Of the current robot, or of one that is only watched. */
  useLiveMap(watchedId?: string): LiveMap;
  useCleanDevice(): CleanDevice;
  send(command: TaskCommand, id: string, order: Order): Promise<ApiResponse<unknown>>;
  /** Opens the alarms of a robot, the current one when absent; missing where none can be seen. */
  openAlarms?(watched?: { id: string; name: string }): void;
  /** What else can be done with the robot. */
  MoreSheet: ComponentType<MoreSheetProps>;
}
