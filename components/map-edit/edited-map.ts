import type { MapInfo } from '@/api-locale/map';
import { cloudMaps, type MapSource, robotMaps } from '@/components/map-scene/map-sources';
import { useRobotStore } from '@/stores';
import { useRobotStore as useLocaleStore } from '@/stores/locale';

/** Which map the editors of a mode are about: the one whose page the user has opened. */
export interface EditedMap {
  source: MapSource;
  /** "" when there is none. */
  useId(): string;
  /** `record`: what the robot says of it, once it has. */
  useName(record?: MapInfo): string;
  /** Its robot has a charging point there, else a start point. */
  useTriangle(record?: MapInfo): boolean;
}

/** Over the fleet server. */
export const cloudEditedMap: EditedMap = {
  source: cloudMaps,
  useId: () => useRobotStore(({ baseInfo }) => baseInfo?.id ?? ''),
  useName: () => useRobotStore(({ baseInfo }) => baseInfo?.name ?? ''),
  useTriangle: () => useRobotStore(({ baseInfo }) => Boolean(baseInfo?.identifyTriangle)),
};

/** The robot on whose own network the phone is. */
export const robotEditedMap: EditedMap = {
  source: robotMaps,
  useId: () => useLocaleStore(({ baseInfo }) => baseInfo.mapId),
  useName: (record) => record?.mapName ?? '',
  useTriangle(record) {
    // Of the map page that was open last: it only bridges the time until the record is there.
    const former = useLocaleStore(({ baseInfo }) => baseInfo.identifyTriangle);
    return record ? Boolean(record.identifyTriangle ?? true) : former;
  },
};
