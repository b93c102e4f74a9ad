// Knows every store that is made, for `openApp`: an app that starts has fresh ones.
const mockStores = new Set();

jest.mock('zustand/vanilla', () => {
  const vanilla = jest.requireActual('zustand/vanilla');
  const createStore = (begin) => {
    if (!begin) return createStore;
    const store = vanilla.createStore(begin);
    mockStores.add(store);
    return store;
  };
  return { ...vanilla, createStore };
});

globalThis.resetStores = () => {
  for (const store of mockStores) store.setState(store.getInitialState(), true);
};
