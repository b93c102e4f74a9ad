/*
 * Answers the robot's network requests from `world`: the wireless networks, the two APN settings
 * and the phone-call settings. The handlers read and write `world` directly, so a GET shows what
 * an earlier POST or PUT stored. Joining a network records the choice and a countdown; whether the
 * robot counts as connected comes from `isOnWlan`, which both wifi GETs ask.
 */
import type { Family } from '../family';
import { ok, refuse } from '../wire';
import type { RobotUser } from '../world/local-robot';
import { isOnWlan, NETWORKS } from '../world/networks';

/**
 * The value `wlan.joining` starts from, set afresh by each accepted join, also when the same
 * network is joined again.
 */
const JOIN_SECONDS = 3;

export const networks: Family<RobotUser> = {
  signedIn: {
    'GET /wifi/wifiStatus': ({ world }) => {
      const joined = NETWORKS.find(({ mac }) => mac === world.wlan.joined);
      return ok({
        wifiStatus: world.wlan.on,
        connectedStatus: isOnWlan(world) ? '1' : '0',
        wifiName: joined?.wifiName ?? '',
      });
    },
    'GET /wifi/wifiList': ({ world }) =>
      ok(
        NETWORKS.map(({ password, ...network }) => ({
          ...network,
          connectedStatus: isOnWlan(world) && network.mac === world.wlan.joined ? 1 : 0,
          wifiPassword: world.wlan.passwords.get(network.mac) ?? '',
        })),
      ),
    'POST /wifi/connectWifi': ({ world: { wlan }, json }) => {
      const network = NETWORKS.find(({ mac }) => mac === json?.mac);
      if (!network) return refuse(400, 'The network is out of reach');
      // Compared before anything is written, so a failed attempt leaves the remembered passwords
      // and the joined network as they were.
      if (network.password !== json.wifiPassword) return refuse(400, 'The password is wrong');
      // The list request shows this remembered password and not the network's own, so a network
      // without an entry here shows an empty one.
      wlan.passwords.set(network.mac, network.password);
      Object.assign(wlan, { joined: network.mac, joining: JOIN_SECONDS });
      return ok();
    },
    'POST /wifi/controlWifi': ({ world: { wlan }, query }) => {
      wlan.on = query.wifiStaConnection === '1';
      // Turning the wifi off drops the choice of network but keeps the passwords. Turning it on
      // again joins nothing by itself.
      if (!wlan.on) wlan.joined = '';
      return ok();
    },
    'GET /wifi/router/version': () => ok({ version: '1.4' }),

    'GET /wifi/apnConf': ({ world }) => ok(world.apn.router),
    'POST /wifi/apnConf': ({ world, json }) => {
      world.apn.router = json;
      return ok();
    },
    'GET /network/cellular/apn': ({ world }) => ok(world.apn.cellular),
    'PUT /network/cellular/apn': ({ world, json }) => {
      world.apn.cellular = json;
      return ok();
    },
    'GET /network/apnAuthType': () => ok({ NONE: 0, PAP: 1, CHAP: 2, 'PAP or CHAP': 3 }),

    'GET /telCall/telCallConfig': ({ world }) => ok(world.telCalls),
    'POST /telCall/telCallConfig': ({ world, json }) => {
      // A missing or empty id makes a new entry: with two calls stored it becomes `call-3`. An id
      // that is sent is kept, and its old entry is replaced.
      const configId = json?.configId || `call-${world.telCalls.length + 1}`;
      const others = world.telCalls.filter((call) => call.configId !== configId);
      // The saved call moves to the front of the list, whether it is new or changed.
      world.telCalls = [{ ...json, configId }, ...others];
      return ok();
    },
    'DELETE /telCall/telCallConfig': ({ world, json }) => {
      world.telCalls = world.telCalls.filter(({ configId }) => configId !== json?.configId);
      return ok();
    },
  },
};
