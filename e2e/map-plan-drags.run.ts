/*
 * Tests dragging in the editor of plans: how often a drag is written, and what the shape does as
 * the finger lifts. While a drag lasts, the shape lives in the shared values of the scene manager,
 * and a loop in the page notes each change of them by frame. The write that ends the drag must
 * take over from these values without a frame that shows something else.
 */
import type { Page } from 'playwright-core';
import { ask, countWrites, drag, launchMap, placeOf, settle } from './map';

const { openMap } = launchMap();

/** Notes in `shown` each shape that a frame shows. */
const watchShape = `{
  const { planningEditMutables: values } = workshop.sceneManager;
  globalThis.shown = [];
  const look = () => {
    const shape = JSON.stringify([
      Math.round(values.editX.get() + values.movePreviewX.get()),
      Math.round(values.editY.get() + values.movePreviewY.get()),
      values.editTransformRotation.get(),
      values.editPoints.get(),
      values.editVertexAngles.get(),
    ]);
    if (shown.at(-1) !== shape) shown.push(shape);
    requestAnimationFrame(look);
  };
  look();
}`;

async function select(page: Page, id: string) {
  await page.evaluate(`workshop.sceneManager.setSelectedPlanningId('${id}')`);
  await settle(page);
}

test('a drag is written once, when the finger lifts, and the shape stays as it left it', async () => {
  const page = await openMap('mode=editPlanning');
  await countWrites(page, 'updatePlanningGraphic');
  await page.evaluate(watchShape);
  const dragOnce = async (from: [number, number], to: [number, number]) => {
    await drag(page, from, to, async () => {
      await settle(page);
      // With the finger at its goal, only the latest shape is kept. Any frame that shows another
      // one during or after the lift makes the list longer than 1.
      await page.evaluate('shown = shown.slice(-1); writesBefore = writes');
    });
    await settle(page, 100);
    return page.evaluate('[writes - writesBefore, writesBefore, shown.length]');
  };
  await select(page, 'plan-route');
  // One write since the finger was at rest, none before that, and a single shape seen throughout.
  expect(await dragOnce([285, -350], [285, -420])).toEqual([1, 0, 1]);
  await select(page, 'wall');
  expect(await dragOnce([280, -175], [200, -300])).toEqual([1, 1, 1]);
  // The count of earlier writes goes on from drag to drag, here to 2. The wall is taken up where
  // the last drag has put it, so it must have stayed there.
  expect(await dragOnce([200, -300], [280, -175])).toEqual([1, 2, 1]);
});

test('a finger that taps beside the one that drags adds no vertex', async () => {
  const page = await openMap('mode=editPlanning');
  await select(page, 'plan-route');
  const dragged = await placeOf(page, [285, -420]);
  const other = await placeOf(page, [200, -250]);
  await drag(page, [285, -350], [285, -420], async (touch) => {
    await touch([dragged, other]);
    await touch([dragged]);
  });
  const points = await ask(page, ({ sceneManager }) => {
    const plan = sceneManager.selectedPlanningGraphic;
    return plan?.type === 'line' && plan.points.map(({ x, y }) => [Math.round(x), Math.round(y)]);
  });
  // The tap at 200, -250 would show as a fifth vertex.
  expect(points).toEqual([
    [230, -360],
    [285, -420],
    [340, -340],
    [300, -270],
  ]);
});
