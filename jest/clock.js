// The time of a test passes only while the process has nothing to do, and then many times as fast: waiting
// costs next to nothing, and a busy machine changes nothing. Whatever is under way, also over the network,
// comes before the next timer.
const { eventLoopUtilization } = require('node:perf_hooks').performance;
const replaceTimers = require('./timers');

const HASTE = 25;

const real = { setTimeout, queueMicrotask };
let passed = 0;
let mark;
let alarm;

const began = Date.now();
const now = () => began + Math.floor(passed);
const timers = replaceTimers(now, wind);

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
