import { create } from 'zustand';
import type { MapRetouchConfig } from '@/api/map';

/** How far the correction of a map's image is. */
export interface MapRetouchingData {
  /** A `MAP_RETOUCH_PROCESS_STATUS`. */
  mapRetouchingStatus: number;
  originalMapConfig: Partial<MapRetouchConfig>;
  /** Empty until there is a result. */
  retouchedMapConfig: Partial<MapRetouchConfig>;
  mapRetouchingMapId: string;
  /** Percent. */
  refineProgress: number;
  /** Time in ms. */
  updatedAt: number;
}

/** Of an image of a correction; "" when it names none. */
export const addressOf = ({ imagePath, mapUrl, image }: Partial<MapRetouchConfig>): string =>
  [imagePath, mapUrl, image]
    .map((path) => (typeof path === 'string' ? path.trim() : ''))
    .find(Boolean) ?? '';

interface MapRetouchingActions {
  updateMapRetouchingData(patch: Partial<MapRetouchingData>): void;
  resetMapRetouchingData(): void;
  setMapRetouchingData(data: Partial<MapRetouchingData>): void;
}

const EMPTY: MapRetouchingData = {
  mapRetouchingStatus: 0,
  originalMapConfig: {},
  retouchedMapConfig: {},
  mapRetouchingMapId: '',
  refineProgress: 0,
  updatedAt: 0,
};

const createRetouchStore = () =>
  create<MapRetouchingData & MapRetouchingActions>((set) => ({
    ...EMPTY,
    updateMapRetouchingData: (patch) => set({ ...patch, updatedAt: Date.now() }),
    resetMapRetouchingData: () => set({ ...EMPTY, updatedAt: Date.now() }),
    setMapRetouchingData: (data) => set({ ...data, updatedAt: data.updatedAt || Date.now() }),
  }));

/** The robot's own network: its frames write it. */
export const useMapRetouchStore = createRetouchStore();

/** The fleet server. */
export const useCloudMapRetouchStore = createRetouchStore();
