/*
 * Gives a map 300 more plans and checks that the list puts few of them into the document, then
 * drags a corner of one plan and checks that React renders nothing meanwhile. The list is judged
 * by its number of radio buttons, the drag by the page's own counter of renders.
 */
import { areaPlan } from '../simulator/world/plans';
import { launchApp } from './launch';
import { countRenders, settle, slide, untilCovered } from './map';
import { button } from './pages';

const app = launchApp();

test('plans: only those near the window are drawn, and a finger moves a corner past React', async () => {
  const options = { scene: 'idle', account: 'demo', initScript: countRenders };
  const page = await app.open('/map-page', options);
  const { world } = app.simulators;
  // The ids run from 600 to 899, all on map 11.
  for (let i = 0; i < 300; i++) {
    world.plans.push(areaPlan(`${600 + i}`, '11', `Hall ${i}`, [-9, -5, 9, 4]));
  }
  await page.getByText('Lobby', { exact: true }).waitFor();
  world.live = false;
  await page.getByText('Plans', { exact: true }).tap();
  await page.getByText('Hall 0').waitFor();
  await settle(page, 500);
  expect(await page.getByRole('radio').count()).toBeLessThan(40);

  await button(page, 'Edit Entrance hall').tap();
  await page.waitForURL(/planning-edit/);
  await page.getByText('Loading...').last().waitFor({ state: 'hidden' });
  await button(page, 'Area Draw').last().tap();
  await settle(page, 100);
  // The lower right corner of the hall: a tap selects what may move.
  await page.touchscreen.tap(200, 500);
  await untilCovered(page);
  // Opening the plan and selecting the corner have rendered already, so the count starts anew
  // here. It is read before the finger lifts, as only the movement must do without React.
  await page.evaluate('renders = 0');
  await slide(
    page,
    [
      [
        [200, 500],
        [250, 480],
      ],
    ],
    async () => expect(await page.evaluate('renders')).toBe(0),
  );
  // The question that follows shows that the drag has counted as an edit.
  await button(page, 'Back').last().tap();
  await button(page, 'Continue editing').tap();
  await button(page, 'Done').tap();
});
