import { startFleet } from './fleet';
import { startRobotApi, startRobotSocket } from './robot';
import {
  type AnswerRule,
  AnswerSwitch,
  type Connection,
  type Exchange,
  Journal,
  type Side,
} from './wire';
import { createWorld, type World } from './world';

export interface Simulators {
  fleet: { port: number; url: string };
  robot: { httpPort: number; socketPort: number };
  /** What the servers know; a test may change it at any time. */
  world: World;
  accounts: { fleet: Account[]; robot: Account };
  received: Journal;
  /** Websockets that clients hold open. */
  sockets: readonly Connection[];
  /** Refuses, delays or drops what comes next; returns its undo. */
  answer(rule: AnswerRule): () => void;
  /** Sends a frame to every open client of a side; returns how many got it. */
  push(side: Side, frame: object): number;
  stop(): Promise<void>;
}

export interface Account {
  name: string;
  password: string;
}

export interface SimulatorOptions {
  /** 0 takes a free port, as for the other two. */
  fleetPort?: number;
  robotHttpPort?: number;
  robotSocketPort?: number;
  scene?: string;
  host?: string;
}

export async function startSimulators({
  fleetPort = 28080,
  robotHttpPort = 29876,
  robotSocketPort = 29997,
  host = '127.0.0.1',
}: SimulatorOptions = {}): Promise<Simulators> {
  const world = createWorld();
  const exchange: Exchange = { received: new Journal(), answers: new AnswerSwitch(), sockets: [] };
  const started = await Promise.allSettled([
    startFleet(host, fleetPort, world, exchange),
    startRobotApi(host, robotHttpPort, world, exchange),
    startRobotSocket(host, robotSocketPort, exchange),
  ]);
  const servers = started.flatMap((s) => (s.status === 'fulfilled' ? [s.value] : []));
  const stop = async () => void (await Promise.all(servers.map((server) => server.stop())));
  const failed = started.find((s) => s.status === 'rejected');
  if (failed) {
    await stop();
    throw failed.reason;
  }
  const [fleet, robotApi, robotSocket] = servers as [Server, Server, Server];

  return {
    fleet: { port: fleet.port, url: `http://${host}:${fleet.port}/fleetapi` },
    robot: { httpPort: robotApi.port, socketPort: robotSocket.port },
    world,
    accounts: {
      fleet: world.users.map(({ username, password }) => ({ name: username, password })),
      robot: { name: world.robotUser.account, password: world.robotUser.password },
    },
    received: exchange.received,
    sockets: exchange.sockets,
    answer: (rule) => exchange.answers.add(rule),
    push(side, frame) {
      const clients = exchange.sockets.filter((socket) => socket.side === side);
      for (const client of clients) client.send(frame);
      return clients.length;
    },
    stop,
  };
}

type Server = Awaited<ReturnType<typeof startFleet>>;
