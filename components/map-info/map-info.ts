import type { TextKey } from '@/locales';
import {
  getLiveOverlayStore,
  type LiveOverlayScope,
  type MapRecordingStatusSnapshot,
} from '@/src/skiav1/scene/live-overlay-store';
import { readStorageJson, writeStorageJson } from '@/stores/storage';

/** What a user tells of a map. */
export interface MapInfoValue {
  /** "" for a map that is still to be recorded. */
  mapId: string;
  mapName: string;
  /** Digits, with a minus sign for those below ground. */
  floorNum: string;
  /** Recorded with a charging station. */
  identifyTriangle: boolean;
}

export const NAME_LENGTH = 20;

/** What may stay of a typed floor: digits, and a minus sign before them. */
export const cleanFloor = (text: string) => text.replace(/[^\d-]/g, '').replace(/(?!^)-/g, '');

export const nameProblem = (name: string): TextKey | undefined =>
  name.trim() ? undefined : 't_please_input_map_name';

export function floorProblem(floor: string): TextKey | undefined {
  if (!floor.trim()) return 't_please_input_which_floor';
  const number = Number(floor);
  const isFloor = Number.isInteger(number) && number !== 0 && number < 1000;
  return isFloor ? undefined : 't_map_manage_floor_invalid';
}

interface NewRecording extends Pick<MapInfoValue, 'mapName' | 'floorNum'> {
  /** The fleet server's form has a number. */
  identifyTriangle: boolean | 0 | 1;
}

const SETTLED_KEY = 'map_recording';

/** Leaves its settings for the recording screen, which is to be opened right after. */
export function settleRecording(
  scope: LiveOverlayScope,
  { mapName, floorNum, identifyTriangle }: NewRecording,
  isIncremental = false,
) {
  const settled: MapRecordingStatusSnapshot = {
    mapRecordingStatus: 0,
    closedLoopStatus: false,
    floorNum: floorNum === '' ? undefined : Number(floorNum),
    mapName,
    recordMapMethod: isIncremental ? 2 : 0,
    identifyTriangle,
    exploreReturning: false,
    withDefaultPlan: false,
    updatedAt: Date.now(),
  };
  getLiveOverlayStore(scope).getState().setMapRecordingStatusSnapshot(settled);
  writeStorageJson(SETTLED_KEY, settled);
}

/** The recording has begun under another name: by that one it is found again. */
export async function renameRecording(mapName: string) {
  const settled = await readStorageJson<MapRecordingStatusSnapshot>(SETTLED_KEY);
  if (settled) await writeStorageJson(SETTLED_KEY, { ...settled, mapName });
}

/**
 * The same for a recording that runs already, as after the end of the app: leaves what this phone has
 * settled last. The screen drops that when the robot tells of another recording.
 */
export async function resettleRecording(scope: LiveOverlayScope) {
  const settled = await readStorageJson<MapRecordingStatusSnapshot>(SETTLED_KEY);
  getLiveOverlayStore(scope).getState().setMapRecordingStatusSnapshot(settled);
}
