import { reportsOf } from '../simulator/reports';
import { areaPlan } from '../simulator/world/plans';
import { launchApp } from './launch';
import { countRenders, settle, slide } from './map';
import { button, field } from './pages';

const app = launchApp();
const reports = reportsOf(app);

const options = { scene: 'idle', initScript: countRenders };
const IMAGE = '/files/map/11.png';

async function openCloud() {
  const page = await app.open('/map-page', { ...options, account: 'demo' });
  await page.getByText('Lobby', { exact: true }).waitFor();
  await page.getByText('Plans', { exact: true }).tap();
  return page;
}

async function openLocale() {
  const page = await app.open('/pages-locale/home', options);
  await field(page, 'Account').fill('demo');
  await field(page, 'Password').fill('demo');
  await button(page, 'Log In').last().tap();
  await button(page, 'Maps').tap();
  await page.getByRole('button', { name: /Lobby.*1F/ }).tap();
  await page.getByText('Plans', { exact: true }).tap();
  return page;
}

test.each([
  ['fleet', openCloud, ['/maps/plan/list', '/map/shape', IMAGE]],
  ['robot', openLocale, ['/map/plans', '/map/mapInfo', '/map/shapes', '/map/points', IMAGE]],
] as const)(
  '%s: reports draw no plan anew, and each return loads once',
  async (side, open, paths) => {
    const { received, world } = app.simulators;
    const page = await open();
    const isLoaded = async () => {
      await page.getByRole('radio', { name: /Entrance hall/ }).waitFor();
      await received.until(({ path }) => path === IMAGE);
      await page.getByText('Map loading').last().waitFor({ state: 'detached' });
    };
    await isLoaded();
    const canvases = await page.locator('canvas').count();
    for (let i = 0; i < 10; i++) {
      await button(page, 'Edit Entrance hall').tap();
      await page.waitForURL(/planning-edit/);
      // What the editor asks for doesn't count.
      await settle(page, 500);
      received.clear();
      await button(page, 'Back').last().tap();
      await isLoaded();
      expect(paths.map((path) => [path, received.find(path).length])).toEqual(
        paths.map((path) => [path, 1]),
      );
    }
    expect(await page.locator('canvas').count()).toBeLessThanOrEqual(canvases);

    await page.getByRole('radio', { name: /Entrance hall/ }).tap();
    await received.until(({ path }) => path === '/map/plan/path');
    world.live = false;
    reports[side](0);
    await settle(page, 500);
    await page.evaluate('renders = 0');
    received.clear();
    for (let i = 1; i <= 100; i++) reports[side](i);
    await settle(page, 500);
    expect([await page.evaluate('renders'), received.find('/map/plan/path')]).toEqual([0, []]);
  },
);

test.each([
  ['fleet', openCloud],
  ['robot', openLocale],
] as const)(
  '%s: in the editor neither reports nor a finger that moves a corner draw more than the map',
  async (side, open) => {
    const page = await open();
    await button(page, 'Edit Entrance hall').tap();
    await page.waitForURL(/planning-edit/);
    await page.getByText('Loading...').last().waitFor({ state: 'hidden' });
    await button(page, 'Area Draw').last().tap();
    app.simulators.world.live = false;
    await settle(page, 500);
    // The lower right corner of the hall: a tap selects what may move.
    await page.touchscreen.tap(200, 500);
    reports[side](0);
    await settle(page, 500);

    const { received } = app.simulators;
    received.clear();
    await page.evaluate('renders = 0');
    for (let i = 1; i <= 100; i++) reports[side](i);
    await settle(page, 500);
    const [from, to]: [number, number][] = [
      [200, 500],
      [250, 480],
    ];
    await slide(page, [[from!, to!]], async () => expect(await page.evaluate('renders')).toBe(0));
    expect(received.all.filter(({ method }) => method !== 'FRAME')).toEqual([]);
    await button(page, 'Back').last().tap();
    await button(page, 'Continue editing').tap();
    await button(page, 'Done').tap();
  },
);

test('of hundreds of plans only those near the window are drawn', async () => {
  const page = await openCloud();
  await page.getByRole('radio').first().waitFor();
  const { plans } = app.simulators.world;
  for (let i = 0; i < 300; i++)
    plans.push(areaPlan(`${600 + i}`, '11', `Hall ${i}`, [-9, -5, 9, 4]));
  await button(page, 'Scrubbing').tap();
  await page.getByText('Hall 0').waitFor();
  await settle(page, 500);
  expect(await page.getByRole('radio').count()).toBeLessThan(40);
});

test('a plan that is started is the task that the home tab leads to', async () => {
  const page = await openCloud();
  await button(page, 'Start Along the windows').tap();
  await button(page, 'Confirm').tap();
  await page.getByText(/^The robot is on Lobby/).waitFor();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await button(page, 'Confirm').tap();
  const robot = app.simulators.world.robots[0]!;
  await app.simulators.received.until(({ path }) => path === '/task/planIssued');
  await settle(page, 500);
  expect(robot).toMatchObject({ state: 2, job: { planId: '502' } });
  await button(page, 'Back').last().tap();
  await button(page, 'Back').last().tap();
  await page.getByText('Operating').waitFor();
  await page.getByText('Lobby robot').tap();
  await page.getByText('Along the windows').waitFor();
});
