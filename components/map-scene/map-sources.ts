import {
  type CloudMapRecord,
  getAvailableMapsApi,
  getMapPointApi,
  getMapShapeApi,
} from '@/api/map';
import { getMapInfo, getMapPoints, getMapShapes, type MapInfo } from '@/api-locale/map';
import { dataOf, listOf } from '@/components/page/answers';
import { PointType } from '@/config/point-types';
import { myServerUrlObj } from '@/config/servers';
import { wordsOf } from '@/lib/values';
import { convertEach } from '@/src/skiav1/converters/each';
import { cloudPointConverters, robotPointConverters } from '@/src/skiav1/converters/points';
import {
  cloudShapeConverters,
  robotShapeConverters,
  type ShapeConverters,
} from '@/src/skiav1/converters/shapes';
import type {
  BusinessPointDto,
  CloudMapShapeEntity,
  RobotMapShapeEntity,
} from '@/src/skiav1/converters/types';
import type { ShapeStyles } from '@/src/skiav1/graphics/styles';
import type { PointViewModel, SceneGraphic } from '@/src/skiav1/graphics/types';
import { useRobotStore } from '@/stores';
import { useApiConfigStore } from '@/stores/locale/api-config-store';
import type { MapImage } from './map-image';

interface MapQuery {
  mapId: string;
  /** The current robot when absent or "". */
  robotId?: string;
}

interface PointQuery extends MapQuery {
  types: readonly number[];
}

/** A zone as its backend gives it. */
export type ZoneRecord = CloudMapShapeEntity | RobotMapShapeEntity;

/** Where a mode's maps come from. What it loads rejects unless the answer is a good one. */
export interface MapSource {
  /** Stands in front of an image's path. */
  baseAddress(): string;
  /** The loading card shows again when the user comes back to a covered screen. */
  showsReturn: boolean;
  /** The map's own image, with its version where that is known, and what the robot says of the map. */
  getMap(query: MapQuery): Promise<{ image: MapImage; record?: MapInfo }>;
  getZones(mapId: string): Promise<ZoneRecord[]>;
  toGraphics(zones: ZoneRecord[], styles?: ShapeStyles): SceneGraphic[];
  getPoints(query: PointQuery): Promise<BusinessPointDto[]>;
  toPointViewModels(points: BusinessPointDto[]): PointViewModel[];
}

/** What maps show: every type but stop points. */
export const SHOWN_POINTS: readonly number[] = [
  PointType.CHARGING,
  PointType.WATER_SUPPLY,
  PointType.CHARGE_PILE,
  PointType.WAIT_ELEVATOR,
  PointType.RIDE_ELEVATOR,
  PointType.START,
];

const KINDS: number[] = Object.values(PointType);
const isKnown = ({ pointType }: BusinessPointDto) => KINDS.includes(Number(pointType));

const toGraphics = <Entity, Shape>(
  zones: Entity[],
  converters: ShapeConverters<Entity, Shape, unknown>,
  styles?: ShapeStyles,
) =>
  convertEach(
    zones,
    (zone) =>
      converters.backendToGraphic(converters.mapShapeEntityToBackendShape(zone), styles).graphic,
  );

const orCurrent = (robotId?: string) => robotId || (useRobotStore.getState().lastRobot?.id ?? '');

/**
 * A map as the fleet server has it by now: since its list was loaded, somebody may have corrected it,
 * and then its image lies elsewhere. The record that the user has opened is renewed with it.
 */
export async function readCloudMap({ mapId, robotId }: MapQuery) {
  const { baseInfo: opened } = useRobotStore.getState();
  const asked = orCurrent(robotId);
  const maps = asked ? await listOf(getAvailableMapsApi({ robotId: asked })) : [];
  const isAsked = (map: CloudMapRecord | null) => String(map?.id) === String(mapId);
  const known = isAsked(opened) ? opened : undefined;
  const listed = maps.find(isAsked);
  // The same id: another one would be another map's.
  const map = listed ? { ...known, ...listed, id: mapId } : known;
  if (!map) throw new Error('The robot does not have the map');
  // A change that was saved meanwhile is newer.
  const { baseInfo, SET_BASE_INFO } = useRobotStore.getState();
  if (known && baseInfo === known) SET_BASE_INFO(map);
  return map;
}

/** The fleet server. */
export const cloudMaps: MapSource = {
  baseAddress: () => myServerUrlObj.baseHttpUrl,
  showsReturn: true,
  async getMap(query) {
    const { avatar, original } = await readCloudMap(query);
    return { image: { address: avatar, origin: [original?.x, original?.y] } };
  },
  getZones: (mapId) => listOf(getMapShapeApi({ mapId })),
  toGraphics: (zones: CloudMapShapeEntity[], styles) =>
    toGraphics(zones, cloudShapeConverters, styles),
  async getPoints({ mapId, types, robotId }) {
    const points = await listOf(getMapPointApi({ mapId, robotId: orCurrent(robotId) }));
    // One that nobody here knows is not shown, but a save of all points is not to delete it.
    return points.filter((point) => !isKnown(point) || types.includes(Number(point.pointType)));
  },
  toPointViewModels: (points) =>
    cloudPointConverters.backendListToPointViewModels(points.filter(isKnown)),
};

/** The robot on whose own network the phone is. */
export const robotMaps: MapSource = {
  baseAddress: () => useApiConfigStore.getState().baseHttpUrl,
  showsReturn: false,
  async getMap({ mapId }) {
    const record = await dataOf(getMapInfo({ mapId }));
    if (!record) throw new Error('The robot does not know the map');
    const version = wordsOf(record.lastUpdated).trim() || record.version;
    return { record, image: { address: record.mapUrl, origin: record.config?.origin, version } };
  },
  getZones: (mapId) => listOf(getMapShapes({ mapId })),
  toGraphics: (zones: RobotMapShapeEntity[], styles) =>
    toGraphics(zones, robotShapeConverters, styles),
  getPoints: ({ mapId, types }) => listOf(getMapPoints({ mapId, pointTypes: types.join() })),
  toPointViewModels: robotPointConverters.backendListToPointViewModels,
};
