import WebSocket from 'ws';
import { startSimulators } from '../simulator';
import { storedRobotSession, storedSession } from '../simulator/stored-session';
import { passTime } from '../simulator/world';

/** How far the robots get (s) from one report to the next. */
const STEP = 1;

/** A name of digits may come as a number: Android gets all names so, while the iPhones get texts. */
const withNumbers = (text) => text.replace(/"(\w*[nN]ame)":"[^"]*"/g, '"$1":42');

/** Servers for one phone, and what it has stored of a user who signed in on one of them. */
export async function startServers(system, isOnRobot) {
  const told = system === 'android' ? withNumbers : (text) => text;
  const simulators = await startSimulators({
    fleetPort: 0,
    robotHttpPort: 0,
    robotSocketPort: 0,
    scene: 'idle',
  });
  // Their time passes with the phone's: each run meets them in the same places.
  simulators.world.live = false;
  return {
    storage: {
      plain: { welcome_agreement_confirmed: '1', 'user-language': 'en_US' },
      secure: isOnRobot
        ? await storedRobotSession(simulators.robot.httpPort)
        : await storedSession(simulators.fleet.url, 'demo'),
    },
    connect: (phone) => connect(phone, simulators, told),
    stop: () => simulators.stop(),
  };
}

/** Answers what a phone asks of the network: at whatever address, one of its own servers. */
function connect(phone, simulators, told) {
  const { fleet, robot } = simulators;
  const ports = {
    28080: fleet.port,
    29876: robot.httpPort,
    29997: robot.socketPort,
    // Addresses of pictures name it.
    [fleet.port]: fleet.port,
  };
  const reach = (address) => {
    const url = new URL(address);
    // Nobody listens at the last port.
    return Object.assign(url, { hostname: '127.0.0.1', port: ports[url.port] ?? 1 });
  };

  async function request({ url, method, headers, body }) {
    try {
      const response = await fetch(reach(url), { method, headers, body });
      const isJson = response.headers.get('content-type')?.includes('json');
      return {
        status: response.status,
        _rawHeaders: [...response.headers],
        bytes: isJson
          ? new TextEncoder().encode(told(await response.text()))
          : new Uint8Array(await response.arrayBuffer()),
      };
    } catch (error) {
      return { error: error.message };
    }
  }

  const sockets = new Map();
  function openSocket(socket, url) {
    const tell = (event, news) => phone.postMessage({ socket, event, ...news });
    const connection = new WebSocket(reach(url));
    sockets.set(socket, connection);
    connection.on('open', () => tell('websocketOpen', { protocol: '' }));
    connection.on('message', (data) =>
      tell('websocketMessage', { type: 'text', data: told(`${data}`) }),
    );
    connection.on('error', ({ message }) => tell('websocketFailed', { message }));
    connection.on('close', (code, reason) =>
      tell('websocketClosed', { code, reason: `${reason}` }),
    );
  }

  async function report() {
    passTime(simulators.world, STEP);
    simulators.tell();
    const open = [...sockets.values()].filter(({ readyState }) => readyState === WebSocket.OPEN);
    await Promise.all(open.map(untilAllHasCome));
  }

  phone.on('message', async ({ id, asked, isReportDue, isAsleep, socket, url, text, isOver }) => {
    if (asked) phone.postMessage({ id, ...(await request(asked)) });
    if (isReportDue) {
      await report();
      phone.postMessage({ id });
    }
    if (isAsleep) {
      for (const connection of sockets.values()) connection.removeAllListeners('message');
      phone.postMessage({ id });
    }
    if (url) openSocket(socket, url);
    if (text) sockets.get(socket).send(text);
    if (isOver) sockets.get(socket).close();
  });
}

/** The answer to a ping comes after all that was sent before. */
const untilAllHasCome = (connection) =>
  new Promise((done) => {
    const end = () => {
      connection.off('pong', end).off('close', end);
      done();
    };
    connection.on('pong', end).on('close', end);
    connection.ping();
  });
