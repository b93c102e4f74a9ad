import type { MapInfoValue } from '@/components/map-info/map-info';
import { SHOWN_POINTS } from '@/components/map-scene/map-sources';
import type { MapSceneState } from '@/components/map-scene/use-map-scene';
import type { LoadStatus } from '@/components/page/use-load';
import type { Addressee } from '@/components/robot/command';
import type { Ask } from '@/components/shell/use-hand-over';
import type { TextKey } from '@/locales';
import type { LiveOverlayScope } from '@/src/skiav1/scene/live-overlay-store';

/** The map that the page is about. */
export interface PageMap {
  /** "" while nobody knows it. */
  id: string;
  /** Over the fleet server: whose map it is, also once the user has taken another robot. */
  robotId?: string;
  /** On the card. */
  name: string;
  /** As far as it is known. */
  info?: MapInfoValue;
  isInUse: boolean;
  isReturnMap: boolean;
  /** The robot can correct its maps. */
  canCorrect: boolean;
  scene: MapSceneState;
  /** Where none was chosen, as by a link: how the search for the robot's own stands. */
  search?: LoadStatus;
  /** As the backend has it by now. */
  read(): Promise<MapInfoValue>;
  /** Gives the backend's words once they are saved, or nothing: then the user knows why not. */
  save(info: MapInfoValue): Promise<string | undefined>;
}

/** What the map page does not share between the fleet server and a robot itself. */
export interface MapPageMode {
  /** Where its editors stand. */
  path: '/map-page' | '/pages-locale';
  overlay: LiveOverlayScope;
  floorLength: number;
  guardsPlans: boolean;
  /** Only the robot itself takes a picture that somebody has drawn on. */
  canSketch: boolean;
  useMap(): PageMap;
  /** Tells why something can't be done now. */
  refuse(reason: TextKey): void;
  /** Whether the map can be changed now; else the user has been told why not. */
  isFree(mapId: string): Promise<boolean>;
  /** Why the robot can't change to the map. */
  whyNotUsed(map: PageMap): TextKey | undefined;
  /** Both tell the user what has come of it; this one gives whether the robot is on the map by now. */
  use(to: Addressee, map: PageMap): Promise<boolean>;
  setReturnMap(to: Addressee, map: PageMap): Promise<void>;
  /** The editors find there which map they are about. */
  select?(map: PageMap): void;
  /** For a recording that extends the map; nothing when that can't be. */
  nextName(info: MapInfoValue, robotId?: string): Promise<string | undefined>;
  /** Parameters of the correction's screen; nothing when the user stays. */
  openCorrection(map: PageMap, ask: Ask): Promise<{ mapId?: string; isMine?: 'true' } | undefined>;
}

export const PAGE_SCENE = {
  followsFocus: true,
  load: { image: 'fresh', zones: true, points: SHOWN_POINTS },
} as const;
