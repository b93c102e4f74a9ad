import { MAP_RETOUCH_PROCESS_STATUS, type MapRetouchConfig } from '@/api/map';
import { toSafeNumber } from '@/lib/values';
import { addressOf, type MapRetouchingData } from '@/stores/retouch-store';

const { IDLE, RUNNING, COMPLETED } = MAP_RETOUCH_PROCESS_STATUS;

/** What the screen offers: to start, to wait or cancel, to compare and save. */
export type RetouchStatus = 'idle' | 'editing' | 'completed';

/** `process` is a `MAP_RETOUCH_PROCESS_STATUS`. */
export function statusOf(process: number | undefined, hasResult: boolean): RetouchStatus {
  if (hasResult) return 'completed';
  // A correction that is done goes on here until its image has come.
  return process === RUNNING || process === COMPLETED ? 'editing' : 'idle';
}

/** The corrected image of a map. The one that is `held` outlasts a later failure. */
export function findResult(
  held: Partial<MapRetouchConfig> | null,
  data: MapRetouchingData,
  mapId: string,
) {
  const { mapRetouchingStatus: status, retouchedMapConfig: image } = data;
  if (data.mapRetouchingMapId !== mapId || status === IDLE) return null;
  if (addressOf(image)) return image;
  return status === RUNNING && data.refineProgress < 100 ? null : held;
}

export const progressText = (percent: unknown) =>
  `${Math.round(Math.min(100, Math.max(0, toSafeNumber(percent))))}%`;
