import { launchMap, placeOf } from './map';

const { openMap } = launchMap();

/** Runs in the page: notes the colour of the map at some places as every frame shows it. */
function watchFrames(places: [number, number][]) {
  const probe = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
  const frames = new Map<number, string>();
  const look = (now: number) => {
    const colours = places.map(([x, y]) => {
      probe.clearRect(0, 0, 1, 1);
      for (const canvas of document.querySelectorAll('canvas')) {
        if (canvas.hidden) continue;
        const { left, top, width } = canvas.getBoundingClientRect();
        const density = canvas.width / width;
        const [column, row] = [(x - left) * density, (y - top) * density];
        probe.drawImage(canvas, column, row, 1, 1, 0, 0, 1, 1);
      }
      return [...probe.getImageData(0, 0, 1, 1).data];
    });
    // What was not painted in this frame can't be read.
    if (colours.some(([, , , alpha]) => alpha === 0)) return;
    // A texture may be a shade off.
    frames.set(
      now,
      colours
        .flat()
        .map((value) => value >> 3)
        .join(),
    );
  };
  // Right after whatever the app paints in a frame, while the canvases still hold it.
  const request = window.requestAnimationFrame.bind(window);
  window.requestAnimationFrame = (paint) => {
    const id = request(paint);
    request(look);
    return id;
  };
  Object.assign(window, { seen: () => [...new Set(frames.values())] });
}

test('what is selected for editing is never missing and never there twice', async () => {
  const page = await openMap('mode=editPlanning');
  const places = [await placeOf(page, [280, -175]), await placeOf(page, [60, -180])];
  await page.evaluate(watchFrames, places);
  for (const id of ['wall', 'plan-area', 'wall', 'plan-route', 'plan-area', null]) {
    await page.evaluate(`workshop.sceneManager.setSelectedPlanningId(${JSON.stringify(id)})`);
    await page.waitForTimeout(150);
  }
  expect(await page.evaluate('seen()')).toHaveLength(1);
  await page.evaluate('workshop.sceneManager.setPlanningGraphics([])');
  // The bare floor: the watch does see it when something is missing.
  await page.waitForFunction('seen().length === 2', null, { timeout: 5000 });
});
