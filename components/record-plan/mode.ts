import type { MapSource } from '@/components/map-scene/map-sources';
import type { MapSceneState } from '@/components/map-scene/use-map-scene';
import type { ApiResponse } from '@/lib/client';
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
  /** Ends the recording and gives what the plan editor is to show; nothing when it goes on. */
  finish(plan: TaughtPlan, robotId: string): Promise<PlanningDto | undefined>;
}

/** Everything that recordings over the fleet server and on the robot don't share. */
export interface RecordPlanMode {
  scope: LiveOverlayScope;
  source: MapSource;
  /** A covered screen lets the map go. */
  followsFocus: boolean;
  /** Under it stand the planning page and the plan editor. */
  path: '/map-page' | '/pages-locale';
  useRobot(): { id: string; mapId: string; mapName: string; isLocalised: boolean };
  /** Asks whether the robot is to find its place. */
  locateMessage: TextKey;
  /** Without it the robot on its own network is asked. */
  relocalise?(robotId: string): Promise<ApiResponse<unknown>>;
  send(status: RecordPlanCommand, plan: TaughtPlan, robotId: string): Promise<ApiResponse<unknown>>;
  /** Keeps the route on the map. `onFound`: the robot was at it when the screen came. */
  useRoute(scene: MapSceneState, onFound: (state: RecordPlanState) => void): TaughtRoute;
  /** Leaves the plan where the editor takes it. */
  handOver(plan: PlanningDto): void;
}
