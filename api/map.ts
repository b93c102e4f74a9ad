import type { Quaternion } from '@/config/point-types';
import { withoutDeleted } from '@/lib/client';
import type { Order } from '@/lib/order';
import { afterWrites, writing } from '@/lib/writes';
import type {
  BackendPosition,
  BusinessPointDto,
  CloudMapRecord,
  CloudMapShapeEntity,
  PlanningDto,
} from '@/src/skiav1/converters/types';
import type { CloudRequestOptions } from './request';
import { type AskedBy, withUser } from './session';
import { askForm, getQuery, postForm, postJson, postQuery } from './verbs';

export type { CloudMapRecord };

/** `pointId` is "" for a new point. */
export interface CloudMapPointRequest {
  robotId: string;
  mapId: string;
  pointId: string;
  pointName: string;
  pointType: number;
  position: BackendPosition;
  orientation: Quaternion;
  elevatorIds?: unknown;
  deleted: boolean;
}

/** `shapeId` is "" for a new zone. */
export interface ZoneSaveItem {
  robotId: string;
  shapeId: string;
  mapId: string;
  shapeName: string;
  shapeType: number;
  /** Geometry: 1 polygon, 2 rectangle, 3 ellipse, 4 line; of a box, `points` holds the corners. */
  shapeCategory: number;
  points: BackendPosition[];
  /** The device of an automatic gate. */
  realProductId: string | null;
  toDelete?: true;
}

interface AccessDoor {
  dataId: string;
  entranceName: string;
}

/** The coverage paths of an area plan. */
export interface PlanningAreaPathDto {
  planId: string;
  /** Runs of x, y, z in metres joined by ",", the paths joined by "#". */
  path: string;
  pathWidth: number;
  planArea: number;
}

/** What is asked for, of the fleet server and of a robot alike. */
export const MAP_RETOUCH_ACTION_STATUS = { START: 0, SAVE: 1, CANCEL: 2 } as const;

/** How far the correction of a map is, as both report it. */
export const MAP_RETOUCH_PROCESS_STATUS = { IDLE: 0, RUNNING: 3, COMPLETED: 4, FAILED: 5 } as const;

export interface MapRetouchConfig {
  imagePath?: string;
  mapUrl?: string;
  image?: string;
  /** Metres. */
  origin: [x: number, y: number];
  [field: string]: unknown;
}

/** What the user hears of a request. */
type RequestTone = Pick<CloudRequestOptions, 'showBusinessError' | 'noNetworkAlert'>;

type OfMap = { mapId: string; robotId: string };

const mapsOf = (robotId: string) => `maps of ${robotId}`;

export const getAvailableMapsApi = (params: { robotId: string }) =>
  afterWrites(mapsOf(params.robotId), () =>
    getQuery<CloudMapRecord[]>('/map/availableMaps', params),
  );

export const getMapShapeApi = (params: { mapId: string }) =>
  getQuery<CloudMapShapeEntity[]>('/map/shape', params);

/** All zones of the map, then the deleted ones, marked so. */
export const saveMapShapeApi = (shapes: ZoneSaveItem[]) => postJson('/map/shape', shapes);

export const getMapPointApi = (params: OfMap) =>
  getQuery<BusinessPointDto[]>('/map/mapPoint', params);

/** The current points, then the deleted ones, marked so. */
export const saveMapPointApi = (points: CloudMapPointRequest[]) =>
  postJson('/map/mapPoint', points);

export const getEntranceGuardApi = (params: AskedBy & { robotId: string }) =>
  getQuery<AccessDoor[]>('/map/entrance-guard', withUser(params));

/** `type` is the point type "charging". */
export const getMapChargePileDetectApi = (params: OfMap & { type: 16 }) =>
  getQuery<{ position: BackendPosition; orientation: Quaternion }>('/map/chargePileDetect', params);

/** The server refuses this one with a "Robot-Id" header. */
export const getMapPlanPathApi = (
  params: { planId: string; robotId: string; modeType?: number | string },
  options?: RequestTone,
) =>
  getQuery<PlanningAreaPathDto>('/map/plan/path', params, {
    ...options,
    headers: { 'Robot-Id': null },
  });

/** The caller tells that it went unanswered. */
export const mapImportApi = (data: OfMap & { withPlan: boolean; withNav: boolean }) =>
  writing(mapsOf(data.robotId), postJson('/map/import', data, { noNetworkAlert: true }));

/** `status` is a `MAP_RETOUCH_ACTION_STATUS`. The caller tells of a failure. */
export const mapRetouchingApi = (data: OfMap & { status: number }, order: Order) =>
  postJson('/map/retouching', data, { showBusinessError: false, noNetworkAlert: true, ...order });

/** The map that the robot corrects, with both images once there is a result. The caller tells of a failure. */
export const getRetouchedMapApi = (params: { robotId: string }, signal?: AbortSignal) =>
  getQuery<{
    mapId?: string;
    originalMapConfig?: MapRetouchConfig;
    retouchedMapConfig?: MapRetouchConfig;
  } | null>('/map/retouchedMap', params, {
    showBusinessError: false,
    noNetworkAlert: true,
    signal,
  });

/** The maps that the robot can import. */
export function getImportlistApi(data: AskedBy & { id: string }) {
  const fields = withUser(data);
  return afterWrites(mapsOf(data.id), () => askForm<CloudMapRecord[]>('/maps/importlist', fields));
}

type NamedMap = AskedBy & { id: string; name: string };

/** The map's information, or its use by a robot, which is a command. */
export const updateMapsApi = (
  ...[params, order]:
    | [NamedMap & { robotId: string; identifyTriangle: unknown; floor: string | number }, never?]
    | [NamedMap & { robot_id: string } & ({ is_use: 1 } | { is_navback: 1 }), Order]
) =>
  writing(
    mapsOf('robotId' in params ? params.robotId : params.robot_id),
    postQuery('/maps/update', withUser(params), order),
  );

/** `id` is the robot, `mapid` the maps joined by commas. */
export const mapsRemoveApi = (data: AskedBy & { id: string; mapid: string }) =>
  writing(mapsOf(data.id), postForm('/maps/remove', withUser(data)));

/** The elevators of the map `id`. */
export const getElelistApi = (data: AskedBy & { id: string }) =>
  askForm<{ id: string; name: string }[]>('/maps/poi/elelist', withUser(data));

export const plansOf = (robotId: string) => `plans of ${robotId}`;

/** `id` is the map. */
export function getPlanListApi(
  data: AskedBy & { robotId: string; id: string; modeType?: number | string },
  options?: RequestTone,
) {
  const fields = withUser(data);
  return afterWrites(plansOf(data.robotId), () =>
    askForm<PlanningDto[]>('/maps/plan/list', fields, options).then(withoutDeleted),
  );
}

/** `id` is the map, `type` a `PLAN_TYPE`. */
export const addPlanApi = (
  params: AskedBy & { robotId: string; id: string; name: string; type: number },
) => postQuery<{ planId: string }>('/maps/plan/add', withUser(params));

export const removePlanApi = (
  params: AskedBy & { id: string; robotId: string },
  options?: Pick<CloudRequestOptions, 'silent' | 'timeout'>,
) => writing(plansOf(params.robotId), postQuery('/maps/plan/remove', withUser(params), options));

/** `points` and `walls` are the JSON texts of the plan's vertices and virtual walls. */
export const updatePlanPointAllApi = (
  data: AskedBy & { points: string; walls: string; planId: string; robotId: string },
) =>
  writing(
    plansOf(data.robotId),
    postForm('/maps/plan/point/updateall', withUser(data), {
      headers: { 'Robot-Id': data.robotId },
    }),
  );
