/*
 * Counts what the page draws while the fleet server sends 100 robot reports, and expects nothing:
 * first on the list of past runs, then in one run's report, then in its cleaning queue. In
 * between, the list is narrowed to today, and fewer than 60 of its rows may be in the page.
 */
import { reportsOf } from '../simulator/reports';
import { launchApp } from './launch';
import { countRenders, settle } from './map';
import { button } from './pages';

const app = launchApp();

test('past runs: frames of the robot draw nothing anew, and of a long list only what is near', async () => {
  const { received, world } = app.simulators;
  const page = await app.open('/clean-record?id=101', {
    account: 'demo',
    scene: 'many-runs',
    initScript: countRenders,
  });
  const rows = page.getByRole('button', { name: /Morning round|Evening round|Büro/ });
  await rows.nth(3).waitFor();

  const { fleet } = reportsOf(app);
  world.live = false;
  // Sent before any counting, so that what this first report changes is already drawn when the
  // counter is set to 0.
  fleet(0);
  const expectStill = async () => {
    await settle(page, 500);
    await page.evaluate('renders = 0');
    for (let i = 1; i <= 100; i++) fleet(i);
    await settle(page, 500);
    expect(await page.evaluate('renders')).toBe(0);
  };
  await expectStill();

  // Each run is moved to now, or the filter for today further down would leave out older ones.
  for (const run of world.runs) run.start = Date.now();
  await button(page, 'Time range').tap();
  const today = new Intl.DateTimeFormat('en-US', { dateStyle: 'full' }).format();
  // Tapped twice, as the first and the last day of the range.
  await button(page, today).tap();
  await button(page, today).tap();
  await button(page, 'Confirm').tap();
  await received.until(({ path, form }) => path === '/clean/logslist' && !form.page);
  await rows.nth(3).waitFor();
  await settle(page, 500);
  expect(await rows.count()).toBeLessThan(60);

  await rows.first().tap();
  await page.getByText('Operator').waitFor();
  await expectStill();
  await page.getByRole('tab', { name: 'Cleaning queue' }).tap();
  await page.getByRole('radio').nth(2).tap();
  await page.getByText('Loading...').last().waitFor({ state: 'detached' });
  await expectStill();
});
