import type { controlRecordPlan } from '@/api-locale/map';
import { recordsOf, toSafeNumber } from '@/lib/values';
import { hasPlace } from '@/src/skiav1/converters/points';
import type { CloudMapRecord, PlanningDto, RecordPlanState } from '@/src/skiav1/converters/types';

export const RECORD_PLAN = { start: 0, finish: 1, cancel: 2 } as const;
export type RecordPlanCommand = (typeof RECORD_PLAN)[keyof typeof RECORD_PLAN];

type RobotPayload = Parameters<typeof controlRecordPlan>[0];

/** For the robot; without `planId` for a plan that has yet to be saved. */
export const buildRecordPlanPayload = (
  { interval, mapId, planId, planName, planType }: Omit<RobotPayload, 'status'>,
  status: RobotPayload['status'],
): RobotPayload => ({ interval, mapId, planId, planName, planType, status });

export const isRecordPlanRecording = (state?: RecordPlanState | null) =>
  Number(state?.status) === RECORD_PLAN.start;

/**
 * A recording as a peer reports it: a record, or its text. Points without a place are left out, since
 * no map could draw them. Undefined for anything else.
 */
export function readRecordPlanState(reported: unknown): RecordPlanState | undefined {
  let state: RecordPlanState | null;
  try {
    state = typeof reported === 'string' ? JSON.parse(reported) : reported;
  } catch {
    return;
  }
  if (typeof state !== 'object' || !state) return;
  return Array.isArray(state.points)
    ? { ...state, points: recordsOf(state.points).filter(hasPlace) }
    : state;
}

/** The distance of two recorded points, out of what the user has typed: 0.1 to 1 m, in centimetres. */
export function normalizeRecordInterval(value: unknown, fallback = 0.5) {
  const metres = Number(value);
  if (!Number.isFinite(metres)) return fallback;
  return Math.round(Math.min(1, Math.max(0.1, metres)) * 100) / 100;
}

/** The recorded route as a plan that the planning editor opens. `newId` is for one without an id. */
export const createPlanningDraftFromRecordPlan = (
  state: RecordPlanState | null | undefined,
  newId: string,
) =>
  ({
    ...state,
    planId: state?.planId || newId,
    mapId: state?.mapId || '',
    mapName: state?.mapName || '',
    planName: state?.planName || '',
    planType: toSafeNumber(state?.planType),
    planDesc: state?.planDesc ?? null,
    points: Array.isArray(state?.points) ? state.points : [],
    // Who has changed it, and when, comes with the first save.
  }) as PlanningDto;

const NO_MAP: CloudMapRecord = {
  id: '',
  avatar: '',
  name: '',
  floor: '',
  is_add: false,
  is_navback: false,
  is_use: false,
  resolution: 0,
  original: { x: 0, y: 0, z: 0 },
};

/** The fleet server's plans carry their map and walls; its editor draws no other. */
export const createCloudPlanningDraft = (
  state: RecordPlanState | null | undefined,
  newId: string,
): PlanningDto => ({
  ...createPlanningDraftFromRecordPlan(state, newId),
  mapInfo: NO_MAP,
  virtualWalls: [],
});
