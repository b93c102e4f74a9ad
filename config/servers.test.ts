/**
 * Checks how the build's settings decide which servers are offered, which comes first and what
 * addresses result. The server module works this out as it loads, so each case writes its settings
 * to the environment first and then loads a private copy of the module.
 */
type Servers = typeof import('./servers');

/** The server choice of a build with these settings. */
function build(extra: object): Servers {
  process.env.APP_MANIFEST = JSON.stringify({ extra });
  let servers: Servers | undefined;
  // The callback gets its own module registry, so the module is evaluated anew; a plain require
  // would return the copy that an earlier case loaded.
  jest.isolateModules(() => {
    servers = require('./servers');
  });
  // The callback has run by now, which the compiler can't tell.
  return servers!;
}

afterEach(() => {
  delete process.env.APP_MANIFEST;
});

test.each([
  [undefined, 'test_server chinese_mainland Japan'],
  ['unheard of', 'test_server chinese_mainland Japan'],
  ['internal', 'test_server chinese_mainland Japan'],
  ['cn', 'chinese_mainland Japan'],
])('the build variant %s offers %s', (appVariant, offered) => {
  const { serverList, defaultServerCode } = build({ appVariant });
  expect(serverList.map(({ code }) => code).join(' ')).toBe(offered);
  expect(defaultServerCode).toBe(serverList[0]?.code);
});

test('a server whose address is left empty is the one of this machine', () => {
  const { myServerUrlObj } = build({ testServer: '' });
  expect(myServerUrlObj.baseHost).toBe('http://127.0.0.1:28080');
});

test('the addresses follow the chosen server', () => {
  const { myServerUrlObj, changeIp, getServerIpByCode } = build({
    appVariant: 'jp',
    chineseMainlandServer: '192.0.2.1',
    russiaServer: 'fleet.example',
  });
  // Reads the fields at each call, so the second expectation sees what changeIp wrote.
  const urls = () => Object.values({ ...myServerUrlObj });
  expect(urls()).toEqual([
    'http://192.0.2.1:28080/fleetapi',
    'http://192.0.2.1:28080',
    'ws://192.0.2.1:28080/fleetapi/websocketapp',
  ]);

  changeIp(getServerIpByCode('russia_server')!);
  expect(urls()).toEqual([
    'https://fleet.example/api/fleetapi',
    'https://fleet.example/api',
    'wss://fleet.example/api/fleetapi/websocketapp',
  ]);
  expect(getServerIpByCode('elsewhere')).toBeUndefined();
});
