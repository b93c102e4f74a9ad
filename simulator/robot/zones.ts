/*
 * Serves a map's zones as shape records, takes them back in the same form, and lists the gates of
 * the local robot. Reading goes through zoneRecord and saving does the reverse field by field, so
 * a field added to one has to be added to the other. Deleting puts a new array in world.zones, so
 * code must not hold on to the old one.
 */
import type { RobotMapShapeEntity } from '@/src/skiav1/converters/types';
import type { Family } from '../family';
import { timeText } from '../plan-record';
import { ok, refuse } from '../wire';
import { keepItem } from '../world/items';
import type { RobotUser } from '../world/local-robot';
import { findMap } from '../world/maps';
import { gateRecord, type Zone } from '../world/zones';

const zoneRecord = (zone: Zone): RobotMapShapeEntity => {
  // Zones are flat, so z is 0 throughout: corners (1, 2) and (3, 4) give the pointSeq
  // "1,2,0,3,4,0".
  const points = zone.corners.map(({ x, y }) => ({ x, y, z: 0 }));
  return {
    shapeId: zone.id,
    mapId: zone.mapId,
    shapeName: zone.name,
    shapeType: zone.type,
    category: zone.outline,
    points,
    pointSeq: points.map(({ x, y, z }) => `${x},${y},${z}`).join(','),
    baseHeight: zone.baseHeight,
    height: zone.height,
    colorIndex: zone.color,
    realProductId: zone.device,
    createdBy: null,
    shapeDesc: null,
    lastUpdated: timeText(zone.changed),
  };
};

export const zones: Family<RobotUser> = {
  signedIn: {
    'GET /map/shapes': ({ world, query }) =>
      ok(world.zones.filter(({ mapId }) => mapId === query.mapId).map(zoneRecord)),

    'POST /map/shape': ({ world, json }) => {
      const saved: RobotMapShapeEntity = json ?? {};
      // Checked before anything is stored, so a zone on an unknown map leaves the list as it was.
      if (!findMap(world, saved.mapId)) return refuse(400, 'No such map');
      keepItem(world.zones, {
        id: saved.shapeId,
        mapId: saved.mapId,
        name: saved.shapeName,
        type: saved.shapeType,
        outline: saved.category,
        corners: saved.points.map(({ x, y }) => ({ x, y })),
        baseHeight: saved.baseHeight,
        height: saved.height,
        color: String(saved.colorIndex ?? ''),
        device: saved.realProductId || null,
        changed: Date.now(),
      });
      return ok();
    },

    'DELETE /map/shapes': ({ world, json }) => {
      // Only shapeId counts in the records sent; an id that matches no zone is passed over, and
      // the answer is still a success.
      const gone = (json as { shapeId: string }[]).map(({ shapeId }) => shapeId);
      world.zones = world.zones.filter(({ id }) => !gone.includes(id));
      return ok();
    },

    'GET /map/entrance-guard': ({ world, query }) =>
      query.robotId === world.localRobotId
        ? ok(world.gates.map(gateRecord))
        : refuse(400, 'No such robot'),
  },
};
