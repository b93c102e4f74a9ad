import type { MapImage } from '@/components/map-scene/map-image';
import type { MapSource } from '@/components/map-scene/map-sources';
import type { ApiResponse } from '@/lib/client';
import type { TextKey } from '@/locales';
import type { useMapRetouchStore } from '@/stores/retouch-store';
import type { RetouchStatus } from './retouch-rules';

export interface RetouchedMap {
  /** "" while nobody knows it. */
  id: string;
  name?: string;
  /** As it is without the correction. */
  image: MapImage | null;
  isLoading?: boolean;
}

/** The open screen, for what only one mode does. */
export interface Visit {
  mapId: string;
  status: RetouchStatus;
  /** Whether it may tell, ask or close now. */
  inFront(): Promise<boolean>;
  /** As the user does it: a correction that would be lost asks first. */
  leave(): void;
  /** The correction has ended: goes without a question. */
  close(): void;
}

/** How the user leaves a correction. */
export interface Leaving {
  /** It asks first, and then cancels the correction. */
  asksFirst: boolean;
  question: TextKey;
  /** Both give whether the screen goes now. */
  onCancelled(): boolean;
  onCancelFailed(error: unknown): boolean;
}

/** What the correction of a map does not share between the fleet server and a robot itself. */
export interface RetouchMode {
  maps: MapSource;
  store: typeof useMapRetouchStore;
  /** Whether the map can be changed now; else the user has been told why not. */
  isFree(mapId: string): Promise<boolean>;
  /** For a screen with nothing behind it. */
  mapPage: '/map-page' | '/pages-locale/map-page';
  useMap(): RetouchedMap;
  /**
   * Both of whatever map the robot corrects: a `MAP_RETOUCH_PROCESS_STATUS`, nothing while the robot
   * doesn't report; and percent.
   */
  useProcess(): number | undefined;
  useProgress(): unknown;
  /**
   * Tells the robot that the screen began with; `action` is a `MAP_RETOUCH_ACTION_STATUS`. Null when
   * it isn't there to be told.
   */
  useSend(): (mapId: string, action: 0 | 1 | 2) => Promise<ApiResponse> | null;
  useVisit(visit: Visit): Leaving & {
    onStarted?(): void;
    /** The start is agreed, and the robot has yet to report it. */
    isStarting?: boolean;
    /** The name of another map, which the robot corrects; "" until it is known. */
    otherMap?: string;
  };
}
