import type { Family } from '../family';
import { drawMap, METRES_PER_PIXEL } from '../map-image';
import { ok, refuse } from '../wire';
import type { FloorMap } from '../world/maps';
import type { User } from '../world/people';
import type { Robot } from '../world/robots';

export const mapRecord = (map: FloorMap, robot: Robot, origin: string) => ({
  id: map.id,
  name: map.name,
  avatar: `${origin}/files/map/${map.id}.png`,
  floor: map.floor,
  resolution: METRES_PER_PIXEL,
  original: { ...map.origin, z: 0 },
  identifyTriangle: false,
  is_use: map.id === robot.mapId,
  is_navback: false,
  is_add: true,
  hasTask: false,
});

export const map: Family<User> = {
  open: {
    'GET /files/map/:name': ({ world, params }) => {
      const drawn = world.maps.find(({ id }) => params.name === `${id}.png`);
      if (!drawn) return { ...refuse(404, 'No such map'), status: 404 };
      return { type: 'image/png', body: drawMap(drawn) };
    },
    'GET /files/:name': ({ world, params }) => {
      const file = world.uploads.get(params.name ?? '');
      if (!file) return { ...refuse(404, 'No such file'), status: 404 };
      return { type: file.type, body: file.bytes };
    },
  },
  signedIn: {
    'GET /map/availableMaps': ({ world, query, origin }) => {
      const robot = world.robots.find(({ id }) => id === query.robotId);
      if (!robot) return refuse(400, 'No such robot');
      return ok(world.maps.map((each) => mapRecord(each, robot, origin)));
    },
  },
};
