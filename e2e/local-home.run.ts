/*
 * Signs in at the robot itself, in Russian on a page 360 pixels wide, and walks through its
 * settings and self-check looking for texts that are cut off. The walk follows MENUS: each menu is
 * opened, then each of its parts, and each screen is left by the app's own back button. At the end
 * it leaves by the browser's history and checks which side the app is connected to.
 */
import type { Page } from 'playwright-core';
import { launchApp } from './launch';
import { button, field } from './pages';

const app = launchApp();

const text = (page: Page, words: string) => page.getByText(words, { exact: true });

/** What reaches over the edge of the page, or of its own button. */
const cutTexts = (page: Page) =>
  page.evaluate(() =>
    [...document.querySelectorAll('[dir=auto]')]
      .filter((element) => element.checkVisibility())
      .filter((element) => {
        const { left, right } = element.getBoundingClientRect();
        // A text inside a button is held against that button, any other against the page. At a
        // width of 360, a text that ends at 372 is reported.
        const frame = (element.closest('[role=button]') ?? document.body).getBoundingClientRect();
        // The last condition finds text that is wider than its own box, even where the box itself
        // fits.
        return (
          left < frame.left || right > frame.right || element.scrollWidth > element.clientWidth
        );
      })
      .map((element) => element.textContent),
  );

/** The menus of the robot's settings, and what each part of them shows once its values are there. */
const MENUS = {
  'Расширенные настройки': {
    Батарея: '80%',
    Температура: '70°C',
    Самоочистка: '1 m',
    Звук: '60',
    'Настройки сети': 'Station staff',
  },
  'Уровень уборки': { 'Уровень мойки пола': '1 / 30' },
  'Настройки системы': { 'Ширина прохода': '0.45 m' },
};

test("at the robot settings keep their words whole; the browser's own way back can't be held", async () => {
  const { sockets, world } = app.simulators;
  const page = await app.open('/setting', {
    account: 'demo',
    scene: 'z7ozi',
    viewport: { width: 360, height: 800 },
    storage: { local: { 'user-language': 'ru_RU' } },
  });
  await text(page, 'Подключить по QR-коду').tap();
  await field(page, 'Логин').fill('demo');
  await field(page, 'Пароль').fill('demo');
  await button(page, 'Войти').last().tap();
  await button(page, 'Настройки').last().tap();
  await text(page, 'Самопроверка').waitFor();
  // One socket, and it goes to the robot: the sign-in above opened none to the fleet server.
  expect(sockets.map(({ side }) => side)).toEqual(['robot']);
  world.live = false;

  // Screens further down can stay in the page with a back button of their own, so the last one is
  // taken.
  const back = () => button(page, 'Назад').last().tap();
  for (const [menu, parts] of Object.entries(MENUS)) {
    await text(page, menu).tap();
    for (const [part, value] of Object.entries(parts)) {
      await text(page, part).last().tap();
      const heading = page.getByRole('heading', { name: part });
      await heading.waitFor();
      await text(page, value).last().waitFor();
      // The name stands on both sides only so that a failure tells which screen it was.
      expect([part, await cutTexts(page)]).toEqual([part, []]);
      await back();
      // The next part is looked up in the menu only once this screen is gone.
      await heading.waitFor({ state: 'detached' });
    }
    expect([menu, await cutTexts(page)]).toEqual([menu, []]);
    await back();
  }

  // The self-check is measured twice, with the faults it found and on the tab for checks by hand,
  // where long names of parts share a button with their group.
  await text(page, 'Самопроверка').tap();
  await button(page, 'Начать проверку').tap();
  await text(page, 'Неисправность: 3').waitFor();
  expect(await cutTexts(page)).toEqual([]);
  await page.getByRole('tab', { name: 'Ручная проверка' }).tap();
  await page.getByRole('button', { name: /^Двигатель подъёма, Мойка пола/ }).waitFor();
  expect(await cutTexts(page)).toEqual([]);
  await back();
  await text(page, 'Самопроверка').waitFor();
  await back();
  await text(page, 'Самопроверка').waitFor({ state: 'detached' });

  // It leads to the live data of the server.
  await page.goBack();
  await text(page, 'Язык').waitFor();
  // Time for an alert that comes late; without it the count below could be 0 too early.
  await page.waitForTimeout(500);
  expect(await page.getByRole('alert').count()).toBe(0);
  // The socket to the robot is gone and the one to the fleet server has taken its place.
  expect(sockets.map(({ side }) => side)).toEqual(['fleet']);

  // Loaded anew, the app still knows who is signed in at the robot. Its live screen leads back to its home.
  await page.goto(new URL('/pages-locale/realtime', page.url()).href);
  await button(page, 'Пульт').waitFor();
  await page.goBack();
  await button(page, 'Настройки').last().waitFor();
});
