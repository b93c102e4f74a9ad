/*
 * Logs in with the form, opens a robot's cleaning record, and from then on sends that robot's own
 * reports. On the list, in one report and in its task details, 100 of them must cause no render.
 * Each check runs only after the page has come to rest, since a late render would count against
 * the reports.
 */
import { reportsOf } from '../simulator/reports';
import { launchApp } from './launch';
import { countRenders, settle } from './map';
import { button, field } from './pages';

const app = launchApp();

test("a robot's own reports: what it sends meanwhile draws nothing anew", async () => {
  const { world } = app.simulators;
  const page = await app.open('/pages-locale/home', { initScript: countRenders });
  await field(page, 'Account').fill('demo');
  await field(page, 'Password').fill('demo');
  await button(page, 'Log In').last().tap();
  await page.getByText('76%').waitFor();
  await page.getByText('Loading...').waitFor({ state: 'detached' });
  await button(page, 'Setting').tap();
  await page.getByText('Cleaning Record').tap();
  const rows = page.getByRole('button', { name: /Morning round/ });
  await rows.first().waitFor();

  const { robot } = reportsOf(app);
  world.live = false;
  // The home showed 76% at first, so the 0% awaited next proves that this report has arrived and
  // been drawn before counting starts.
  robot(0);
  // On the home below: the robot has told no charge.
  await page.getByText('0%', { exact: true }).waitFor({ state: 'attached' });
  const expectStill = async () => {
    await settle(page, 500);
    // Set back after the first pause, so that only renders during the reports and the half second
    // after them count.
    await page.evaluate('renders = 0');
    for (let i = 1; i <= 100; i++) robot(i);
    await settle(page, 500);
    expect(await page.evaluate('renders')).toBe(0);
  };
  await expectStill();

  await rows.first().tap();
  await page.getByText('Operator').waitFor();
  await expectStill();
  await page.getByRole('tab', { name: 'Task details' }).tap();
  await page.getByRole('checkbox').nth(1).tap();
  await page.getByText('Covered area', { exact: true }).waitFor();
  await page.getByText('Loading...').last().waitFor({ state: 'detached' });
  await expectStill();
});
