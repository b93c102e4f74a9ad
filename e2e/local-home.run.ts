import type { Page } from 'playwright-core';
import { launchApp } from './launch';
import { countRenders } from './map';
import { button, field } from './pages';

const app = launchApp();

const robotSockets = () => app.simulators.sockets.filter(({ side }) => side === 'robot').length;
const text = (page: Page, words: string) => page.getByText(words, { exact: true });

async function signIn(page: Page) {
  await field(page, 'Account').fill('demo');
  await field(page, 'Password').fill('demo');
  await button(page, 'Log In').last().tap();
  await text(page, 'Task details').waitFor();
}

/** The home covers itself until the robot has reported. */
const uncovered = (page: Page) => text(page, 'Loading...').waitFor({ state: 'detached' });

test('at the robot: signed in, followed, unlocked, and left again', async () => {
  const { received, push, world } = app.simulators;
  const page = await app.open('/login', { scene: 'emergency-stop', initScript: countRenders });
  await text(page, 'Scan to connect').tap();
  await signIn(page);
  await text(page, '76%').waitFor();
  await uncovered(page);

  await text(page, 'Manual').tap();
  await text(page, 'Emergency Stop').nth(1).tap();
  await text(page, 'Manual').last().waitFor();
  await text(page, 'Reset emergency stop').tap();
  await text(page, 'Paused').waitFor();
  const commands = received.all.filter(({ path }) => /(control|emergencyStop)$/.test(path));
  expect(commands.map(({ json }) => json)).toEqual([
    { controlType: 9, emergencyStopType: 1 },
    { controlType: 9, emergencyStopType: 0 },
    { emergencyStopType: 2 },
  ]);

  world.live = false;
  const status = (batteryPercent: number, freshWater = 1) =>
    push('robot', {
      type: 'ROBOT',
      content: { chassisStatus: { batteryPercent, freshWater }, wifiStatusVo: null },
    });
  status(60);
  await text(page, '60%').waitFor();
  await text(page, 'Reset completed').waitFor({ state: 'detached' });
  await page.evaluate('renders = 0');
  for (let i = 0; i < 100; i++) {
    status(60, i);
    const pose = { position: { x: i, y: 0 }, orientation: { z: 0, w: 1 } };
    push('robot', { type: 'ROBOT_GESTURE', content: { serial: 'S1', speed: i / 5000, ...pose } });
  }
  status(59);
  await text(page, '59%').waitFor();
  expect(await page.evaluate('renders')).toBe(1);

  await page.reload();
  await text(page, 'Task details').waitFor();
  await button(page, 'Me').tap();
  await button(page, 'Log out').tap();
  await page.getByRole('alert').getByRole('button', { name: 'Confirm' }).tap();
  await button(page, 'Log In').waitFor();
  expect(new URL(page.url()).pathname).toBe('/login');
  expect(robotSockets()).toBe(0);
});

test("the browser's own way back can't be held; it leads to the live data of the server", async () => {
  const { sockets } = app.simulators;
  const page = await app.open('/setting', { account: 'demo' });
  await text(page, 'Scan to connect').tap();
  await signIn(page);
  await text(page, '76%').waitFor();
  expect(sockets.map(({ side }) => side)).toEqual(['robot']);
  await page.goBack();
  await text(page, 'Language').waitFor();
  await page.waitForTimeout(500);
  expect(await page.getByRole('alert').count()).toBe(0);
  expect(sockets.map(({ side }) => side)).toEqual(['fleet']);
});
