/*
 * Lists and saves the points of a map, and answers for elevators and the charging station a robot
 * sees. Saving replaces the points of one map in two steps, first clearing and then adding, while
 * points of other maps are untouched.
 */
import type { CloudMapPointRequest } from '@/api/map';
import { PointType } from '@/config/point-types';
import type { Family } from '../family';
import { pointRecord, readPoint } from '../point-record';
import { ok, refuse } from '../wire';
import { keepItem } from '../world/items';
import { findMap } from '../world/maps';
import type { User } from '../world/people';
import { findPile } from '../world/points';

export const points: Family<User> = {
  signedIn: {
    'GET /map/mapPoint': ({ world, query }) =>
      ok(
        world.points
          .filter(({ mapId }) => mapId === query.mapId)
          .map((point) => ({ ...pointRecord(point), elevatorIds: point.elevatorIds })),
      ),

    // The whole list of a map, stop points excepted: what is not in it is gone.
    'POST /map/mapPoint': ({ world, json }) => {
      const saved: CloudMapPointRequest[] = Array.isArray(json) ? json : [];
      // The map is known only from the entries, so an empty list changes nothing. To empty a map,
      // its points have to come marked as deleted.
      if (saved.length === 0) return ok();
      // The first entry decides which map is cleared, so a list must hold points of one map.
      const map = findMap(world, saved[0]?.mapId);
      if (!map) return refuse(400, 'No such map');
      world.points = world.points.filter(
        ({ mapId, type }) => mapId !== map.id || type === PointType.STOP,
      );
      // Runs after the clearing, on the new world.points array.
      for (const point of saved.filter(({ deleted }) => !deleted)) {
        const elevatorIds = (point.elevatorIds as string[] | undefined) ?? [];
        keepItem(world.points, readPoint(world, { ...point, elevatorIds }));
      }
      return ok();
    },

    'POST /maps/poi/elelist': ({ world, form }) =>
      findMap(world, form.id) ? ok(world.elevators) : refuse(400, 'No such map'),

    'GET /map/chargePileDetect': ({ world, query }) => {
      const robot = world.robots.find(({ id }) => id === query.robotId);
      // An unknown robot ends in the same refusal as a station out of sight.
      const pile = robot && findPile(world, robot, query.mapId);
      return pile ? ok(pile) : refuse(400, 'The robot does not see its charging station');
    },
  },
};
