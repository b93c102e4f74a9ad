import { reportsOf } from '../simulator/reports';
import { launchApp } from './launch';
import { countRenders, settle, slide } from './map';
import { button, field } from './pages';

const app = launchApp();
const reports = reportsOf(app);

/** Tasks of the robot of "demo"; this one has as many jobs as asked for. */
async function open(jobs: number, options = {}) {
  const { world } = app.simulators;
  const task = world.tasks.find(({ id }) => id === 'T2')!;
  const [first, second] = task.jobs;
  task.jobs = Array.from({ length: jobs }, (_, i) => ({
    ...(i % 2 ? second! : first!),
    id: `J${i + 1}`,
    repetition: i + 1,
  }));
  const page = await app.open('/task-queue?taskId=T2', { account: 'demo', ...options });
  await page.getByRole('tab', { name: /^Queue order/ }).tap();
  await page
    .getByRole('button', { name: /^Delete/ })
    .first()
    .waitFor();
  await page.getByText('Map loading').last().waitFor({ state: 'detached' });
  return page;
}

type Page = Awaited<ReturnType<typeof open>>;

/** How often each job runs tells them apart. */
const order = (page: Page) =>
  page
    .getByRole('textbox', { name: /^Execution count/ })
    .evaluateAll((fields) => fields.map((field) => Number((field as HTMLInputElement).value)));

/** Where a finger takes hold of a row. */
async function gripOf(page: Page, row: number): Promise<[number, number]> {
  const { x, y, height } = (await page.getByRole('radio').nth(row).boundingBox())!;
  return [x + 20, y + height / 2];
}

test('a finger and a mouse drag a row, and neither scrolls or selects anything', async () => {
  const page = await open(6);
  const [x, y] = await gripOf(page, 0);
  const session = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: object[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints } as never);
  await touch('touchStart', [{ x, y }]);
  await page.waitForTimeout(400);
  for (let by = 10; by <= 160; by += 10) {
    await touch('touchMove', [{ x, y: y + by }]);
    await settle(page, 16);
  }
  await touch('touchEnd', []);
  await settle(page, 200);
  expect(await order(page)).toEqual([2, 3, 1, 4, 5, 6]);
  expect(await gripOf(page, 0)).toEqual([x, y]);

  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.waitForTimeout(400);
  await page.mouse.move(x, y + 100, { steps: 5 });
  await page.mouse.move(x, y - 200, { steps: 5 });
  await page.mouse.move(x, y + 80, { steps: 5 });
  await page.mouse.up();
  await settle(page, 200);
  expect(await order(page)).toEqual([3, 2, 1, 4, 5, 6]);
  expect(await page.evaluate('String(getSelection())')).toBe('');
  expect(await page.getByRole('radio', { checked: true }).count()).toBe(0);

  // Without a rest the finger scrolls.
  await slide(page, [
    [
      [x, y + 200],
      [x, y + 50],
    ],
  ]);
  await settle(page, 500);
  expect((await gripOf(page, 0))[1]).toBeLessThan(y - 50);
  expect(await order(page)).toEqual([3, 2, 1, 4, 5, 6]);
});

async function signInOnRobot(options = {}) {
  const page = await app.open('/pages-locale/home', options);
  await field(page, 'Account').fill('demo');
  await field(page, 'Password').fill('demo');
  await button(page, 'Log In').last().tap();
  await button(page, 'Maps').waitFor();
  return page;
}

async function openOnRobot() {
  const page = await signInOnRobot({ scene: 'idle', initScript: countRenders });
  // Not by its address: the home below listens to the robot.
  await page.getByText('No cleaning task', { exact: true }).tap();
  await page.getByRole('button', { name: /^Evening round/ }).tap();
  await page.getByText('Edit queue').last().tap();
  await button(page, 'Less Entrance hall').waitFor();
  await page.getByText('Map loading').last().waitFor({ state: 'detached' });
  return page;
}

test.each([
  ['fleet', () => open(2, { initScript: countRenders })],
  ['robot', openOnRobot],
] as const)('%s: reports draw nothing anew and ask for nothing', async (side, open) => {
  const page = await open();
  const { received, world } = app.simulators;
  world.live = false;
  reports[side](0);
  await settle(page, 500);
  await page.evaluate('renders = 0');
  received.clear();
  for (let i = 1; i <= 100; i++) reports[side](i);
  await settle(page, 500);
  expect(await page.evaluate('renders')).toBe(0);
  expect(received.all.filter(({ method }) => method !== 'FRAME')).toEqual([]);
});

test('fifty jobs follow the finger, and a repetition asks for nothing', async () => {
  const page = await open(50);
  const { received } = app.simulators;
  received.clear();
  for (let i = 0; i < 10; i++) await page.getByRole('button', { name: /^More/ }).first().tap();
  expect(await order(page)).toMatchObject({ 0: 11 });
  expect(received.all.filter(({ method }) => method !== 'FRAME')).toEqual([]);

  const [x, y] = await gripOf(page, 0);
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.waitForTimeout(400);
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
  for (let i = 0; i < 60; i++) await page.mouse.move(x, y + i * 5);
  const median = await frames;
  await page.mouse.up();
  expect(median).toBeLessThan(34);
});

test('ten times from the list into the editor and back: each way asks once, and leaves no canvas', async () => {
  const page = await app.open('/task-manage', { account: 'demo' });
  const task = page.getByRole('button', { name: /^Evening round/ });
  await task.waitFor();
  const { received } = app.simulators;
  const canvases = await page.locator('canvas').count();
  const ask = async (...paths: string[]) => {
    await received.until(({ path }) => path === paths.at(-1));
    expect(paths.map((path) => [path, received.find(path).length])).toEqual(
      paths.map((path) => [path, 1]),
    );
    received.clear();
  };
  for (let i = 0; i < 10; i++) {
    received.clear();
    await task.tap();
    await page.getByText('Edit queue').last().tap();
    await page.getByText('Entrance hall').waitFor();
    await ask('/task/task', '/map/availableMaps', '/maps/plan/list', '/files/map/11.png');
    await button(page, 'Back').last().tap();
    await page.waitForURL(/task-manage/);
    await ask('/clean/list');
  }
  expect(await page.locator('canvas').count()).toBeLessThanOrEqual(canvases);
});

test.each([
  ['fleet', () => app.open('/', { scene: 'idle', account: 'demo' }), 'Tasks'],
  ['robot', () => signInOnRobot({ scene: 'idle' }), 'No cleaning task'],
] as const)(
  '%s: a new task goes over its timing to its queue, starts, and leads home',
  async (_, open, tasks) => {
    const page = await open();
    const home = new URL(page.url()).pathname;
    await page.getByText(tasks, { exact: true }).tap();
    await page.getByText('Create task').tap();
    await button(page, 'Next').tap();
    await button(page, 'Add Along the windows').tap();
    await button(page, 'Done').tap();
    await page.getByText('Do you want to start the task now?').waitFor();
    await button(page, 'Confirm').tap();
    await page.waitForURL(/task-manage$/);
    const { robots, tasks: stored } = app.simulators.world;
    expect(robots[0]!.job?.planId).toBe('502');
    expect(stored).toHaveLength(4);
    // The home below names it, too, as soon as the robot reports it.
    await page.getByText(stored[3]!.name).last().waitFor();
    await button(page, 'Back').last().tap();
    await page.waitForURL((url) => url.pathname === home);
  },
);
