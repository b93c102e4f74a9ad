/*
 * Lists, saves and deletes the points of the maps, and answers for elevators and the charging
 * pile. Points live in `world.points`: `save` makes one from the request's body with `readPoint`
 * and hands it to `keepItem`, and the list turns stored points back into records with
 * `pointRecord`. Deleting puts a new array in place, so a reference to the old one goes stale.
 */
import type { Call, Family } from '../family';
import { pointRecord, readPoint } from '../point-record';
import { ok, refuse } from '../wire';
import { keepItem } from '../world/items';
import { itself, type RobotUser } from '../world/local-robot';
import { findMap } from '../world/maps';
import { findPile } from '../world/points';

/**
 * Serves both POST paths below. The map is looked up first, so no point is stored for an unknown
 * map.
 */
function save({ world, json }: Call) {
  if (!findMap(world, json?.mapId)) return refuse(400, 'No such map');
  keepItem(world.points, readPoint(world, json));
  return ok();
}

export const points: Family<RobotUser> = {
  signedIn: {
    'GET /map/points': ({ world, query }) => {
      // Undefined without `pointTypes`, and then points of every type pass. '1,3' gives ['1',
      // '3'], which is why a point's type is made text before it is compared.
      const types = query.pointTypes?.split(',');
      const asked = world.points.filter(
        ({ mapId, type }) => mapId === query.mapId && (!types || types.includes(String(type))),
      );
      return ok(asked.map(pointRecord));
    },
    'GET /map/mapPoint': ({ world, query }) => {
      // The id is looked up across all maps, since the query names none.
      const point = world.points.find(({ id }) => id === query.pointId);
      return point ? ok({ elevatorIds: point.elevatorIds }) : refuse(400, 'No such point');
    },

    'POST /map/point': save,
    // The same with the point's elevators.
    'POST /map/mapPoint': save,

    'DELETE /map/point': ({ world, json }) => {
      // The body is a list of objects with a `pointId`. Ids that match no point are passed over,
      // and the answer is still ok.
      const gone = (json as { pointId: string }[]).map(({ pointId }) => pointId);
      world.points = world.points.filter(({ id }) => !gone.includes(id));
      return ok();
    },

    'GET /map/elevators': ({ world }) =>
      ok(world.elevators.map(({ id, name }) => ({ wlElevatorId: id, wlElevatorName: name }))),
    // Without data it has found none.
    'GET /map/chargePileDetect': ({ world, query }) =>
      ok(findPile(world, itself(world), query.mapId)),
  },
};
