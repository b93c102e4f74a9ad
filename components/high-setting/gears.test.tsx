/*
 * Checks the ranges of gears by themselves, and then the page of gears in the whole app against a
 * simulated server. The page tests go in through the settings of the robot, move sliders or
 * restore, and read from the requests that arrived what was really sent. Answers prepared on the
 * simulator stand in for refusals, lost connections and odd data.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { openApp, pathname, press } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';
import { useRobotStore } from '@/stores';
import { gearRange } from './gears';

const sim = launchSimulators();
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

// The finer range needs both the carpets and mode 2: gear 5 of a Q7 goes up to 40 there, and to 4
// without carpets. In mode 3 the same gear stays at 4 even with carpets. Ids come as numbers and
// as texts, and both must find their range.
test.each([
  ['3', 'Z7Ozi', 0, false, 30],
  ['3', 'R9Arov', '0', false, 1],
  ['3', 'R9Arov', 3, false, 2],
  ['3', 'R9Arov', 5, true, 4],
  ['2', 'Z7Ozi', '0', false, 30],
  ['2', 'Z7Ozi', 0, true, 40],
  ['2', 'Q7', '5', true, 40],
  ['2', 'Q7', '5', false, 4],
  ['4', 'Z7Ozi', 0, true, 20],
  ['4', 'Z7Ozi', 8, false, 40],
  ['4', 'Q7', 0, true, 4],
] as const)(
  'in mode %s, %s has gear %j (carpets: %s) up to %i',
  (mode, model, id, carpets, max) => {
    expect(gearRange(mode, model, id, carpets)).toEqual({ min: 0, max, step: 1 });
  },
);

/**
 * The forms of the requests that have reached a path so far, in order; tests also use their number
 * to show that nothing more was asked.
 */
const sent = (path: string) => sim.received.find(path).map(({ form }) => form);
const at = (path: string) => waitFor(() => expect(pathname()).toBe(path));

/**
 * What prepare sets up comes after the robot is known and before the page of gears opens, so that
 * its first reading already meets the prepared answer.
 */
async function open(prepare = () => {}) {
  await openApp(sim, '/highSetting-content/cleanGearSetting', { account: 'demo' });
  await waitFor(() => expect(useRobotStore.getState().robotInfo).toBeTruthy());
  prepare();
  await press('Vacuuming Level');
  await at('/highSetting-content/suctionGear');
}

/**
 * One call is one step, and a step is 1 for these gears, hence the + 1 in what is expected later.
 */
async function increase(label: string) {
  const slider = await screen.findByRole('adjustable', { name: label });
  fireEvent(slider, 'accessibilityAction', { nativeEvent: { actionName: 'increment' } });
}

test('one save sends both levels, and all else as the server has it by then', async () => {
  await open();
  const labels = (await screen.findAllByRole('adjustable')).map(
    (slider) => slider.props.accessibilityLabel as string,
  );
  const [first = '', second = ''] = labels;
  await increase(first);
  await press('Strong', 'tab');
  await increase(second);
  await press('Standard', 'tab');

  // Taking the robot out of the store and putting the same one back must not lead to another
  // reading; the moved values have to outlast it, as the save below shows.
  const asked = sent('/device/cleanmode/get').length;
  const [robot] = [useRobotStore.getState().robotInfo];
  act(() => useRobotStore.getState().SET_ROBOT_INFO(null));
  act(() => useRobotStore.getState().SET_ROBOT_INFO(robot));
  expect(sent('/device/cleanmode/get')).toHaveLength(asked);

  const stored = [...sim.world.gears.values()].at(-1)!;
  // By a technician, at the robot.
  stored[0]!.vaule[1]!.value = 4;
  // A deep copy, taken after the technician's change: raising the expected values in it leaves the
  // simulator's own gears alone.
  const read = JSON.parse(JSON.stringify(stored));
  // An empty list lacks gears that were there at the opening, for which hasGearsOf gives false;
  // this save must fail with a message.
  sim.answer({ path: '/device/cleanmode/get', code: 200, data: [], times: 1 });
  await press('Save');
  await screen.findByText('OPERATION FAILED');
  sim.answer({ path: '/device/cleanmode/update', code: 400, message: 'No', times: 1 });
  await press('Save');
  await screen.findByText('No');
  await press('Save');
  for (const slider of screen.getAllByRole('adjustable')) expect(slider).toBeDisabled();
  await at('/highSetting-content/cleanGearSetting');
  // Number comes first because a value may be text: '2' + 1 would give '21'.
  read[0].vaule[0].value = Number(read[0].vaule[0].value) + 1;
  read[1].vaule[1].value = Number(read[1].vaule[1].value) + 1;
  // The first update was refused with 'No'; the second is the one that was accepted.
  const [, body] = sent('/device/cleanmode/update');
  expect(body).toMatchObject({ id: robot?.id, type: '2' });
  expect(JSON.parse(body?.mode ?? '')).toEqual(read);
});

test('a null among the records that came is dropped; a field that is null goes back with the others', async () => {
  const level = {
    id: '1',
    name: 'Standard',
    remark: null,
    marks: [null, 3],
    vaule: [{ id: '0', name: 'Fan', value: 2, unit: null }],
  };
  // One null stands among the levels and one among the gears; both must go, while the null in
  // marks, remark and unit must return untouched.
  const data = [null, { ...level, vaule: [...level.vaule, null] }];
  await open(() => sim.answer({ path: '/device/cleanmode/get', code: 200, data }));
  await screen.findByRole('adjustable', { name: 'Fan' });
  await press('Save');
  await at('/highSetting-content/cleanGearSetting');
  expect(sent('/device/cleanmode/update').map((form) => JSON.parse(form?.mode ?? ''))).toEqual([
    [level],
  ]);
});

test('whoever comes back while the first save runs sends no old gear with the second', async () => {
  await open();
  const [first] = await screen.findAllByRole('adjustable');
  const label = first!.props.accessibilityLabel;
  await increase(label);
  // The delay keeps the first save running while the page is left, opened again and saved once
  // more.
  sim.answer({ path: '/device/cleanmode/update', delay: 200, times: 1 });
  await press('Save');
  await press('Back');
  await at('/highSetting-content/cleanGearSetting');
  await press('Vacuuming Level');
  await screen.findByRole('adjustable', { name: label });
  await press('Save');
  await waitFor(() => expect(sent('/device/cleanmode/update')).toHaveLength(2));
  const [one, two] = sent('/device/cleanmode/update');
  // The first body holds the raised gear, so an equal second one proves that the reopened page did
  // not bring back the value from before.
  expect(two?.mode).toBe(one?.mode);
});

test('a robot without any gear gets them back by a restore', async () => {
  await open(() => sim.answer({ path: '/device/cleanmode/get', code: 200, data: [] }));
  await press('reset');
  await press('Confirm');
  await at('/highSetting-content/cleanGearSetting');
  expect(sent('/device/cleanmode/recovery')).toHaveLength(1);
});

test('an address without a task mode offers no gears to restore', async () => {
  await openApp(sim, '/highSetting-content/dustPushGear', { account: 'demo' });
  await screen.findByText('No data now');
  expect(screen.queryByRole('button', { name: 'reset' })).toBeNull();
});

// A failed reading leaves Reload and the restore, but no Save. A restore whose request is lost
// keeps the page open, and only the answered one leads back.
test('gears that could not be read can not be saved; a restore ends the page once it was answered', async () => {
  await open(() =>
    sim.answer({ path: '/device/cleanmode/get', code: 400, message: 'No', times: 1 }),
  );
  const retry = await screen.findByRole('button', { name: 'Reload' });
  expect(screen.queryAllByRole('button', { name: 'Save' }).length).toBe(0);
  fireEvent.press(retry);

  await press('reset');
  await press('Cancel');
  sim.answer({ path: '/device/cleanmode/recovery', drop: true, times: 1 });
  await press('reset');
  await press('Confirm');
  await screen.findByText(/^Network connection/);
  await press('Confirm');
  expect(pathname()).toBe('/highSetting-content/suctionGear');
  await press('reset');
  await press('Confirm');
  await at('/highSetting-content/cleanGearSetting');
  // The lost request and the answered one; the question that was cancelled has sent nothing.
  expect(sent('/device/cleanmode/recovery')).toHaveLength(2);
});
