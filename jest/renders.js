// Counts in `renders` how often React has drawn anything anew, as React's own tools would learn of it.
globalThis.renders = 0;
globalThis.__REACT_DEVTOOLS_GLOBAL_HOOK__ = {
  supportsFiber: true,
  renderers: new Map(),
  on() {},
  off() {},
  inject: () => 1,
  onCommitFiberRoot() {
    globalThis.renders += 1;
  },
  onCommitFiberUnmount() {},
  onPostCommitFiberRoot() {},
};
