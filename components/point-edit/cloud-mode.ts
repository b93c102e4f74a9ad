/*
 * Edits the points of a map kept on the fleet server, where changes gather in the scene until the
 * check mark sends them. Stored records and drawn points are both brought into one shape, `Point`,
 * so that the whole-list helper can handle them alike. Saving first looks for unfinished elevator
 * points, then takes the lock, checks that the map is free and writes kept and deleted points in
 * one request. Finding a charging pile only moves the point in the scene; it still has to be
 * saved.
 */
import {
  type CloudMapPointRequest,
  getElelistApi,
  getMapChargePileDetectApi,
  saveMapPointApi,
} from '@/api/map';
import { cloudEditedMap } from '@/components/map-edit/edited-map';
import { isCloudMapFree } from '@/components/map-edit/free-map';
import type { ListItem } from '@/components/map-edit/merge-lists';
import { useSaveAll } from '@/components/map-edit/use-save-all';
import { useWholeList } from '@/components/map-edit/use-whole-list';
import { cloudMaps, SHOWN_POINTS } from '@/components/map-scene/map-sources';
import { dataOf, listOf, tellFailure } from '@/components/page/answers';
import { PointType, quaternionToAngle } from '@/config/point-types';
import { useAppTranslation } from '@/locales';
import { cloudPointConverters } from '@/src/skiav1/converters/points';
import type { BusinessPointDto } from '@/src/skiav1/converters/types';
import { metresToScene } from '@/src/skiav1/geometry/units';
import { isNewItem } from '@/src/skiav1/graphics/ids';
import type { PointViewModel } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useRobotStore } from '@/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { getChargePileDetectSupportFromMeta } from '@/stores/robot-store';
import type { PointEditMode } from './mode';
import { elevatorsOf, foundPile, NO_PILE, standsAlone } from './point-rules';

/** A point as it is sent, but for whose it is. */
type Point = Omit<CloudMapPointRequest, 'robotId' | 'mapId' | 'pointId' | 'deleted'> & ListItem;

/** As the user has it. The map knows no heights: it keeps the one of its record. */
function readView(point: PointViewModel, records: BusinessPointDto[]): Point {
  const { pointId, pointName, pointType, position, orientation, elevatorIds } =
    cloudPointConverters.pointViewModelToBackend(point);
  // A record with height 1.2 keeps 1.2 after its point was dragged; a point without a record gets
  // 0.
  const z = records.find((record) => record.pointId === pointId)?.position.z ?? 0;
  return {
    id: pointId,
    pointName,
    pointType,
    position: { ...position, z },
    orientation,
    elevatorIds,
  };
}

/** As it came, also what the map can't show. */
const readRecord = (record: BusinessPointDto): Point => ({
  id: record.pointId,
  pointName: record.pointName,
  pointType: record.pointType,
  position: record.position,
  orientation: record.orientation,
  elevatorIds: record.elevatorIds,
});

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
    // Read at the moment of the press, not subscribed to, so this can be called outside rendering.
    const { robotInfo, robotMapId, realtime } = useRobotStore.getState();
    // Only a known, different map rules the pose out. If the robot's map id is missing, the next
    // check decides alone.
    if (robotMapId && robotMapId !== mapId) return;
    // Without a name no position has come yet.
    return robotInfo?.location && realtime.serial ? realtime.pose : undefined;
  },

  useActions({ mapId, robotId, scene, lock }) {
    const { t } = useAppTranslation();
    const saveAll = useSaveAll(scene, 'point');
    // The records as the scene loaded them: they are the basis of the list and the source of the
    // heights.
    const records = scene.pointRecords;
    // Takes the deletion flag first, so that the result can be mapped over a list. The local `id`
    // is split off and goes out as `pointId`, except for a new item, whose id means nothing to the
    // server.
    const write =
      (deleted: boolean) =>
      ({ id, ...point }: Point): CloudMapPointRequest => ({
        ...point,
        robotId,
        mapId,
        pointId: isNewItem(id) ? '' : id,
        deleted,
      });
    const list = useWholeList(records, {
      // Asks for the same types as the scene shows; with fewer, points on the map would be missing
      // from the stored list.
      load: () => cloudMaps.getPoints({ mapId, types: SHOWN_POINTS, robotId }),
      readStored: (stored) => stored.map(readRecord),
      show: cloudMaps.toPointViewModels,
      // Nobody can take one without an id in hand.
      readShown: (points) =>
        points.filter(({ pointId }) => pointId).map((point) => readView(point, records)),
      // Both groups go in a single request and differ only in their flag: two kept points and one
      // removed make three entries, the last with `deleted` true.
      write: (kept, gone) => saveMapPointApi([...kept.map(write(false)), ...gone.map(write(true))]),
      placesOf: ({ position }) => [position],
      // Two charging points count as the same one even under different ids, while two waiting
      // points stay apart. `Number` makes the types comparable whichever form the second one has.
      isOnlyOne: (a, b) => a.pointType === Number(b.pointType) && standsAlone(a.pointType),
    });

    return {
      save() {
        const points = sceneManager.businessPoints;
        // A missing list and an empty one both count as unfinished. One such point holds back the
        // whole save, since all points go out together.
        const unfinished = points.find(
          ({ pointType, elevatorIds }) => elevatorsOf(pointType) && !elevatorIds?.length,
        );
        if (unfinished) {
          showAppWarningToastV2(t('t_point_edit_select_elevator_before_save'));
          // Selecting it brings up its elevator chips, so the user sees which point the warning
          // means.
          scene.run(() => sceneManager.selectBusinessPoint(unfinished.pointId));
          return;
        }
        lock.run(async () => {
          // The list is put together only once the map is known to be free.
          if (await isCloudMapFree(mapId)) await saveAll(list.save(points));
        });
      },

      remove(point) {
        // The list has to learn of it as well as the scene: the scene alone would only show that
        // the point is gone.
        list.remove(point);
        scene.run(() => sceneManager.deleteBusinessPoint(point.pointId));
      },

      async findPile() {
        const title = 't_please_move_robot_to_charging_station_and_obtain_location';
        // The question comes before the lock, so the lock isn't held while the user moves the
        // robot.
        if (!mapId || !robotId || !(await confirmAppAlert({ title }))) return;
        await lock.run(async () => {
          try {
            const type = PointType.CHARGING;
            const pile = foundPile(
              await dataOf(getMapChargePileDetectApi({ mapId, robotId, type })),
            );
            // Looked up after the answer has come, so it is the charging point the scene has now.
            const point = sceneManager.businessPoints.find(({ pointType }) => pointType === type);
            if (!pile) {
              showAppWarningToastV2(t(NO_PILE));
              return;
            }
            if (!point) return;
            scene.run(() => {
              // The pile comes in metres and with a quaternion, while the scene has its own units
              // and a plain angle. Both are converted here, and position and angle change in one
              // update.
              sceneManager.updateBusinessPoint(point.pointId, {
                ...metresToScene(pile.position),
                angle: quaternionToAngle(pile.orientation),
              });
              sceneManager.selectBusinessPoint(point.pointId);
            });
          } catch (error) {
            // Caught inside the locked action, so a failed request ends in a message and leaves
            // the point where it was.
            tellFailure(error);
          }
        });
      },
    };
  },
};
