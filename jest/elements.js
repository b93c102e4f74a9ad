// Looking at the screen is what tests do most, and what they wait with.
const { act, create } = require('react-test-renderer');

let sample;
act(() => {
  sample = create(require('react').createElement('View'));
});
const element = Object.getPrototypeOf(sample.root);
act(() => sample.unmount());

// A matcher that fails prints the element, and would take seconds for all that React ties to it, at each
// try of a `waitFor`.
const textOf = (node) => (typeof node === 'string' ? node : node.children.map(textOf).join(' '));
element.toJSON = function describe() {
  const name = this.type?.displayName ?? this.type?.name ?? this.type;
  try {
    return `<${name}> ${textOf(this)}`;
  } catch {
    return `<${name}>, no longer drawn`;
  }
};

// Each look at an element would walk up to the root, to find what React has drawn last.
let drawing = {};
const tools = globalThis.__REACT_DEVTOOLS_GLOBAL_HOOK__;
const { onCommitFiberRoot } = tools;
tools.onCommitFiberRoot = (renderer, root, ...others) => {
  drawing = { root, drawn: root.current };
  onCommitFiberRoot(renderer, root, ...others);
};
// It is told after the layout effects, and these find the new elements already.
const isAhead = () => drawing.root?.current !== drawing.drawn;
const { _currentFiber } = element;
const { get: childrenOf } = Object.getOwnPropertyDescriptor(element, 'children');
element._currentFiber = function () {
  if (this.seenIn !== drawing || isAhead()) {
    this.seen = _currentFiber.call(this);
    this.seenChildren = undefined;
    this.seenIn = drawing;
  }
  return this.seen;
};
Object.defineProperty(element, 'children', {
  get() {
    this._currentFiber();
    this.seenChildren ??= Object.freeze(childrenOf.call(this));
    return this.seenChildren;
  },
});

// A search by name makes some sixty functions for each element that it comes to.
const mockQueries = new WeakMap();
jest.mock('@testing-library/react-native/build/within', () => {
  const { within } = jest.requireActual('@testing-library/react-native/build/within');
  const remembered = (one) => {
    if (!mockQueries.has(one)) mockQueries.set(one, within(one));
    return mockQueries.get(one);
  };
  return { within: remembered, getQueriesForElement: remembered };
});
