import WebSocket from 'ws';
import { Realtime_WS } from '@/api/realtime';
import { Realtime_WS as Robot_WS } from '@/api-locale/realtime';
import { myServerUrlObj } from '@/config/servers';
import { useApiConfigStore } from '@/stores/locale/api-config-store';
import { type Simulators, startSimulators } from '.';

/** The app knows the robot's usual ports alone: they lead to where the simulated one listens. */
let portOf = (usual: string) => usual;
const lead = (address: string) =>
  address.replace(/(?<=:)(29876|29997)(?=\/)/, (port) => portOf(port));

/** Like a browser's: an error that nobody listens to ends nothing. */
class BrowserSocket extends WebSocket {
  constructor(address: string) {
    super(lead(address));
    this.on('error', () => {});
  }
}

const { fetch } = globalThis;

const started: Simulators[] = [];

/** Both simulators on free ports until the file's tests end, and the app's addresses pointed at them. */
export async function startForApp(): Promise<Simulators> {
  // Node 20 has no websocket of its own, and React Native's has no native side here.
  globalThis.WebSocket = BrowserSocket as unknown as typeof globalThis.WebSocket;
  globalThis.fetch = (address, request) => fetch(lead(String(address)), request);
  const sim = await startSimulators({ fleetPort: 0, robotHttpPort: 0, robotSocketPort: 0 });
  started.push(sim);
  portOf = (usual) => `${usual === '29876' ? sim.robot.httpPort : sim.robot.socketPort}`;
  pointAt(sim);
  return sim;
}

/** The same for the tests of one file; each begins with fresh servers. */
export function launchSimulators(): Simulators {
  const sim = {} as Simulators;
  beforeAll(async () => {
    // Servers answer when they like: React need not wait for a test to announce that.
    Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
    Object.assign(sim, await startForApp());
  });
  beforeEach(() => sim.reset());
  afterAll(async () => {
    // Else the app would look for its server forever, and the test never end.
    Realtime_WS.end();
    Robot_WS.end();
    await Promise.all(started.map((each) => each.stop()));
  });
  return sim;
}

export function pointAt(sim: Simulators) {
  const { url } = sim.fleet;
  myServerUrlObj.baseHttpUrl = url;
  myServerUrlObj.baseHost = new URL(url).origin;
  myServerUrlObj.baseWsUrl = `${url.replace('http', 'ws')}/websocketapp`;
  useApiConfigStore.getState().setBaseHttpUrl('127.0.0.1');
}
