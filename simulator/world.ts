import { along, type FloorMap, floorMaps } from './maps';

export interface User {
  id: string;
  openid: string;
  username: string;
  password: string;
  /** "+", zone and number. */
  phone: string;
  mailbox: string;
  nike: string;
  avatar: string;
  /** "0" may only view, "3" may operate, "2" manages projects, "1" administers all. */
  role: string;
  projectIds: string[];
  /** Which notices are pushed to the user. */
  notices: { exceptionAlert: boolean; operationLog: boolean };
}

/** The codes in which both the fleet server and the robot give a robot's state. */
export const STATE = {
  offline: 0,
  idle: 1,
  working: 2,
  returning: 3,
  paused: 4,
  charging: 9,
} as const;

export const MODELS = {
  Q7: { productCode: '00', typeCode: 'Q7', typeName: 'Q7' },
  Q7_PRO: { productCode: '02', typeCode: 'Q7_pro', typeName: 'Q7 Pro' },
  Q9_MINI: { productCode: '04', typeCode: 'Q9_mini', typeName: 'Q9 mini' },
};

export interface Robot {
  id: string;
  /** The characters at 9 and 10 are the product code. */
  serial: string;
  name: string;
  model: keyof typeof MODELS;
  projectId: string;
  mapId: string;
  state: number;
  /** Percent, as the two tanks. */
  battery: number;
  freshWater: number;
  sewageWater: number;
  /** Metres driven along its map's way round. */
  driven: number;
  /** Cleans along the left edge of a wall; else along the right one. */
  leftEdge: boolean;
  /** Seconds that the running task has taken; nothing without a task. */
  taskSeconds?: number;
  /** `openid` of who has it as the current robot, or "". */
  userOpenid: string;
}

export interface Notice {
  robotId: string;
  /** 2 operation log, 3 fault alarm. */
  category: 2 | 3;
  msg: string;
  /** Milliseconds. */
  timestamp: number;
  read: boolean;
}

export interface RobotUser {
  account: string;
  password: string;
}

export interface World {
  /** Whether robots drive on and report by themselves. A test that counts frames turns it off. */
  live: boolean;
  users: User[];
  projects: { id: string; name: string }[];
  maps: FloorMap[];
  robots: Robot[];
  notices: Notice[];
  /** Token to `openid`. */
  sessions: Map<string, string>;
  /** The code that every SMS and e-mail "brings". */
  verifyCode: string;
  /** Who was sent a code: phone number or e-mail address, to the code's purpose. */
  codesSent: Map<string, string>;
  /** Pictures that users uploaded, by file name. */
  uploads: Map<string, { type: string; bytes: Buffer }>;
  /** The one whose own network the phone may be on. */
  localRobotId: string;
  robotUser: RobotUser;
  robotToken: string;
}

const SPEED = 0.6; // metres a second
const MINUTE = 60_000;

function user(id: string, username: string, role: string, projectIds: string[]): User {
  return {
    id,
    openid: `openid-${username}`,
    username,
    password: username,
    phone: `+861380000000${id}`,
    mailbox: `${username}@example.com`,
    nike: username,
    avatar: '',
    role,
    projectIds,
    notices: { exceptionAlert: true, operationLog: false },
  };
}

export function createWorld(): World {
  return {
    live: true,
    users: [
      user('1', 'demo', '1', ['1', '2']),
      user('2', 'manager', '2', ['1']),
      user('3', 'operator', '3', ['1']),
      user('4', 'viewer', '0', ['1']),
    ],
    projects: [
      { id: '1', name: 'Station' },
      { id: '2', name: 'Shopping centre' },
      { id: '3', name: 'Museum' },
    ],
    maps: floorMaps(),
    robots: [
      {
        id: '101',
        serial: '230101DRQ00AA0001',
        name: 'Lobby robot',
        model: 'Q7',
        projectId: '1',
        mapId: '11',
        state: STATE.working,
        battery: 76,
        freshWater: 80,
        sewageWater: 20,
        driven: 0,
        leftEdge: true,
        taskSeconds: 540,
        userOpenid: 'openid-demo',
      },
      {
        id: '102',
        serial: '230102DRZ02AA0002',
        name: 'Office robot',
        model: 'Q7_PRO',
        projectId: '1',
        mapId: '12',
        state: STATE.working,
        battery: 48,
        freshWater: 35,
        sewageWater: 60,
        driven: 5,
        leftEdge: true,
        taskSeconds: 1260,
        userOpenid: 'openid-operator',
      },
      {
        id: '103',
        serial: '230103DRR04AA0003',
        name: 'Car park robot',
        model: 'Q9_MINI',
        projectId: '2',
        mapId: '13',
        state: STATE.returning,
        battery: 12,
        freshWater: 5,
        sewageWater: 95,
        driven: 30,
        leftEdge: true,
        userOpenid: '',
      },
    ],
    notices: Array.from({ length: 48 }, (_, i) => ({
      robotId: ['101', '102', '103'][i % 3]!,
      category: i % 2 ? 3 : 2,
      msg: i % 2 ? 'The sewage tank is full' : 'Task "Morning round" started',
      timestamp: Date.now() - i * i * 7 * MINUTE,
      read: i > 5,
    })),
    sessions: new Map(),
    verifyCode: '123456',
    codesSent: new Map(),
    uploads: new Map(),
    localRobotId: '101',
    robotUser: { account: 'demo', password: 'demo' },
    robotToken: '',
  };
}

export const mapOf = (world: World, robot: Robot) =>
  world.maps.find((map) => map.id === robot.mapId);

/** Lets robots that are on their way drive on. */
export function moveRobots(world: World, seconds: number) {
  for (const robot of world.robots) {
    if (robot.state === STATE.working || robot.state === STATE.returning) {
      robot.driven += SPEED * seconds;
    }
    if (robot.state === STATE.working && robot.taskSeconds !== undefined) {
      robot.taskSeconds += seconds;
    }
  }
}

/** In metres on the robot's map, as both sides send it; nothing without a map. */
export function poseOf(world: World, robot: Robot) {
  const map = mapOf(world, robot);
  if (!map) return;
  const { x, y, heading } = along(map.round, robot.driven);
  return {
    position: { x, y, z: 0 },
    orientation: { x: 0, y: 0, z: Math.sin(heading / 2), w: Math.cos(heading / 2) },
  };
}
