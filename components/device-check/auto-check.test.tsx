/*
 * Tests the self-check from the single verdict up to the whole page. The first table feeds raw
 * reports through the reader into an item's judge, with no screen involved. The other tests run
 * the app against a simulated robot: one reaches the check through the settings for each model,
 * the last goes through failure, success, narrowing and leaving midway.
 */
import { screen, waitFor } from '@testing-library/react-native';
import { openApp, pathname, press } from '@/jest/open-app';
import { expectStill } from '@/jest/still';
import { launchSimulators } from '@/simulator/in-test';
import { BATTERY_AND_TANKS, lineLaser, part, readReport, ultrasonic } from './auto-items';

const sim = launchSimulators();
const path = '/robot/autoSelfCheck';

const [battery, , sewage] = BATTERY_AND_TANKS;
const sonar = ultrasonic('front', 'front');
const laser = lineLaser('left', 'left', '');
const BAD = { isGood: false, text: 't_exceptions' };

// A plain string stands for a good result with that text. The cases sit on the edges: 0% is a
// reading and not a missing one, 0.4567 m rounds to 457mm, -2 means no data yet passes, and -1 is
// a fault even though the sensor's flag is true.
test.each([
  [{ bmsNoException: true, batteryPercent: 87 }, battery, '87'],
  [{ bmsNoException: true }, battery, '--'],
  [{ bmsNoException: false, batteryPercent: 87 }, battery, BAD],
  [{ seewageWaterNoException: true, seewageWater: 0 }, sewage, '0%'],
  [{ sewageWaterNoException: false, seewageWaterNoException: true }, sewage, BAD],
  [{ frontException: '00', front: 350 }, sonar, '350mm'],
  [{ frontException: '03', front: 350 }, sonar, { ...BAD, code: '03' }],
  [{}, sonar, { ...BAD, code: '' }],
  [{ left: true, lineLaserData: { left: 0.4567 } }, laser, '457mm'],
  [{ left: true, lineLaserData: null }, laser, '0mm'],
  [{ left: true, lineLaserData: { left: -2 } }, laser, 't_no_data'],
  [{ left: true, lineLaserData: { left: -1 } }, laser, BAD],
  [{ left: false, lineLaserData: { left: 1 } }, laser, BAD],
  [{ imu: 0 }, part('imu', 't_device_check_item_imu'), BAD],
])('%j', (hardwareCheck, item, expected) => {
  const result = typeof expected === 'string' ? { isGood: true, text: expected } : expected;
  // The navigation section is null on purpose, as a robot may leave one out, and the reader must
  // treat it as empty.
  expect(item!.judge(readReport({ hardwareCheck, navigationCheck: null }))).toEqual(result);
});

test.each([
  ['Q7', undefined],
  ['Z7Ozi', 'z7ozi'],
  ['R9Arov', 'r9arov'],
])('the settings lead a %s to its own check, which finds what fails', async (model, scene) => {
  sim.reset(scene);
  await openApp(sim, '/pages-locale/home', { onRobot: true });
  await press('Setting');
  await screen.findByText(model);
  await press('Self-check');
  await waitFor(() => expect(pathname()).toBe(`/pages-locale/device-check/${model}`));
  await press('Start self-check');
  await screen.findByRole('button', { name: 'Abnormal: 3' });
});

test('the robot tests itself, and the user sees what failed, alone and among all', async () => {
  await openApp(sim, '/pages-locale/device-check/Q7', { onRobot: true });
  sim.answer({ path, code: 500, message: 'Busy', times: 1 });
  jest.spyOn(console, 'warn').mockImplementation();
  await press('Start self-check');
  await screen.findByText('Busy');
  await press('Confirm');
  expect(screen.queryAllByText('Normal')).toEqual([]);

  await press('Start self-check');
  await screen.findByText('Abnormal (03)');
  // Remembered so that the full list can be compared after narrowing and widening again.
  const count = screen.getAllByText('Normal').length;
  await press('Abnormal: 3');
  expect(screen.queryAllByText('Normal')).toEqual([]);
  for (const name of ['Lifting motor', 'Elevator Control']) screen.getByText(name);
  await press('Show all');
  expect(screen.getAllByText('Normal')).toHaveLength(count);
  // One request failed and one succeeded; narrowing and widening sent none.
  expect(sim.received.find(path)).toHaveLength(2);
  await expectStill(sim, 'robot');

  // Holds the answer back, so that the page can be left while the check is still awaited.
  sim.answer({ path, delay: 1000 });
  await press('Check again');
  await waitFor(() => expect(screen.queryAllByText('Normal')).toEqual([]));
  await press('Manual', 'tab');
  await press('Automatic', 'tab');
  // Coming back shows the unchecked state: now the parts that were faulty read Not checked too,
  // hence more than the earlier count.
  expect(screen.getAllByText('Not checked').length).toBeGreaterThan(count);
  screen.getByRole('button', { name: 'Start self-check' });
});
