/*
 * Checks the map with live data on it: that replaced drawings are released, that a running plan is
 * hidden while a map loads, and that drawing stops under another screen. Each test opens its own
 * page and wraps functions of CanvasKit or its view API there, so that the page itself counts what
 * is made, released or drawn. Those wrappers go in after the map is shown and see nothing that
 * happened before.
 */
import type { workshop } from '../dev/SceneWorkshop';
import { ask, colorsAt, launchMap, settle } from './map';

const { app, openMap } = launchMap();

/** To run in the page: counts in `alive` what is made for drawing from now on and not yet released. */
const countAlive = `{
  globalThis.alive = { picture: 0, image: 0, path: 0 };
  const count = (kind, drawn) => {
    const release = drawn.delete;
    drawn.delete = () => {
      alive[kind] -= 1;
      release.call(drawn);
    };
    alive[kind] += 1;
    return drawn;
  };
  const watch = (kind, maker, name) => {
    const make = maker[name];
    maker[name] = function (...values) {
      return count(kind, make.apply(this, values));
    };
  };
  watch('picture', CanvasKit.PictureRecorder.prototype, 'finishRecordingAsPicture');
  watch('image', CanvasKit, 'MakeImageFromEncoded');
  watch('image', CanvasKit.Surface.prototype, 'makeImageSnapshot');
  CanvasKit.PathBuilder = new Proxy(CanvasKit.PathBuilder, {
    construct: (Builder, values) => count('path', new Builder(...values)),
  });
}`;

/** Runs in the page. */
async function replaceAll({ sceneManager, live }: typeof workshop) {
  const context = document.createElement('canvas').getContext('2d')!;
  const item = { mapId: '', planId: 'plan', visible: true, version: 1, updatedAt: 0 };
  const { replacePlanningScene, setDynamicDrivingPath, setDynamicRaster } = live.getState();
  // Two hundred rounds make a leak plain: one object left over per round would end far above the
  // limit of 15.
  for (let round = 0; round < 200; round++) {
    // Four corners one radian apart on a circle of radius 60, turned by another radian each round,
    // so no round can reuse the path of the one before.
    const points = [0, 1, 2, 3].map((i) => ({
      x: 100 + 60 * Math.cos(i + round),
      y: -200 + 60 * Math.sin(i + round),
    }));
    replacePlanningScene({
      areas: [{ ...item, id: 'area', planType: 2, points }],
      areaPaths: [{ ...item, paths: [points] }],
      lines: [{ ...item, id: 'line', planType: 6, points, vertexAngles: [] }],
      walls: [{ ...item, id: 'wall', x: 50, y: -90, width: 90, height: 9, rotation: round }],
    });
    setDynamicDrivingPath({ ...item, points });
    // Adds one more black column to the picture, which gives a new address and a new image to
    // decode every round.
    context.fillRect(round, 0, 1, 1);
    const image = context.canvas.toDataURL();
    setDynamicRaster({ ...item, imageBitmap: image, originX: 18, originY: 33 });
    sceneManager.setCleanAreaJobImages([{ jobImgUrl: image, originX: 15, originY: 25 }]);
    // A new name on copied zones makes them count as changed although their shape is the same.
    sceneManager.setGraphics(sceneManager.graphics.map((zone) => ({ ...zone, name: `${round}` })));
    // Waits between 0 and 24 ms, so that replacements fall before, during and after the drawing of
    // a frame.
    await new Promise((next) => setTimeout(next, round % 25));
  }
}

test.each([
  ['phone', ''],
  ['browser', '&browser'],
])('on a %s nothing is left of what others replaced faster than it is drawn', async (_, way) => {
  const page = await openMap(`robot${way}`);
  // CanvasKit has to be loaded by now. Objects made earlier keep their own delete, so releasing
  // them doesn't push the counts below zero.
  await page.evaluate(countAlive);
  await ask(page, replaceAll);
  await settle(page, 500);
  const alive = await page.evaluate<Record<string, number>>('alive');
  // The largest count decides, so a leak of one kind can't hide behind the others. A few objects
  // are still in use by the last scene.
  expect(Math.max(...Object.values(alive))).toBeLessThan(15);
  // A picture that is released while the canvas still draws it throws.
  expect(app.errors).toEqual([]);
});

test('a running plan is hidden while a new map is awaited', async () => {
  const page = await openMap();
  const show = (areas: number) =>
    page.evaluate(`workshop.live.getState().replacePlanningScene({
      walls: [], lines: [], areaPaths: [],
      areas: [{ planId: 'plan', planType: 2, visible: true, points: [
        { x: 100, y: -400 }, { x: 300, y: -400 }, { x: 200, y: -100 },
      ] }].slice(0, ${areas}),
    })`);
  const look = async () => {
    await settle(page, 300);
    return page.screenshot();
  };
  const map = await look();
  await show(1);
  // Makes sure that the plan is visible on a loaded map; without this the comparison at the end
  // would prove nothing.
  expect(map.equals(await look())).toBe(false);

  // The handler never answers, so the request stays open and the map stays awaited.
  await page.route('**/slow.png', () => {});
  await page.evaluate(`workshop.sceneManager.setSceneImageSource({ uri: '/slow.png' })`);
  const awaited = await look();
  await show(0);
  // The first picture was taken with the plan still in the scene, the second without it. They are
  // equal only if the plan was not drawn while waiting.
  expect(awaited.equals(await look())).toBe(true);
});

test('a phone draws only what moves, and nothing of a map under another screen', async () => {
  const page = await openMap('robot');
  const zones: [number, number][] = [
    [85, -430],
    [295, -430],
  ];
  // Kept to compare with after the return from the other screen, when the map must look as before.
  const colors = await colorsAt(page, zones);
  await page.evaluate(`{
    const { setJsiProperty } = SkiaViewApi;
    globalThis.frames = 0;
    SkiaViewApi.setJsiProperty = function (...values) {
      frames += 1;
      return setJsiProperty.apply(this, values);
    };
    const { MakeSurface } = CanvasKit;
    globalThis.textures = 0;
    CanvasKit.MakeSurface = (...size) => {
      textures += 1;
      return MakeSurface(...size);
    };
  }`);
  const drawsFor = async (ms: number) => {
    const before = await page.evaluate<number>('frames');
    await page.waitForTimeout(ms);
    return (await page.evaluate<number>('frames')) - before;
  };
  expect(await drawsFor(500)).toBeGreaterThan(0);
  // Frames were drawn in that time, yet no surface was made for them: what stands still is reused.
  expect(await page.evaluate('textures')).toBe(0);

  // The user comes back from another app: an iPhone has drawn nothing meanwhile.
  await page.evaluate(`['blur', 'focus'].map((name) => dispatchEvent(new Event(name)))`);
  // Coming back into focus makes the two surfaces anew, counted from the zero checked above.
  await page.waitForFunction('textures === 2');

  await page.evaluate(`workshop.router.push('/blank')`);
  // Lets the change of screens end first, since the map may still be drawn while it slides away.
  await page.waitForTimeout(1500);
  expect(await drawsFor(500)).toBe(0);
  await page.evaluate('workshop.router.back()');
  await settle(page);
  expect(await colorsAt(page, zones)).toEqual(colors);
  expect(await drawsFor(500)).toBeGreaterThan(0);
});
