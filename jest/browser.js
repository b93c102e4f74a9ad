// What the browser's twins of the storages stand on; Node has none of its own.
for (const name of ['localStorage', 'sessionStorage']) {
  const items = new Map();
  const storage = {
    getItem: (key) => items.get(key) ?? null,
    setItem: (key, value) => void items.set(key, String(value)),
    removeItem: (key) => void items.delete(key),
    clear: () => items.clear(),
  };
  Object.defineProperty(globalThis, name, { value: storage, configurable: true });
}

// No test looks for a robot on another machine. Only tests have this: a setting of the same name for all of
// Jest would count as one of the app that the browser runs build.
process.env.APP_MANIFEST = JSON.stringify({ extra: { robotAddresses: '127.0.0.1' } });
