import type { RecordMapPayload } from '@/api/device';
import type { recordMapApi } from '@/api-locale/map';
import { wordsOf } from '@/lib/values';
import type {
  DynamicRaster,
  MapRecordingStatusSnapshot,
} from '@/src/skiav1/scene/live-overlay-store';

/** The settings of one recording: all its commands are made from them. */
export interface RecordMapDraft {
  mapName: string;
  floorNum?: number;
  /** The robot looks for its charging pile as it starts. */
  identifyTriangle: boolean;
  /** 0 a new map, 2 an extension of one. */
  recordMapMethod: number;
  withDefaultPlan: boolean;
}

export const RECORD_MAP = { start: 0, finish: 1, cancel: 2 } as const;
export type RecordMapCommand = (typeof RECORD_MAP)[keyof typeof RECORD_MAP];

const EXTENSION = 2;

export const isIncrementalRecordMap = (method: unknown) => method === EXTENSION;

export function resolveIdentifyTriangle(
  snapshot?: Pick<MapRecordingStatusSnapshot, 'identifyTriangle'> | null,
) {
  const flag = snapshot?.identifyTriangle;
  if (typeof flag === 'string') return flag === '1' || flag.toLowerCase() === 'true';
  return typeof flag === 'number' ? flag !== 0 : flag === true;
}

export const createRecordMapDraft = (
  snapshot?: Partial<MapRecordingStatusSnapshot> | null,
): RecordMapDraft => ({
  mapName: wordsOf(snapshot?.mapName).trim() || 'New map',
  floorNum: snapshot?.floorNum,
  identifyTriangle: resolveIdentifyTriangle(snapshot),
  recordMapMethod: snapshot?.recordMapMethod ?? 0,
  withDefaultPlan: snapshot?.withDefaultPlan ?? false,
});

/** What the robot says counts before what was settled. */
export const withReported = (
  draft: RecordMapDraft,
  reported: Partial<MapRecordingStatusSnapshot>,
): RecordMapDraft => ({
  mapName: reported.mapName || draft.mapName,
  floorNum: reported.floorNum ?? draft.floorNum,
  recordMapMethod: reported.recordMapMethod ?? draft.recordMapMethod,
  identifyTriangle:
    reported.identifyTriangle == null ? draft.identifyTriangle : resolveIdentifyTriangle(reported),
  withDefaultPlan: reported.withDefaultPlan ?? draft.withDefaultPlan,
});

/** For the fleet server. `originMapId` is the map that is extended, at the start alone. */
export function cloudRecordMapPayload(
  { identifyTriangle, floorNum, mapName, recordMapMethod }: RecordMapDraft,
  status: RecordMapCommand,
  fields: Pick<RecordMapPayload, 'openid' | 'token' | 'id' | 'originMapId'>,
): RecordMapPayload {
  const isExtension = isIncrementalRecordMap(recordMapMethod);
  return {
    ...fields,
    status,
    pillar: isExtension ? 2 : identifyTriangle ? 1 : 0,
    floor: floorNum || '',
    name: mapName,
    ...(isExtension && status === RECORD_MAP.start && { type: 2 }),
  };
}

type RobotPayload = Parameters<typeof recordMapApi>[0];

/** For the robot. `shown` is what the screen shows by now, in place of the draft's. */
export const robotRecordMapPayload = (
  { recordMapMethod: method, ...draft }: RecordMapDraft,
  status: RecordMapCommand,
  shown: Partial<RobotPayload> = {},
): RobotPayload => ({ status, method, ...draft, ...shown });

/** "Hall_Increment", or the next free one of "Hall_Increment1", "Hall_Increment2" and so on. */
export function createIncrementMapName(
  name: string,
  taken: readonly unknown[],
  word: string,
  fallback: string,
) {
  const base = name.trim() || fallback.trim();
  const suffix = `_${word}`;
  const candidate = (base.split(suffix)[0] || base) + suffix;
  const names = new Set(taken.map((other) => (typeof other === 'string' ? other.trim() : '')));
  let free = candidate;
  for (let n = 1; names.has(free); n++) free = candidate + n;
  return free;
}

interface MapProgress {
  raster?: DynamicRaster;
  snapshot: MapRecordingStatusSnapshot;
}

/**
 * What a frame of the fleet server tells: its text, or the record itself. Null for a frame that says
 * nothing, undefined for one that can't be read.
 */
export function readMapProgress(msg: unknown): MapProgress | null | undefined {
  let frame: Record<string, unknown> | null;
  try {
    frame = typeof msg === 'string' ? JSON.parse(msg) : msg;
  } catch {
    return;
  }
  if (frame === null) return null;
  const origin = (frame?.config as { origin?: unknown } | undefined)?.origin;
  if (!frame || !Array.isArray(origin)) return;
  const updatedAt = frame.serial as number;
  const bytes = Array.isArray(frame.bytes) ? Uint8Array.from(frame.bytes) : frame.bytes;
  const [originX, originY] = origin;
  const { mapRecordingStatus, closedLoopStatus, mapName, method, exploreReturning } =
    frame as unknown as MapRecordingStatusSnapshot & { method?: number };
  return {
    raster: bytes
      ? {
          imageBitmap: bytes as string | Uint8Array,
          originX,
          originY,
          version: updatedAt,
          updatedAt,
        }
      : undefined,
    snapshot: {
      mapRecordingStatus,
      closedLoopStatus,
      mapName,
      exploreReturning,
      recordMapMethod: method,
      withDefaultPlan: false,
      updatedAt,
    },
  };
}
