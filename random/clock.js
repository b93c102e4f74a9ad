// In the place of the project's own (jest/clock.js): time passes only once everything else is done, and then
// jumps to the next timer. So a run costs no more than the app's own work, and repeats exactly.
const real = { setImmediate, clearImmediate };
let ms = 0;
const began = Date.UTC(2027, 0, 4, 8);
const now = () => began + ms;
const timers = new Map();
let lastId = 0;
let closed = false;
let running = false;
const immediates = new Set();
/** The phone sleeps: nothing of the app runs, while the world goes on. */
let isFrozen = false;

globalThis.setImmediate = (call, ...args) => {
  const immediate = real.setImmediate(() => {
    immediates.delete(immediate);
    call(...args);
  });
  immediates.add(immediate);
  return immediate;
};
globalThis.clearImmediate = (immediate) => {
  immediates.delete(immediate);
  real.clearImmediate(immediate);
};

async function settle() {
  for (let quiet = 0; quiet < 3; quiet = immediates.size ? 0 : quiet + 1) {
    await new Promise((done) => real.setImmediate(done));
  }
}

async function run() {
  if (running) return;
  running = true;
  while (!closed) {
    await settle();
    let next;
    for (const timer of timers.values()) {
      if (isFrozen && timer.ofApp) continue;
      if (!next || timer.due < next.due || (timer.due === next.due && timer.id < next.id))
        next = timer;
    }
    if (!next) break;
    ms = Math.max(ms, next.due);
    if (next.every) next.due = ms + next.every;
    else timers.delete(next.id);
    try {
      next.ring();
    } catch (error) {
      if (next.ofApp) globalThis.simFailed?.(error);
      else globalThis.simWrong?.(error);
    }
  }
  running = false;
}

const start =
  (ofApp, repeat) =>
  (call, delay, ...args) => {
    const wait = delay > 1 ? Math.ceil(delay) : repeat ? 1 : 0;
    const id = ++lastId;
    const timer = {
      id,
      ofApp,
      due: ms + wait,
      every: repeat && wait,
      ring: () => call(...args),
      ref: () => timer,
      unref: () => timer,
      hasRef: () => true,
      [Symbol.toPrimitive]: () => id,
    };
    if (!closed) timers.set(id, timer);
    run();
    return timer;
  };
const end = (timer) => void timers.delete(timer?.id ?? Number(timer));
const clockOf = (ofApp) => ({
  setTimeout: start(ofApp, false),
  setInterval: start(ofApp, true),
  clearTimeout: end,
  clearInterval: end,
});
const world = clockOf(false);

Object.assign(globalThis, clockOf(true), {
  performance: { now: () => ms + 1e6 },
  requestAnimationFrame: (draw) => globalThis.setTimeout(() => draw(now()), 16),
  cancelAnimationFrame: end,
  Date: class extends Date {
    static now = now;
    constructor(...given) {
      super(...(given.length ? given : [now()]));
    }
  },
  simClock: {
    ...world,
    now: () => ms,
    freeze: (frozen) => {
      isFrozen = frozen;
      run();
    },
    isFrozen: () => isFrozen,
  },
});

const wait = (delay, value, { signal } = {}) =>
  new Promise((resolve, reject) => {
    const timer = world.setTimeout(resolve, delay, value);
    signal?.addEventListener('abort', () => {
      end(timer);
      reject(signal.reason);
    });
  });
jest.doMock('node:timers', () => world);
jest.doMock('node:timers/promises', () => ({ setTimeout: wait }));

afterAll(() => {
  closed = true;
  timers.clear();
});

// How often React has drawn anything anew.
globalThis.simDrawn = { count: 0 };
const tools = globalThis.__REACT_DEVTOOLS_GLOBAL_HOOK__;
if (tools) {
  const { onCommitFiberRoot } = tools;
  tools.onCommitFiberRoot = (...all) => {
    globalThis.simDrawn.count++;
    onCommitFiberRoot?.(...all);
  };
}
