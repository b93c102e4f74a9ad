/*
 * Turns business points into scene view models and back, for the cloud and for the robot. Both
 * forms share one reader and one writer for the common fields and add only their own treatment of
 * ids and elevators. The list operations are derived from the single ones, so a difference between
 * the forms has to be written just once.
 */
import { angleToQuaternion, quaternionToAngle } from '@/config/point-types';
import { recordsOf, toSafeNumber } from '@/lib/values';
import { metresToScene, sceneToMetres } from '../geometry/units';
import type { PointViewModel } from '../graphics/types';
import { convertEach } from './each';
import type { BackendPosition, BusinessPointDto } from './types';

/** Every operation takes the scene units a metre as an optional last argument. */
export interface PointConverters {
  /** Also reads the vertices of recorded plans. Throws without a position. */
  backendToPointViewModel(point: BusinessPointDto, resolution?: number): PointViewModel;
  /** Leaves out what can't be converted. */
  backendListToPointViewModels(points: BusinessPointDto[], resolution?: number): PointViewModel[];
  /** `extra` is laid over the result, as the map id that the server wants with each point. */
  pointViewModelToBackend(
    point: PointViewModel,
    extra?: Record<string, unknown>,
    resolution?: number,
  ): BusinessPointDto;
  /**
   * Lays the same `extra` over each point. Unlike the reading list it skips nothing: a point that
   * throws ends the whole call.
   */
  pointViewModelListToBackend(
    points: PointViewModel[],
    extra?: Record<string, unknown>,
    resolution?: number,
  ): BusinessPointDto[];
}

/**
 * A null coordinate must become NaN first, since Number(null) is 0 and would put the point on an
 * axis. Numeric text such as "1.5" passes, and z is not looked at.
 */
export const hasPlace = ({ position }: { position?: Partial<BackendPosition> | null }) =>
  [position?.x, position?.y].every((metres) => Number.isFinite(Number(metres ?? Number.NaN)));

function toView(point: BusinessPointDto, resolution?: number): PointViewModel {
  // Checked before the conversion, so that a missing position ends in an error naming the point
  // and not in NaN coordinates.
  if (!hasPlace(point)) throw new Error(`Point ${point.pointId} has no place`);
  return {
    pointId: point.pointId,
    pointName: point.pointName ?? '',
    pointType: toSafeNumber(point.pointType),
    ...metresToScene(point.position, resolution),
    angle: quaternionToAngle(point.orientation),
    deletable: point.deletable ?? true,
    visible: point.visible ?? true,
    locked: point.locked ?? false,
  };
}

/**
 * Fields are picked by name, so elevator ids on the view model don't get through here. The robot
 * id is null because the view model has none; a caller supplies it through `extra`.
 */
const toBackend = (point: PointViewModel, resolution?: number): BusinessPointDto => ({
  pointId: point.pointId,
  pointName: point.pointName,
  pointType: point.pointType,
  position: sceneToMetres(point, resolution),
  orientation: angleToQuaternion(point.angle),
  robotId: null,
  deletable: point.deletable,
  visible: point.visible,
  locked: point.locked,
});

const withLists = (
  one: Pick<PointConverters, 'backendToPointViewModel' | 'pointViewModelToBackend'>,
): PointConverters => ({
  ...one,
  backendListToPointViewModels: (points, resolution) =>
    convertEach(points, (point) => one.backendToPointViewModel(point, resolution)),
  // The wrapping arrow matters: handed straight to map, the converter would take the index as
  // `extra` and the array as the resolution.
  pointViewModelListToBackend: (points, extra, resolution) =>
    points.map((point) => one.pointViewModelToBackend(point, extra, resolution)),
});

export const cloudPointConverters = withLists({
  backendToPointViewModel: (point, resolution) => ({
    ...toView(point, resolution),
    elevatorIds: recordsOf(point.elevatorIds),
  }),
  // `extra` comes last and so wins over every field, the elevator list included.
  pointViewModelToBackend: (point, extra, resolution) => ({
    ...toBackend(point, resolution),
    elevatorIds: point.elevatorIds ?? [],
    ...extra,
  }),
});

export const robotPointConverters = withLists({
  // An empty text stands in for a missing id, so the view model's id is a string even for points
  // that the robot sends without one.
  backendToPointViewModel: (point, resolution) => ({
    ...toView(point, resolution),
    pointId: point.pointId ?? '',
  }),
  pointViewModelToBackend: (point, extra, resolution) => ({
    ...toBackend(point, resolution),
    ...extra,
  }),
});
