import { PLAN_TYPE } from '../graphics/plan-types';

/* Sizes of the live overlay are scene units. */

// The robot

export const ROBOT_SPRITE_BASE_WIDTH = 12;
/** The part of the picture that stands on the robot's position. */
export const ROBOT_SPRITE_ANCHOR_X = 0.5;
export const ROBOT_SPRITE_ANCHOR_Y = 0.58;
export const ROBOT_MIN_FOLLOW_DURATION_MS = 90;
export const ROBOT_MAX_FOLLOW_DURATION_MS = 680;
export const ROBOT_INITIAL_FOLLOW_DURATION_MS = 180;
export const ROBOT_INTERVAL_BLEND_FACTOR = 0.35;
export const ROBOT_DURATION_OVERLAP_FACTOR = 1.18;
export const ROBOT_MAX_FRAME_DELTA_MS = 34;
export const ROBOT_MAX_PREDICTION_LEAD_FACTOR = 1.4;
export const ROBOT_MIN_POSITION_DELTA = 0.0005;
/** Radians. */
export const ROBOT_MIN_ROTATION_DELTA = 0.0002;

// Walls, strokes and the driving path

export const WALL_FILL_COLOR = 'rgba(100, 149, 237, 0.8)';
export const WALL_STROKE_COLOR = '#6495ED';
/** Also the width of every line whose style gives none. */
export const DEFAULT_STROKE_WIDTH = 1;
export const DYNAMIC_DRIVING_PATH_STROKE_COLOR = '#2F80ED';
export const DYNAMIC_DRIVING_PATH_STROKE_WIDTH = 1;

// Route markers that are recorded into a picture: they don't follow the zoom.

export const PICTURE_LINE_DIRECTION_VISUAL_SCALE = 1;
export const PICTURE_LINE_DIRECTION_VISUAL_CONFIG = {
  pointRadius: 2,
  firstPointRadius: 2,
  triangleGap: 2,
  triangleLength: 4,
  triangleHalfWidth: 2,
} as const;
export const PICTURE_LINE_VERTEX_STROKE_WIDTH = 1;

// Live plans

export interface LivePlanningTypeStyle {
  areaFillColor: string;
  areaStrokeColor: string;
  /** Coverage paths. */
  areaPathColor: string;
  lineStrokeColor: string;
  /** Also the outline of a route's vertex circles. */
  lineStrokeWidth: number;
  directionTriangleColor: string;
  firstDirectionTriangleColor: string;
  vertexFillColor: string;
  vertexStrokeColor: string;
  firstVertexFillColor: string;
  firstVertexStrokeColor: string;
}

const base: LivePlanningTypeStyle = {
  areaFillColor: 'rgba(100, 225, 237, 0.18)',
  areaStrokeColor: '#2F80ED',
  areaPathColor: '#4d96ff',
  lineStrokeColor: '#ff6b6b',
  lineStrokeWidth: 1,
  directionTriangleColor: '#ff6b6b',
  firstDirectionTriangleColor: '#4dabf7',
  vertexFillColor: '#ffffff',
  vertexStrokeColor: '#ff6b6b',
  firstVertexFillColor: '#4dabf7',
  firstVertexStrokeColor: '#ffffff',
};

const byPlanType: Readonly<Record<number, Partial<LivePlanningTypeStyle>>> = {
  [PLAN_TYPE.DRAW_AREA]: { areaStrokeColor: '#ed64bbff' },
  [PLAN_TYPE.RECORD_AREA]: {
    areaFillColor: 'rgba(255, 190, 92, 0.16)',
    areaStrokeColor: '#f59f00',
    areaPathColor: '#fab005',
  },
};

export const getLivePlanningTypeStyle = (planType?: number): LivePlanningTypeStyle => ({
  ...base,
  ...(planType !== undefined && byPlanType[planType]),
});
