import type { EditChip } from '@/components/map-edit/ChipRow';
import type { EditedMap } from '@/components/map-edit/edited-map';
import type { EditLock } from '@/components/map-edit/use-edit-lock';
import type { MapSceneState } from '@/components/map-scene/use-map-scene';
import type { PointViewModel } from '@/src/skiav1/graphics/types';
import type { RobotPose } from '@/stores/robot-store';

interface PointEdit {
  mapId: string;
  robotId: string;
  scene: MapSceneState;
  lock: EditLock;
}

/** Whatever is missing doesn't show. */
interface PointActions {
  /** The check mark. */
  save?(): void;
  /** Both are for the selected point. */
  complete?(): void;
  cancel?(): void;
  /** The user has agreed. */
  remove(point: PointViewModel): void;
  /** In place of a new charging point, where the robot finds its pile by itself. */
  findPile?(): void;
}

/** What the point editor does not share between the fleet server and a robot itself. */
export interface PointEditMode {
  map: EditedMap;
  /** While a point is selected, a tap elsewhere selects another one, or none. */
  tapsSwitch: boolean;
  /** The robot finds its charging pile by itself: nobody moves a charging point by hand. */
  usePileDetection(): boolean;
  getElevators(mapId: string): Promise<EditChip[]>;
  keepElevators(pointId: string, elevatorIds: string[]): void;
  /** Where the robot is now on this map; nothing when nobody knows, or when it is on another one. */
  robotPose(mapId: string): RobotPose | undefined;
  useActions(edit: PointEdit): PointActions;
}
