import { buildWorkshop } from '../scripts/bundles.mjs';
import { launchApp } from './launch';
import { ask, waitForMap } from './map';

const app = launchApp(buildWorkshop);

test('running plans may replace each other faster than the map is drawn', async () => {
  const page = await app.open('/scene?robot');
  await waitForMap(page);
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
