import type { Page } from 'playwright-core';
import type { SketchpadStroke } from '../components/sketchpad/sketch';
import type { sketch } from '../dev/SketchWorkshop';
import { launchApp, launchWorkshop } from './launch';
import { countRenders, settle, slide } from './map';
import { button } from './pages';

const app = launchWorkshop();
const wholeApp = launchApp();

type Place = [x: number, y: number];

/** What is drawn can be read from the page in any frame. */
const keepDrawings = `{
  const { getContext } = HTMLCanvasElement.prototype;
  HTMLCanvasElement.prototype.getContext = function (kind, options) {
    return getContext.call(this, kind, { ...options, preserveDrawingBuffer: true });
  };
}`;

async function openSketch() {
  const page = await app.open('/sketch', { initScript: countRenders + keepDrawings });
  await page.waitForFunction('globalThis.sketch?.images.length > 0');
  await settle(page, 400);
  return page;
}

const ask = <T>(page: Page, question: (page: typeof sketch) => T) =>
  page.evaluate(`(${question})(sketch)`) as Promise<Awaited<T>>;

const toolsOf = (page: Page) =>
  ask(page, ({ state }) => state.strokes.map(({ tool }) => tool).join(' '));

/** A press that no finger on the canvas takes part in. */
const press = (page: Page, name: string) =>
  button(page, name).evaluate((element) => (element as HTMLElement).click());

const choose = async (page: Page, name: string) => {
  await press(page, name);
  await settle(page, 100);
};

/** Notes in each frame whether the page is dark at a place, until `lit()` is gone: it gives what was seen. */
const watch = (page: Page, [x, y]: Place) =>
  page.evaluate(
    ([x, y]) => {
      const probe = document
        .createElement('canvas')
        .getContext('2d', { willReadFrequently: true })!;
      const seen: boolean[] = [];
      const look = () => {
        probe.fillStyle = 'white';
        probe.fillRect(0, 0, 1, 1);
        for (const canvas of document.querySelectorAll('canvas')) {
          const { left, top, width, height } = canvas.getBoundingClientRect();
          const [across, down] = [canvas.width / width, canvas.height / height];
          probe.drawImage(canvas, (x - left) * across, (y - top) * down, 1, 1, 0, 0, 1, 1);
        }
        seen.push(probe.getImageData(0, 0, 1, 1).data[0]! < 128);
        if ('lit' in window) requestAnimationFrame(look);
      };
      requestAnimationFrame(look);
      Object.assign(window, { lit: () => seen.splice(0) });
    },
    [x, y] as const,
  );

const lit = (page: Page) => page.evaluate('lit()') as Promise<boolean[]>;

/** The size of a picture, and its colours at some places. */
const readPicture = (page: Page, uri: string, places: Place[]) =>
  page.evaluate(
    async ([uri, places]) => {
      const image = new Image();
      image.src = uri;
      await image.decode();
      const { width, height } = image;
      const context = Object.assign(document.createElement('canvas'), { width, height }).getContext(
        '2d',
      )!;
      context.drawImage(image, 0, 0);
      const colors = places.map(([x, y]) =>
        context.getImageData(x, y, 1, 1).data.slice(0, 3).join(' '),
      );
      return [width, height, ...colors];
    },
    [uri, places] as const,
  );

/**
 * A stroke follows the finger without a render, is seen in every frame from then on, and the browser
 * doesn't take the finger for one that scrolls: it would glide on, and the next tap only stop that.
 */
async function drawFirst(page: Page) {
  await watch(page, [200, 350]);
  const isHeld = page.evaluate(
    () =>
      new Promise((tell) => {
        addEventListener('touchmove', (event) => tell(event.defaultPrevented), { once: true });
      }),
  );
  const renders = () => page.evaluate('renders');
  const before = await renders();
  await slide(
    page,
    [
      [
        [100, 350],
        [300, 350],
      ],
    ],
    async () => {
      expect(await renders()).toBe(before);
      await lit(page);
    },
  );
  expect(await isHeld).toBe(true);
  await settle(page, 600);
  expect(new Set(await lit(page))).toEqual(new Set([true]));
  await page.evaluate('delete window.lit');
  expect(await toolsOf(page)).toBe('brush');
}

/** Pixels of the map from the first to the last point of a stroke. */
const lengthOf = ({ points }: SketchpadStroke) => points.at(-1)!.x - points[0]!.x;

test('strokes, dots, a second finger, and buttons pressed while a finger draws', async () => {
  const page = await openSketch();
  await drawFirst(page);
  const strokes = () => ask(page, ({ state }) => state.strokes);
  for (let i = 0; i < 10; i++) await page.touchscreen.tap(60 + 25 * i, 300);
  await slide(page, [
    [
      [100, 400],
      [200, 400],
    ],
  ]);
  await settle(page, 400);
  expect(await toolsOf(page)).toBe(Array(12).fill('brush').join(' '));

  // The second finger takes the first one's stroke away, and zooms with it.
  await slide(
    page,
    [
      [
        [100, 500],
        [200, 500],
      ],
    ],
    async (touch) => {
      for (let i = 0; i <= 20; i++) {
        await touch([
          [200 + 5 * i, 500],
          [150 - 5 * i, 500],
        ]);
      }
    },
  );
  await settle(page, 400);
  expect(await strokes()).toHaveLength(12);

  await slide(
    page,
    [
      [
        [100, 600],
        [200, 600],
      ],
    ],
    () => press(page, 'undo'),
  );
  expect(await strokes()).toHaveLength(12);
  await slide(page, [
    [
      [100, 600],
      [200, 600],
    ],
  ]);
  const [before, zoomed] = (await strokes()).slice(-2).map(lengthOf);
  expect(zoomed).toBeLessThan(0.8 * before!);

  await choose(page, 'line');
  await slide(
    page,
    [
      [
        [100, 700],
        [200, 700],
      ],
    ],
    () => press(page, 'white'),
  );
  await settle(page, 200);
  const line = await ask(page, ({ state }) => state.editingLine!);
  expect([(await strokes()).length, line.color]).toEqual([13, '#000000']);

  // Its end goes with the finger, and what the screen doesn't know yet is in the picture.
  await slide(page, [
    [
      [200, 700],
      [200, 800],
    ],
  ]);
  const end = await ask(page, ({ state }) => state.editingLine!.points[1]!);
  expect(end.y - line.points[1]!.y).toBeCloseTo(zoomed!, 0);
  const { uri } = await ask(page, ({ canvas }) => canvas.current!.exportSnapshotFile());
  const places = [end, line.points[1]!].map(({ x, y }): Place => [x, y]);
  expect(await readPicture(page, uri, places)).toEqual([800, 1000, '0 0 0', '254 254 254']);
});

test('on the page of a map a finger may begin under its hint, and beside its tools', async () => {
  const { world } = wholeApp.simulators;
  Object.assign(world, { live: false, robotToken: 'here' });
  const page = await wholeApp.open('/pages-locale/sketchpad?mapId=11', {
    storage: {
      local: {
        'locale-api-config-storage': JSON.stringify({ baseHttpUrl: 'http://127.0.0.1:29876' }),
        'locale-user-auth-storage': JSON.stringify({ token: world.robotToken }),
      },
    },
  });
  await page.getByRole('radio', { name: 'Brush' }).tap();
  await page.getByText('Loading...').waitFor({ state: 'detached' });
  await slide(page, [
    [
      [80, 88],
      [195, 450],
    ],
  ]);
  await page.touchscreen.tap(30, 750);
  await page.getByText('Strokes: 2').waitFor();
});
