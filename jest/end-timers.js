// A page that closes ends its timers; Node would wait for the last toast to fade.
const { setTimeout: start } = globalThis;
const timers = new Set();

globalThis.setTimeout = (...args) => {
  const timer = start(...args);
  timers.add(timer);
  return timer;
};

afterAll(() => {
  for (const timer of timers) clearTimeout(timer);
});
