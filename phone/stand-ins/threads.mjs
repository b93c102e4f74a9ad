import { createContext, runInContext, runInThisContext } from 'node:vm';
import { strip } from './engine.mjs';
import { HEADER, LAYOUT } from './views.mjs';

/**
 * What travels between the threads. Scripts see an empty record; the native side keeps how to build
 * the value on a thread.
 */
const parcels = new WeakMap();

function pack(build) {
  const parcel = { __serializableRef: true };
  parcels.set(parcel, build);
  return parcel;
}

const unpack = (parcel, thread) => parcels.get(parcel)?.(thread);

const packValue = (value) => pack(() => value);

/** Built anew each time it is unpacked, or once for each thread. */
function packBuilt(build, isKept) {
  if (!isKept) return pack(build);
  const built = new Map();
  return pack((thread) => {
    if (!built.has(thread)) built.set(thread, build(thread));
    return built.get(thread);
  });
}

/** A script engine with globals of its own. What it gets is built out of its own kinds of objects. */
class Thread {
  constructor(run) {
    this.run = run;
    this.realm = run('globalThis');
    this.list = run('(items) => [...items]');
    this.record = run('(fields) => ({ ...fields })');
  }

  unpackList(items) {
    return this.list(items.map((item) => unpack(item, this)));
  }

  unpackRecord(fields) {
    const entries = Object.entries(fields);
    return this.record(
      Object.fromEntries(entries.map(([name, parcel]) => [name, unpack(parcel, this)])),
    );
  }
}

/**
 * The script thread, which has the globals that this file runs in, and the UI thread. A function of the
 * UI thread goes there as a text, with copies of what it takes along.
 */
export function createThreads({ clock, report }) {
  const script = new Thread(runInThisContext);
  const context = createContext();
  const ui = new Thread((code, filename) => runInContext(code, context, { filename }));
  strip(ui.realm);

  /** Runs work on the UI thread: nothing there catches an error, so that it ends the app. */
  function runOnUi(work) {
    try {
      work();
      ui.realm.__callMicrotasks?.();
    } catch (error) {
      report(error);
    }
  }
  const laterOnUi = (work, delay) => {
    clock.set(() => runOnUi(work), delay);
  };

  /** The native side of the library, as the scripts of a thread see it. */
  const createWorklets = (home) => ({
    /** The library's own functions that build what arrives, each with its place and source map. */
    loadUnpackers(...texts) {
      for (let i = 0; i < texts.length; i += 3) ui.run(`(${texts[i]})()`);
    },

    createSerializableString: packValue,
    createSerializableNumber: packValue,
    createSerializableBoolean: packValue,
    createSerializableBigInt: packValue,
    createSerializableNull: () => packValue(null),
    createSerializableUndefined: () => packValue(undefined),
    createSerializableHostObject: packValue,
    createSerializableTurboModuleLike: (_, module) => packValue(module),
    createSerializableArrayBuffer: packValue,
    createSerializableArray: (items, isKept) =>
      packBuilt((thread) => thread.unpackList(items), isKept),
    createSerializableObject: (fields, isKept) =>
      packBuilt((thread) => thread.unpackRecord(fields), isKept),
    createSerializableWorklet: (fields, isKept) =>
      packBuilt((thread) => thread.realm.__valueUnpacker(thread.unpackRecord(fields)), isKept),
    createSerializableInitializer: (fields) =>
      packBuilt((thread) => thread.realm.__valueUnpacker(thread.unpackRecord(fields)), true),
    createSerializableMap: (keys, values) =>
      pack((thread) => {
        const entries = keys.map((key, i) => [unpack(key, thread), unpack(values[i], thread)]);
        return new thread.realm.Map(entries);
      }),
    createSerializableSet: (items) =>
      pack((thread) => new thread.realm.Set(thread.unpackList(items))),
    createSerializableRegExp: (pattern, flags) =>
      pack((thread) => new thread.realm.RegExp(pattern, flags)),
    createSerializableError: (name, message, stack) =>
      pack((thread) => Object.assign(new thread.realm.Error(message), { name, stack })),
    /** Elsewhere such a function can only be sent back, not called. */
    createSerializableNonWorkletFunction(work) {
      const parcel = pack((thread) => {
        if (thread === home) return work;
        const guard = thread.realm.__remoteFunctionUnpacker(work.name);
        parcels.set(guard, parcels.get(parcel));
        return guard;
      });
      return parcel;
    },
    createSerializableLEGACY(item) {
      if ('__workletHash' in item) return this.createSerializableWorklet(item);
      if ('__init' in item) return this.createSerializableInitializer(item);
      return this.createSerializableObject(item);
    },

    /** A value that lives on the UI thread; others ask for it. */
    createShareable(uiThread, initial, _isAtOnce, decorateHost, decorateGuest) {
      const host = packBuilt(
        () => ui.realm.__shareableHostUnpacker(unpack(initial, ui), unpack(decorateHost, ui)),
        true,
      );
      const parcel = pack((thread) =>
        thread === ui
          ? unpack(host, ui)
          : thread.realm.__shareableGuestUnpacker(uiThread, parcel, unpack(decorateGuest, thread)),
      );
      return parcel;
    },

    scheduleOnUI: (works) =>
      laterOnUi(() => {
        for (const work of unpack(works, ui)) work();
      }),
    scheduleOnRuntimeWithId: (_, work) => laterOnUi(() => unpack(work, ui)()),
    runOnUISync: (work) => unpack(unpack(work, ui)(), home),
    runOnRuntimeSyncWithId: (_, work) => unpack(unpack(work, ui)(), home),
    scheduleOnRN: (work, args) => {
      clock.set(() => unpack(work, script)(...(args ? unpack(args, script) : [])));
    },
    handlePromise: (settle, result) => {
      clock.set(() => unpack(settle, script)(unpack(result, script)));
    },
    reportFatalErrorOnJS: (message, stack) => report(Object.assign(new Error(message), { stack })),
    createWorkletRuntime: (name) => ({ name }),
    getStaticFeatureFlag: () => false,
    setDynamicFeatureFlag() {},
    getUIRuntimeHolder: () => ({}),
    getUISchedulerHolder: () => ({}),
  });

  const worklets = createWorklets(ui);
  const makers = Object.entries(worklets)
    .filter(([name]) => name.startsWith('createSerializable'))
    .map(([name, make]) => [`_${name}`, make]);
  const nothing = () => {};
  Object.assign(ui.realm, Object.fromEntries(makers), {
    global: ui.realm,
    __RUNTIME_KIND: 2,
    __RUNTIME_NAME: 'UI',
    _WORKLET: true,
    __DEV__: false,
    __workletsModuleProxy: worklets,
    performance: { now: () => clock.now },
    _toString: String,
    _createSerializableSynchronizable: (parcel) => parcel,
    __nativeRequestAnimationFrame: (draw) => laterOnUi(() => draw(clock.now), 16),
    /** Debug builds have it: the text of a function gets a name, by which its source can be found. */
    evalWithSourceUrl: ui.run,
    // What Reanimated adds.
    _getAnimationTimestamp: () => clock.now,
    _measure: () => ui.record({ ...LAYOUT, pageX: 0, pageY: HEADER }),
    _updateProps: nothing,
    _dispatchCommand: nothing,
    _notifyAboutProgress: nothing,
    _notifyAboutEnd: nothing,
    _setGestureState: nothing,
    _obtainProp: nothing,
    _maybeFlushUIUpdatesQueue: nothing,
  });

  return {
    install() {
      Object.assign(globalThis, {
        __RUNTIME_KIND: 1,
        _WORKLET: false,
        __workletsModuleProxy: createWorklets(script),
      });
      return true;
    },
    /** Tells a function of the UI thread what happened. */
    tellUi: (work, event) => runOnUi(() => unpack(work, ui)(clock.now, ui.record(event))),
  };
}
