/**
 * A test has a time of its own: `now` tells it in ms, and `wind` hears of each new timer. The simulated servers
 * keep to it also while a test holds the app's timers still.
 */
module.exports = function replaceTimers(now, wind) {
  const timers = new Map();
  let lastId = 0;
  let closed = false;

  const start =
    (isApp, repeat) =>
    (call, delay, ...args) => {
      const ms = delay > 1 ? delay : 0;
      const id = ++lastId;
      const timer = {
        id,
        isApp,
        due: now() + ms,
        ring() {
          if (repeat) timer.due = now() + Math.max(1, ms);
          else timers.delete(id);
          call(...args);
        },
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
  const clockOf = (isApp) => ({
    setTimeout: start(isApp, false),
    setInterval: start(isApp, true),
    clearTimeout: end,
    clearInterval: end,
  });
  const app = clockOf(true);
  const servers = clockOf(false);

  const wait = (ms, value, { signal } = {}) =>
    new Promise((resolve, reject) => {
      const timer = servers.setTimeout(resolve, ms, value);
      signal?.addEventListener('abort', () => {
        end(timer);
        reject(signal.reason);
      });
    });
  jest.doMock('node:timers', () => servers);
  jest.doMock('node:timers/promises', () => ({ setTimeout: wait }));

  Object.assign(globalThis, app, {
    performance: { now },
    requestAnimationFrame: (draw) => app.setTimeout(() => draw(now()), 16),
    Date: class extends Date {
      static now = now;
      constructor(...given) {
        super(...(given.length ? given : [now()]));
      }
    },
  });

  // A page that closes ends its timers; Node would wait for the last toast to fade. This comes before the
  // `afterAll` of a test file, which can't wait for time to pass.
  afterAll(() => {
    closed = true;
    timers.clear();
  });
  return timers;
};
