import { deleteShapes, getEntranceGuards, getMapShapes, saveShape } from '@/api-locale/map';
import { robotEditedMap } from '@/components/map-edit/edited-map';
import { isRobotMapFree } from '@/components/map-edit/free-map';
import { useStoreOnce } from '@/components/map-edit/use-store-once';
import { isAccepted, listOf } from '@/components/page/answers';
import { recordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { robotShapeConverters } from '@/src/skiav1/converters/shapes';
import { isNewItem } from '@/src/skiav1/graphics/ids';
import type { SceneGraphic } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useEditStatusStore, useGraphicsStore } from '@/src/skiav1/scene/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { showAppSuccessToastV2 } from '@/stores/feedback/toasts';
import { useLocaleRobotStore } from '@/stores/locale';
import type { ZoneEditMode } from './mode';

function toRequest(zone: SceneGraphic, mapId: string) {
  const record = robotShapeConverters.graphicToBackend(zone);
  return {
    shapeId: isNewItem(zone.id) ? '' : zone.id,
    mapId,
    points: record.points,
    category: record.category ?? 0,
    baseHeight: record.baseHeight,
    colorIndex: record.colorIndex ?? null,
    height: record.height,
    shapeType: record.shapeType,
    realProductId: record.realProductId,
    shapeName: record.shapeName,
    shapeDesc: record.shapeDesc,
  };
}

/** The robot on whose own network the phone is: each zone is saved by itself. */
export const robotZoneEdit: ZoneEditMode = {
  map: robotEditedMap,
  useRobotModel: () => useLocaleRobotStore(({ baseInfo }) => baseInfo.robotModel),
  getGates: async (robotId) =>
    (await listOf(getEntranceGuards({ robotId }))).map(({ dataId, entranceName }) => ({
      id: dataId,
      name: entranceName,
    })),

  useActions({ mapId, scene, lock }) {
    const { t } = useAppTranslation();
    const [storeOnce] = useStoreOnce(async () => {
      const known = new Set(sceneManager.graphics.map(({ id }) => id));
      return (await listOf(getMapShapes({ mapId })))
        .filter(({ shapeId }) => !known.has(shapeId))
        .map(({ shapeId, points }) => ({ id: shapeId, places: recordsOf(points) }));
    });

    function store(zone: SceneGraphic) {
      const body = toRequest(zone, mapId);
      if (body.shapeId) return saveShape(body);
      const item = { id: zone.id, places: body.points };
      return storeOnce([item], (idOf) => saveShape({ ...body, shapeId: idOf(item.id) }));
    }

    /** Puts the zone down and shows what the robot holds. */
    async function refresh({ id }: SceneGraphic, isGone = isNewItem(id)) {
      scene.run(() => {
        sceneManager.finishDrawing();
        sceneManager.clearEditStatus('shape');
      });
      // The robot has it under another id, or is never to have it.
      if (!(await scene.reload()) && isGone) {
        scene.run(() => useGraphicsStore.getState().deleteGraphic(id));
      }
    }

    return {
      complete: (zone) =>
        lock.run(async () => {
          if (!(await isRobotMapFree(mapId))) return;
          const request = store(zone);
          if (!(await isAccepted(request))) return;
          showAppSuccessToastV2((await request).message || t('t_save_success'));
          await refresh(zone);
        }),

      async cancel(zone) {
        const isAsked = useEditStatusStore.getState().shapeEdited && !isNewItem(zone.id);
        const message = 't_shape_edit_cancel_current_edit_confirm';
        if (isAsked && !(await confirmAppAlert({ message, danger: true }))) return;
        await lock.run(() => refresh(zone));
      },

      remove: (zone) =>
        lock.run(async () => {
          if (!(await isRobotMapFree(mapId))) return;
          const request = deleteShapes([{ shapeId: zone.id, mapId }]);
          // Without an answer it may be gone.
          request.catch(() => refresh(zone));
          if (!(await isAccepted(request))) return;
          showAppSuccessToastV2(t('t_delete_success'));
          await refresh(zone, true);
        }),
    };
  },
};
