/*
 * Edits the points on a robot directly, storing or deleting one point per request. Selecting a
 * stored elevator point reads its missing elevators; completing it checks the choice, takes the
 * lock, stores the point and reloads what the robot holds. Identity of the elevator arrays
 * separates lists that came from the robot from lists the user chose, and comparison with the
 * loaded records shows whether a point was moved. Together they decide what is sent from the phone
 * and what is read again from the robot just before storing.
 */
import { useEffect } from 'react';
import {
  deletePoints,
  type FoundPile,
  getChargePileDetect,
  getElevatorPoint,
  getElevators,
  type MarkPoint,
  saveElevatorPoint,
  saveMarkPoint,
} from '@/api-locale/map';
import { robotEditedMap } from '@/components/map-edit/edited-map';
import { isRobotMapFree } from '@/components/map-edit/free-map';
import { useStoreOnce } from '@/components/map-edit/use-store-once';
import { robotMaps, SHOWN_POINTS } from '@/components/map-scene/map-sources';
import { dataOf, isAccepted, listOf, tellFailure } from '@/components/page/answers';
import { isFeatureEnabled } from '@/config/feature-flags';
import { PointType } from '@/config/point-types';
import { logFailure } from '@/lib/log';
import { lookTwice } from '@/lib/look-twice';
import { recordsOf } from '@/lib/values';
import { i18n, useAppTranslation } from '@/locales';
import { hasPlace, robotPointConverters } from '@/src/skiav1/converters/points';
import type { BusinessPointDto } from '@/src/skiav1/converters/types';
import { isNewItem } from '@/src/skiav1/graphics/ids';
import type { PointViewModel } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useEditStatusStore, usePointStore } from '@/src/skiav1/scene/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { showAppSuccessToastV2, showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { useLocaleRobotStore } from '@/stores/locale';
import { useFeatureFlag } from '@/stores/locale/robot-store';
import type { PointEditMode } from './mode';
import { elevatorsOf, findSelected, foundPile, knowsElevators, NO_PILE } from './point-rules';

/** `place`: where it stands, wherever it was drawn. */
function toRequest(point: PointViewModel, mapId: string, place?: FoundPile): MarkPoint {
  const { pointId, pointName, pointType, position, orientation } =
    robotPointConverters.pointViewModelToBackend(point);
  // A given place wins over the drawing, its id included: a new charging point whose pile comes
  // with id 7 is sent as 7. Without a place, a stored point keeps its id and a new one goes out
  // without its local one.
  return {
    mapId,
    pointId: place?.pointId || (isNewItem(pointId) ? '' : pointId),
    pointName,
    pointType,
    position: { ...(place?.position ?? position), z: 0 },
    orientation: place?.orientation ?? orientation,
  };
}

/** Elevators of points as the robot has them: any other list is the user's choice. */
const storedElevators = new WeakSet<string[]>();
/**
 * Compares the array itself, not its contents. If [a] was read and the user adds b and takes it
 * away again, the result is another [a] and counts as chosen. A list not read yet is no choice.
 */
const hasChosenElevators = ({ elevatorIds }: PointViewModel) =>
  elevatorIds !== undefined && !storedElevators.has(elevatorIds);

async function readElevators(pointId: string, signal?: AbortSignal) {
  const elevatorIds = await lookTwice(
    async () => recordsOf((await dataOf(getElevatorPoint({ pointId }, { signal })))?.elevatorIds),
    // A stored point has at least one.
    (ids) => ids.length > 0,
  );
  // Marked before it is handed out, so this very array is known wherever it ends up. A copy would
  // pass for the user's choice.
  storedElevators.add(elevatorIds);
  return elevatorIds;
}

/** Reads the elevators of the selected point, which the robot's list of points leaves out. */
function useElevatorReader(run: (action: () => void) => void) {
  // Gives only an id, so dragging the point doesn't start the effect again. It becomes undefined
  // as soon as the list is in the store, or when another kind of point is selected.
  const unread = usePointStore((state) => {
    const point = findSelected(state);
    const lacks = point && elevatorsOf(point.pointType) && !knowsElevators(point);
    return lacks ? point.pointId : undefined;
  });
  useEffect(() => {
    if (!unread) return;
    const abort = new AbortController();
    const { signal } = abort;
    readElevators(unread, signal).then(
      (elevatorIds) => {
        // The selection may have changed while the robot was answering; a late list is dropped.
        if (signal.aborted) return;
        run(() => usePointStore.getState().updatePoint(unread, { elevatorIds }));
      },
      (error) => {
        // Only logged: the point stays unread and its check mark disabled. Selecting it anew tries
        // again.
        if (!signal.aborted) logFailure('[point-edit]', error);
      },
    );
    // Runs on a new selection and when the screen closes. `run` has to stay the same function
    // between renders, or each render would break off the reading and start it again.
    return () => abort.abort();
  }, [unread, run]);
}

/**
 * Gives undefined both when no pile is seen and when the request fails. The user has been told by
 * then, so the caller just stops.
 */
async function findPile(mapId: string) {
  try {
    const pile = foundPile(await dataOf(getChargePileDetect({ mapId })));
    if (!pile) showAppWarningToastV2(i18n.t(NO_PILE));
    return pile;
  } catch (error) {
    tellFailure(error, NO_PILE);
  }
}

/** Keeps what the user has chosen, or the editor has read, when the points are loaded anew. */
function toPoints(records: BusinessPointDto[]) {
  // Has to run while the scene still holds the former points. The arrays are carried over as they
  // are, not copied, so `storedElevators` still knows them. A point under a new id finds no former
  // one and is read when selected.
  const former = new Map(sceneManager.businessPoints.map((point) => [point.pointId, point]));
  return robotMaps.toPointViewModels(records).map((point) => ({
    ...point,
    elevatorIds: former.get(point.pointId)?.elevatorIds,
  }));
}

/** The robot on whose own network the phone is: each point is saved by itself. */
export const robotPointEdit: PointEditMode = {
  map: { ...robotEditedMap, source: { ...robotMaps, toPointViewModels: toPoints } },
  tapsSwitch: false,
  usePileDetection: () => useFeatureFlag('CHARGE_PILE_DETECT_SUPPORT'),
  getElevators: async () =>
    (await listOf(getElevators())).map(({ wlElevatorId, wlElevatorName }) => ({
      id: wlElevatorId,
      name: wlElevatorName,
    })),
  // No edit: it outlasts a cancelled one.
  keepElevators: (pointId, elevatorIds) =>
    usePointStore.getState().updatePoint(pointId, { elevatorIds }),
  robotPose(mapId) {
    const { baseInfo, realtime } = useLocaleRobotStore.getState();
    // A robot that names no map is not ruled out here; only a different map is.
    if (baseInfo.robotMapId && baseInfo.robotMapId !== mapId) return;
    return (realtime.localization && realtime.pose) || undefined;
  },

  useActions({ mapId, scene, lock }) {
    const { t } = useAppTranslation();
    useElevatorReader(scene.run);
    const selected = () => findSelected(usePointStore.getState());
    const readPoints = () => robotMaps.getPoints({ mapId, types: SHOWN_POINTS });
    // Lists the robot's points that the scene doesn't know. If the scene has a and a new point,
    // and the robot holds a and b, only b can be that new point, stored by a request whose answer
    // was lost.
    const [storeOnce, findStored] = useStoreOnce(async () => {
      const known = new Set(sceneManager.businessPoints.map(({ pointId }) => pointId));
      return (await readPoints())
        .filter(({ pointId }) => !known.has(pointId))
        .map(({ pointId, position }) => ({ id: pointId, places: [position] }));
    });

    // Both sides come from the same conversion, so exact comparison works for an untouched point.
    // The records are those of the last load, not the robot's present ones.
    function hasMoved({ pointId, x, y, angle }: PointViewModel) {
      const loaded = robotMaps.toPointViewModels(scene.pointRecords);
      const before = loaded.find((point) => point.pointId === pointId);
      // A new point has no record, so the first comparison is already true and the later ones
      // never touch the missing `before`.
      return before?.x !== x || before.y !== y || before.angle !== angle;
    }

    /** Where the robot has it by now. */
    const readPlace = ({ pointId }: PointViewModel) =>
      lookTwice(async () =>
        (await readPoints()).find((record) => record.pointId === pointId && hasPlace(record)),
      );

    /** What the user has left alone goes out as the robot has it by now. */
    async function store(point: PointViewModel, pile?: FoundPile) {
      const { pointId, pointType } = point;
      // Three cases: a found pile gives the place, a moved point keeps its drawn one, and an
      // untouched point takes the robot's latest. If that can't be found, the request falls back
      // to the drawing.
      const place = pile ?? (hasMoved(point) ? undefined : await readPlace(point));
      // Stays undefined for types without elevators, which then go through `saveMarkPoint`. An
      // unchanged list is read again, so a newer one on the robot isn't overwritten with the old.
      const elevatorIds =
        elevatorsOf(pointType) &&
        (hasChosenElevators(point) ? point.elevatorIds : await readElevators(pointId));
      const body = toRequest(point, mapId, place);
      const send = (id: string) =>
        elevatorIds
          ? saveElevatorPoint({ ...body, pointId: id, elevatorIds })
          : saveMarkPoint({ ...body, pointId: id });
      // A known id names the point to write, so repeating the request makes no second one. Only a
      // point without an id needs `storeOnce`, which gets its position to recognise it by.
      if (body.pointId) return send(body.pointId);
      const item = { id: pointId, places: [body.position] };
      return storeOnce([item], (idOf) => send(idOf(item.id)));
    }

    /** Puts the point down and shows what the robot holds. */
    async function refresh({ pointId }: PointViewModel) {
      // Selection and edit status go first, so the reload doesn't meet a point that still counts
      // as being edited.
      scene.run(() => {
        sceneManager.selectBusinessPoint(null);
        sceneManager.clearEditStatus('point');
      });
      // After a successful reload the scene already shows the robot's points. After a failed one,
      // a stored point stays, and only a new one has to be taken out by hand.
      if ((await scene.reload()) || !isNewItem(pointId)) return;
      // The robot has it under another id, or is never to have it.
      scene.run(() => usePointStore.getState().deletePoint(pointId));
    }

    return {
      async complete() {
        const point = selected();
        if (!mapId || !point) return;
        const { pointType, elevatorIds = [] } = point;
        const hasElevators = elevatorsOf(pointType) !== undefined;
        // Checked before any question or request, so an elevator point is never sent with an empty
        // choice.
        if (hasElevators && elevatorIds.length === 0) {
          showAppWarningToastV2(t('t_point_edit_select_elevator_before_save'));
          return;
        }
        const { featureFlag } = useLocaleRobotStore.getState().realtime;
        // Asks for the flag as it is at the press. Such a point is always stored anew, even if
        // untouched, because its place comes from the robot and not from the map.
        const isFound =
          pointType === PointType.CHARGING &&
          isFeatureEnabled(featureFlag, 'CHARGE_PILE_DETECT_SUPPORT');
        const message = 't_please_move_robot_to_charging_station_and_obtain_location';
        if (isFound && !(await confirmAppAlert({ title: 't_tip', message }))) return;

        await lock.run(async () => {
          // Of what he has only looked at, nothing is stored.
          if (!isFound && !hasMoved(point) && !hasChosenElevators(point)) return refresh(point);
          // Asked only when something will be stored: putting an untouched point down doesn't
          // depend on it.
          if (!(await isRobotMapFree(mapId))) return;
          const pile = isFound ? await findPile(mapId) : undefined;
          if (isFound && !pile) return;
          // The promise is kept, as it is awaited twice: once for acceptance, once for the
          // message. That sends nothing a second time.
          const request = store(point, pile);
          if (!(await isAccepted(request))) return;
          // The robot now holds this list, so it stops counting as a choice. It has to happen
          // before the refresh, which carries the same array over to the reloaded point.
          storedElevators.add(elevatorIds);
          if (!hasElevators) showAppSuccessToastV2((await request).message || t('t_save_success'));
          await refresh(point);
        });
      },

      async cancel() {
        const point = selected();
        if (!point) return;
        // Without edits there is nothing to lose, so the point is put down without a question or a
        // reload.
        if (!useEditStatusStore.getState().pointEdited) {
          scene.run(() => sceneManager.selectBusinessPoint(null));
          return;
        }
        const message = 't_point_edit_cancel_current_edit_confirm';
        // Reloading is what undoes the edit: a moved point returns to its stored place and a new
        // one disappears.
        if (await confirmAppAlert({ message, danger: true })) await lock.run(() => refresh(point));
      },

      async remove(point) {
        const { pointId } = point;
        // Noted before the deletion, which can itself mark the points as edited. The mark is
        // cleared afterwards only if it wasn't there before, so other unsaved changes keep theirs.
        const { pointEdited } = useEditStatusStore.getState();
        const drop = () =>
          scene.run(() => {
            sceneManager.deleteBusinessPoint(pointId);
            if (!pointEdited) sceneManager.clearEditStatus('point');
          });
        await lock.run(async () => {
          try {
            // The robot may have a new one, too, though its answer was lost.
            const id = isNewItem(pointId) ? await findStored(pointId) : pointId;
            // A new point that the robot doesn't have needs no request and no check for a free
            // map; it just leaves the scene.
            if (id) {
              if (!(await isRobotMapFree(mapId))) return;
              const request = deletePoints([{ pointId: id }]);
              // Without an answer it may be gone.
              request.catch(() => refresh(point));
              // Throws when the deletion fails, which skips `drop`, so the point is taken off the
              // map only after the robot has agreed.
              await dataOf(request);
              showAppSuccessToastV2((await request).message || t('t_delete_success'));
            }
            drop();
          } catch (error) {
            tellFailure(error);
          }
        });
      },
    };
  },
};
