import type { EditChip } from '@/components/map-edit/ChipRow';
import type { EditedMap } from '@/components/map-edit/edited-map';
import type { EditLock } from '@/components/map-edit/use-edit-lock';
import type { MapSceneState } from '@/components/map-scene/use-map-scene';
import type { SceneGraphic } from '@/src/skiav1/graphics/types';

interface ZoneEdit {
  mapId: string;
  robotId: string;
  scene: MapSceneState;
  lock: EditLock;
}

interface ZoneActions {
  /** The check mark, which saves all zones at once; without it each is saved as it is completed. */
  save?(): void;
  /** Nothing is wrong with the zone. */
  complete(zone: SceneGraphic): void;
  /** In place of deleting a new one. */
  cancel?(zone: SceneGraphic): void;
  /** The user has agreed. */
  remove(zone: SceneGraphic): void;
}

/** What the zone editor does not share between the fleet server and a robot itself. */
export interface ZoneEditMode {
  map: EditedMap;
  useRobotModel(): string;
  /** The devices that open automatic gates. */
  getGates(robotId: string): Promise<EditChip[]>;
  useActions(edit: ZoneEdit): ZoneActions;
}
