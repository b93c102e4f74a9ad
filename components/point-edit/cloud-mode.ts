import {
  type CloudMapPointRequest,
  getElelistApi,
  getMapChargePileDetectApi,
  getMapPointApi,
  saveMapPointApi,
} from '@/api/map';
import { cloudEditedMap } from '@/components/map-edit/edited-map';
import { useDeletions } from '@/components/map-edit/use-deletions';
import { useSaveAll } from '@/components/map-edit/use-save-all';
import { useStoreOnce } from '@/components/map-edit/use-store-once';
import { dataOf, listOf, tellFailure } from '@/components/page/answers';
import { PointType, quaternionToAngle } from '@/config/point-types';
import { useAppTranslation } from '@/locales';
import { cloudPointConverters } from '@/src/skiav1/converters/points';
import type { BusinessPointDto } from '@/src/skiav1/converters/types';
import { metresToScene, sceneToMetres } from '@/src/skiav1/geometry/units';
import { isNewItem } from '@/src/skiav1/graphics/ids';
import type { PointViewModel } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useRobotStore } from '@/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { getChargePileDetectSupportFromMeta } from '@/stores/robot-store';
import type { PointEditMode } from './mode';
import { elevatorsOf, NO_PILE } from './point-rules';

interface EditedPoints {
  points: PointViewModel[];
  /** Those that the user has deleted, as they were then. */
  deleted: PointViewModel[];
  /** As the server gave them. */
  records: BusinessPointDto[];
}

/** The whole list of a map: what the scene shows, what it could not show, and what is to go. */
function toRequest(
  { points, deleted, records }: EditedPoints,
  of: { robotId: string; mapId: string },
  idOfNew: (pointId: string) => string,
): CloudMapPointRequest[] {
  const recordOf = (id: string) => records.find(({ pointId }) => pointId === id);
  const write = (point: PointViewModel, isDeleted: boolean): CloudMapPointRequest => {
    const { pointId, pointName, pointType, position, orientation, elevatorIds } =
      cloudPointConverters.pointViewModelToBackend(point);
    return {
      ...of,
      pointId: isNewItem(pointId) ? idOfNew(pointId) : pointId,
      pointName,
      pointType,
      position: { ...position, z: recordOf(pointId)?.position.z ?? 0 },
      orientation,
      elevatorIds,
      deleted: isDeleted,
    };
  };
  const known = new Set([...points, ...deleted].map(({ pointId }) => pointId));
  const unshown = records
    .filter(({ pointId }) => !known.has(pointId))
    .map(({ pointId, pointName, pointType, position, orientation, elevatorIds }) => ({
      ...of,
      pointId,
      pointName,
      pointType,
      position,
      orientation,
      elevatorIds,
      deleted: false,
    }));
  return [
    ...points.map((point) => write(point, false)),
    ...unshown,
    // One that the server has never had need not go.
    ...deleted.map((point) => write(point, true)).filter(({ pointId }) => pointId),
  ];
}

/** Over the fleet server: all points of the map are saved at once, by the check mark. */
export const cloudPointEdit: PointEditMode = {
  map: cloudEditedMap,
  tapsSwitch: true,
  // Also when the robot has dropped out, or another user has it.
  usePileDetection: () =>
    useRobotStore(({ lastRobot }) => getChargePileDetectSupportFromMeta(lastRobot)),
  getElevators: (id) => listOf(getElelistApi({ id })),
  keepElevators: (pointId, elevatorIds) =>
    sceneManager.updateBusinessPoint(pointId, { elevatorIds }),
  robotPose(mapId) {
    const { robotInfo, robotMapId, realtime } = useRobotStore.getState();
    if (robotMapId && robotMapId !== mapId) return;
    // Without a name no position has come yet.
    return robotInfo?.location && realtime.serial ? realtime.pose : undefined;
  },

  useActions({ mapId, robotId, scene, lock }) {
    const { t } = useAppTranslation();
    const saveAll = useSaveAll(scene, 'point');
    const records = scene.pointRecords;
    const [deleted, keepDeleted] = useDeletions<PointViewModel>(records);
    const [storeOnce] = useStoreOnce(async () => {
      const known = new Set(records.map(({ pointId }) => pointId));
      return (await listOf(getMapPointApi({ mapId, robotId })))
        .filter(({ pointId }) => !known.has(pointId))
        .map(({ pointId, position }) => ({ id: pointId, places: [position] }));
    });

    return {
      save() {
        const points = sceneManager.businessPoints;
        const unfinished = points.find(
          ({ pointType, elevatorIds }) => elevatorsOf(pointType) && !elevatorIds?.length,
        );
        if (unfinished) {
          showAppWarningToastV2(t('t_point_edit_select_elevator_before_save'));
          scene.run(() => sceneManager.selectBusinessPoint(unfinished.pointId));
          return;
        }
        const created = [...points, ...deleted]
          .filter(({ pointId }) => isNewItem(pointId))
          .map((point) => ({ id: point.pointId, places: [sceneToMetres(point)] }));
        const send = (idOf: (pointId: string) => string) =>
          saveMapPointApi(toRequest({ points, deleted, records }, { robotId, mapId }, idOf));
        lock.run(() => saveAll(storeOnce(created, send)));
      },

      remove(point) {
        keepDeleted(point);
        scene.run(() => sceneManager.deleteBusinessPoint(point.pointId));
      },

      async findPile() {
        const title = 't_please_move_robot_to_charging_station_and_obtain_location';
        if (!mapId || !robotId || !(await confirmAppAlert({ title }))) return;
        await lock.run(async () => {
          try {
            const type = PointType.CHARGING;
            const pile = await dataOf(getMapChargePileDetectApi({ mapId, robotId, type }));
            const point = sceneManager.businessPoints.find(({ pointType }) => pointType === type);
            if (!pile?.position || !pile.orientation) {
              showAppWarningToastV2(t(NO_PILE));
              return;
            }
            if (!point) return;
            scene.run(() => {
              sceneManager.updateBusinessPoint(point.pointId, {
                ...metresToScene(pile.position),
                angle: quaternionToAngle(pile.orientation),
              });
              sceneManager.selectBusinessPoint(point.pointId);
            });
          } catch (error) {
            tellFailure(error);
          }
        });
      },
    };
  },
};
