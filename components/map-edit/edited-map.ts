import type { MapInfo } from '@/api-locale/map';
import { cloudMaps, type MapSource, robotMaps } from '@/components/map-scene/map-sources';
import { useFirstRobotId } from '@/components/shell/use-first-robot-id';
import { useRobotStore } from '@/stores';
import { useLocaleRobotStore } from '@/stores/locale';

/** Which map the editors of a mode are about: the one whose page the user has opened. */
export interface EditedMap {
  source: MapSource;
  /** "" when there is none. */
  useId(): string;
  /** `record`: what the robot says of it, once it has. */
  useName(record?: MapInfo): string;
  /** Its robot has a charging point there, else a start point. */
  useTriangle(record?: MapInfo): boolean;
  /** The robot on whose behalf the map is edited; "" while nobody knows it. */
  useRobotId(): string;
}

/** Over the fleet server. */
export const cloudEditedMap: EditedMap = {
  source: cloudMaps,
  useId: () => useRobotStore(({ baseInfo }) => baseInfo?.id ?? ''),
  useName: () => useRobotStore(({ baseInfo }) => baseInfo?.name ?? ''),
  useTriangle: () => useRobotStore(({ baseInfo }) => Boolean(baseInfo?.identifyTriangle)),
  useRobotId: useFirstRobotId,
};

/** The robot on whose own network the phone is. */
export const robotEditedMap: EditedMap = {
  source: robotMaps,
  useId: () => useLocaleRobotStore(({ baseInfo }) => baseInfo.mapId),
  useName: (record) => record?.mapName ?? '',
  useTriangle(record) {
    // Of the map page that was open last: it only bridges the time until the record is there.
    const former = useLocaleRobotStore(({ baseInfo }) => baseInfo.identifyTriangle);
    return record ? Boolean(record.identifyTriangle ?? true) : former;
  },
  useRobotId: () => useLocaleRobotStore(({ baseInfo }) => baseInfo.robotId),
};
