import type { EditedMap } from '@/components/map-edit/edited-map';
import type { EditLock } from '@/components/map-edit/use-edit-lock';
import type { MapSceneState } from '@/components/map-scene/use-map-scene';
import type { PlanConverters } from '@/src/skiav1/converters/plans';
import type { SceneGraphic, ScenePoint } from '@/src/skiav1/graphics/types';

/** What the editor is opened with. */
export interface EditedPlan {
  /** "" when nobody named one: then nothing loads. */
  mapId: string;
  /** "" for a plan that the robot doesn't hold yet. */
  planId: string;
  planName: string;
  /** A `PLAN_TYPE`. */
  planType: number;
  /** The robot has just been driven along it. */
  isRecorded: boolean;
}

export interface PlanActions {
  title: string;
  lock: EditLock;
  /** Something of this visit is not saved, although no item is in hand. */
  isUnsaved: boolean;
  /** A wall belongs to a plan that is there. */
  canHaveWalls: boolean;
  /** The check mark, which saves everything; without it each item is saved as it is completed. */
  save?(): void;
  /** Gives whether the plan has that name now. */
  rename?(name: string): Promise<boolean>;
  complete(item: SceneGraphic): void;
  /** The user gives up the edits of the item in hand. */
  revert(item: SceneGraphic): void;
  /** The user has agreed. */
  removeWall(wall: SceneGraphic): void;
  /**
   * In the place of the question about unsaved edits; `isDue` tells whether the back button has to
   * ask although there are none.
   */
  leaving?: { isDue(): boolean; ask(): Promise<boolean> };
}

/** What the plan editor does not share between the fleet server and a robot itself. */
export interface PlanEditMode {
  map: EditedMap;
  converters: PlanConverters;
  /** Of a new plan, around the centre of the view. */
  firstPoints(centre: ScenePoint, isArea: boolean): ScenePoint[];
  useActions(plan: EditedPlan, scene: MapSceneState): PlanActions;
}
