import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import type { workshop } from '../dev/SceneWorkshop';

type Place = [x: number, y: number];

/** Waits so long, and for as many frames as that holds: on a busy machine these take longer. */
export const settle = (page: Page, ms = 50) =>
  page.evaluate(async (ms) => {
    const end = performance.now() + ms;
    for (let frames = (ms * 60) / 1000; frames > 0 || performance.now() < end; frames--) {
      await new Promise((drawn) => requestAnimationFrame(drawn));
    }
  }, ms);

/** Runs in the page. */
export const ask = <T>(page: Page, question: (page: typeof workshop) => T) =>
  page.evaluate(`(${question})(workshop)`) as Promise<T>;

export const viewOf = (page: Page) =>
  ask(page, ({ sceneManager }) => sceneManager.getSceneTransform());

export async function waitForMap(page: Page, times = 1) {
  await page.waitForFunction(`globalThis.workshop?.rasterReady >= ${times}`);
  // It fades in, and would still count a second time.
  await settle(page, 400);
}

/** After a second the screen below lets go of its map, and is drawn anew once. */
export const untilCovered = (page: Page) => settle(page, 1000);

/** To run in the page before the app: the number of `renders`, as component tests count them. */
export const countRenders = readFileSync(join(__dirname, '../jest/renders.js'), 'utf8');

/** Later `redrawn()` in the page lists the titles and buttons that React has drawn anew. */
export const holdProps = (page: Page) =>
  page.evaluate(() => {
    const propsOf = (element: Element) =>
      element[Object.keys(element).find((key) => key.startsWith('__reactProps')) as never];
    const parts = [...document.querySelectorAll('[role=heading], [role=button]')];
    const held = parts.map(propsOf);
    Object.assign(globalThis, {
      redrawn: () =>
        parts.filter((part, i) => propsOf(part) !== held[i]).map((part) => part.textContent),
    });
  });

/** Counts in `writes` how often a method of the scene manager is called. */
export const countWrites = (page: Page, method: string) =>
  page.evaluate(`{
    const { sceneManager } = workshop;
    const { ${method} } = sceneManager;
    globalThis.writes = 0;
    sceneManager.${method} = function (...change) {
      writes += 1;
      ${method}.apply(this, change);
    };
  }`);

/** The place of the window where a scene point is drawn. */
export async function placeOf(page: Page, [x, y]: Place): Promise<Place> {
  const { translateX, translateY, scale, rotation } = await viewOf(page);
  const canvas = (await page.locator('canvas').last().boundingBox())!;
  const cos = Math.cos(rotation) * scale;
  const sin = Math.sin(rotation) * scale;
  return [canvas.x + translateX + x * cos - y * sin, canvas.y + translateY + x * sin + y * cos];
}

/** What the page shows at scene points, as "red green blue". */
export async function colorsAt(page: Page, points: Place[]): Promise<string[]> {
  const places = await Promise.all(points.map((point) => placeOf(page, point)));
  const picture = (await page.screenshot()).toString('base64');
  return page.evaluate(
    async ([url, wanted]) => {
      const image = new Image();
      image.src = url;
      await image.decode();
      const probe = document
        .createElement('canvas')
        .getContext('2d', { willReadFrequently: true })!;
      const density = image.width / innerWidth;
      return wanted.map(([x, y]) => {
        probe.drawImage(image, -Math.floor(x * density), -Math.floor(y * density));
        return probe.getImageData(0, 0, 1, 1).data.slice(0, 3).join(' ');
      });
    },
    [`data:image/png;base64,${picture}`, places] as const,
  );
}

/** Tells the page which fingers are down now, and where. */
export type Touch = (fingers: Place[]) => Promise<void>;

/** Moves fingers in steps, each from its first to its second place. */
export async function slide(
  page: Page,
  fingers: [from: Place, to: Place][],
  beforeLift?: (touch: Touch) => Promise<unknown>,
) {
  const session = await page.context().newCDPSession(page);
  let down = 0;
  const touch: Touch = async (places) => {
    await session.send('Input.dispatchTouchEvent', {
      type: places.length === 0 ? 'touchEnd' : places.length > down ? 'touchStart' : 'touchMove',
      touchPoints: places.map(([x, y], id) => ({ id, x, y })),
    });
    down = places.length;
    await settle(page, 16);
  };
  const steps = 10;
  for (let i = 0; i <= steps; i++) {
    await touch(
      fingers.map(([from, to]) => [
        from[0] + ((to[0] - from[0]) * i) / steps,
        from[1] + ((to[1] - from[1]) * i) / steps,
      ]),
    );
  }
  await beforeLift?.(touch);
  if (down > 0) await touch([]);
  await settle(page);
}

/** One finger, from one scene point to another. */
export async function drag(
  page: Page,
  from: Place,
  to: Place,
  beforeLift?: (touch: Touch) => Promise<unknown>,
) {
  await slide(page, [[await placeOf(page, from), await placeOf(page, to)]], beforeLift);
}

export async function tapScene(page: Page, x: number, y: number) {
  await page.touchscreen.tap(...(await placeOf(page, [x, y])));
  await settle(page, 100);
}
