/*
 * Reads and saves the zones of a map, and lists the gates for a known robot. Saving replaces the
 * zones of one map as a whole and leaves those of other maps alone. What a request does not carry
 * is taken from the stored zone or, for a new one, from the defaults of its type.
 */
import type { CloudMapShapeEntity } from '@/src/skiav1/converters/types';
import type { Family } from '../family';
import { timeText } from '../plan-record';
import { ok, refuse } from '../wire';
import { keepItem } from '../world/items';
import { findMap } from '../world/maps';
import type { User } from '../world/people';
import { gateRecord, type Zone, zoneDefaults } from '../world/zones';

const zoneRecord = (zone: Zone): CloudMapShapeEntity => {
  // Three numbers for each corner, with 0 as the third: (1, 2) and (3, 4) become 1,2,0,3,4,0.
  const points = zone.corners.map(({ x, y }) => `${x},${y},0`).join(',');
  return {
    shapeId: zone.id,
    mapId: zone.mapId,
    shapeName: zone.name,
    shapeType: zone.type,
    point_type: zone.outline,
    points,
    pointSeq: points,
    baseHeight: zone.baseHeight,
    height: zone.height,
    colorIndex: zone.color,
    realProductId: zone.device,
    createdBy: null,
    shapeDesc: null,
    lastUpdated: timeText(zone.changed),
    maps: null,
  };
};

export const zones: Family<User> = {
  signedIn: {
    'GET /map/shape': ({ world, query }) =>
      ok(world.zones.filter(({ mapId }) => mapId === query.mapId).map(zoneRecord)),

    // The whole list of a map: what is not in it is gone.
    'POST /map/shape': ({ world, json }) => {
      const saved: Record<string, never>[] = Array.isArray(json) ? json : [];
      // The map is known only through the entries, so an empty list changes nothing. The last zone
      // of a map goes by an entry marked `toDelete`.
      if (saved.length === 0) return ok();
      // The first entry decides the map for the whole list, even when it is marked `toDelete`.
      const map = findMap(world, saved[0]?.mapId);
      if (!map) return refuse(400, 'No such map');
      // Taken before the next line drops them, since the loop still needs their stored fields.
      const former = world.zones.filter(({ mapId }) => mapId === map.id);
      world.zones = world.zones.filter(({ mapId }) => mapId !== map.id);
      for (const zone of saved.filter(({ toDelete }) => !toDelete)) {
        // Later spreads win: the defaults of the type, then the stored zone with the same id, then
        // what was sent. Heights and colour are not among the sent fields, so a known zone keeps
        // its own.
        keepItem(world.zones, {
          ...zoneDefaults(zone.shapeType!),
          ...former.find(({ id }) => id === zone.shapeId),
          id: zone.shapeId!,
          mapId: map.id,
          name: zone.shapeName!,
          type: zone.shapeType!,
          outline: zone.shapeCategory!,
          corners: zone.points!,
          device: zone.realProductId ?? null,
          changed: Date.now(),
        });
      }
      return ok();
    },

    'GET /map/entrance-guard': ({ world, query }) =>
      world.robots.some(({ id }) => id === query.robotId)
        ? ok(world.gates.map(gateRecord))
        : refuse(400, 'No such robot'),
  },
};
