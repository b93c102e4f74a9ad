import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { i18n, resolveI18nText } from '@/locales';
import { standIns } from '@/platform/stand-ins';
import { pressAlertAction, useAppAlertStore } from '@/stores/feedback/alert';
import {
  connectToRobotWifi,
  findRobotAfterJoining,
  isRobotWifiSsid,
  resolveRobotWifiHotspotIp,
  toPlainIpv4,
  waitForRobotWifiConnection,
} from './discovery';

const SERIAL = '240501QRV04CA0017';
const OTHER = '240501QRV04CA0018';

// A part counts by its decimal digits, so '010' is 10 and 255 is the highest; signs, hex and empty
// parts are refused.
test.each([
  [' 10.42.0.1 ', '10.42.0.1'],
  ['010.042.0.255', '10.42.0.255'],
  ['10.42.0.256', null],
  ['10.42.0', null],
  ['10.42.0.1.1', null],
  ['10.42..1', null],
  ['10.42.0.+1', null],
  ['10.42.0.0x1', null],
])('the address "%s" is read as %s', (text, plain) => expect(toPlainIpv4(text)).toBe(plain));

// A match needs six digits, three letters, three letters or digits, a letter and four digits, then
// at most one R or A after an optional blank or underscore. Quotes, case and repeated blanks don't
// matter, so '  a' passes while '-R' and 'RA' fail.
test.each([
  [true, ['', 'R', '_R', ' R', 'A', '_A', '  a'].map((suffix) => SERIAL + suffix)],
  [true, [`"${SERIAL.toLowerCase()}_r"`]],
  [false, ['', SERIAL.slice(1), `X${SERIAL}`, `${SERIAL}B`, `${SERIAL}-R`, `${SERIAL}RA`]],
  [false, ['24050XQRV04CA0017', '240501QRV04C10017']],
])('a robot is told by the name of its network: %s', (expected, names) => {
  expect(names.filter((name) => isRobotWifiSsid(name) !== expected)).toEqual([]);
});

describe('looking for a robot at several addresses', () => {
  const servers: Server[] = [];
  const listen = async (host: string, port: number, status: number, delay: number) => {
    const server = createServer((_, response) => {
      setTimeout(() => response.writeHead(status).end(), delay);
    });
    servers.push(server);
    // Port 0 lets the system choose a free port, which is why the real one is returned.
    await new Promise<void>((done) => server.listen(port, host, done));
    return (server.address() as AddressInfo).port;
  };
  afterAll(() => {
    // close() only stops new connections; those still open, such as one waiting for its 5-second
    // answer, have to be cut as well.
    for (const server of servers) server.close().closeAllConnections();
  });

  test('the first in their order wins, whatever and whenever it answers', async () => {
    // One port is probed at every candidate, so the other servers must listen on the port that
    // this one was given.
    const probePort = await listen('127.0.0.2', 0, 401, 100);
    await listen('127.0.0.3', probePort, 200, 0);
    await listen('127.0.0.4', probePort, 200, 5000);
    const look = (...fallbackIps: string[]) =>
      resolveRobotWifiHotspotIp({ fallbackIps, probePort, probeTimeoutMs: 500 });

    expect(await look('127.0.0.4', '127.0.0.2', 'robot', '127.0.0.2', '127.0.0.3')).toMatchObject({
      robotIp: '127.0.0.2',
      matchedBy: 'probe',
      candidates: ['127.0.0.4', '127.0.0.2', '127.0.0.3'],
    });
    expect(await look('127.0.0.4')).toMatchObject({ robotIp: '127.0.0.4', matchedBy: 'fallback' });
    expect(await look('robot')).toMatchObject({ robotIp: null, matchedBy: 'none' });
  });
});

describe('reaching the robot that was scanned', () => {
  const { wifi } = standIns;
  let answering = false;

  beforeEach(() => {
    // Date is faked along with the timers, so the deadlines in the code under test move with the
    // advanced time.
    jest.useFakeTimers();
    jest.spyOn(globalThis, 'fetch').mockImplementation(async () => {
      if (!answering) throw new TypeError('nobody there');
      return new Response('{}');
    });
    answering = false;
    Object.assign(wifi, { network: null, off: null, inRange: null, joins: [] });
    wifi.permission = 'granted';
  });
  afterEach(() => jest.useRealTimers());

  // Takes a promise that is already running: 60 seconds go well past the 30 that
  // waitForRobotWifiConnection allows by default, so a wait that fails has ended too.
  async function outcome(reached: Promise<boolean>) {
    await jest.advanceTimersByTimeAsync(60_000);
    return reached;
  }

  // A name decides where it belongs to a robot. A building's network or a hidden name (null)
  // leaves the decision to the probe.
  test.each([
    ['on its own network', `${SERIAL}_R`, false, true],
    ["on another robot's, though an address answers", OTHER, true, false],
    ["on the building's, with an address that answers", 'Lobby', true, true],
    ["on the building's, without", 'Lobby', false, false],
    ['on a network whose name is hidden, with an address that answers', null, true, true],
  ])('%s', async (_, network, answers, reached) => {
    wifi.network = network;
    answering = answers;
    expect(await outcome(waitForRobotWifiConnection(SERIAL.toLowerCase()))).toBe(reached);
  });

  test('its network is joined by the name that it has, and only once', async () => {
    wifi.inRange = ['Lobby', `${SERIAL}_R`];
    const reach = () => outcome(connectToRobotWifi(` ${SERIAL.toLowerCase()} `));
    // The second call finds the phone on a matching network and returns before joinWifi, hence the
    // single entry in joins.
    expect(await reach()).toBe(true);
    expect(await reach()).toBe(true);
    expect(wifi.joins).toEqual([`${SERIAL}_R`]);
  });

  test('nobody is asked again about a network that is not there', async () => {
    wifi.inRange = [];
    expect(await outcome(connectToRobotWifi(SERIAL))).toBe(false);
    expect(wifi.joins).toHaveLength(1);
  });

  /** Of the question that comes up before the phone joins anything. */
  async function answer(key: string, isAbout?: RegExp) {
    // Not awaited here: the call stays pending until a button of the alert is pressed.
    const reached = connectToRobotWifi(SERIAL);
    // Advancing by nothing still lets pending promises run, which brings the alert up.
    await jest.advanceTimersByTimeAsync(0);
    const alert = useAppAlertStore.getState().currentAlert!;
    if (isAbout) expect(resolveI18nText(alert.message!, i18n.t)).toMatch(isAbout);
    // The obstacle has to be gone before the button is pressed, because confirming makes
    // connectToRobotWifi check everything again at once.
    wifi.off = null;
    if (wifi.permission !== 'open') wifi.permission = 'granted';
    await pressAlertAction(alert, alert.actions!.find((action) => action.key === key)!);
    return outcome(reached);
  }

  test.each([
    ['wifiOff', /^Switch on the phone's WiFi/],
    ['noWifi', /^The phone isn't connected/],
    ['locationOff', /^Switch on the phone's location/],
  ] as const)(
    'the user reads what to switch on (%s), and goes on from there',
    async (off, text) => {
      wifi.off = off;
      expect(await answer('cancel', text)).toBe(false);
      // answer() has cleared the obstacle, so it is set anew for the second run.
      wifi.off = off;
      expect(await answer('confirm', text)).toBe(true);
    },
  );

  test('an address that answers late is waited for, then guessed', async () => {
    const { signal } = new AbortController();
    let found: string | null | undefined;
    const look = () => void findRobotAfterJoining(signal).then((ip) => (found = ip));
    look();
    // The looks come every second until 10 seconds have passed; at 9 there is still no result, and
    // the look at 10 finds the answer.
    await jest.advanceTimersByTimeAsync(9000);
    expect(found).toBeUndefined();
    answering = true;
    await jest.advanceTimersByTimeAsync(1000);
    expect(found).toBe('127.0.0.1');

    answering = false;
    found = undefined;
    look();
    // Past the 10 seconds the first candidate is returned although nobody answered.
    await jest.advanceTimersByTimeAsync(11_000);
    expect(found).toBe('127.0.0.1');
  });

  test('the user hears why before the phone asks for the location, may refuse, and may think again', async () => {
    wifi.permission = 'open';
    expect(await answer('cancel')).toBe(false);
    expect(wifi.joins).toEqual([]);
    expect(await answer('confirm')).toBe(true);

    expect(standIns.settingsVisits).toBe(0);
  });

  test.each([
    ['denied', /^The location permission/],
    ['approximate', /^The precise location/],
  ] as const)(
    'whoever has the location %s allows it in the settings, and goes on',
    async (permission, text) => {
      // beforeEach doesn't reset this count, so each case starts it from zero itself.
      standIns.settingsVisits = 0;
      wifi.permission = permission;
      expect(await answer('cancel', text)).toBe(false);
      expect(standIns.settingsVisits).toBe(0);
      wifi.permission = permission;
      expect(await answer('confirm', text)).toBe(true);
      expect(standIns.settingsVisits).toBe(1);
    },
  );
});
