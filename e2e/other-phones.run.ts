/*
 * Opens pages in small or split-screen windows, some with large letters or Russian texts, and
 * checks that their buttons are whole and within reach. Covered buttons are found by asking the
 * document what lies on top at points of each button, cut ones by comparing widths. Both look at
 * the page as it stands at that moment, so each test first waits for a sign that its page is
 * ready.
 */
import type { Page } from 'playwright-core';
import { launchApp } from './launch';
import { settle, slide } from './map';
import { button } from './pages';

const app = launchApp();

/** The names of buttons that something lies on. */
const findCovered = (page: Page) =>
  page.getByRole('button', { disabled: false }).evaluateAll((buttons) =>
    buttons
      .filter((each) => {
        const { x, y, width, height } = each.getBoundingClientRect();
        // The points lie on the button's diagonal: for one of 100 by 40 pixels at (0, 0) they are
        // (25, 10) and (75, 30). One covered point is enough to report it.
        return [0.25, 0.75].some((part) => {
          const top = document.elementFromPoint(x + width * part, y + height * part);
          // Outside of the window elementFromPoint gives null, which no button contains, so a
          // button scrolled out of view counts as covered too.
          return !each.contains(top);
        });
      })
      .map((each) => each.getAttribute('aria-label') ?? each.textContent),
  );

test('in a split screen a finger on the calendar brings up its last days', async () => {
  const viewport = { width: 390, height: 420 };
  const page = await app.open('/clean-record?id=101', { account: 'demo', viewport });
  await button(page, 'Time range').tap();
  // Every month has a 28th, so this does not depend on the month that is shown.
  const day = page.getByRole('button', { name: / 28, \d{4}$/ });
  await day.waitFor();
  await settle(page, 500);
  await slide(page, [
    [
      [195, 350],
      [195, 100],
    ],
  ]);
  // The place is read after the slide, which has moved the day. A tap by coordinates does not
  // scroll as a locator's would, so it hits the day only if the finger has brought it into view.
  const { x, y } = (await day.boundingBox())!;
  await page.touchscreen.tap(x + 20, y + 20);
  await page.getByRole('button', { name: /\(1\)$/ }).waitFor();
});

test.each([
  ['/all-device', 'Availability'],
  ['/highSetting-content/devicePassword', 'More System password'],
  ['/userlist', 'Remove manager'],
  ['/pages-locale/home', 'Reset emergency stop'],
])('on a small phone with large letters all buttons of %s are whole', async (path, name) => {
  const viewport = { width: 320, height: 568 };
  const robot = { onRobot: true, scene: 'emergency-stop' };
  const page = await app.open(path, { account: 'demo', ...robot, viewport, letters: 2 });
  await page.getByRole('button', { name }).waitFor();
  const cut = await page.getByRole('button').evaluateAll((buttons) =>
    buttons
      .filter((each) => {
        // In a window 320 pixels wide, a right edge at 330 is outside. The second test finds texts
        // that are wider than the button that holds them.
        const isOutside = each.getBoundingClientRect().right > innerWidth;
        return isOutside || each.scrollWidth > each.clientWidth;
      })
      .map((each) => each.getAttribute('aria-label') ?? each.textContent),
  );
  expect(cut).toEqual([]);
});

test.each([
  ['/realtime', 'Pause task'],
  ['/pages-locale/home', 'Me'],
])('a name of many lines leaves the buttons of %s within reach', async (path, name) => {
  // Set before the page opens, so that it loads the name with all its 60 lines.
  app.simulators.world.robots[0]!.name = 'Robot\n'.repeat(60);
  const viewport = { width: 320, height: 568 };
  const page = await app.open(path, { account: 'demo', onRobot: true, viewport });
  await page.getByRole('heading', { name: /^Robot/ }).waitFor();
  await button(page, name).waitFor();
  // Nothing covers the page any more.
  await button(page, name).tap({ trial: true });
  // Other buttons may be covered here; only the named one must stay free.
  expect(await findCovered(page)).not.toContain(name);
});

test.each([
  ['/realtime', 'Terminate task'],
  ['/map-page/record-plan?mapId=11&planId=501', 'Start recording'],
])(
  'in a split screen with large letters the buttons and the joystick of %s are whole',
  async (path, name) => {
    const viewport = { width: 390, height: 420 };
    const page = await app.open(path, { account: 'demo', viewport, letters: 2 });
    await button(page, name).waitFor();
    // Touches go through a button that is still disabled.
    await page.getByRole('button', { name: 'Remote control', disabled: false }).waitFor();
    expect(await findCovered(page)).toEqual([]);

    await button(page, 'Remote control').tap();
    // In an area 280 pixels high the ring begins at 35 and the probe looks at 40, just inside of
    // its upper edge.
    const isWhole = await page.getByLabel('Joystick').evaluate((area) => {
      const { x, y, width, height } = area.getBoundingClientRect();
      // The ring begins an eighth of the area below its edge.
      return area.contains(document.elementFromPoint(x + width / 2, y + height / 7));
    });
    expect(isWhole).toBe(true);
  },
);

test('in a split screen nothing covers a button of an area that is drawn, nor do they cover it', async () => {
  const viewport = { width: 390, height: 420 };
  const path = '/map-page/planning-edit?mapId=11&planId=501&planType=2';
  // The stored language decides the button names, so the Russian ones below depend on it.
  const storage = { local: { 'user-language': 'ru_RU' } };
  const page = await app.open(path, { account: 'demo', viewport, storage });
  await button(page, 'Нарисованный участок').tap();
  await button(page, 'Готово').waitFor();
  expect(await findCovered(page)).toEqual([]);
  // So far from the middle of the map are its right corners.
  const isFree = await page.evaluate(
    () => !document.elementFromPoint(245, 190)?.closest('[role=button]'),
  );
  // A place without any element counts as free too, since the optional chain then gives undefined.
  expect(isFree).toBe(true);
});
