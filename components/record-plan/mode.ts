import type { MapSource } from '@/components/map-scene/map-sources';
import type { MapSceneState } from '@/components/map-scene/use-map-scene';
import type { LocatingDialog } from '@/components/more-functions/LocatingDialog';
import type { ApiResponse } from '@/lib/client';
import type { Order } from '@/lib/order';
import type { TextKey } from '@/locales';
import type { PlanningDto, RecordPlanState } from '@/src/skiav1/converters/types';
import type { LiveOverlayScope } from '@/src/skiav1/scene/live-overlay-store';
import type { RecordPlanCommand } from './record-plan';

/** What the robot is taught, as the commands name it. */
export interface TaughtPlan {
  mapId: string;
  mapName: string;
  /** None for a plan that the robot doesn't hold yet. */
  planId?: string;
  planName: string;
  /** A `PLAN_TYPE`. */
  planType: number;
  /** Smallest distance of two points, metres. */
  interval: number;
}

/** The route that the robot records. */
export interface TaughtRoute {
  /** Whether the robot records already is known by now, or can't be found out. */
  isKnown: boolean;
  /** Makes room for the first point, which may come before the start is answered; returns its undo. */
  begin(plan: TaughtPlan): () => void;
  /** After a start that failed: takes up what the robot records all the same. Gives whether it does. */
  find(plan: TaughtPlan): Promise<boolean>;
  /**
   * Ends the recording and gives what the plan editor is to show; nothing when it goes on, null when
   * the robot holds none any more. `end` sends the command, and gives whether the recording has
   * ended. May reject.
   */
  finish(
    plan: TaughtPlan,
    end: (recorded: TaughtPlan) => Promise<boolean>,
  ): Promise<PlanningDto | null | undefined>;
  /** Whether the robot records no more; undefined when nobody knows. */
  isOver(): Promise<boolean | undefined>;
  /** It was discarded. */
  forget(): void;
}

/** Everything that recordings over the fleet server and on the robot don't share. */
export interface RecordPlanMode {
  scope: LiveOverlayScope;
  source: MapSource;
  /** A covered screen lets the map go. */
  followsFocus: boolean;
  /** Under it stand the planning page and the plan editor. */
  path: '/map-page' | '/pages-locale';
  useRobot(): { id: string; mapId: string; mapName: string };
  /** Whether the robot knows its place on its map. */
  isLocalised(): boolean;
  /** Asks whether the robot is to find its place. */
  locateMessage: TextKey;
  /** Lets it do so, and waits. A robot on its own network tells by itself that it looks. */
  LocatingDialog?: typeof LocatingDialog;
  /** Nobody can ask what the robot records, so one that refuses to start may hold a recording. */
  recordsUnseen: boolean;
  send(
    status: RecordPlanCommand,
    plan: TaughtPlan,
    robotId: string,
    order: Order,
  ): Promise<ApiResponse<unknown>>;
  /** Keeps the route on the map. `onFound`: the robot is at it, though nobody has started it here. */
  useRoute(
    scene: MapSceneState,
    onFound: (state: RecordPlanState) => void,
    planId?: string,
  ): TaughtRoute;
  /** The recording of the plan may have begun on an earlier visit. */
  mayBeBegun?(planId?: string): boolean;
  /** Nothing was recorded: the plan that was made for it goes. */
  drop?(plan: TaughtPlan, robotId: string): void;
  /** Stores the recorded plan, which only this phone has until then. Gives whether that was done. */
  store?(plan: PlanningDto, robotId: string): Promise<boolean>;
  /** Leaves the plan where the editor takes it. */
  handOver(plan: PlanningDto, isStored: boolean): void;
}
