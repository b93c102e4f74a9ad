/*
 * Follows one task from its switch to its job queue, then reorders fifty jobs by finger and by
 * mouse. Every job gets its own execution count, so the text fields reveal the order after each
 * gesture. The gestures build on each other: each starts from the order the last one left, and a
 * drag begins only once the held row is lifted.
 */
import type { Page } from 'playwright-core';
import { launchApp } from './launch';
import { settle } from './map';
import { button, field } from './pages';

const app = launchApp();

/** How often each job runs tells them apart. */
const order = (page: Page) =>
  page
    .getByRole('textbox', { name: /^Execution count/ })
    .evaluateAll((fields) => fields.map((field) => Number((field as HTMLInputElement).value)));

/** Where a finger takes hold of a row: on its name, which a browser would select. */
async function gripOf(page: Page, row: number): Promise<[number, number]> {
  // Measured anew on each call, since rows move: a box at x 16, y 200 with height 60 gives the
  // point 76, 230.
  const { x, y, height } = (await page.getByRole('radio').nth(row).boundingBox())!;
  return [x + 60, y + height / 2];
}

/** Until the finger has rested long enough: the row that it holds then throws a shadow. */
const lifted = (page: Page) =>
  page.waitForFunction(() => {
    const rows = [...document.querySelectorAll('[role=radio]')];
    // The shadow may belong to a wrapper, so the search climbs from the radio through its parents
    // until none is left.
    const throwsShadow = (part: Element | null): boolean =>
      part !== null &&
      (getComputedStyle(part).boxShadow !== 'none' || throwsShadow(part.parentElement));
    return rows.some(throwsShadow);
  });

test('a switch is no press on its row, nor turned by who closes a sheet, and fifty jobs follow finger and mouse', async () => {
  const page = await app.open('/pages-locale/home', { scene: 'idle' });
  const { received, world } = app.simulators;
  const task = world.tasks.find(({ id }) => id === 'T2')!;
  const [first, second] = task.jobs;
  // The two original jobs alternate as templates, while ids and repetitions run from 1 to 50. This
  // happens before signing in, so the list is in place when the app asks for it.
  task.jobs = Array.from({ length: 50 }, (_, i) => ({
    ...(i % 2 ? second! : first!),
    id: `J${i + 1}`,
    repetition: i + 1,
  }));
  const others = task.jobs.slice(3).map(({ repetition }) => repetition);

  await field(page, 'Account').fill('demo');
  await field(page, 'Password').fill('demo');
  await button(page, 'Log In').last().tap();
  await page.getByText('No cleaning task', { exact: true }).tap();
  const toSwitch = page.getByRole('switch', { name: 'Evening round' });
  await toSwitch.tap();
  // `and` demands that the same element is both the named switch and checked.
  await toSwitch.and(page.getByRole('switch', { checked: true })).waitFor();
  expect(received.find('/task/activeTask')).toHaveLength(1);
  expect(await page.getByText('Edit queue').count()).toBe(0);

  await page.getByRole('button', { name: /^Evening round/ }).tap();
  await page.getByText('Edit queue').waitFor();
  await settle(page, 1000);
  // With the sheet open, the taps go to bare coordinates: a locator's tap would wait for the
  // switch to be uncovered. Neither tap may turn it off, as the missing `/task/inActiveTask`
  // request shows.
  const { x: left, y: top } = (await toSwitch.boundingBox())!;
  for (let tap = 0; tap < 2; tap++) {
    await page.touchscreen.tap(left + 10, top + 10);
    await settle(page, 400);
  }
  expect(await page.getByText('Edit queue').count()).toBe(0);
  expect(received.find('/task/inActiveTask')).toEqual([]);

  await page.getByRole('button', { name: /^Evening round/ }).tap();
  await page.getByText('Edit queue').tap();
  await page.getByRole('tab', { name: /^Queue order/ }).tap();
  await page.getByText('Map loading').last().waitFor({ state: 'detached' });
  world.live = false;

  const [x, y] = await gripOf(page, 0);
  const session = await page.context().newCDPSession(page);
  // Playwright's touchscreen only taps, so holding and dragging needs protocol events. `touchEnd`
  // is sent with an empty list, as no finger remains.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: object[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints } as never);
  await touch('touchStart', [{ x, y }]);
  await lifted(page);
  for (let by = 10; by <= 160; by += 10) {
    await touch('touchMove', [{ x, y: y + by }]);
    await settle(page, 16);
  }
  await touch('touchEnd', []);
  await settle(page, 200);
  // The first row went down past two others: 1, 2, 3 became 2, 3, 1.
  expect(await order(page)).toEqual([2, 3, 1, ...others]);
  // The first row still sits at the same point, so the drag didn't scroll the list.
  expect(await gripOf(page, 0)).toEqual([x, y]);

  // Upwards: the row stays in its place in the page, and a browser clicks what a mouse came down on.
  const [, low] = await gripOf(page, 1);
  await page.mouse.move(x, low);
  await page.mouse.down();
  await lifted(page);
  // Not awaited yet, so the frames are timed while the mouse moves below. Entry 30 of 60 sorted
  // times is about the median, which a few slow frames can't spoil; under 34 ms means roughly two
  // frames at 60 Hz.
  const frames = page.evaluate(async () => {
    const times: number[] = [];
    let last = performance.now();
    for (let i = 0; i < 60; i++) {
      await new Promise((drawn) => requestAnimationFrame(drawn));
      times.push(performance.now() - last);
      last = performance.now();
    }
    return times.sort((a, b) => a - b)[30]!;
  });
  for (let i = 0; i < 60; i++) await page.mouse.move(x, low + i * 5);
  expect(await frames).toBeLessThan(34);
  // The pointer overshoots to 200 above the grip and comes back to 80, and only the place of
  // release counts: 3 moves up one row, from 2, 3, 1 to 3, 2, 1.
  await page.mouse.move(x, low - 200, { steps: 5 });
  await page.mouse.move(x, low - 80, { steps: 5 });
  await page.mouse.up();
  await settle(page, 200);
  expect(await order(page)).toEqual([3, 2, 1, ...others]);
  // Releasing the mouse must not count as a click that selects the row.
  expect(await page.getByRole('radio', { checked: true }).count()).toBe(0);
  // A double click normally selects the word beneath it; here the selection must stay empty.
  await page.mouse.dblclick(x, y);
  expect(await page.evaluate('String(getSelection())')).toBe('');

  // Without a rest the finger scrolls. It doesn't wait for the page, which would take that for a rest.
  const finger = (by: number) => [{ x, y: y + by }];
  await Promise.all([
    touch('touchStart', finger(200)),
    ...[150, 100, 50].map((by) => touch('touchMove', finger(by))),
  ]);
  // Scrolling is proved by the first row: its bottom edge has to rise more than 50 pixels above
  // its former middle. The order checked afterwards must be unchanged.
  await page.waitForFunction(
    (top) => document.querySelector('[role=radio]')!.getBoundingClientRect().bottom < top,
    y - 50,
  );
  await touch('touchEnd', []);
  expect(await order(page)).toEqual([3, 2, 1, ...others]);
});
