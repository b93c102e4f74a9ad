// Time passes only once everything else is done, and then jumps to the next timer. So a run costs no more than
// the app's own work, and repeats exactly.
const replaceTimers = require('../jest/timers');

const { setImmediate } = globalThis;
const began = Date.UTC(2027, 0, 4, 8);
let passed = 0;
let isRunning = false;
const timers = replaceTimers(() => began + Math.floor(passed), run);

const phone = {
  /** The app stands still, while all else goes on. */
  isAsleep: false,
  /** @type {(error: Error) => void} Hears of one that leaves a timer. */
  fail: () => {},
};

const isSooner = (one, other) => (one.due - other.due || one.id - other.id) < 0;

async function run() {
  if (isRunning) return;
  isRunning = true;
  while (timers.size > 0) {
    for (let i = 0; i < 3; i++) await new Promise((done) => setImmediate(done));
    let next;
    for (const timer of timers.values()) {
      const rings = !(timer.isApp && phone.isAsleep);
      if (rings && (!next || isSooner(timer, next))) next = timer;
    }
    if (!next) continue;
    passed = Math.max(passed, next.due - began);
    try {
      next.ring();
    } catch (error) {
      phone.fail(error);
    }
  }
  isRunning = false;
}

module.exports = { phone };
