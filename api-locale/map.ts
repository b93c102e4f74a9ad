import type { Quaternion } from '@/config/point-types';
import { withoutDeleted } from '@/lib/client';
import type { Order } from '@/lib/order';
import { afterWrites, writing } from '@/lib/writes';
import type {
  BackendPosition,
  BusinessPointDto,
  PlanningDto,
  RecordPlanState,
  RobotAreaPath,
  RobotMapShapeEntity,
  WallDto,
} from '@/src/skiav1/converters/types';
import type { LocalRequestOptions } from './request';
import { del, get, post, put } from './verbs';

/** A map as the robot lists it. */
export interface MapItem {
  mapId: string;
  mapName: string;
  floorNum?: number | string;
  /** Path of the map's image, below the robot's address. */
  mapUrl?: string;
  lastUpdated?: string;
  [field: string]: unknown;
}

/** One map with its image and what is known of its recording. */
export interface MapInfo extends MapItem {
  config?: MapImageConfig;
  mapType?: number;
  identifyTriangle?: unknown;
  version?: string | number;
}

interface MapImageConfig {
  image?: string;
  imagePath?: string;
  /** The image's lower left corner: x, y and possibly a heading, in metres. */
  origin?: (number | string)[];
  [field: string]: unknown;
}

type OfMap = { mapId: string };
type OfPlan = { planId: string };
type Options = LocalRequestOptions;

const MAPS = 'maps of the robot';
const PLANS = 'plans of the robot';

export const getMaps = (options?: Options) =>
  afterWrites(MAPS, () => get<MapItem[]>('/map/maps', {}, options));

export const getMapList = getMaps;

export const getMapInfo = (params: OfMap, options?: Options) =>
  afterWrites(MAPS, () => get<MapInfo>('/map/mapInfo', params, options));

/** The image that hand drawing starts from. */
export const getMapDetail = (params: OfMap, options?: Options) =>
  get<{ baseMap?: MapInfo }>('/map/mapDetail', params, options);

export const updateMapInfo = (data: OfMap & Record<string, unknown>, options?: Options) =>
  writing(MAPS, put('/map/updateMap', data, options));

export const deleteMaps = (data: OfMap[]) => writing(MAPS, del('/map/delMap', data));

export const recordMapApi = (
  params: {
    /** 0 start, 1 finish, 2 cancel. */
    status: 0 | 1 | 2;
    /** 0 a new map, 2 an extension of `originMapId`. */
    method?: number;
    identifyTriangle?: unknown;
    floorNum?: number | string;
    mapName?: string;
    withDefaultPlan?: boolean;
    originMapId?: string;
  },
  order: Order,
) => get('/map/recordMap', params, order);

/**
 * `status` 0 starts the correction, 1 keeps its result, 2 cancels it. Progress comes as frames. The
 * caller tells of a failure.
 */
export const retouchingApi = (data: OfMap & { status: 0 | 1 | 2 }, order: Order) =>
  post('/map/retouching', data, { showBusinessError: false, noNetworkAlert: true, ...order });

/** The map's image, edited by hand. */
export const saveMapRevision = (formData: FormData, mapId: string, options?: Options) =>
  post(`/map/modify?mapId=${encodeURIComponent(mapId)}`, formData, {
    ...options,
    headers: { 'Content-Type': 'multipart/form-data', ...options?.headers },
  });

export const getMapShapes = (params: OfMap, options?: Options) =>
  get<RobotMapShapeEntity[]>('/map/shapes', params, options);

/** `shapeId` is "" for a new zone. */
export const saveShape = (data: object, options?: Options) => post('/map/shape', data, options);

export const deleteShapes = (data: (OfMap & { shapeId: string })[], options?: Options) =>
  del('/map/shapes', data, options);

export const getMapPoints = (params: OfMap & { pointTypes?: number | string }, options?: Options) =>
  get<BusinessPointDto[]>('/map/points', params, options);

/** `pointId` is "" for a new point. */
export interface MarkPoint extends OfMap {
  pointId: string;
  pointName: string;
  pointType: number;
  position: BackendPosition;
  orientation: Quaternion;
}

export const saveMarkPoint = (data: MarkPoint, options?: Options) =>
  post('/map/point', data, options);

export const deletePoints = (data: { pointId: string }[], options?: Options) =>
  del('/map/point', data, options);

export const getElevators = (options?: Options) =>
  get<{ wlElevatorId: string; wlElevatorName: string }[] | null>('/map/elevators', {}, options);

export const getElevatorPoint = (params: { pointId: string }, options?: Options) =>
  get<{ elevatorIds?: string[] }>('/map/mapPoint', params, options);

/** With at least one elevator. */
export const saveElevatorPoint = (data: MarkPoint & { elevatorIds: string[] }, options?: Options) =>
  post('/map/mapPoint', data, options);

export const getEntranceGuards = (params: { robotId: string }, options?: Options) =>
  get<{ dataId: string; entranceName: string }[] | null>('/map/entrance-guard', params, options);

/** Where the robot has found its charging pile. */
export interface FoundPile {
  /** Of the charging point that stands for it, where the robot knows one. */
  pointId?: string;
  position: BackendPosition;
  orientation: Quaternion;
}

export const getChargePileDetect = (params: OfMap, options?: Options) =>
  get<FoundPile | null>('/map/chargePileDetect', params, options);

export const getPlans = (params: OfMap, options?: Options) =>
  afterWrites(PLANS, () => get<PlanningDto[]>('/map/plans', params, options).then(withoutDeleted));

/** Another name; screens take `getPlans`. */
export const getPlanList = getPlans;

export const getPlansPlanDetail = (params: OfPlan, options?: Options) =>
  afterWrites(PLANS, () => get<PlanningDto>('/map/planDetail', params, options));

export const getPlansVirtualWall = (params: OfPlan, options?: Options) =>
  afterWrites(PLANS, () => get<WallDto[]>('/map/virtualWall', params, options));

/** The coverage of an area plan, for one task mode where `modeType` names it. */
export const getPlansPlanPath = (params: OfPlan & { modeType?: number }, options?: Options) =>
  afterWrites(PLANS, () => get<RobotAreaPath>('/map/plan/path', params, options));

export const createPlan = (
  data: OfMap & { planName: string; planType: number },
  options?: Options,
) => writing(PLANS, post<OfPlan>('/map/plan', data, options));

export const updatePlan = (
  data: OfPlan & { planName: string; planType: number },
  options?: Options,
) => writing(PLANS, put('/map/plan', data, options));

/** The plan's outline. */
export const structuredPoint = (data: object, options?: Options) =>
  writing(PLANS, post('/map/structuredPoint', data, options));

export const deletePlans = (data: OfPlan[]) => writing(PLANS, del('/map/plan', data));

/** `wallId` is "" for a new wall. */
export const saveVirtualWall = (
  data: (OfPlan & { wallId: string; expansion: number; points: BackendPosition[] })[],
  options?: Options,
) => writing(PLANS, post('/map/virtualWall', data, options));

export const deleteVirtualWall = (data: { wallId: string }[]) =>
  writing(PLANS, del('/map/virtualWall', data));

const ROUTE = 'recorded route';

export const getRecordPlan = () =>
  afterWrites(ROUTE, () => get<RecordPlanState | null>('/map/recordPlan'));

export const controlRecordPlan = (
  data: OfMap &
    Partial<OfPlan> & {
      interval: number;
      planName: string;
      planType: number;
      /** 0 start, 1 finish, 2 cancel. */
      status: 0 | 1 | 2;
    },
  order: Order,
) => writing(ROUTE, post('/map/recordPlan', data, order));
