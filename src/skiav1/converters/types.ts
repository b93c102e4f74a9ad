/* What the fleet server and the robot exchange about a map: metres, y up, quaternions. */

import type { Quaternion } from '@/config/point-types';
import type { GraphicData, PlanVertexMeta } from '../graphics/types';

/** Metres. `z` is never read and is written 0. */
export interface BackendPosition {
  x: number;
  y: number;
  z: number;
}

// Plans and walls

export interface PlanningPointDto {
  pointId: string;
  mapId: string;
  pointName: string;
  /** 0 for a plain vertex, else a `PointType`. */
  pointType: number;
  position: BackendPosition;
  orientation: Quaternion;
  robotId: string | null;
}

/** A map as the fleet server lists it. */
export interface CloudMapRecord {
  id: string;
  name?: string;
  /** Address of the map's image. */
  avatar: string;
  floor: string | number;
  /** Metres a pixel. */
  resolution: number;
  /** Metres. */
  original: BackendPosition;
  identifyTriangle?: boolean;
  createdTime?: BackendTime;
  /** Cleaning tasks use it. */
  hasTask?: unknown;
  /** The robot's current map. */
  is_use?: unknown;
  is_add?: unknown;
  /** The map that the robot returns to. */
  is_navback?: unknown;
  [field: string]: unknown;
}

/** "2026-04-28 18:50:18", ISO 8601, or a number as `readTime` takes it. */
export type BackendTime = string | number;

export interface PlanningDto {
  planId: string;
  mapId: string;
  mapName: string;
  planName: string;
  /** A `PLAN_TYPE`. */
  planType: number;
  planDesc: string | null;
  lastUpdated: BackendTime;
  createdBy: string | null;
  /** 1 deleted, 0 not. */
  deleted: number;
  points: PlanningPointDto[];
  /** The `TASK_MODE` that the robot covers an area for, when it tells. */
  modeType?: number;
  /** The cloud's records alone carry these. */
  mapInfo?: CloudMapRecord;
  robotId?: string | null;
  /** Coverage paths of an area plan, as a path text. */
  global?: string;
  /** Square metres. */
  planArea?: number;
  virtualWalls?: WallDto[];
}

/** A route that a robot is taught by driving, as the robot and the fleet server report it. */
export interface RecordPlanState {
  /** Smallest distance of two points, metres. */
  interval?: number | string;
  mapId?: string;
  mapName?: string;
  planId?: string;
  planName?: string;
  /** A `PLAN_TYPE`. */
  planType?: number | string;
  planDesc?: string | null;
  /** All points so far. */
  points?: PlanningPointDto[];
  /** 0 while it is recorded. */
  status?: number | string | null;
}

export interface WallDto {
  wallId: string;
  planId: string;
  wallName: string | null;
  createdBy: string | null;
  /** The corners in metres: decimal numbers joined by commas, three a corner. */
  pointSeq: string;
  wallDesc: string | null;
  expansion: number;
  lastUpdated: BackendTime;
  /** The four corners, in order around the rectangle. */
  points: BackendPosition[];
  deleted: number;
  robotId?: string | null;
}

/** `data` of a plan graphic. Screens may add fields. */
export interface PlanGraphicData extends GraphicData {
  source: 'planning';
  entityType: 'plan';
  mapId: string;
  mapName: string;
  planId: string;
  planName: string;
  planType: number;
  planDesc: string | null;
  lastUpdated?: BackendTime;
  createdBy: string | null;
  deleted: number;
  vertexMeta: PlanVertexMeta[];
  mapInfo?: CloudMapRecord;
  virtualWalls?: WallDto[];
  robotId?: string | null;
}

/** `data` of a wall graphic. */
export interface WallGraphicData extends GraphicData {
  source: 'planning';
  entityType: 'wall';
  planId: string;
  wallId: string;
  wallName: string | null;
  wallDesc: string | null;
  pointSeq: string;
  expansion: number;
  lastUpdated?: BackendTime;
  createdBy: string | null;
  deleted: number;
}

// Zones

interface MapShapeFields {
  shapeId: string;
  mapId: string;
  shapeName: string;
  createdBy: string | null;
  /** The stored corner text: passed through, never parsed. */
  pointSeq: string;
  shapeDesc: string | null;
  shapeType: number;
  lastUpdated: string;
  baseHeight: number;
  height: number;
  /** The device chosen for an entrance. */
  realProductId?: string | null;
  /** A colour text such as "#FF9191", or a number. */
  colorIndex?: number | string | null;
}

/** A zone as the fleet server gives it. */
export interface CloudMapShapeEntity extends MapShapeFields {
  /** Metres: decimal numbers joined by commas, three a point. */
  points: string;
  /** Geometry: 1 polygon, 2 rectangle, 3 ellipse, 4 line. */
  point_type: number;
  maps?: unknown;
}

/** A zone as the robot gives it. */
export interface RobotMapShapeEntity extends MapShapeFields {
  points: BackendPosition[];
  /** Geometry, by the codes of `point_type`. */
  category: number;
}

/** A zone between its backend record and its graphic. */
export interface BackendShape extends MapShapeFields {
  category: number;
  locked?: boolean;
  deletable?: boolean;
}

export interface CloudBackendShape extends BackendShape {
  points: string;
  maps?: unknown;
}

export interface RobotBackendShape extends BackendShape {
  points: BackendPosition[];
}

/** A zone as its graphic writes it: the editors pick the fields that they send. */
interface ShapeRecord extends Omit<MapShapeFields, 'pointSeq'> {
  /** 1 deleted, 0 not. */
  deleted: number;
  [field: string]: unknown;
}

export interface CloudShapeRecord extends ShapeRecord {
  points: string;
  point_type: number;
  /** The same points as a list. */
  pointreq: BackendPosition[];
}

export interface RobotShapeRecord extends ShapeRecord {
  points: BackendPosition[];
  pointSeq: string;
  category: number;
}

// Business points

export interface BusinessPointDto {
  pointId: string;
  pointName: string;
  /** A `PointType`. */
  pointType: number;
  position: BackendPosition;
  orientation: Quaternion;
  robotId: string | null;
  deletable?: boolean;
  visible?: boolean;
  locked?: boolean;
  /** The cloud's alone: elevators linked to a waiting or riding point. */
  elevatorIds?: string[];
}

// Coverage paths of area plans

interface AreaPathFields {
  planId: string;
  pathWidth?: number;
  planArea?: number;
}

export interface CloudAreaPath extends AreaPathFields {
  /** Paths separated by "#", each three comma-separated numbers a point, metres. */
  path: string;
}

export interface RobotAreaPath extends AreaPathFields {
  pathPositions: BackendPosition[][];
}
