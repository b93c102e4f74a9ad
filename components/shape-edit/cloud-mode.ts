import { getEntranceGuardApi, getMapShapeApi, saveMapShapeApi, type ZoneSaveItem } from '@/api/map';
import { cloudEditedMap } from '@/components/map-edit/edited-map';
import { isCloudMapFree } from '@/components/map-edit/free-map';
import type { ListItem } from '@/components/map-edit/merge-lists';
import { useSaveAll } from '@/components/map-edit/use-save-all';
import { useWholeList } from '@/components/map-edit/use-whole-list';
import { cloudMaps } from '@/components/map-scene/map-sources';
import { listOf } from '@/components/page/answers';
import { cloudShapeConverters, parsePoints } from '@/src/skiav1/converters/shapes';
import type { CloudMapShapeEntity } from '@/src/skiav1/converters/types';
import { isNewItem } from '@/src/skiav1/graphics/ids';
import { DEFAULT_STYLE, SHAPE_STYLE_EDIT } from '@/src/skiav1/graphics/styles';
import type { SceneGraphic } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useRobotModel } from '@/stores/robot-store';
import type { ZoneEditMode } from './mode';
import { zoneTypeOf } from './zone-rules';

/** A zone as it is sent, but for whose it is. */
type Zone = Omit<ZoneSaveItem, 'robotId' | 'mapId' | 'shapeId'> & ListItem;

/** Without an id from the server, a zone is known by its place. */
const placeId = (points: unknown) => `g_${points}`;

/** As the user has it. */
function readGraphic(zone: SceneGraphic): Zone {
  const record = cloudShapeConverters.graphicToBackend(zone);
  const { points } = zone.data ?? {};
  return {
    id: isNewItem(zone.id) && points ? placeId(points) : zone.id,
    shapeName: record.shapeName ?? '',
    shapeType: record.shapeType ?? 0,
    shapeCategory: record.point_type,
    points: record.pointreq,
    realProductId: record.realProductId || null,
  };
}

/** As it came, also what the map can't show. */
const readRecord = ({ points, ...record }: CloudMapShapeEntity): Zone => ({
  id: record.shapeId || placeId(points),
  shapeName: record.shapeName,
  shapeType: record.shapeType,
  shapeCategory: record.point_type,
  points: Array.isArray(points) ? points : parsePoints(points),
  realProductId: record.realProductId || null,
});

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
    const write = ({ id, ...zone }: Zone): ZoneSaveItem => ({
      ...zone,
      robotId,
      mapId,
      shapeId: isNewItem(id) ? '' : id,
    });
    const list = useWholeList<CloudMapShapeEntity, SceneGraphic, Zone>(records, {
      load: () => listOf(getMapShapeApi({ mapId })),
      readStored: (stored) => stored.map(readRecord),
      show: cloudMaps.toGraphics,
      readShown: (zones) => zones.map(readGraphic),
      write: (kept, gone) =>
        saveMapShapeApi([
          ...kept.map(write),
          ...gone.map((zone) => ({ ...write(zone), toDelete: true as const })),
        ]),
      placesOf: ({ points }) => points,
    });

    return {
      save() {
        const zones = sceneManager.graphics;
        lock.run(async () => {
          if (await isCloudMapFree(mapId)) await saveAll(list.save(zones));
        });
      },

      complete(zone) {
        const style = SHAPE_STYLE_EDIT[zoneTypeOf(zone) ?? 0] ?? DEFAULT_STYLE;
        scene.run(() => {
          sceneManager.finishDrawing();
          sceneManager.updateGraphic(zone.id, { style });
        });
      },

      remove(zone) {
        list.remove(zone);
        scene.run(() => sceneManager.deleteSelected());
      },
    };
  },
};
