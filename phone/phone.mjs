// One phone, in a thread of its own: what is global here becomes what the app finds.
import { readFileSync } from 'node:fs';
import process from 'node:process';
import { runInThisContext } from 'node:vm';
import { parentPort, workerData } from 'node:worker_threads';
import { createAbilities } from './stand-ins/abilities.mjs';
import { App } from './stand-ins/app.mjs';
import { Clock } from './stand-ins/clock.mjs';
import { strip } from './stand-ins/engine.mjs';
import { Fingers } from './stand-ins/fingers.mjs';
import { createModules, Emitter } from './stand-ins/native-modules.mjs';
import { Network } from './stand-ins/network.mjs';
import { createThreads } from './stand-ins/threads.mjs';
import { Views } from './stand-ins/views.mjs';
import { walk } from './walk.mjs';

const { file, native } = workerData;
const tell = (news) => parentPort.postMessage(news);

/** `harm` is what a user would see of it. */
function report(error, harm = 'the app ends') {
  // Errors of the UI thread are of another kind than this thread's.
  const { name, message, stack } = error?.stack ? error : new Error(error);
  const [firstLine] = `${name}: ${message}`.split('\n');
  tell({ fault: { harm, message: firstLine, stack } });
}

/** An app that catches its own mistakes and logs them doesn't do what it should. */
const isMistake = (text) =>
  /is not a function|is not defined|Cannot (read|set|destructure)/.test(text);

/** What the app offers the native side, by name. */
const callable = {};
const tellApp = (event, news) =>
  clock.run(() => callable.RCTDeviceEventEmitter().emit(event, news));

const network = new Network(tellApp);
const clock = new Clock(() => network.isWaiting, report);
strip(globalThis);
const threads = createThreads({ clock, report });
const views = new Views(clock, native.views, (message) =>
  tell({ fault: { harm: 'the app ends', message } }),
);
const fingers = new Fingers(tellApp, threads.tellUi);
const abilities = createAbilities({ ...workerData, clock, views, network, threads, fingers });
const modules = createModules(native.react, abilities.react, report);

const ofReactNative = {
  RN$Bridgeless: true,
  RN$registerCallableModule: (name, get) => {
    callable[name] = get;
  },
  RN$handleException: (error, isFatal) => {
    report(error, isFatal ? undefined : 'an error is logged');
    return true;
  },
  RN$LegacyInterop_UIManager_getConstants: () => ({}),
  RN$LegacyInterop_UIManager_getConstantsForViewManager: () => ({}),
  RN$LegacyInterop_UIManager_getDefaultEventTypes: () => ({}),
  __turboModuleProxy: (name) => modules[name] ?? null,
  nativeModuleProxy: modules,
  nativeFabricUIManager: views.manager,
  nativePerformanceNow: () => clock.now,
  nativeLoggingHook: (text) => {
    if (isMistake(text)) report(text, 'something is not done');
  },
  HermesInternal: { hasPromise: () => true, getRuntimeProperties: () => ({}) },
};

const timers = {
  setTimeout: (work, delay, ...args) => clock.set(() => work(...args), delay),
  setInterval: (work, delay, ...args) => clock.set(() => work(...args), delay, delay || 1),
  requestAnimationFrame: (work) => clock.set(() => work(clock.now), 16),
  clearTimeout: (id) => clock.clear(id),
  clearInterval: (id) => clock.clear(id),
  cancelAnimationFrame: (id) => clock.clear(id),
};

const ofExpo = {
  expo: {
    EventEmitter: Emitter,
    NativeModule: class extends Emitter {},
    SharedObject: class extends Emitter {},
    SharedRef: class extends Emitter {},
    modules: createModules(native.expo, abilities.expo, report, () => new Emitter()),
    getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
    uuidv4: () => '00000000-0000-4000-8000-000000000000',
  },
};

Object.assign(globalThis, ofReactNative, timers, ofExpo);
process.on('unhandledRejection', (error) => report(error, 'something is not done'));
const bundle = readFileSync(file, 'utf8');
clock.run(() => runInThisContext(bundle, { filename: 'app' }));
clock.run(() => callable.AppRegistry().runApplication('main', { rootTag: 1, initialProps: {} }));

await clock.pass(4000);
// An app that ends at its start shows nothing.
if (views.all().length > 0) {
  const app = new App(bundle);
  await walk({ ...workerData, app, clock, views, network, fingers, tell, tellApp });
}
parentPort.close();
