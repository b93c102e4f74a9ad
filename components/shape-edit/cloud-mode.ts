import { getEntranceGuardApi, getMapShapeApi, saveMapShapeApi, type ZoneSaveItem } from '@/api/map';
import { cloudEditedMap } from '@/components/map-edit/edited-map';
import { useDeletions } from '@/components/map-edit/use-deletions';
import { useSaveAll } from '@/components/map-edit/use-save-all';
import { useStoreOnce } from '@/components/map-edit/use-store-once';
import { cloudMaps } from '@/components/map-scene/map-sources';
import { listOf } from '@/components/page/answers';
import { cloudShapeConverters } from '@/src/skiav1/converters/shapes';
import type { CloudMapShapeEntity } from '@/src/skiav1/converters/types';
import { isNewItem } from '@/src/skiav1/graphics/ids';
import { DEFAULT_STYLE, SHAPE_STYLE_EDIT } from '@/src/skiav1/graphics/styles';
import type { SceneGraphic } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useRobotModel } from '@/stores/robot-store';
import type { ZoneEditMode } from './mode';
import { zoneTypeOf } from './zone-rules';

interface EditedZones {
  zones: SceneGraphic[];
  /** Those that the user has deleted, as they were then. */
  deleted: SceneGraphic[];
  /** As the server gave them. */
  records: CloudMapShapeEntity[];
}

const toItem = (zone: SceneGraphic) => ({
  id: zone.id,
  places: cloudShapeConverters.graphicToBackend(zone).pointreq,
});

/** The whole list of a map: what the scene shows, what it could not show, and what is to go. */
function toRequest(
  { zones, deleted, records }: EditedZones,
  of: { robotId: string; mapId: string },
  idOfNew: (id: string) => string,
): ZoneSaveItem[] {
  const write = (zone: SceneGraphic): ZoneSaveItem => {
    const record = cloudShapeConverters.graphicToBackend(zone);
    return {
      robotId: of.robotId,
      shapeId: isNewItem(zone.id) ? idOfNew(zone.id) : zone.id,
      mapId: of.mapId,
      shapeName: record.shapeName ?? '',
      shapeType: record.shapeType ?? 0,
      shapeCategory: record.point_type,
      points: record.pointreq,
      realProductId: record.realProductId || null,
    };
  };
  const known = new Set([...zones, ...deleted].map(({ id }) => id));
  const unshown = records
    .filter((record) => record && !known.has(record.shapeId))
    .map(({ shapeId, shapeName, shapeType, point_type, points, realProductId }) => ({
      ...of,
      shapeId,
      shapeName,
      shapeType,
      shapeCategory: point_type,
      // In whatever form they came.
      points: points as unknown as ZoneSaveItem['points'],
      realProductId: realProductId || null,
    }));
  return [
    ...zones.map(write),
    ...unshown,
    // One that the server has never had need not go.
    ...deleted
      .map((zone) => ({ ...write(zone), toDelete: true as const }))
      .filter(({ shapeId }) => shapeId),
  ];
}

/** Over the fleet server: all zones of the map are saved at once, by the check mark. */
export const cloudZoneEdit: ZoneEditMode = {
  map: cloudEditedMap,
  useRobotModel,
  async getGates(robotId) {
    const gates = await listOf(getEntranceGuardApi({ robotId }));
    return gates.map(({ dataId, entranceName }) => ({ id: dataId, name: entranceName }));
  },

  useActions({ mapId, robotId, scene, lock }) {
    const saveAll = useSaveAll(scene, 'shape');
    const records = scene.zoneRecords as CloudMapShapeEntity[];
    const [deleted, keepDeleted] = useDeletions<SceneGraphic>(records);
    const [storeOnce] = useStoreOnce(async () => {
      const known = new Set(records.map(({ shapeId }) => shapeId));
      const zones = await listOf(getMapShapeApi({ mapId }));
      return cloudMaps.toGraphics(zones.filter(({ shapeId }) => !known.has(shapeId))).map(toItem);
    });

    return {
      save() {
        const zones = sceneManager.graphics;
        const created = [...zones, ...deleted].filter(({ id }) => isNewItem(id)).map(toItem);
        const send = (idOf: (id: string) => string) =>
          saveMapShapeApi(toRequest({ zones, deleted, records }, { robotId, mapId }, idOf));
        lock.run(() => saveAll(storeOnce(created, send)));
      },

      complete(zone) {
        const style = SHAPE_STYLE_EDIT[zoneTypeOf(zone) ?? 0] ?? DEFAULT_STYLE;
        scene.run(() => {
          sceneManager.finishDrawing();
          sceneManager.updateGraphic(zone.id, { style });
        });
      },

      remove(zone) {
        keepDeleted(zone);
        scene.run(() => sceneManager.deleteSelected());
      },
    };
  },
};
