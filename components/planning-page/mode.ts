import type { MapSceneState } from '@/components/map-scene/use-map-scene';
import type { LocatingDialog } from '@/components/more-functions/LocatingDialog';
import type { TaskStart } from '@/components/task-start/start';
import type { TaskModeOption } from '@/config/robot-features';
import type { RobotModel } from '@/config/robots/models';
import type { ApiResponse } from '@/lib/client';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import type { AreaPathGroup, SceneGraphic } from '@/src/skiav1/graphics/types';

/** What the page is about. The robot may go offline meanwhile: what was known of it stays. */
export interface PlannedMap {
  /** "" while nobody knows it. */
  mapId: string;
  mapName: string;
  /** On the fleet server: whose plans these are, "" while nobody knows it. */
  robotId?: string;
  /** The robot uses the map, so that it can record a plan there. */
  canRecord: boolean;
  /** The user can choose the task mode whose coverage shows. */
  hasFilter: boolean;
  model: RobotModel;
  modeOptions: TaskModeOption[];
  scene: MapSceneState;
}

/** The `TASK_MODE` whose coverage shows, or null for none in particular. */
export type CoverageMode = number | null;

export interface ShownPlan {
  graphics: SceneGraphic[];
  areaPathGroups: AreaPathGroup[];
}

/** What a user asks of a new plan. */
export interface NewPlan {
  planName: string;
  /** A `PLAN_TYPE`. */
  planType: number;
}

/** A plan for the screen that changes it. */
export interface OpenedPlan extends NewPlan {
  /** None for a plan that the robot doesn't hold yet. */
  planId?: string;
  /** It is taught by driving there, else drawn. */
  isToRecord: boolean;
  /** Leaves what that screen needs beside its address. */
  handOver?(): void;
}

/** What the planning page does not share between the fleet server and a robot itself. */
export interface PlanningMode {
  /** Where the editor and the recording stand. */
  path: '/map-page' | '/pages-locale';
  /** The list is asked for one task mode, and the plan that was shown last shows again. */
  filtersList: boolean;
  /** A press on the plan that shows hides it. */
  hidesShown: boolean;
  useMap(): PlannedMap;
  getPlans(map: PlannedMap, coverage: CoverageMode): Promise<ApiResponse<PlanningDto[]>>;
  /** What is known of a plan at once, and then all of it. Never rejects. */
  outline(plan: PlanningDto): SceneGraphic[];
  load(plan: PlanningDto, map: PlannedMap, coverage: CoverageMode): Promise<ShownPlan>;
  /**
   * Gives nothing when the plan was not created: then the user knows why not. `wasLost`: the last try
   * went unanswered, so the plan may be there.
   */
  create(
    plan: NewPlan,
    map: PlannedMap,
    wasLost: { current: boolean },
  ): Promise<OpenedPlan | undefined>;
  /** A plan of the list, as it is by now; nothing when it is gone. May reject. */
  edit(plan: PlanningDto, map: PlannedMap): Promise<OpenedPlan | undefined>;
  /** Whether no running task needs the plan; else the user has been told. May reject. */
  isFree(plan: PlanningDto, map: PlannedMap): Promise<boolean>;
  /** What the user is asked before a plan is deleted. */
  whetherToDelete(plan: PlanningDto): Promise<{ title: string; message?: string }>;
  /** Gives words for the user, or nothing: then he knows why not. */
  remove(plan: PlanningDto, map: PlannedMap): Promise<string | undefined>;
  start(map: PlannedMap): TaskStart;
  /** Lets a robot find its place first, and waits. One on its own network tells by itself that it looks. */
  LocatingDialog?: typeof LocatingDialog;
}
