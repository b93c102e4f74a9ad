// npx tsx phone/run.mjs FOLDER: goes through the bundles there as phones would
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { Worker } from 'node:worker_threads';
import { getConfig } from 'expo/config';
import { root } from '../scripts/files.mjs';
import { Bundle } from './bundle.mjs';
import { readNativeNames } from './native-names.mjs';
import { startServers } from './servers.mjs';

/** Without a word from a phone for so long (ms), it hangs. Other work may keep the machine busy. */
const LONGEST_SILENCE = 120_000;

/**
 * Over the fleet server, and on the robot's own network. Each begins with a map and its editors: later
 * the robot may have been sent to work, which locks them.
 */
const journeys = [
  { home: '/', first: '/map-page', isOurs: (address) => !address.startsWith('/pages-locale/') },
  {
    home: '/pages-locale/home',
    first: '/pages-locale/map-page?mapId=11',
    isOurs: (address) => address.startsWith('/pages-locale/'),
  },
];

const addresses = readdirSync(join(root, 'routes'), { recursive: true })
  .filter((file) => /(^|\/)[^_+/]*\.tsx$/.test(file))
  .map((file) => `/${file}`.replace(/\/\([^)]*\)|\/index(?=\.)|\.tsx$/g, '') || '/')
  .sort();

const pathOf = (address) => address.split('?')[0];

const { exp: manifest } = getConfig(root, { isPublicConfig: true });

/** What would end or harm the app, each thing once, with where it was first seen. */
const faults = new Map();
/** Whether all is well there, by system and address. */
const pages = new Map();

function addFault(bundle, page, { harm, message, stack }) {
  pages.set(`${bundle.system} ${page}`, false);
  const key = [`${harm}: ${message}`, ...bundle.placesIn(stack)].join('\n    ');
  if (!faults.has(key)) faults.set(key, `${bundle.system} ${page}`);
}

/** Opens a phone that goes to the addresses; gives those that are left when its app has ended on the way. */
async function open(bundle, native, home, wanted) {
  const { system, file } = bundle;
  const { storage, connect, stop } = await startServers(system, home !== '/');
  const phone = new Worker(new URL('phone.mjs', import.meta.url), {
    workerData: { system, file, native, manifest, home, addresses: wanted, storage },
    // What reads TypeScript out here doesn't exist on a phone.
    execArgv: [],
  });
  connect(phone);
  const visited = new Set();
  let page = home;
  const silence = setTimeout(() => {
    addFault(bundle, page, { harm: 'the app hangs', message: 'no sign of life' });
    phone.terminate();
  }, LONGEST_SILENCE);
  phone.on('message', ({ visiting, fault }) => {
    silence.refresh();
    if (visiting) {
      page = visiting;
      visited.add(page);
      const key = `${system} ${page}`;
      pages.set(key, pages.get(key) ?? true);
    }
    if (fault) addFault(bundle, page, fault);
  });
  await new Promise((ended, failed) => phone.on('exit', ended).on('error', failed));
  clearTimeout(silence);
  await stop();
  return wanted.filter((address) => !visited.has(pathOf(address)));
}

async function travel(bundle, native, { home, first, isOurs }) {
  let left = [first, ...addresses.filter(isOurs)];
  while (left.length > 0) {
    const before = left.length;
    left = await open(bundle, native, home, left);
    if (left.length < before) continue;
    // It doesn't even start.
    for (const address of left) pages.set(`${bundle.system} ${pathOf(address)}`, false);
    return;
  }
}

async function runOn(system) {
  const bundle = new Bundle(process.argv[2], system);
  const native = await readNativeNames(system);
  const [faultsOfAll] = await Promise.all([
    // No journey comes everywhere.
    bundle.compile(),
    ...journeys.map((journey) => travel(bundle, native, journey)),
  ]);
  for (const fault of faultsOfAll) addFault(bundle, 'as a whole', fault);
}

await Promise.all(['android', 'ios'].map(runOn));
for (const [fault, place] of faults) console.log(`${place}: ${fault}`);
const passed = [...pages.values()].filter(Boolean).length;
console.log(`${passed} passed, ${pages.size - passed} failed`);
