/*
 * Opens the seven-day cleaning page against a simulator, lets its first request fail, and follows
 * the week from the reload to the export preview. The figures expected on both screens are built
 * from one direct API answer, so nothing is typed in by hand. The order matters: the preview can
 * be reached only once the reload has brought the figures.
 */
import { screen, waitFor } from '@testing-library/react-native';
import { getCleanLogsreportweekdataApi } from '@/api/clean';
import { ReportPreview } from '@/components/reports/ReportPreview';
import { openApp, pathname, press, textOf } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';
import { CleanSevenDataScreen } from './CleanSevenDataScreen';

const sim = launchSimulators();
const WEEK = '/clean/logsreportweekdata';

test('the week is loaded again after a failure, and handed on to its preview', async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  sim.answer({ path: WEEK, code: 400, message: 'Busy', times: 1 });
  await openApp(sim, '/clean-record/clean-seven-data?id=102', { account: 'demo' });
  await press('Reload');
  await screen.findByText('7-day Water Consumption', { exact: false });
  // The failed request and the reload both carry the id from the route. Counting comes before the
  // direct API call below, which could otherwise add a third entry.
  expect(sim.received.find(WEEK).map(({ form }) => form.id)).toEqual(['102', '102']);
  // All modes, and the three that a Q7 has.
  expect(screen.getAllByText(/ ㎡\W\/\Wh$/)).toHaveLength(4);

  const { total } = (await getCleanLogsreportweekdataApi({ id: '102' })).data;
  const names = ['Area cleaned', 'Vacuuming', 'Scrubbing', 'Dust Wiping'];
  const tiles = total!
    .slice(0, 4)
    .map(
      ({ area, hour, count, effect, battery, water }) =>
        `${area} ㎡ Total area cleaned ${hour} h Cleaning time ${count} t Cleaning cycles ` +
        `${effect} ㎡/h Cleaning efficiency ${battery} Wh/㎡ Power Consumption ` +
        `${water} mL/㎡ Water Consumption`,
    );
  expect(textOf(screen.UNSAFE_getByType(CleanSevenDataScreen))).toContain(
    tiles.map((figures, i) => `${names[i]} ${figures}`).join(' '),
  );
  await press('Export');
  await waitFor(() => expect(pathname()).toBe('/clean-record/clean-seven-data-pdf'));
  await screen.findByText(sim.world.robots[1]!.name);
  // Joins one figure of the three single modes, entries 1 to 3. Entry 0, the sum of all modes, is
  // left out because the preview shows it as a tile.
  const values = (key: 'area' | 'hour' | 'battery' | 'count' | 'effect') =>
    total!
      .slice(1, 4)
      .map((mode) => mode[key])
      .join(' ');
  expect(textOf(screen.UNSAFE_getByType(ReportPreview))).toContain(
    `${tiles[0]} Areas (㎡) ${values('area')} Cleaning duration (h) ${values('hour')} ` +
      `Vacuuming Scrubbing Dust Wiping Battery (Wh/㎡) ${values('battery')} ` +
      `Cleaning cycles (t) ${values('count')} Cleaning efficiency (㎡/h) ${values('effect')} `,
  );
});
