// The time of a test passes only while the process has nothing to do, and then many times as fast: waiting
// costs next to nothing, and a busy machine changes nothing. Whatever is under way, also over the network,
// comes before the next timer.
const { eventLoopUtilization } = require('node:perf_hooks').performance;

const HASTE = 25;

const real = { setTimeout, queueMicrotask };
const timers = new Map();
let lastId = 0;
let passed = 0;
let mark;
let alarm;
let closed = false;

const began = Date.now();
const now = () => began + Math.floor(passed);

function ring() {
  alarm = undefined;
  if (timers.size === 0) return;
  const next = Math.min(...[...timers.values()].map(({ due }) => due));
  const { idle, active } = eventLoopUtilization(mark);
  if (active < 0.2) passed += Math.min(idle * HASTE, Math.max(1, next - now()));
  const isDue = ({ due }) => due <= now();
  run([...timers.values()].filter(isDue).sort((one, other) => one.due - other.due));
}

/** One after another, each with all that follows from it at once. */
function run([timer, ...others]) {
  if (!timer) return wind();
  if (!timers.has(timer.id)) return run(others);
  if (timer.every) timer.due = now() + timer.every;
  else timers.delete(timer.id);
  try {
    timer.ring();
  } finally {
    real.queueMicrotask(() => process.nextTick(run, others));
  }
}

function wind() {
  if (alarm || timers.size === 0) return;
  mark = eventLoopUtilization();
  alarm = real.setTimeout(ring, 1);
}

const start =
  (repeat) =>
  (call, delay, ...args) => {
    const ms = delay > 1 ? delay : 0;
    const id = ++lastId;
    const timer = {
      id,
      due: now() + ms,
      every: repeat && Math.max(1, ms),
      ring: () => call(...args),
      ref: () => timer,
      unref: () => timer,
      hasRef: () => true,
      [Symbol.toPrimitive]: () => id,
    };
    if (!closed) timers.set(id, timer);
    wind();
    return timer;
  };

const end = (timer) => void timers.delete(timer?.id ?? Number(timer));

const clock = {
  setTimeout: start(false),
  setInterval: start(true),
  clearTimeout: end,
  clearInterval: end,
};

const wait = (ms, value, { signal } = {}) =>
  new Promise((resolve, reject) => {
    const timer = clock.setTimeout(resolve, ms, value);
    signal?.addEventListener('abort', () => {
      end(timer);
      reject(signal.reason);
    });
  });

Object.assign(globalThis, clock, {
  performance: { now },
  requestAnimationFrame: (draw) => clock.setTimeout(() => draw(now()), 16),
  Date: class extends Date {
    static now = now;
    constructor(...given) {
      super(...(given.length ? given : [now()]));
    }
  },
});

// The simulated servers keep to it also while a test holds its own timers still.
jest.doMock('node:timers', () => clock);
jest.doMock('node:timers/promises', () => ({ setTimeout: wait }));

// A page that closes ends its timers; Node would wait for the last toast to fade. This comes before the
// `afterAll` of a test file, which can't wait for time to pass.
afterAll(() => {
  closed = true;
  timers.clear();
});
