import { FEATURE_FLAGS } from '@/config/feature-flags';
import { along, type FloorMap, lengthOf, type Point } from './maps';
import type { Part, World } from './part';

/** The codes in which both the fleet server and the robot give a robot's state. */
export const STATE = {
  offline: 0,
  idle: 1,
  working: 2,
  returning: 3,
  paused: 4,
  remoteControl: 8,
  charging: 9,
  emergencyStop: 10,
} as const;

export const MODELS = {
  Q7: { productCode: '00', typeCode: 'Q7', typeName: 'Q7' },
  Q7_PRO: { productCode: '02', typeCode: 'Q7_pro', typeName: 'Q7 Pro' },
  Q9_MINI: { productCode: '04', typeCode: 'Q9_mini', typeName: 'Q9 mini' },
};

interface Place extends Point {
  /** Radians, anticlockwise from the x axis. */
  heading: number;
}

export interface Steering {
  /** Metres a second, forwards. */
  speed: number;
  /** Radians a second, anticlockwise. */
  angle: number;
}

export interface Gear {
  /** A `TASK_MODE`. */
  mode: number;
  level: number;
}

export interface Robot {
  id: string;
  /** The characters at 9 and 10 are the product code. */
  serial: string;
  name: string;
  model: keyof typeof MODELS;
  projectId: string;
  mapId: string;
  /** The map that it returns to, or "". */
  returnMapId: string;
  state: number;
  /** Percent, as the two tanks. */
  battery: number;
  freshWater: number;
  sewageWater: number;
  /** Metres along its map's way round, which begins at the charging point. */
  driven: number;
  /** Where it was steered to, away from that. */
  place?: Place;
  /** Where the new map that it records has its zero: from there it tells of its place. */
  mapBegins?: Point;
  /** In remote control: the joystick's last command, and how many seconds it still holds. */
  steering?: Steering & { left: number };
  /** What a user lets it clean with, or null once he has stopped that; without it, as its task says. */
  gear?: Gear | null;
  /** Cleans along the left edge of a wall; else along the right one. */
  leftEdge: boolean;
  /** Seconds that the running task has taken; nothing without a task. */
  taskSeconds?: number;
  /** Which task that is; without it the one that runs from the start. */
  taskId?: string;
  /** A plan that was started: the robot drives along it, not along its map's way round. */
  job?: { planId: string; way: Point[] };
  /** It does not know where it is on its map. */
  isLost?: boolean;
  /** `openid` of who has it as the current robot, or "". */
  userOpenid: string;
  /** Its wheels are free: it can be pushed by hand. */
  isPushed: boolean;
  /** What its software offers, as the robot itself tells it: the bits of `FEATURE_FLAGS`. */
  featureFlag: number;
  /** It was built without a router and line lasers. */
  isPlain?: boolean;
}

interface Robots {
  robots: Robot[];
}

declare module './part' {
  interface World extends Robots {}
}

const features = (...names: (keyof typeof FEATURE_FLAGS)[]) =>
  names.reduce((word, name) => word + FEATURE_FLAGS[name], 0);

const ALL_MODELS = features(
  'CONTROLLING_EMERGENCY_STOP_ENABLED',
  'FALL_AREA',
  'OUT_OF_VIRTUAL_WALLS_SUPPORT',
  'HARDWARE_CONFIG_QUERY_SUPPORT',
  'SELF_CLEANING_PRE_REVERSE_SUCK_DISTANCE_SUPPORT',
  'CHARGE_PILE_DETECT_SUPPORT',
  'ELEVATOR_VENDOR_SWITCH_SUPPORT',
  'WATERING_SETTINGS_SUPPORT',
  'TURN_ON_OFF_BS_SELF_CLEAN_SUPPORT',
  'SELF_CLEAN_SUPPORT',
  'DUST_PUSH_TIMING_RETURN_SUPPORT',
);

/** The robot of "demo", which is also the one on its own network, is of another model. */
const become =
  (model: keyof typeof MODELS) =>
  ({ robots }: Robots) => {
    const robot = robots[0]!;
    const { serial } = robot;
    robot.serial = serial.slice(0, 9) + MODELS[model].productCode + serial.slice(11);
    robot.model = model;
    robot.featureFlag = ALL_MODELS + features('DUST_MOP_VACUUM_PARAMS_SUPPORT');
  };

/** Waits at its charging point. */
export const idle = { state: STATE.idle, driven: 0, taskSeconds: undefined };

export const putOnMap = (robot: Robot, mapId: string) =>
  Object.assign(robot, { mapId, driven: 0, place: undefined, job: undefined });

const SPEED = 0.6; // metres a second
/** Of the running task, or of the last one. */
export const taskIdOf = ({ taskId = 'T1' }: Robot) => taskId;
/** How long every task takes. */
export const TASK_SECONDS = 1800;

const isDriving = ({ state }: Robot) => state === STATE.working || state === STATE.returning;

/** Straight from where it was steered to. */
function driveBack(robot: Robot, from: Place, to: Point, metres: number) {
  const [x, y] = [to.x - from.x, to.y - from.y];
  const part = metres / Math.hypot(x, y);
  const heading = Math.atan2(y, x);
  robot.place = part < 1 ? { x: from.x + x * part, y: from.y + y * part, heading } : undefined;
}

/** Lets a robot drive and work on. One whose task is done returns to the charging point. */
function live(robot: Robot, way: Point[], seconds: number) {
  const { state, place } = robot;
  if (!isDriving(robot)) return;
  // A task that was started under remote control waits for its end.
  if (robot.steering && state === STATE.working) return;
  robot.steering = undefined;
  if (place) return driveBack(robot, place, along(way, robot.driven), SPEED * seconds);
  const round = lengthOf(way);
  robot.driven += SPEED * seconds;
  if (robot.driven >= round) {
    robot.driven = state === STATE.returning ? 0 : robot.driven - round;
    if (state === STATE.returning) robot.state = STATE.charging;
  }
  if (state === STATE.working && robot.taskSeconds !== undefined) {
    robot.taskSeconds += seconds;
    if (robot.taskSeconds >= TASK_SECONDS) {
      Object.assign(robot, { state: STATE.returning, taskSeconds: undefined });
    }
  }
}

/** Along what a robot drives. */
const wayOf = ({ job }: Robot, map: FloorMap) => job?.way ?? map.round;

/** From where it stands, the way home leads straight to the charging point. */
function leaveJob(robot: Robot, map: FloorMap) {
  robot.place ??= along(wayOf(robot, map), robot.driven);
  robot.job = undefined;
  robot.driven = lengthOf(map.round);
}

export const robots: Part<Robots> = {
  begin: () => ({
    robots: [
      {
        id: '101',
        serial: '230101DRQ00AA0001',
        name: 'Lobby robot',
        model: 'Q7',
        projectId: '1',
        mapId: '11',
        returnMapId: '11',
        state: STATE.working,
        battery: 76,
        freshWater: 80,
        sewageWater: 20,
        driven: 0,
        leftEdge: true,
        taskSeconds: 540,
        userOpenid: 'openid-demo',
        isPushed: false,
        featureFlag: ALL_MODELS,
      },
      {
        id: '102',
        serial: '230102DRZ02AA0002',
        name: 'Office robot',
        model: 'Q7_PRO',
        projectId: '1',
        mapId: '12',
        returnMapId: '',
        state: STATE.working,
        battery: 48,
        freshWater: 35,
        sewageWater: 60,
        driven: 5,
        leftEdge: true,
        taskSeconds: 1260,
        taskId: 'T3',
        userOpenid: 'openid-operator',
        isPushed: false,
        featureFlag: ALL_MODELS + features('DUST_MOP_VACUUM_PARAMS_SUPPORT'),
      },
      {
        id: '103',
        serial: '230103DRR04AA0003',
        name: 'Car park robot',
        model: 'Q9_MINI',
        projectId: '2',
        mapId: '13',
        returnMapId: '',
        state: STATE.returning,
        battery: 12,
        freshWater: 5,
        sewageWater: 95,
        driven: 30,
        leftEdge: true,
        userOpenid: '',
        isPushed: false,
        featureFlag: ALL_MODELS + features('DUST_MOP_VACUUM_PARAMS_SUPPORT'),
      },
    ],
  }),

  scenes: {
    /** Nobody has chosen a robot yet, and all of them wait. */
    'no-robot': ({ robots }) => {
      for (const robot of robots) Object.assign(robot, { ...idle, userOpenid: '' });
    },
    /** The robot of "demo" waits at its charging point. */
    idle: ({ robots }) => Object.assign(robots[0]!, idle),
    /** The same, but it stands in the middle of the room. */
    'idle-away': ({ robots }) => Object.assign(robots[0]!, { ...idle, driven: 12 }),
    /** There it has also lost its place on the map. */
    lost: ({ robots }) => Object.assign(robots[0]!, { ...idle, driven: 12, isLost: true }),
    /** Somebody has pressed the red button on the robot of "demo". */
    'emergency-stop': ({ robots }) => Object.assign(robots[0]!, { state: STATE.emergencyStop }),
    /** The same, and its wheels have been freed, so that it can be pushed by hand. */
    pushed: ({ robots }) =>
      Object.assign(robots[0]!, { state: STATE.emergencyStop, isPushed: true }),
    /** The robot of "demo" is out of reach. */
    offline: ({ robots }) => Object.assign(robots[0]!, { ...idle, state: STATE.offline }),
    z7ozi: become('Q7_PRO'),
    r9arov: become('Q9_MINI'),
    /** The software of that robot offers all that there is. */
    'all-features': ({ robots }) => {
      robots[0]!.featureFlag = Object.values(FEATURE_FLAGS).reduce((word, bit) => word + bit);
    },
    /** That robot has neither a router nor line lasers. */
    plain: ({ robots }) => Object.assign(robots[0]!, { isPlain: true }),
    /** The software of that robot offers next to nothing. */
    'old-software': ({ robots }) => Object.assign(robots[0]!, { featureFlag: 0 }),
  },

  pass(world, seconds) {
    for (const robot of world.robots) {
      const map = mapOf(world, robot);
      if (!map) continue;
      if (robot.job && robot.taskSeconds === undefined) leaveJob(robot, map);
      live(robot, wayOf(robot, map), seconds);
    }
  },
};

/** What it does once nothing keeps it from it, until it is told more. */
export function standBy(robot: Robot) {
  if (robot.steering) robot.state = STATE.remoteControl;
  else robot.state = robot.taskSeconds === undefined ? STATE.idle : STATE.paused;
}

/** Ends an emergency stop, unless the robot is still pushed by hand; gives whether it has. */
export function resetStop(robot: Robot) {
  if (robot.isPushed) return false;
  if (robot.state === STATE.emergencyStop) standBy(robot);
  return true;
}

export const mapOf = (world: World, robot: Robot) =>
  world.maps.find((map) => map.id === robot.mapId);

/** Nothing without a map. */
export function placeOf(world: World, robot: Robot): Place | undefined {
  const map = mapOf(world, robot);
  return map && (robot.place ?? along(wayOf(robot, map), robot.driven));
}

export const isAtChargingPoint = (robot: Robot) => !robot.place && !robot.job && robot.driven === 0;

/** In metres on the robot's map and metres a second, as both sides send it; nothing without a map. */
export function poseOf(world: World, robot: Robot) {
  const place = placeOf(world, robot);
  if (!place) return;
  const { x, y, heading } = place;
  const zero = robot.mapBegins ?? { x: 0, y: 0 };
  return {
    position: { x: x - zero.x, y: y - zero.y, z: 0 },
    orientation: { x: 0, y: 0, z: Math.sin(heading / 2), w: Math.cos(heading / 2) },
    speed: isDriving(robot) ? SPEED : (robot.steering?.speed ?? 0),
  };
}
