// From the module, not the global: a test's fake timers must not stop the robots.
import { clearInterval, setInterval } from 'node:timers';
import { control, type Simulators } from './control';
import { AnswerSwitch, type Exchange, Journal, type Side } from './exchange';
import { report } from './family';
import { fleetFamilies, startFleet } from './fleet';
import { raise } from './fleet/message';
import { robotFamilies, startRobotApi, startRobotSocket } from './robot';
import { openScene, passTime } from './world';

export type { Account, Simulators } from './control';

interface SimulatorOptions {
  /** 0 takes a free port; so do the other two. */
  fleetPort?: number;
  robotHttpPort?: number;
  robotSocketPort?: number;
  scene?: string;
  host?: string;
}

const STEP = 200; // ms

/**
 * Opens the scene, then starts the fleet server and the robot's two, which share one world and one
 * exchange. It resolves only when all three listen; if one fails, the others are stopped and its
 * error is thrown.
 */
export async function startSimulators({
  fleetPort = 28080,
  robotHttpPort = 29876,
  robotSocketPort = 29997,
  scene = 'default',
  host = '127.0.0.1',
}: SimulatorOptions = {}): Promise<Simulators> {
  const world = openScene(scene);
  const exchange: Exchange = { received: new Journal(), answers: new AnswerSwitch(), sockets: [] };
  const { received, answers, sockets } = exchange;

  // Looked up anew on each call, as the sockets change while the servers run.
  const clientsOf = (side: Side) => sockets.filter((socket) => socket.side === side);

  const sim: Simulators = {
    fleet: { port: 0, url: '' },
    robot: { httpPort: 0, socketPort: 0 },
    world,
    accounts: {
      fleet: world.users.map(({ username, password }) => ({ name: username, password })),
      robot: { name: world.robotUser.account, password: world.robotUser.password },
    },
    received,
    sockets,
    answer: (rule) => answers.add(rule),
    push(side, frame) {
      const clients = clientsOf(side);
      for (const client of clients) client.send(frame);
      return clients.length;
    },
    // Reports at once, as at time 0, without moving the clock or the world.
    tell: () => tell(0),
    raise: ({ robotId = '101', category = 3, msg = 'The sewage tank is full' } = {}) =>
      raise(world, clientsOf('fleet'), { robotId, category, msg }),
    reset(next = scene) {
      // Copied into the same object, because the servers and `sim` hold on to it; a new one would
      // leave them with the old scene.
      Object.assign(world, openScene(next));
      elapsed = 0;
      answers.clear();
      received.clear();
      for (const socket of sockets) socket.close();
    },
    async stop() {
      clearInterval(clock);
      await Promise.all(servers.map((server) => server.stop()));
    },
  };

  // The parameter hides the variable of the same name, so `tell(0)` does not touch the running
  // count.
  function tell(elapsed: number) {
    report(fleetFamilies, clientsOf('fleet'), world, elapsed);
    report(robotFamilies, clientsOf('robot'), world, elapsed);
  }

  let elapsed = 0;
  const clock = setInterval(() => {
    // While the world is not live, neither its time nor the reports move on.
    if (!world.live) return;
    // `passTime` gets seconds, 0.2 for each step, while `elapsed` counts milliseconds as the
    // reports' `every` does.
    passTime(world, STEP / 1000);
    elapsed += STEP;
    tell(elapsed);
  }, STEP);

  // `allSettled` waits for all three, so that after a failure the servers that did start are known
  // and can be stopped. `Promise.all` would reject without handing them over.
  const started = await Promise.allSettled([
    startFleet(host, fleetPort, world, exchange, (...asked) => control(sim, ...asked)),
    startRobotApi(host, robotHttpPort, world, exchange),
    startRobotSocket(host, robotSocketPort, world, exchange),
  ]);
  const servers = started.flatMap((s) => (s.status === 'fulfilled' ? [s.value] : []));
  const failed = started.find((s) => s.status === 'rejected');
  if (failed) {
    // Without this the clock and the open servers would keep the process running after the error.
    await sim.stop();
    throw failed.reason;
  }

  // Relies on the order of the starts above. With no failure, nothing was left out of `servers`,
  // so the three ports match their names.
  const [fleet, robotApi, robotSocket] = servers.map((server) => server.port) as [
    number,
    number,
    number,
  ];
  // Filled in only now, since a port asked for as 0 gets its number when the server listens.
  sim.fleet = { port: fleet, url: `http://${host}:${fleet}/fleetapi` };
  sim.robot = { httpPort: robotApi, socketPort: robotSocket };
  return sim;
}
