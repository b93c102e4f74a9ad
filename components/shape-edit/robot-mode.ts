import { useRef } from 'react';
import { deleteShapes, getEntranceGuards, getMapShapes, saveShape } from '@/api-locale/map';
import { robotEditedMap } from '@/components/map-edit/edited-map';
import { isRobotMapFree } from '@/components/map-edit/free-map';
import { useStoreOnce } from '@/components/map-edit/use-store-once';
import { robotMaps, type ZoneRecord } from '@/components/map-scene/map-sources';
import { isAccepted, listOf } from '@/components/page/answers';
import { changesOf } from '@/lib/changes';
import { lookTwice } from '@/lib/look-twice';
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

type ZoneRequest = ReturnType<typeof toRequest>;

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

    /** The zone in hand as it has gone out: it may be stored, though no answer came. */
    const sent = useRef<ZoneRequest[]>([]);

    /** With what the user has changed of it, and else as the robot has it by now. */
    async function store(zone: SceneGraphic) {
      const mine = toRequest(zone, mapId);
      if (!mine.shapeId) {
        const item = { id: zone.id, places: mine.points };
        return storeOnce([item], (idOf) => saveShape({ ...mine, shapeId: idOf(item.id) }));
      }
      const find = (records: ZoneRecord[]) =>
        robotMaps
          .toGraphics(records)
          .map((other) => toRequest(other, mapId))
          .find(({ shapeId, points }) => shapeId === zone.id && points.length > 0);
      const theirs = await lookTwice(async () => find(await listOf(getMapShapes({ mapId }))));
      const changes = changesOf(mine, [find(scene.zoneRecords), ...sent.current]);
      sent.current.push(mine);
      return saveShape({ ...mine, ...theirs, ...changes });
    }

    /** Puts the zone down and shows what the robot holds. */
    async function refresh({ id }: SceneGraphic, isGone = isNewItem(id)) {
      sent.current = [];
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
          // Of what he has only looked at, nothing is stored.
          if (!useEditStatusStore.getState().shapeEdited) return refresh(zone);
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
