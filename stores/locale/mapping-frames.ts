/*
 * Turns a mapping frame into what the live map overlay can draw, in two steps. Normalising reads
 * the loosely shaped content into a payload of up to four parts, all marked with the same version
 * and time or at least the time. Applying then passes on the parts that are present, so the
 * overlay keeps its last driving path, image or status when a frame doesn't bring a new one.
 */
import type { LocalMessageHandler, LocalSocketEnvelope } from '@/api-locale/realtime';
import { metresToScene } from '@/src/skiav1/geometry/units';
import { PLAN_TYPE } from '@/src/skiav1/graphics/plan-types';
import type { ScenePoint } from '@/src/skiav1/graphics/types';
import {
  type DynamicDrivingPath,
  type DynamicRaster,
  type LivePlanningScene,
  type MapRecordingStatusSnapshot,
  useLiveOverlayStore,
} from '@/src/skiav1/scene/live-overlay-store';
import {
  ensureRecordArray,
  isFiniteNumber,
  isRecord,
  numberOf,
  type RobotRecord,
  readBoolean,
  readNumber,
  readOptionalNumber,
  readOptionalString,
  readPrimitive,
  readString,
} from './readers';

/**
 * Stand for the map and the plan when an item names none.
 */
const MAP_ID = 'realtime_map';
const PLAN_ID = 'realtime_path';

/**
 * An absent part means that the frame said nothing about it, not that it should be cleared.
 */
export interface RealtimePlanningPayload {
  planningScene?: LivePlanningScene;
  dynamicDrivingPath?: DynamicDrivingPath;
  dynamicRaster?: DynamicRaster;
  mapRecordingStatusSnapshot?: MapRecordingStatusSnapshot;
}

interface Stamp {
  version: number;
  updatedAt: number;
}

/** Records are metres; a plain list of numbers holds scene coordinates in pairs. */
function readPoints(value: unknown): ScenePoint[] {
  if (Array.isArray(value) && value.every((item) => typeof item === 'number')) {
    // Pairs are taken at even positions, and a missing last y becomes 0: [10, 20, 30] gives (10,
    // 20) and (30, 0).
    return value.flatMap((x, i) => (i % 2 === 0 ? [{ x, y: value[i + 1] ?? 0 }] : []));
  }
  return ensureRecordArray(value).map((point) =>
    metresToScene({
      x: readNumber(point, ['x', 'posX', 'sceneX'], 0),
      y: readNumber(point, ['y', 'posY', 'sceneY'], 0),
    }),
  );
}

/**
 * A null counts as absent and the next key is tried, while 0 or an empty list is present and ends
 * the search.
 */
const firstPresent = (record: RobotRecord, keys: string[]) =>
  keys.map((key) => record[key]).find((value) => value !== undefined && value !== null);

/**
 * The two ids stand in for each other, so { id: 'A1' } has the planId 'A1' as well. With neither,
 * the id is made of kind and time, such as area_500. Only an explicit false hides an outline.
 */
const readOutline = (item: RobotRecord, kind: string, planType: number, stamp: Stamp) => ({
  id: readString(item, ['id', 'planId'], `${kind}_${stamp.updatedAt}`),
  mapId: readString(item, 'mapId', MAP_ID),
  planId: readString(item, ['planId', 'id'], PLAN_ID),
  planType: readNumber(item, 'planType', planType),
  points: readPoints(firstPresent(item, ['points', 'pathPoints', 'vertices'])),
  visible: item.visible !== false,
  ...stamp,
});

/**
 * Areas without points are dropped, so that a frame with nothing else in it doesn't count as a
 * scene.
 */
const readAreas = (content: RobotRecord, stamp: Stamp) =>
  ensureRecordArray(content.areas)
    .map((item) => readOutline(item, 'area', PLAN_TYPE.DRAW_AREA, stamp))
    .filter(({ points }) => points.length > 0);

const readLines = (content: RobotRecord, stamp: Stamp) =>
  ensureRecordArray(content.lines)
    .map((item) => ({
      ...readOutline(item, 'line', PLAN_TYPE.PATROL_PLAN, stamp),
      vertexAngles: Array.isArray(item.vertexAngles)
        ? item.vertexAngles.filter((angle) => typeof angle === 'number')
        : [],
    }))
    .filter(({ points }) => points.length > 0);

/** Scene units, as they come. */
const readWalls = (content: RobotRecord, stamp: Stamp) =>
  ensureRecordArray(content.walls)
    .map((item) => ({
      id: readString(item, ['id', 'wallId'], `wall_${stamp.updatedAt}`),
      mapId: readString(item, 'mapId', MAP_ID),
      planId: readString(item, 'planId', PLAN_ID),
      x: readNumber(item, 'x', 0),
      y: readNumber(item, 'y', 0),
      width: readNumber(item, 'width', 0),
      height: readNumber(item, 'height', 0),
      rotation: readNumber(item, 'rotation', 0),
      visible: item.visible !== false,
      ...stamp,
    }))
    .filter(({ width, height }) => width > 0 && height > 0);

/**
 * One item may hold several paths, each read like any other list of points; empty ones are
 * dropped, and so is an item left with none.
 */
function readAreaPaths(content: RobotRecord, stamp: Stamp) {
  return ensureRecordArray(content.areaPaths)
    .map((item) => {
      const paths = firstPresent(item, ['paths', 'pathPositions', 'path']);
      return {
        planId: readString(item, ['planId', 'id'], PLAN_ID),
        paths: (Array.isArray(paths) ? paths : [])
          .map(readPoints)
          .filter((points) => points.length > 0),
        pathWidth: readNumber(item, 'pathWidth', 0) || undefined,
        visible: item.visible !== false,
        ...stamp,
      };
    })
    .filter(({ paths }) => paths.length > 0);
}

function readDrivingPath(content: RobotRecord, stamp: Stamp): DynamicDrivingPath | undefined {
  const points = readPoints(content.path);
  // A single point makes no line. Returning nothing leaves the path that is already on the map.
  if (points.length < 2) return;
  // A width of 0 becomes undefined, the same as one that wasn't sent.
  const strokeWidth = readNumber(content, 'pathWidth', 0) || undefined;
  return { points, visible: content.visible !== false, strokeWidth, ...stamp };
}

/** The encoded image: as Base64 text, or byte by byte. */
function readBitmap(content: RobotRecord): string | Uint8Array | undefined {
  // The first key with usable content wins; blank text or a list with something other than numbers
  // passes the turn to the next key.
  for (const key of ['ImageBitmap', 'imageBitmap', 'bitmap', 'bytes']) {
    const value = content[key];
    if (typeof value === 'string' && value.trim()) return value.trim();
    // Each number is reduced to its low eight bits: 300 becomes 44.
    if (Array.isArray(value) && value.every(isFiniteNumber)) return Uint8Array.from(value);
  }
}

function readRaster(content: RobotRecord, stamp: Stamp): DynamicRaster | undefined {
  const imageBitmap = readBitmap(content);
  if (imageBitmap === undefined) return;
  // Fields in the content itself come before config.origin, and 0 is the last resort. The ?? below
  // keeps an explicit 0 from being taken for a missing value.
  const origin = isRecord(content.config) ? content.config.origin : undefined;
  const [x, y] = Array.isArray(origin) ? origin : [];
  return {
    imageBitmap,
    originX: readNumber(content, ['originX', 'imageOriginX']) ?? numberOf(x) ?? 0,
    originY: readNumber(content, ['originY', 'imageOriginY']) ?? numberOf(y) ?? 0,
    width: readOptionalNumber(content, ['width', 'imageWidth', 'bitmapWidth']),
    height: readOptionalNumber(content, ['height', 'imageHeight', 'bitmapHeight']),
    ...stamp,
  };
}

/**
 * The presence of one of these keys, whatever its value, is enough to make a frame a status
 * report.
 */
const RECORDING_KEYS = [
  'closedLoopStatus',
  'floorNum',
  'mapName',
  'method',
  'recordMapMethod',
  'identifyTriangle',
  'exploreReturning',
  'withDefaultPlan',
];

function readRecording(
  content: RobotRecord,
  updatedAt: number,
): MapRecordingStatusSnapshot | undefined {
  const mapRecordingStatus = readOptionalNumber(content, 'mapRecordingStatus');
  // Without this a frame that only draws something would overwrite the stored status with
  // defaults.
  if (mapRecordingStatus === undefined && !RECORDING_KEYS.some((key) => key in content)) return;
  // Built from this frame alone: what it doesn't name falls back to false or undefined, even if an
  // earlier frame had set it.
  return {
    mapRecordingStatus,
    closedLoopStatus: readBoolean(content, 'closedLoopStatus', false),
    floorNum: readOptionalNumber(content, 'floorNum'),
    mapName: readOptionalString(content, 'mapName'),
    recordMapMethod: readOptionalNumber(content, ['method', 'recordMapMethod']),
    identifyTriangle: readPrimitive(content, 'identifyTriangle'),
    exploreReturning: readBoolean(content, 'exploreReturning', false),
    withDefaultPlan: readBoolean(content, 'withDefaultPlan', false),
    updatedAt,
  };
}

/** Null for a frame that brings nothing to draw and no status. */
export function normalizeRealtimePlanningMessage({
  content,
  receivedAt,
}: Pick<LocalSocketEnvelope, 'content' | 'receivedAt'>): RealtimePlanningPayload | null {
  if (!isRecord(content)) return null;
  // The robot's own time is preferred, then the time of receipt, then 0. The version follows it
  // unless sent: a frame received at 500 with neither field gets 500 for both.
  const updatedAt = readNumber(content, ['updatedAt', 'timestamp'], receivedAt ?? 0);
  const stamp = { version: readNumber(content, 'version', updatedAt), updatedAt };
  const scene: LivePlanningScene = {
    areas: readAreas(content, stamp),
    lines: readLines(content, stamp),
    walls: readWalls(content, stamp),
    areaPaths: readAreaPaths(content, stamp),
  };
  // One filled list is enough for a scene, which then goes over as a whole: a frame with areas
  // alone also brings empty lists of lines, walls and paths.
  const payload: RealtimePlanningPayload = {
    planningScene: Object.values(scene).some((list) => list.length > 0) ? scene : undefined,
    dynamicDrivingPath: readDrivingPath(content, stamp),
    dynamicRaster: readRaster(content, stamp),
    mapRecordingStatusSnapshot: readRecording(content, updatedAt),
  };
  // The parts are objects or undefined, so testing for truth finds the ones that are there.
  return Object.values(payload).some(Boolean) ? payload : null;
}

export function applyRealtimePlanningPayload(payload: RealtimePlanningPayload) {
  // Read anew for each payload, since showsRecording and the stored status change between frames.
  const overlay = useLiveOverlayStore.getState();
  const { planningScene, dynamicDrivingPath, dynamicRaster, mapRecordingStatusSnapshot } = payload;
  if (planningScene) overlay.replacePlanningScene(planningScene);
  if (dynamicDrivingPath) overlay.setDynamicDrivingPath(dynamicDrivingPath);
  // A recording that nobody has ended would lie over every other map.
  if (dynamicRaster && overlay.showsRecording) overlay.setDynamicRaster(dynamicRaster);
  if (mapRecordingStatusSnapshot) {
    // The only value carried from one status to the next. With ?? a false in the new frame still
    // counts; after true, a frame with just a mapName keeps true.
    const stored = overlay.mapRecordingStatusSnapshot?.identifyTriangle;
    overlay.setMapRecordingStatusSnapshot({
      ...mapRecordingStatusSnapshot,
      identifyTriangle: mapRecordingStatusSnapshot.identifyTriangle ?? stored,
    });
  }
}

export const realtimeMapping: LocalMessageHandler = {
  execute(frame) {
    // Content that isn't a record gives null here, and the overlay stays untouched.
    const payload = normalizeRealtimePlanningMessage(frame);
    if (payload) applyRealtimePlanningPayload(payload);
  },
};
