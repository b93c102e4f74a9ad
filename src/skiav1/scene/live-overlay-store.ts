import { create } from 'zustand';
import type { ScenePoint } from '@/src/skiav1/graphics/types';

/*
 * What the map draws over a watched floor. Positions are scene units (y down), angles scene radians.
 * Every action puts new lists and records in place, so a reader always holds a whole snapshot.
 */

interface LiveItem {
  visible: boolean;
  version: number;
  /** Time in ms. */
  updatedAt: number;
}

export interface LiveRobotItem extends LiveItem {
  /** The robot's serial number. */
  id: string;
  mapId: string;
  x: number;
  y: number;
  angle: number;
  imageKey: string;
  status?: string;
}

interface LivePlanItem extends LiveItem {
  id: string;
  mapId: string;
  planId: string;
}

export interface LiveWallItem extends LivePlanItem {
  /** Top left corner of the unturned rectangle. */
  x: number;
  y: number;
  width: number;
  height: number;
  rotation: number;
}

export interface LiveAreaItem extends LivePlanItem {
  /** A `PLAN_TYPE` code. */
  planType: number;
  points: ScenePoint[];
}

export interface LiveLineItem extends LivePlanItem {
  /** A `PLAN_TYPE` code. */
  planType: number;
  points: ScenePoint[];
  /** One heading a point. */
  vertexAngles: number[];
}

export interface LiveAreaPathItem extends LiveItem {
  planId: string;
  paths: ScenePoint[][];
  pathWidth?: number;
}

export interface DynamicDrivingPath extends LiveItem {
  /** At least two. */
  points: ScenePoint[];
  strokeWidth?: number;
}

export interface DynamicRaster {
  /** The encoded image: Base64 text, possibly with a data URL prefix, or its bytes. */
  imageBitmap: string | Uint8Array;
  /** The image's bottom left corner, in metres. */
  originX: number;
  originY: number;
  /** Drawn size in scene units. */
  width?: number;
  height?: number;
  version: number;
  updatedAt: number;
}

export interface MapRecordingStatusSnapshot {
  mapRecordingStatus?: number;
  closedLoopStatus: boolean;
  floorNum?: number;
  mapName?: string;
  /** 0 a new map, 2 an extension of one. */
  recordMapMethod?: number;
  /** As sent: a flag, 0 or 1, or a text. */
  identifyTriangle?: string | number | boolean;
  exploreReturning: boolean;
  withDefaultPlan: boolean;
  updatedAt: number;
}

export interface LivePlanningScene {
  walls: LiveWallItem[];
  areas: LiveAreaItem[];
  lines: LiveLineItem[];
  areaPaths: LiveAreaPathItem[];
}

interface LiveOverlayData extends LivePlanningScene {
  /** In the order in which the robots were first seen. */
  robots: LiveRobotItem[];
  robotsById: ReadonlyMap<string, LiveRobotItem>;
  /** Also while nothing shows, and after `clear`: one that stands still may not be reported again. */
  lastReported: LiveRobotItem | null;
  areaPathsByPlanId: ReadonlyMap<string, LiveAreaPathItem>;
  dynamicDrivingPath: DynamicDrivingPath | null;
  dynamicRaster: DynamicRaster | null;
  mapRecordingStatusSnapshot: MapRecordingStatusSnapshot | null;
  /** While it is false, no robot that is reported comes onto the map. */
  visible: boolean;
  /** A screen shows the map that the robot records. Likewise: else its picture is not written. */
  showsRecording: boolean;
}

export interface LiveOverlayState extends LiveOverlayData {
  setVisible(visible: boolean): void;
  /** Stores sprites that are not older than the known ones; other robots stay. */
  upsertRobots(items: LiveRobotItem[]): void;
  /** A robot has told where it is. */
  reportRobot(item: LiveRobotItem): void;
  /** Replaces the running plan; four empty lists remove it. */
  replacePlanningScene(scene: LivePlanningScene): void;
  setDynamicDrivingPath(path: DynamicDrivingPath | null): void;
  setDynamicRaster(raster: DynamicRaster | null): void;
  setMapRecordingStatusSnapshot(snapshot: MapRecordingStatusSnapshot | null): void;
  clear(): void;
}

const EMPTY: LiveOverlayData = {
  robots: [],
  robotsById: new Map(),
  lastReported: null,
  walls: [],
  areas: [],
  lines: [],
  areaPaths: [],
  areaPathsByPlanId: new Map(),
  dynamicDrivingPath: null,
  dynamicRaster: null,
  mapRecordingStatusSnapshot: null,
  visible: false,
  showsRecording: false,
};

const createLiveOverlayStore = () =>
  create<LiveOverlayState>()((set, get) => ({
    ...EMPTY,
    setVisible: (visible) => set({ visible }),
    upsertRobots: (items) => {
      if (items.length === 0) return;
      set((state) => {
        const robotsById = new Map(state.robotsById);
        for (const item of items) {
          const known = robotsById.get(item.id);
          if (typeof known?.version !== 'number' || item.version >= known.version) {
            robotsById.set(item.id, item);
          }
        }
        return { robotsById, robots: [...robotsById.values()] };
      });
    },
    reportRobot: (lastReported) => {
      set({ lastReported });
      if (get().visible) get().upsertRobots([lastReported]);
    },
    replacePlanningScene: ({ walls, areas, lines, areaPaths }) =>
      set({
        walls,
        areas,
        lines,
        areaPaths,
        areaPathsByPlanId: new Map(areaPaths.map((item) => [item.planId, item])),
      }),
    setDynamicDrivingPath: (dynamicDrivingPath) => set({ dynamicDrivingPath }),
    setDynamicRaster: (raster) =>
      set((state) => {
        const dynamicRaster = nextRaster(state.dynamicRaster, raster);
        return dynamicRaster === state.dynamicRaster ? state : { dynamicRaster };
      }),
    setMapRecordingStatusSnapshot: (mapRecordingStatusSnapshot) =>
      set({ mapRecordingStatusSnapshot }),
    clear: () => set(({ lastReported }) => ({ ...EMPTY, lastReported })),
  }));

/** An unchanged image keeps its object, since the map decodes once an object. */
function nextRaster(stored: DynamicRaster | null, raster: DynamicRaster | null) {
  if (!stored || !raster || !sameImage(stored.imageBitmap, raster.imageBitmap)) return raster;
  const unchanged = RASTER_FIELDS.every((field) => stored[field] === raster[field]);
  return unchanged ? stored : { ...raster, imageBitmap: stored.imageBitmap };
}

const RASTER_FIELDS = ['originX', 'originY', 'width', 'height', 'version', 'updatedAt'] as const;

function sameImage(a: string | Uint8Array, b: string | Uint8Array) {
  if (a === b) return true;
  if (typeof a === 'string' || typeof b === 'string') return false;
  return a.length === b.length && a.every((byte, index) => byte === b[index]);
}

/** The robot's own network. */
export const useLiveOverlayStore = createLiveOverlayStore();

/** The fleet server. */
export const useCloudLiveOverlayStore = createLiveOverlayStore();

export type LiveOverlayScope = 'locale' | 'cloud';

export const getLiveOverlayStore = (scope: LiveOverlayScope = 'locale') =>
  scope === 'cloud' ? useCloudLiveOverlayStore : useLiveOverlayStore;

export function useLiveOverlayStoreByScope<T>(
  scope: LiveOverlayScope | undefined,
  selector: (state: LiveOverlayState) => T,
): T {
  const useStore = getLiveOverlayStore(scope);
  return useStore(selector);
}
