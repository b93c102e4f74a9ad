/*
 * Lists, imports, edits, removes and corrects the maps of the simulated world, and serves map
 * images and uploaded files without a sign-in. Most handlers first look up the robot or map that
 * the request names and refuse with 400 if it is missing, then change the world's objects in
 * place. Records sent to clients are built by mapRecord for one robot, because the flags in them
 * depend on what that robot is doing. The correction handlers also tell the sockets of the robot's
 * user about a cancellation.
 */
import type { CloudMapRecord } from '@/api/map';
import type { Call, Family } from '../family';
import { METRES_PER_PIXEL, mapImagePath, mapImages } from '../map-image';
import { timeText } from '../plan-record';
import { ok, refuse } from '../wire';
import { correctionOf, correctMap } from '../world/corrections';
import { allMaps, importMap } from '../world/imports';
import { type FloorMap, findMap, removeMaps } from '../world/maps';
import type { User } from '../world/people';
import { putOnMap, type Robot } from '../world/robots';

/**
 * The same map gives different records for different robots: is_use and is_navback compare its id
 * with the robot's current and return maps. hasTask needs both, the robot being on this map and a
 * task running; taskSeconds is tested against undefined because 0 already means a running task.
 */
export const mapRecord = (
  map: FloorMap,
  robot: Robot,
  { origin }: Pick<Call, 'origin'>,
): CloudMapRecord => ({
  id: map.id,
  name: map.name,
  avatar: origin + mapImagePath(map),
  floor: map.floor,
  resolution: METRES_PER_PIXEL,
  original: { ...map.origin, z: 0 },
  identifyTriangle: map.identifyTriangle,
  createdTime: timeText(map.changed),
  is_use: map.id === robot.mapId,
  is_navback: map.id === robot.returnMapId,
  is_add: true,
  hasTask: map.id === robot.mapId && robot.taskSeconds !== undefined,
});

const findRobot = ({ world }: Call, id?: string) => world.robots.find((robot) => robot.id === id);

export const map: Family<User> = {
  open: {
    ...mapImages,
    'GET /files/:name': ({ world, params }) => {
      const file = world.uploads.get(params.name ?? '');
      // The status is set after the spread so that it wins over whatever refuse puts there.
      if (!file) return { ...refuse(404, 'No such file'), status: 404 };
      return { type: file.type, body: file.bytes };
    },
  },
  signedIn: {
    'GET /map/availableMaps': (call) => {
      const robot = findRobot(call, call.query.robotId);
      if (!robot) return refuse(400, 'No such robot');
      return ok(call.world.maps.map((each) => mapRecord(each, robot, call)));
    },

    // What the robot can import, with what it has already.
    'POST /maps/importlist': (call) => {
      const { world } = call;
      const robot = findRobot(call, call.form.id);
      if (!robot) return refuse(400, 'No such robot');
      // is_add comes after the spread to replace the constant true of mapRecord. It compares by
      // object identity, so allMaps has to hand out the very objects that are in world.maps.
      return ok(
        allMaps(world).map((each) => ({
          ...mapRecord(each, robot, call),
          is_add: world.maps.includes(each),
        })),
      );
    },

    'POST /map/import': (call) => {
      const { robotId, mapId, withPlan } = call.json ?? {};
      if (!findRobot(call, robotId)) return refuse(400, 'No such robot');
      if (!importMap(call.world, mapId, withPlan)) return refuse(400, 'The robot has this map');
      return ok(null, 'The map has been imported');
    },

    // The map's information, or its use by a robot.
    'POST /maps/update': (call) => {
      const { id, name, floor, identifyTriangle, is_use, is_navback, robot_id } = call.query;
      const map = findMap(call.world, id);
      if (!map) return refuse(400, 'No such map');
      // The presence of a flag tells the two uses of this route apart. Without one it is an edit,
      // which overwrites name, floor and identifyTriangle together, so the request has to carry
      // all three.
      if (!is_use && !is_navback) {
        Object.assign(map, { name, floor, identifyTriangle: identifyTriangle === 'true' });
        return ok();
      }
      const robot = findRobot(call, robot_id);
      if (!robot) return refuse(400, 'No such robot');
      // Only the current map is locked during a task; the return map may change while the robot
      // works.
      if (is_use && robot.taskSeconds !== undefined) return refuse(400, 'The robot is working');
      // If both flags come, is_use wins and the return map stays as it was.
      if (is_use) putOnMap(robot, map.id);
      else robot.returnMapId = map.id;
      return ok();
    },

    'POST /maps/remove': (call) => {
      const mapIds = (call.form.mapid ?? '').split(',');
      const robot = findRobot(call, call.form.id);
      if (!robot) return refuse(400, 'No such robot');
      // One map in use refuses the whole batch, before a single map is removed.
      if (mapIds.includes(robot.mapId)) return refuse(400, 'The robot uses this map');
      removeMaps(call.world, mapIds);
      return ok();
    },

    'POST /map/retouching': ({ world, json, sockets }) => {
      const { robotId, mapId, status } = json ?? {};
      // The result is the reason for a refusal, or nothing when the correction went through.
      const problem = correctMap(world, robotId, mapId, status);
      if (problem) return refuse(400, problem);
      const user = world.robots.find(({ id }) => id === robotId)?.userOpenid;
      if (status === 2) {
        // The test of user matters: without it, a robot without a user would match sockets whose
        // openid is undefined.
        for (const socket of sockets.filter((s) => user && s.openid === user)) {
          const content = 'The map correction has been cancelled';
          socket.send({ type: 'map_retouching_result', robotId, content });
        }
      }
      return ok();
    },

    'GET /map/retouchedMap': ({ world, query, origin }) => {
      const correction = correctionOf(world, query.robotId ?? '');
      const map = findMap(world, correction?.mapId);
      // No correction is a normal answer without data, not a refusal.
      if (!map || !correction) return ok();
      const image = (isResult: boolean) => ({
        imagePath: origin + mapImagePath(map, isResult),
        origin: [map.origin.x, map.origin.y],
      });
      // The corrected image is added at exactly 100 percent; before that the spread of false adds
      // no key.
      return ok({
        mapId: map.id,
        originalMapConfig: image(false),
        ...(correction.percent === 100 && { retouchedMapConfig: image(true) }),
      });
    },
  },
};
