/*
 * Checks the table of modes by calling it directly, and the sheet by opening the whole app against
 * simulators. The simulators can delay, refuse or drop an answer, which is how the tests get at
 * the moments between a request and its end. What counts as saved is read from the requests that
 * the simulator received, not from the screen.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { openApp, press } from '@/jest/open-app';
import { expectStill } from '@/jest/still';
import { launchSimulators } from '@/simulator/in-test';
import { cleanLevelModes } from './clean-levels';

const sim = launchSimulators();
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

/**
 * Sums up each mode as its type, the number of its levels and the number of its gears: [3, 2, 4]
 * is mode 3 with two levels and four gears.
 */
const gearsOf = (model: string, more: object = {}) =>
  cleanLevelModes({
    model,
    robotBatch: '',
    dustMopVacuumParamsSupport: false,
    hasBrushSide: true,
    ...more,
  }).map(({ modeType, levels, gearOptions }) => [modeType, levels.length, gearOptions.length]);

test('each robot offers its own modes, levels and gears', () => {
  expect(gearsOf('R9Arov')).toEqual([
    [3, 2, 4],
    [2, 2, 4],
  ]);
  expect(gearsOf('Z7Ozi')).toEqual([
    [3, 2, 4],
    [2, 2, 6],
    [4, 1, 5],
  ]);
  // `hasBrushSide: false` takes the gear sideBrushMotorSpeed out of the lists of a Q7.
  expect(gearsOf('Q7', { dustMopVacuumParamsSupport: true, hasBrushSide: false })).toEqual([
    [3, 2, 4],
    [2, 2, 3],
    [4, 2, 1],
  ]);
  // Takes the third gear of the second mode. Its greatest value depends on the serial number: 1
  // for DRN2024, but 4 for DRN2025 and for none.
  const sideBrush = (robotBatch: string) =>
    cleanLevelModes({
      model: 'Q7',
      robotBatch,
      dustMopVacuumParamsSupport: false,
      hasBrushSide: true,
    })[1]?.gearOptions[2]?.max;
  expect(['DRN2024', 'DRN2025', ''].map(sideBrush)).toEqual([1, 4, 4]);
});

/**
 * Reading uses the same path, so only the PUT requests count as writes.
 */
const written = () =>
  sim.received
    .find('/robot/param')
    .filter(({ method }) => method === 'PUT')
    .map(({ json }) => json);

const save = () => screen.getByRole('button', { name: 'Save' });

async function open() {
  await openApp(sim, '/pages-locale/home', { onRobot: true });
  await press('Setting');
  await press('Cleaning gear');
  await press('Scrubbing Level');
}
/**
 * Moves the slider through its accessibility action, which needs no layout or gestures.
 */
async function increase(label: string) {
  const slider = await screen.findByRole('adjustable', { name: label });
  fireEvent(slider, 'accessibilityAction', { nativeEvent: { actionName: 'increment' } });
}

test('a late answer changes nothing that the user did meanwhile', async () => {
  // Makes Power the applied intensity, so its tab must be open before anything is pressed.
  Object.assign(sim.world.robots[0]!, { gear: { mode: 3, level: 2 } });
  await open();
  // With which the robot works.
  await screen.findByRole('tab', { name: 'Power', selected: true });
  await press('Standard', 'tab');
  await screen.findAllByText('1 / 4');
  // Reads now take 120 ms, so the moves and the change of tab below happen while an answer is
  // still on its way.
  sim.answer({ path: '/robot/param', method: 'GET', delay: 120 });
  await press('Standard', 'tab');
  await increase('Suction');
  await press('Power', 'tab');
  await increase('Suction');
  await waitFor(() => expect(save()).toBeEnabled());
  await press('Save');
  expect(screen.getByRole('adjustable', { name: 'Suction' })).toBeDisabled();
  // Exactly one write, for intensity 2. The move made under Standard must not be in it, since
  // changing the tab dropped it, while the move under Power must have outlived the late answer.
  await waitFor(() =>
    expect(written()).toMatchObject([
      { modeType: 3, cleanIntensityType: 2, paramsChassisItem: { absorbWindIntensity: 3 } },
    ]),
  );
  await waitFor(() => expect(screen.getByRole('button', { name: 'reset' })).toBeEnabled());
  await screen.findByText('3 / 4');
  // The robot carries out the reset but its answer is lost. The sheet must find out by reading
  // again, so the saved 3 disappears.
  sim.answer({ path: '/robot/param/chassis/reset/3/2', drop: 'answer', times: 1 });
  await press('reset');
  await press('Confirm');
  await waitFor(() => expect(screen.queryAllByText('3 / 4').length).toBe(0));

  // Where that can't be read, nobody knows.
  await waitFor(() => expect(save()).toBeEnabled());
  await press('Confirm');
  sim.answer({ path: '/robot/param/chassis/reset/3/2', drop: 'answer', times: 1 });
  // Now the read after the lost answer fails as well. The sliders give way to unread rows, and
  // pressing one reads again.
  sim.answer({ path: '/robot/param', method: 'GET', drop: true, times: 1 });
  await press('reset');
  await press('Confirm');
  await press('Confirm');
  await press(/^Suction/);
  await screen.findByRole('adjustable', { name: 'Suction' });
});

test('gears that could not be read are neither shown nor written; a press reads them again', async () => {
  // Refused only once, so the press on the row further down succeeds.
  sim.answer({ path: '/robot/param', method: 'GET', code: 400, message: 'No', times: 1 });
  await open();
  await screen.findByText('No');
  await press('Confirm');
  expect(save()).toBeDisabled();
  expect(screen.queryAllByRole('adjustable')).toEqual([]);
  await press(/^Suction/);
  await waitFor(() => expect(save()).toBeEnabled());
});

test('what the robot sends meanwhile draws nothing anew', async () => {
  await open();
  await waitFor(() => expect(save()).toBeEnabled());
  await expectStill(sim, 'robot');
  // Page and sheet both have a Back button; the last one belongs to the sheet on top.
  fireEvent.press(screen.getAllByRole('button', { name: 'Back' }).at(-1)!);
  await waitFor(() => expect(screen.queryByText('Save')).toBeNull());
  await expectStill(sim, 'robot');
});
