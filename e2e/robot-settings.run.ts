/*
 * Opens the settings and the self-check of a robot in Russian on a narrow screen, and checks two
 * things on each: no text is cut off, and a hundred reports cause no render. The hub is reached
 * through the log-in form, and the test then walks from menu to part and back. The simulator's own
 * reports are switched off while renders are counted, so what moves on the page must switch them
 * on again.
 */
import type { Page } from 'playwright-core';
import { reportsOf } from '../simulator/reports';
import { launchApp } from './launch';
import { countRenders, settle } from './map';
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
        // A text in a button is held against that button, any other against the body. The scroll
        // width also finds a text that is cut inside its own box.
        const frame = (element.closest('[role=button]') ?? document.body).getBoundingClientRect();
        return (
          left < frame.left || right > frame.right || element.scrollWidth > element.clientWidth
        );
      })
      .map((element) => element.textContent),
  );

/** From the home of a robot on its own network to what can be set and checked on it. */
async function openHub(scene?: string) {
  const page = await app.open('/login', {
    scene,
    viewport: { width: 360, height: 800 },
    storage: { local: { 'user-language': 'ru_RU' } },
    initScript: countRenders,
  });
  await text(page, 'Подключить по QR-коду').tap();
  await field(page, 'Логин').fill('demo');
  await field(page, 'Пароль').fill('demo');
  await button(page, 'Войти').last().tap();
  await button(page, 'Настройки').last().tap();
  await text(page, 'Самодиагностика').waitFor();
  // Two seconds after it opened, the home below draws once more.
  await app.simulators.received.until(({ path }) => path === '/robot/language');
  return page;
}

/** How often React draws while the robot reports a hundred times. */
async function drawn(page: Page) {
  app.simulators.world.live = false;
  const { robot } = reportsOf(app);
  // The first report may still draw something, so it is sent and settled before the count starts.
  // The next hundred differ in place and water.
  robot(0);
  await settle(page, 400);
  await page.evaluate('renders = 0');
  for (let i = 1; i <= 100; i++) robot(i);
  await settle(page, 400);
  return page.evaluate('renders');
}

test('settings keep their words whole, and stay still while the robot reports', async () => {
  const page = await openHub();
  const screens = [
    ['Расширенные настройки', 'Батарея', 'Температура', 'Самоочистка', 'Звук', 'Настройки сети'],
    ['Уровень уборки', 'Уровень мойки пола'],
    ['Настройки системы', 'Ширина прохода'],
  ];
  const back = () => button(page, 'Назад').last().tap();
  // The first word opens a menu, the rest are its parts.
  for (const [menu, ...parts] of screens) {
    await text(page, menu!).tap();
    for (const part of parts) {
      await text(page, part).last().tap();
      await page.getByRole('heading', { name: part }).waitFor();
      // The name of the part stands in the comparison so that a failure tells which screen it was.
      expect([part, await drawn(page), await cutTexts(page)]).toEqual([part, 0, []]);
      await back();
      // Until the old screen is gone, its texts could still be matched in the next round.
      await page.getByRole('heading', { name: part }).waitFor({ state: 'detached' });
    }
    expect([menu, await drawn(page), await cutTexts(page)]).toEqual([menu, 0, []]);
    await back();
  }
});

test('the self-check does so, too, and a lift follows', async () => {
  const { received, world } = app.simulators;
  const page = await openHub('z7ozi');
  await text(page, 'Самодиагностика').tap();

  await button(page, 'Начать проверку').tap();
  await text(page, 'Неисправность: 3').waitFor();
  expect(await cutTexts(page)).toEqual([]);

  expect(await drawn(page)).toBe(0);
  await page.getByRole('tab', { name: 'Ручная проверка' }).tap();
  expect(await drawn(page)).toBe(0);
  expect(await cutTexts(page)).toEqual([]);

  // Counting has switched the simulator's reports off, and the lift's state has to reach the page.
  world.live = true;
  const lift = page.getByRole('button', { name: /^Двигатель подъёма, Мойка пола/ });
  await lift.tap();
  await text(page, 'Опустить').waitFor();
  // Here the page must draw. That also shows that the counter works, so the zeros above mean
  // something.
  expect(await page.evaluate('renders')).toBeGreaterThan(0);
  await lift.tap();
  await text(page, 'Опустить').waitFor({ state: 'detached' });
  // One request for each tap, first on, then off.
  expect(received.find('/robot/motorSelfCheck').map(({ query }) => query)).toEqual([
    { motorType: '2', enable: 'true' },
    { motorType: '2', enable: 'false' },
  ]);
});
