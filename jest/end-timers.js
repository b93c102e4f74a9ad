// A page that closes ends its timers; Node would wait for the last toast to fade.
const timers = new Set();
let closed = false;

for (const name of ['setTimeout', 'setInterval']) {
  const start = globalThis[name];
  globalThis[name] = (...args) => {
    const timer = start(...args);
    if (closed) clearTimeout(timer);
    else timers.add(timer);
    return timer;
  };
}

afterAll(() => {
  closed = true;
  for (const timer of timers) clearTimeout(timer);
});
