import { ask, launchMap, settle } from './map';

const { app, openMap } = launchMap();

test('running plans may replace each other faster than the map is drawn', async () => {
  const page = await openMap('robot');
  await ask(page, async ({ live }) => {
    const common = { mapId: '', planId: 'plan', visible: true, version: 1, updatedAt: 0 };
    for (let round = 0; round < 80; round++) {
      const points = [0, 1, 2, 3].map((i) => ({
        x: 100 + 60 * Math.cos(i + round),
        y: -200 + 60 * Math.sin(i + round),
      }));
      const { replacePlanningScene, setDynamicDrivingPath } = live.getState();
      replacePlanningScene({
        areas: [{ ...common, id: 'area', planType: 2, points }],
        areaPaths: [{ ...common, paths: [points] }],
        lines: [{ ...common, id: 'line', planType: 6, points, vertexAngles: [] }],
        walls: [{ ...common, id: 'wall', x: 50, y: -90, width: 90, height: 9, rotation: round }],
      });
      setDynamicDrivingPath({ ...common, points });
      await new Promise((next) => setTimeout(next, round % 25));
    }
  });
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
  expect(map.equals(await look())).toBe(false);

  await page.route('**/slow.png', () => {});
  await page.evaluate(`workshop.sceneManager.setSceneImageSource({ uri: '/slow.png' })`);
  const awaited = await look();
  await show(0);
  expect(awaited.equals(await look())).toBe(true);
});
