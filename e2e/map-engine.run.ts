/*
 * Drives the map scene in a browser page with touch input and checks what comes of it: edited
 * shapes, the view, colours at known places, and what stays alive afterwards. One page, opened
 * before the first test, is shared by them all, so mode, view and edits carry over and the tests
 * depend on their order. Input is mostly given in scene units, which placeOf turns into places on
 * the screen, and results are read back from the scene manager or from the drawn pixels. Waiting
 * for the right count of loaded maps, or for the scene to settle, has to come before each reading.
 */
import type { Page } from 'playwright-core';
import { CLOSE_SPOTS, CLOSE_VIEW, nameColors, SPOTS } from '../dev/spots';
import { launchWorkshop } from './launch';
import {
  ask,
  colorsAt,
  countRenders,
  countWrites,
  drag,
  placeOf,
  settle,
  slide,
  tapScene,
  viewOf,
  waitForMap,
} from './map';

/** Counts also the `contexts` of the graphics chip, of which a page has few. */
const watchPage = `${countRenders}
globalThis.contexts = [];
const { getContext } = HTMLCanvasElement.prototype;
HTMLCanvasElement.prototype.getContext = function (kind, ...how) {
  const context = getContext.call(this, kind, ...how);
  if (kind.startsWith('webgl') && !contexts.includes(context)) contexts.push(context);
  return context;
};`;

/**
 * The page opened in beforeAll has to outlive a single test, because the later ones go on with it.
 */
const app = launchWorkshop({ keepsPages: true });
let page: Page;
beforeAll(async () => {
  // The script wraps getContext, so it has to run before the app makes its first canvas; a context
  // made earlier would be missing from the count.
  page = await app.open('/scene?browser&mode=editPlanning', { initScript: watchPage });
  await waitForMap(page);
});

const setMode = async (mode: string) => {
  await page.evaluate(`workshop.sceneManager.setMode('${mode}')`);
  await settle(page);
};

/** Ends when the map that it brings is shown. */
async function bringMap(bring: () => Promise<unknown>) {
  // Read before the map is replaced: waiting for one more than this count can't be satisfied by
  // the map that is already shown.
  const times = await ask(page, ({ rasterReady }) => rasterReady);
  await bring();
  await waitForMap(page, times + 1);
}

/** The scene as it was, in the mode that it has now. */
const reload = () => bringMap(() => page.getByRole('button', { name: 'Reload' }).tap());

test('real fingers edit each layer, and move the map beside what is edited', async () => {
  const view = await viewOf(page);

  // A finger that taps beside the one that drags adds no vertex.
  await page.evaluate(`workshop.sceneManager.setSelectedPlanningId('plan-route')`);
  await settle(page);
  const dragged = await placeOf(page, [285, -420]);
  const other = await placeOf(page, [200, -250]);
  await drag(page, [285, -350], [285, -420], async (touch) => {
    // Each call lists the fingers that are down: the second one lands beside the first, then lifts
    // while the first still holds the vertex.
    await touch([dragged, other]);
    await touch([dragged]);
  });
  const route = await ask(page, ({ sceneManager }) => {
    const plan = sceneManager.selectedPlanningGraphic;
    return plan?.type === 'line' && plan.points.map(({ x, y }) => [x, y].map(Math.round));
  });
  // The drag starts at 285, -350, exactly halfway between 230, -360 and 340, -340, and its vertex
  // ends at 285, -420. A tap that counted would show as a fifth entry.
  expect(route).toEqual([
    [230, -360],
    [285, -420],
    [340, -340],
    [300, -270],
  ]);

  await setMode('editVertex');
  await tapScene(page, 85, -430);
  await countWrites(page, 'updateGraphic');
  // Taken after the zone is selected, since selecting may render by itself; what follows is
  // compared with this number.
  const renders = await page.evaluate('renders');
  let held: unknown;
  await drag(page, [85, -430], [150, -300], async () => {
    held = await page.evaluate('[renders, writes]');
  });
  // With the finger still down, the zone has moved without a render and without a write to the
  // scene; the single write comes when the finger lifts.
  expect(held).toEqual([renders, 0]);
  expect(await page.evaluate('writes')).toBe(1);
  const zone = await ask(page, ({ sceneManager }) =>
    sceneManager.graphics.find(({ id }) => id === 'zone-rect'),
  );
  // The finger went 65 to the right and 130 down, so the zone has come from 40, -460. Precision 0
  // allows less than half a unit of difference.
  expect(zone).toMatchObject({ x: expect.closeTo(105, 0), y: expect.closeTo(-330, 0) });

  await setMode('editPoint');
  await tapScene(page, 180, -50);
  // The finger takes hold 10 units off the point in both directions and moves by -70. The point
  // keeps that distance and goes from -50 to -120 instead of jumping under the finger.
  await drag(page, [190, -60], [190, -130]);
  const water = () =>
    ask(page, ({ sceneManager }) => {
      const point = sceneManager.businessPoints.find(({ pointId }) => pointId === 'water')!;
      return [point.x, point.y].map(Math.round);
    });
  expect(await water()).toEqual([180, -120]);
  // None of the three drags may have moved the map, or the places worked out from the view would
  // have slipped too.
  expect(await viewOf(page)).toEqual(view);

  // Here nothing to edit lies under the finger, so the same gesture pans the map although an
  // editor is open.
  const [x, y] = await placeOf(page, [200, -250]);
  await slide(page, [
    [
      [x, y],
      [x + 30, y + 40],
    ],
  ]);
  const moved = await viewOf(page);
  expect([moved.translateX - view.translateX, moved.translateY - view.translateY]).toEqual([
    expect.closeTo(30),
    expect.closeTo(40),
  ]);
  expect(await water()).toEqual([180, -120]);

  // A question that opens under the finger waits for an answer.
  const tapDelete = async () => {
    const [left, top] = await placeOf(page, [180, -120]);
    // The handle lies 40 points from the middle of the point, turned with its heading of 0.5
    // radians: about 19 to the right and 35 up.
    const handle: [number, number] = [left + 40 * Math.sin(0.5), top - 40 * Math.cos(0.5)];
    await page.touchscreen.tap(...handle);
    return handle;
  };
  const [handleX, handleY] = await tapDelete();
  const button = (await page.getByText('Delete', { exact: true }).boundingBox())!;
  await page.getByText('Cancel').tap();
  // Shifts the view so that the handle comes to lie 5 points inside the corner of the Delete
  // button. The next tap on the handle then opens the question with its button right under the
  // finger.
  moved.translateX += button.x + 5 - handleX;
  moved.translateY += button.y + 5 - handleY;
  await page.evaluate(`workshop.sceneManager.setSceneTransform(${JSON.stringify(moved)})`);
  await settle(page, 100);
  await tapDelete();
  await settle(page, 100);
  // Had the tap that opened the question also pressed the button, the question would be gone by
  // now.
  expect(await page.getByText('Delete the point "water"?').isVisible()).toBe(true);
  await page.getByText('Cancel').tap();

  // A scene loaded anew keeps its mode, and its map is ready once.
  await reload();
  // The point is back at -50 after the reload, not at the -120 where the drag had left it.
  await tapScene(page, 180, -50);
  const reloaded = await ask(page, ({ sceneManager, rasterReady, containerReady }) => [
    sceneManager.mode,
    sceneManager.selectedPointId,
    rasterReady,
    containerReady,
  ]);
  // Both counts are 2: one for the first load and one for the reload. A higher number would mean
  // that the same map was announced twice.
  expect(reloaded).toEqual(['editPoint', 'water', 2, 2]);
});

/** Moves two fingers on opposite sides of the same place. */
const turnAbout = ([x, y]: [number, number], from: [number, number], to: [number, number]) =>
  [-1, 1].map((side): [[number, number], [number, number]] => [
    [x + side * from[0], y + side * from[1]],
    [x + side * to[0], y + side * to[1]],
  ]);

test('a browser shows all that a map holds, in its place, wherever fingers take it', async () => {
  await setMode('navigate');
  await reload();
  const look = async (spots: typeof SPOTS) =>
    nameColors(
      spots,
      await colorsAt(
        page,
        spots.map(([, x, y]): [number, number] => [x, y]),
      ),
    );
  await bringMap(() => ask(page, ({ fillScene, sceneManager }) => fillScene(sceneManager)));
  expect(await look(SPOTS)).toEqual(SPOTS);

  const middle: [number, number] = [200, 450];
  // The turn takes the fingers from 45 to 90 degrees at nearly the same distance, 70.7 against 70,
  // so the scale hardly changes. The zoom spreads them from 50 to 80, a factor of 1.6.
  const moves = {
    pan: [[middle, [240, 380]]],
    turn: turnAbout(middle, [50, 50], [0, 70]),
    zoom: turnAbout(middle, [50, 0], [80, 0]),
  } as const;
  for (const [move, fingers] of Object.entries(moves)) {
    // Starts every move from the same view, so that they don't add up and push the spots off the
    // screen.
    await ask(page, ({ sceneManager }) => sceneManager.resetSceneView());
    await settle(page, 100);
    const before = await viewOf(page);
    await slide(page, fingers as never);
    await settle(page, 300);
    // The colours are looked up by scene place and would also match if the gesture had done
    // nothing, so the view itself must have changed.
    expect(await viewOf(page)).not.toEqual(before);
    const places = SPOTS.slice(1, 3);
    // The name of the move stands in the compared value so that a failure tells which one it was.
    expect([move, await look(places)]).toEqual([move, places]);
  }

  await page.evaluate(`workshop.sceneManager.followTarget(${JSON.stringify(CLOSE_VIEW)})`);
  await settle(page, 400);
  expect(await look(CLOSE_SPOTS)).toEqual(CLOSE_SPOTS);

  // The place between two fingers stays under them, up to the limit, also in an editor.
  await setMode('editVertex');
  const canvas = (await page.locator('canvas').last().boundingBox())!;
  // Undoes the view for the place between the fingers: the offset of the canvas and the shift are
  // taken off before dividing by the scale. Rotation is left out, so the view must not be turned
  // in between.
  const under = async () => {
    const { translateX, translateY, scale } = await viewOf(page);
    return [
      (middle[0] - canvas.x - translateX) / scale,
      (middle[1] - canvas.y - translateY) / scale,
    ];
  };
  const place = await under();
  // The fingers spread to three times their distance, which would go past the limit; the scale
  // stops at 10 and the place between them must still hold.
  await slide(page, turnAbout(middle, [50, 0], [150, 0]));
  expect((await viewOf(page)).scale).toBe(10);
  expect(await under()).toEqual(place.map((value) => expect.closeTo(value, 0)));
});

test('nothing is left of what others replaced faster than it is drawn', async () => {
  await reload();
  await page.setViewportSize({ width: 100, height: 150 });
  await page.evaluate('globalThis.counted = workshop.countAlive()');
  await ask(page, ({ replaceAll, sceneManager }) => replaceAll(sceneManager));
  await settle(page, 500);
  const alive = await page.evaluate<Record<string, number>>('counted.alive');
  expect(Math.max(...Object.values(alive))).toBeLessThan(15);
  // The next test goes on with the same page and needs the size of a phone again.
  await page.setViewportSize({ width: 390, height: 844 });
});

test('map screens that follow each other leave no canvas', async () => {
  const visit = async (open: () => Promise<unknown>, next: string) => {
    // Forgets earlier requests, or the wait for the picture below would end at once with that of
    // the screen before.
    app.simulators.received.clear();
    await open();
    await page.getByText(next, { exact: true }).last().waitFor();
    await app.simulators.received.until(({ path }) => path === '/files/map/11.png');
    await page.getByText('Map loading').waitFor({ state: 'detached' });
    // The small picture of the whole map comes last.
    await settle(page, 400);
    return page.evaluate(`[
      document.querySelectorAll('canvas').length,
      contexts.filter((context) => !context.isContextLost()).length,
    ]`);
  };
  const click = (name: string) => () => page.getByText(name, { exact: true }).last().click();
  const first = await visit(() => page.evaluate(`workshop.router.push('/map-page')`), 'Edit');
  // The count of canvases may be whatever the first screen needs, but a single graphics context
  // may be alive. The screens after it must match both numbers, so one canvas left behind fails.
  expect(first).toEqual([expect.any(Number), 1]);
  expect(await visit(click('Edit'), 'Back')).toEqual(first);
  expect(await visit(click('Back'), 'Edit')).toEqual(first);
});
