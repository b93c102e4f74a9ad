import { findMap } from './maps';
import type { Part, World } from './part';
import type { Plan } from './plans';
import { idle, placeOf, type Robot, STATE } from './robots';

/** A robot is taught a plan by driving. */
export interface RouteRecording {
  robotId: string;
  /** Its vertices are the points so far; `id` is "" for one that has yet to be saved. */
  plan: Plan;
  /** Smallest distance of two points, metres. */
  interval: number;
  /** The last point has just been added: now the robot tells of it. */
  isFresh: boolean;
}

interface RouteRecordings {
  routeRecordings: RouteRecording[];
}

declare module './part' {
  interface World extends RouteRecordings {}
}

export const routeRecordings: Part<RouteRecordings> = {
  begin: () => ({ routeRecordings: [] }),
  scenes: {
    /** The robot of "demo" is being taught a line. */
    'recording-route': (world) => {
      Object.assign(world.robots[0]!, idle);
      const settings = { mapId: '11', name: 'Night round', type: 1, interval: 0.5 };
      startRouteRecording(world, world.robots[0]!, settings);
    },
  },
  pass(world) {
    for (const recording of world.routeRecordings) {
      const robot = world.robots.find(({ id }) => id === recording.robotId);
      const place = robot && placeOf(world, robot);
      if (!place) continue;
      const { vertices } = recording.plan;
      const last = vertices.at(-1);
      recording.isFresh =
        !last || Math.hypot(place.x - last.x, place.y - last.y) >= recording.interval;
      if (recording.isFresh) vertices.push({ x: place.x, y: place.y, heading: place.heading });
    }
  },
};

export const routeRecordingOf = ({ routeRecordings }: World, robotId: string) =>
  routeRecordings.find((each) => each.robotId === robotId);

interface Settings extends Pick<Plan, 'mapId' | 'name' | 'type'> {
  planId?: string;
  interval: number;
}

/** Gives why not, or nothing. */
export function startRouteRecording(world: World, robot: Robot, settings: Settings) {
  const { planId: id = '', mapId, name, type, interval } = settings;
  if (robot.state === STATE.offline) return 'The robot is out of reach';
  if (robot.taskSeconds !== undefined) return 'The robot is working';
  if (robot.isLost) return 'The robot does not know where it is';
  if (!findMap(world, mapId) || mapId !== robot.mapId) return 'The robot is on another map';
  if (routeRecordingOf(world, robot.id)) return 'A route is being recorded already';
  if (!(interval >= 0.1 && interval <= 1)) return 'The spacing must be 0.1 to 1 m';
  const plan: Plan = { id, mapId, name, type, vertices: [], walls: [], changed: Date.now() };
  world.routeRecordings.push({ robotId: robot.id, plan, interval, isFresh: false });
}

/** Gives why not, or nothing. What was recorded is the app's to save. */
export function endRouteRecording(world: World, robot: Robot) {
  const recording = routeRecordingOf(world, robot.id);
  if (!recording) return 'No route is being recorded';
  world.routeRecordings = world.routeRecordings.filter((each) => each !== recording);
}
