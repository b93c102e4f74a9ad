/*
 * Serves the robot's maps to its clients: lists and details, pictures, changes of name or floor,
 * removal, the choice of the map in use, and corrections. Pictures are open to everybody, while
 * the rest needs a sign-in. A changed picture also moves the map's time forward. What the robot is
 * doing limits some changes: its current map can't be removed, and it can't switch maps while it
 * works.
 */
import type { MapInfo, MapItem } from '@/api-locale/map';
import type { Family } from '../family';
import { mapImagePath, mapImages } from '../map-image';
import { timeText } from '../plan-record';
import { ok, refuse } from '../wire';
import { correctMap } from '../world/corrections';
import { itself, type RobotUser } from '../world/local-robot';
import { type FloorMap, findMap, removeMaps } from '../world/maps';
import { taskName } from '../world/plans';
import { putOnMap, taskIdOf } from '../world/robots';
import { retouching } from './realtime';

/**
 * The world keeps the floor as text and clients get a number: "3" becomes 3.
 */
const item = (map: FloorMap): MapItem => ({
  mapId: map.id,
  mapName: map.name,
  floorNum: Number(map.floor),
  mapUrl: mapImagePath(map),
  lastUpdated: timeText(map.changed),
});

const noMap = () => refuse(400, 'No such map');

export const maps: Family<RobotUser> = {
  open: mapImages,
  signedIn: {
    'GET /map/maps': ({ world }) => ok(world.maps.map(item)),

    'GET /map/mapInfo': ({ world, query }) => {
      const map = findMap(world, query.mapId);
      if (!map) return noMap();
      // The world's origin is flat, so a third coordinate of 0 is added.
      const info: MapInfo = {
        ...item(map),
        identifyTriangle: map.identifyTriangle,
        mapType: map.type,
        config: { origin: [map.origin.x, map.origin.y, 0] },
      };
      return ok(info);
    },

    'GET /map/mapDetail': ({ world, query }) => {
      const map = findMap(world, query.mapId);
      if (!map) return noMap();
      const config = { imagePath: mapImagePath(map), origin: [map.origin.x, map.origin.y, 0] };
      return ok({ baseMap: { ...item(map), config } });
    },
    'POST /map/modify': ({ world, query, files }) => {
      // The map is named in the query because the body holds the uploaded file. A new picture is
      // dated at least a second after the former, so the time text, written in whole seconds,
      // differs even for two saves in quick succession.
      const map = findMap(world, query.mapId);
      const picture = files.find(({ field }) => field === 'file');
      if (!map) return noMap();
      // A missing file has no type either, so it is refused here as well.
      if (picture?.type !== 'image/png') return refuse(400, 'This is no picture');
      // Each version has a time of its own.
      Object.assign(map, {
        drawn: picture.bytes,
        changed: Math.max(Date.now(), map.changed + 1000),
      });
      return ok();
    },

    'PUT /map/updateMap': ({ world, json }) => {
      const map = findMap(world, json?.mapId);
      if (!map) return noMap();
      // Clients use other names for these fields than the world does, and the floor goes back to
      // text.
      const { mapName: name, floorNum, identifyTriangle, mapType: type } = json;
      Object.assign(map, { name, floor: String(floorNum), identifyTriangle, type });
      return ok();
    },

    'DELETE /map/delMap': ({ world, json }) => {
      const mapIds = (json as { mapId: string }[]).map(({ mapId }) => mapId);
      // If the list includes the robot's current map, the whole request is refused and no map is
      // removed.
      if (mapIds.includes(itself(world).mapId)) return refuse(400, 'The robot uses this map');
      removeMaps(world, mapIds);
      return ok();
    },

    'PUT /robot/robotMap': ({ world, json }) => {
      const robot = itself(world);
      const map = findMap(world, json?.mapId);
      if (!map) return noMap();
      // Compared with undefined because a task that has just begun has 0 seconds, which counts as
      // working too.
      if (robot.taskSeconds !== undefined) return refuse(400, 'The robot is working');
      putOnMap(robot, map.id);
      return ok();
    },

    // The tasks that use one of the maps.
    'POST /task/mapAssociationTask': ({ world, json }) => {
      const robot = itself(world);
      // The body is a plain list of map ids. The robot has one task at most, so the answer holds
      // one entry or none; without a body it holds none.
      const isUsed = robot.taskSeconds !== undefined && json?.includes(robot.mapId);
      return ok(isUsed ? [{ taskId: taskIdOf(robot), taskName: taskName(world, robot) }] : []);
    },

    'POST /map/retouching': ({ world, json, sockets }) => {
      // Gives the reason for a refusal, or nothing when the command was carried out.
      const problem = correctMap(world, itself(world).id, json?.mapId, json?.status);
      if (problem) return refuse(400, problem);
      // The new state goes to the robot's own clients, not to those of the fleet server. It is
      // built after the change, so they see its outcome.
      for (const { side, send } of sockets) if (side === 'robot') send(retouching(world));
      return ok();
    },
  },
};
