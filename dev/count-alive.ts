/**
 * Patches the page's CanvasKit so that making a picture, an image or a path builder raises a
 * counter and deleting it lowers the counter again. Each patch adds its own reversal to a list,
 * which stop runs through.
 */
type Released = { delete(): void };
type Maker = Record<string, (...values: unknown[]) => Released>;

/** Counts what is made for drawing from now on and not yet released. */
export function countAlive() {
  const kit = (globalThis as unknown as { CanvasKit: Record<string, unknown> }).CanvasKit;
  const alive = { picture: 0, image: 0, path: 0 };
  const count = (kind: keyof typeof alive, drawn: Released) => {
    const release = drawn.delete;
    drawn.delete = () => {
      alive[kind] -= 1;
      release.call(drawn);
    };
    alive[kind] += 1;
    return drawn;
  };
  const undo: (() => void)[] = [];
  const watch = (kind: keyof typeof alive, maker: unknown, name: string) => {
    const makers = maker as Maker;
    const make = makers[name]!;
    // Must not be an arrow function: the original needs the recorder or surface it was called on
    // as its this.
    makers[name] = function (...values) {
      return count(kind, make.apply(this, values));
    };
    undo.push(() => {
      makers[name] = make;
    });
  };
  const prototypeOf = (name: string) => (kit[name] as { prototype: unknown }).prototype;
  watch('picture', prototypeOf('PictureRecorder'), 'finishRecordingAsPicture');
  watch('image', kit, 'MakeImageFromEncoded');
  watch('image', prototypeOf('Surface'), 'makeImageSnapshot');
  const PathBuilder = kit.PathBuilder as new (...values: unknown[]) => Released;
  kit.PathBuilder = new Proxy(PathBuilder, {
    construct: (Builder, values) => count('path', new Builder(...values)),
  });
  undo.push(() => {
    kit.PathBuilder = PathBuilder;
  });
  const stop = () => {
    // Things counted earlier keep their patched delete, so the counters can still fall after this.
    for (const back of undo) back();
  };
  return { alive, stop };
}
