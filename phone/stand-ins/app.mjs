/** What the module of the bundle exports in which a text stands. */
function exportsOf(bundle, text) {
  const start = bundle.indexOf(text);
  if (start < 0) throw new Error(`The bundle has no "${text}"`);
  const [, id] = /\n\},(\d+),\[/.exec(bundle.slice(start));
  return globalThis.__r(Number(id));
}

/** The app from inside: where it is, and what its map shows. */
export class App {
  #store;
  #scene;

  constructor(bundle) {
    this.router = exportsOf(bundle, 'exports.router = {').router;
    this.#store = exportsOf(bundle, 'exports.store = {').store;
    this.#scene = exportsOf(bundle, 'return sceneManager;').sceneManager;
  }

  get address() {
    return this.#store.getRouteInfo();
  }

  /** Where the middles of points, zones and plans are seen. */
  placesOnMap() {
    const { graphics, businessPoints, planningGraphics } = this.#scene;
    const { translateX, translateY, scale, rotation } = this.#scene.getSceneTransform();
    const [cos, sin] = [Math.cos(rotation) * scale, Math.sin(rotation) * scale];
    const things = [...graphics, ...businessPoints, ...planningGraphics];
    // Some have no place yet.
    const middles = things.map(middleOf).filter(({ x, y }) => Number.isFinite(x + y));
    return middles.map(({ x, y }) => ({
      x: translateX + x * cos - y * sin,
      y: translateY + x * sin + y * cos,
    }));
  }
}

function middleOf({ points, x, y, cx, cy, width = 0, height = 0 }) {
  if (!points) return { x: cx ?? x + width / 2, y: cy ?? y + height / 2 };
  const mean = (axis) => points.reduce((sum, point) => sum + point[axis], 0) / points.length;
  return { x: mean('x'), y: mean('y') };
}
