import type { Page } from 'playwright-core';
import type { workshop } from '../dev/SceneWorkshop';

type Place = [x: number, y: number];

/** Runs in the page. */
export const ask = <T>(page: Page, question: (page: typeof workshop) => T) =>
  page.evaluate(`(${question})(workshop)`) as Promise<T>;

export const viewOf = (page: Page) =>
  ask(page, ({ sceneManager }) => sceneManager.getSceneTransform());

export async function waitForMap(page: Page, times = 1) {
  await page.waitForFunction(`globalThis.workshop?.rasterReady >= ${times}`);
  // It fades in, and would still count a second time.
  await page.waitForTimeout(400);
}

/** For a page that is loaded after it, as React's own tools are: the number of `renders`. */
export const countRenders = `globalThis.renders = 0;
globalThis.__REACT_DEVTOOLS_GLOBAL_HOOK__ = {
  supportsFiber: true,
  inject: () => 1,
  onCommitFiberRoot: () => { renders += 1; },
  onCommitFiberUnmount() {},
  onPostCommitFiberRoot() {},
};`;

/** The place of the window where a scene point is drawn. */
export async function placeOf(page: Page, [x, y]: Place): Promise<Place> {
  const { translateX, translateY, scale, rotation } = await viewOf(page);
  const canvas = (await page.locator('canvas').last().boundingBox())!;
  const cos = Math.cos(rotation) * scale;
  const sin = Math.sin(rotation) * scale;
  return [canvas.x + translateX + x * cos - y * sin, canvas.y + translateY + x * sin + y * cos];
}

/** Moves fingers in steps, each from its first to its second place. */
export async function slide(
  page: Page,
  fingers: [from: Place, to: Place][],
  beforeLift?: () => Promise<unknown>,
) {
  const touch = await page.context().newCDPSession(page);
  const steps = 10;
  for (let i = 0; i <= steps; i++) {
    await touch.send('Input.dispatchTouchEvent', {
      type: i === 0 ? 'touchStart' : 'touchMove',
      touchPoints: fingers.map(([from, to], id) => ({
        id,
        x: from[0] + ((to[0] - from[0]) * i) / steps,
        y: from[1] + ((to[1] - from[1]) * i) / steps,
      })),
    });
    await page.waitForTimeout(16);
  }
  await beforeLift?.();
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await page.waitForTimeout(50);
}

/** One finger, from one scene point to another. */
export async function drag(
  page: Page,
  from: Place,
  to: Place,
  beforeLift?: () => Promise<unknown>,
) {
  await slide(page, [[await placeOf(page, from), await placeOf(page, to)]], beforeLift);
}

export async function tapScene(page: Page, x: number, y: number) {
  await page.touchscreen.tap(...(await placeOf(page, [x, y])));
  await page.waitForTimeout(100);
}
