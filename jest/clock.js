// Waiting costs a test next to nothing: while the process has nothing to do, its clock runs a hundred
// times as fast. Whatever is under way, also over the network, still comes before the next timer.
const { eventLoopUtilization } = require('node:perf_hooks').performance;

const HASTE = 100;

const real = { Date, setTimeout, queueMicrotask };
const timers = new Map();
let lastId = 0;
let skipped = 0;
let mark;
let alarm;
let closed = false;

const now = () => real.Date.now() + Math.floor(skipped);

const firstDue = () => {
  let first;
  for (const timer of timers.values()) if (!first || timer.due < first.due) first = timer;
  return first;
};

function ring() {
  alarm = undefined;
  if (timers.size === 0) return;
  const { idle, active } = eventLoopUtilization(mark);
  if (active < 0.2) skipped += Math.max(0, Math.min(idle * HASTE, firstDue().due - now()));
  runDue(now());
}

/** One after another, each with all that follows from it at once. */
function runDue(until) {
  const timer = firstDue();
  if (!timer || timer.due > until) return wind();
  if (timer.every) timer.due = now() + timer.every;
  else timers.delete(timer.id);
  try {
    timer.run();
  } finally {
    real.queueMicrotask(() => process.nextTick(runDue, until));
  }
}

function wind() {
  if (alarm || timers.size === 0) return;
  mark = eventLoopUtilization();
  alarm = real.setTimeout(ring, 1);
}

const start =
  (repeat) =>
  (run, delay, ...args) => {
    const ms = Math.max(1, Number(delay) || 1);
    const id = ++lastId;
    const timer = {
      id,
      due: now() + ms,
      every: repeat && ms,
      run: () => run(...args),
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

// A page that closes ends its timers; Node would wait for the last toast to fade.
afterAll(() => {
  closed = true;
  timers.clear();
});
