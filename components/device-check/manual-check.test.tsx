/*
 * Drives the manual tab of the self-check against simulated robots: buttons are pressed by their
 * accessible names, then the requests that reached the simulator and the texts on the screen are
 * compared. A test starts with `open`, which silences the simulated world, and then feeds states
 * through `report`, so the labels follow only what the test has told and commanded. Buttons are
 * named "part, label", with the position between them where a part has one, and the tables and
 * helpers build on that form. The simulators and the list of toasts are shared by the tests;
 * `open` sets both back.
 */
import { act, screen, waitFor } from '@testing-library/react-native';
import { Realtime_WS } from '@/api-locale/realtime';
import { openApp, press, pressReady } from '@/jest/open-app';
import { expectStill } from '@/jest/still';
import { i18n } from '@/locales';
import { launchSimulators } from '@/simulator/in-test';
import { hardware } from '@/simulator/world/hardware';
import { hideAppAlert, useAppAlertStore } from '@/stores/feedback/alert';
import { useToastV2Store } from '@/stores/feedback/toasts';
import { useBaseStation, useLocaleRobotStore } from '@/stores/locale';
import { takeHardware } from '@/stores/locale/session';

const sim = launchSimulators();

/**
 * The keys are also the last piece of the page's path, the values name scenes of the simulator.
 * `Model` comes from the keys, so a model added here also demands its rows in `BUTTONS`.
 */
const SCENES = { Q7: 'default', Z7Ozi: 'z7ozi', R9Arov: 'r9arov' };
type Model = keyof typeof SCENES;

/**
 * `report` takes this state unless told otherwise, because connecting to the base station is
 * refused while the robot is not charging there.
 */
const CHARGING = 9;
const IDLE = 1;

/** What the robot and its base station say from now on. */
const report = (chassis: object, station: object = {}, robotState = CHARGING) =>
  act(async () => {
    // Replaces the whole chassis status: a field left out of the next report is gone, which the
    // table of chassis reports relies on.
    const chassisStatus = { ...chassis };
    useLocaleRobotStore.getState().updateRobotRealtime({ chassisStatus, robotState });
    useLocaleRobotStore.setState({ heardIn: Realtime_WS.gaps });
    // The same object goes to both updates, so a test need not know which of them holds a field.
    // Unlike the chassis, the station keeps what earlier reports said about fields that are left
    // out now.
    useBaseStation.getState().updateBusinessStatus(station);
    useBaseStation.getState().updateStatus(station);
  });

/** The manual checks of a robot with all parts. It reports nothing by itself. */
async function open(model: Model) {
  sim.reset(SCENES[model]);
  // Must come before the app opens, or the simulated robot's own reports could mix with those of
  // the test.
  sim.world.live = false;
  takeHardware(hardware(sim.world.robots[0]!));
  await openApp(sim, `/pages-locale/device-check/${model}`, { onRobot: true });
  await press('Manual', 'tab');
  // Opening the page may send requests of its own. Dropping them here leaves those that the test's
  // presses cause.
  sim.received.clear();
  toasts = [];
}

/**
 * Titles in the order of their showing since `open`. A toast stays in this list after it has left
 * the store.
 */
let toasts: unknown[] = [];
useToastV2Store.subscribe((now, before) => {
  // Compared by identity, so a toast that merely remains in the store is not counted again at the
  // next change.
  const added = now.toasts.filter((toast) => !before.toasts.includes(toast));
  toasts.push(...added.map(({ title }) => title));
});

/** For some seconds after a command the robot may still tell how its part was before. */
const reportsCount = () => act(() => new Promise((passed) => setTimeout(passed, 5000)));

/**
 * Undefined without an open alert, or when the open one has no lines; `calibrate` waits on that
 * for its result.
 */
const alertLines = () =>
  useAppAlertStore.getState().currentAlert?.messageLines?.map(({ text }) => text);

/**
 * `request` is the path without "/robot/" plus the fixed query; the last two columns hold the
 * label and, for a switch, the `enable` it sends. So `motor('Side brush motor', 5)` stands for
 * "motorSelfCheck motorType=5" with "Enable enable=true" while off.
 */
type Row = [name: string, request: string, whileOff: string, whileOn: string];

/**
 * Plain buttons are no switches: they say and send the same in both states, so their last two
 * columns agree.
 */
const LIGHTS_AND_SOUND: Row[] = [
  ['Light colors', 'manualLightSelfCheck', 'Cycle', 'Cycle'],
  ['Speaker', 'speaker', 'Play', 'Play'],
];
const CALIBRATIONS: Row[] = [
  ['TOF sensor, Top', 'calibration tofType=1', 'Calibrate', 'Calibrate'],
  ['TOF sensor, Bottom', 'calibration tofType=0', 'Calibrate', 'Calibrate'],
  ['Linear laser radar', 'lineLaserCalibration', 'Calibrate', 'Calibrate'],
];
/**
 * Apart from the other calibrations because the R9Arov has no such row.
 */
const CLOCK: Row = ['Time synchronization', 'sysClock', 'Calibrate', 'Calibrate'];

const motor = (name: string, type: number): Row => [
  name,
  `motorSelfCheck motorType=${type}`,
  'Enable enable=true',
  'Disable enable=false',
];
/**
 * Raising goes out as `enable=true` and lowering as `enable=false`, just as with a motor; only the
 * labels differ.
 */
const lift = (name: string, type: number): Row => [
  name,
  `motorSelfCheck motorType=${type}`,
  'Raise enable=true',
  'Lower enable=false',
];
/** While it is on, it runs forward. */
const pump = (type: number): Row[] => {
  const request = `motorSelfCheck motorType=${type} isForward=`;
  // `ALL_ON` has no `enableMotorWaterReserveOpen`, so the running pump counts as forward and the
  // reverse row still offers to start.
  return [
    ['Peristaltic pump (forward)', `${request}true`, 'Enable enable=true', 'Disable enable=false'],
    ['Peristaltic pump (reverse)', `${request}false`, 'Enable enable=true', 'Enable enable=true'],
  ];
};
const stationPart = (name: string, type: number): Row => [
  name,
  `baseStationControl componentType=${type}`,
  'Enable enable=true',
  'Disable enable=false',
];

/**
 * In the order of the screen, since the lists are compared whole: first the scrubbing motors, then
 * the vacuuming ones, which end with the side brush.
 */
const TWO_UNITS = [
  lift('Lifting motor, Scrubbing', 2),
  motor('Roller brush motor, Scrubbing', 4),
  motor('Vacuum motor, Scrubbing', 7),
  lift('Lifting motor, Vacuuming', 1),
  motor('Roller brush motor, Vacuuming', 3),
  motor('Vacuum motor, Vacuuming', 6),
  motor('Side brush motor', 5),
];

/**
 * Holds the buttons of each model from top to bottom; rows that only show a value are not in it.
 * Motor numbers belong to a model: 2 is the roller brush of a Q7 but the scrubbing lift of the
 * other two, and 4 is the Q7's pump but their scrubbing roller.
 */
const BUTTONS: Record<Model, Row[]> = {
  Q7: [
    ...LIGHTS_AND_SOUND,
    ...CALIBRATIONS,
    CLOCK,
    lift('Lifting motor', 1),
    motor('Roller brush motor', 2),
    motor('Suction motor', 3),
    motor('Side brush motor', 5),
    ...pump(4),
  ],
  Z7Ozi: [
    ...LIGHTS_AND_SOUND,
    ...CALIBRATIONS,
    CLOCK,
    ...TWO_UNITS,
    ...pump(8),
    motor('Waste water pump', 10),
    motor('Base station pump', 9),
    [
      'Base station Bluetooth',
      'baseStationControl componentType=0',
      'Disconnect enable=false',
      'Disconnect enable=false',
    ],
    stationPart('Refill pump', 1),
    stationPart('Drain pump', 2),
    stationPart('Stop valve', 4),
    stationPart('Transfer tank solenoid valve', 5),
  ],
  R9Arov: [
    ...LIGHTS_AND_SOUND,
    ...CALIBRATIONS,
    ['Clean water sensor', 'calibration/waterSensor sensorType=0', 'Calibrate', 'Calibrate'],
    ['Waste water sensor', 'calibration/waterSensor sensorType=1', 'Calibrate', 'Calibrate'],
    ...TWO_UNITS,
    motor('Side brush extension motor', 11),
    ...pump(8),
  ],
};

/**
 * The comma keeps the buttons of the checks and drops others, such as tabs. Each button on the
 * screen needs a label, or the filter throws.
 */
const buttonNames = () =>
  screen
    .getAllByRole('button')
    .map((button): string => button.props.accessibilityLabel)
    .filter((name) => name.includes(', '));

/** Presses every button, says yes to every question, and tells what the robot was asked for. */
async function pressAll() {
  const lines: string[] = [];
  // The names are read once, before the first press, so a switch whose label changes by its own
  // press is not pressed twice. The wait repeats until a request has arrived and confirms a
  // question if one is open.
  for (const name of buttonNames()) {
    sim.received.clear();
    await press(name);
    await waitFor(async () => {
      if (useAppAlertStore.getState().visible) await press('Confirm');
      expect(sim.received.all).not.toEqual([]);
    });
    const { path, query } = sim.received.all[0]!;
    // Taken out of the query so that the request column is the same whether the switch turns on or
    // off.
    const { enable, ...fixed } = query;
    const request = [path.replace('/robot/', ''), ...Object.entries(fixed).map((p) => p.join('='))];
    // The first group is greedy, so the split falls at the last comma: "Lifting motor, Scrubbing,
    // Raise" gives "Lifting motor, Scrubbing" and "Raise".
    const [, part, label] = /^(.*), (.*)$/.exec(name)!;
    const command = enable === undefined ? label : `${label} enable=${enable}`;
    lines.push([part, request.join(' '), command].join(' | '));
  }
  return lines;
}

/**
 * Sets bits 1 to 3; the third is the highest that the Q7 and R9Arov rows read.
 */
const ALL = 0b111;
/**
 * Serves all models at once: the Q7 reads its lift and suction motor from flags of their own,
 * `SCRUBBING_MOTORS` and `VACUUMING_MOTORS` read the words.
 */
const ALL_ON = {
  enableMotorLiftingOpen: true,
  enableMotorSuctionOpen: true,
  isMultiMotorLiftingOpen: ALL,
  isMultiMotorOdriveOpen: ALL,
  isMultiMotorSuctionOpen: ALL,
  isMultiMotorWaterOpen: ALL,
};
const STATION = ['running', 'addWaterPump', 'sewageDischarge', 'addWaterValue', 'mainValve'];
/**
 * Bluetooth stays connected in both states, because the station's parts refuse commands without
 * it. That is why its button says "Disconnect" in both columns.
 */
const station = (isOn: boolean) => ({
  bluetoothConnect: true,
  ...Object.fromEntries(STATION.map((part) => [part, isOn])),
});

test.each(['Q7', 'Z7Ozi', 'R9Arov'] as const)(
  'each button of a %s turns its own part',
  async (model) => {
    await open(model);
    // 2 and 3 are the places of `whileOff` and `whileOn` in a `Row`.
    const expected = (state: 2 | 3) =>
      BUTTONS[model].map((row) => [row[0], row[1], row[state]].join(' | '));
    await report({}, station(false));
    expect(await pressAll()).toEqual(expected(2));
    // The first round has just started the parts, and for a while that outweighs a report of
    // "off". Without this pause the reverse pump, started but then not reported, could still offer
    // "Disable".
    await reportsCount();
    await report(ALL_ON, station(true));
    expect(await pressAll()).toEqual(expected(3));
  },
);

const LIFTS = 'isMultiMotorLiftingOpen';
const BRUSHES = 'isMultiMotorOdriveOpen';
const SUCTION = 'isMultiMotorSuctionOpen';

// Pairs a report with the switches that must then be on. A numeric word beats the flag, so
// `[BRUSHES]: 0` leaves the roller off despite `enableMotorOdriveOpen`, while the text '1' is no
// number and lets the flag decide. A word of 4 has only bit 3 set: the side brush.
test.each<[Model, [chassis: object, on: string[]][]]>([
  [
    'Q7',
    [
      [{ enableMotorLiftingOpen: true }, ['Lifting motor']],
      [{ enableMotorSuctionOpen: true }, ['Suction motor']],
      [{ [BRUSHES]: 1 }, ['Roller brush motor']],
      [{ [BRUSHES]: 4 }, ['Side brush motor']],
      [{ enableMotorOdriveOpen: true }, ['Roller brush motor']],
      [{ enableMotorOdriveOpen: true, [BRUSHES]: '1' }, ['Roller brush motor']],
      [{ enableMotorOdriveOpen: true, [BRUSHES]: 0 }, []],
      [{ enableMotorWaterOpen: true }, ['Peristaltic pump (forward)']],
      [{ isMultiMotorWaterOpen: 0, enableMotorWaterOpen: true }, []],
      [
        { isMultiMotorWaterOpen: 1, enableMotorWaterReserveOpen: true },
        ['Peristaltic pump (reverse)'],
      ],
    ],
  ],
  [
    'R9Arov',
    [
      [{ [LIFTS]: 1 }, ['Lifting motor, Vacuuming']],
      [{ [LIFTS]: 2 }, ['Lifting motor, Scrubbing']],
      [{ [LIFTS]: 4 }, ['Side brush extension motor']],
      [{ [BRUSHES]: 1 }, ['Roller brush motor, Vacuuming']],
      [{ [BRUSHES]: 2 }, ['Roller brush motor, Scrubbing']],
      [{ [BRUSHES]: 4 }, ['Side brush motor']],
      [{ [SUCTION]: 1 }, ['Vacuum motor, Vacuuming']],
      [{ [SUCTION]: 2 }, ['Vacuum motor, Scrubbing']],
    ],
  ],
])('the buttons of a %s follow what the chassis reports', async (model, reports) => {
  await open(model);
  // The page stays open for all reports of a model, so each one must also switch off what the one
  // before had on.
  for (const [chassis, on] of reports) {
    await report(chassis);
    const names = buttonNames().filter((name) => /, (Disable|Lower)$/.test(name));
    // The report stands on both sides only so that a failure shows which one it was.
    expect([chassis, names.map((name) => name.replace(/, \w+$/, ''))]).toEqual([chassis, on]);
  }
});

test('a motor that runs can be stopped, however late its answer comes', async () => {
  await open('Q7');
  await report({});
  // Only the start is held back. The stop must arrive within 2000 ms, well before this answer, so
  // it cannot have waited for it.
  sim.answer({ path: '/robot/motorSelfCheck', delay: 5000, times: 1 });
  await press('Roller brush motor, Enable');
  await report({ [BRUSHES]: 1 });
  await press('Roller brush motor, Disable');
  await sim.received.until(({ query }) => query.enable === 'false', 2000);
});

test('whoever presses a stop again is heard, though the first one hangs', async () => {
  await open('Q7');
  await report({ [BRUSHES]: 1 });
  // Holds only the first stop. The second gets its answer at once, and that alone must bring
  // "Enable" back while the first still hangs.
  sim.answer({ path: '/robot/motorSelfCheck', delay: 60_000, times: 1 });
  const sent = () => sim.received.all.map(({ query }) => query.enable);
  await press('Roller brush motor, Disable');
  await waitFor(() => expect(sent()).toEqual(['false']));
  await press('Roller brush motor, Disable');
  await screen.findByRole('button', { name: 'Roller brush motor, Enable' });
  expect(sent()).toEqual(['false', 'false']);
});

/** The value that stands beside a name. */
function value(name: string) {
  // Counts on the value being the next text after its name. The children of a text may be one
  // piece or several, hence the flattening and joining.
  const texts = screen.getAllByText(/./).map(({ props }) => [props.children].flat().join(''));
  return texts[texts.indexOf(name) + 1];
}

test('values follow the reports, and say so when there is none', async () => {
  await open('Q7');
  await report({});
  const names = ['Limit switch', 'Lifting motor current', 'Emergency Stop'];
  // Without a report the rows differ: a limit switch needs a boolean and a current a number, but a
  // hand switch takes a missing field for "Off".
  expect(names.map(value)).toEqual(['-', 'N/A', 'Off']);
  await report({ motorLiftingLimitSwitch: false, motorLiftingCurrent: 1.25, emergencyStop: true });
  expect(names.map(value)).toEqual(['Off', '1.25A', 'On']);
});

test('the base station is reached over its Bluetooth, and that near it', async () => {
  await open('Z7Ozi');
  const tank = () => ['Water tank', 'Water tank level'].map(value);
  await report({}, { bluetoothConnect: false, tankExistence: true }, IDLE);
  expect(tank()).toEqual(['-', '-']);
  // Neither press may send anything. Connecting asks for charging first; the pump asks for
  // Bluetooth, although the robot is not charging either.
  await press('Base station Bluetooth, Connect');
  await press('Drain pump, Enable');
  await waitFor(() =>
    expect(toasts).toEqual([
      'Let the robot charge at the base station first',
      "Connect the base station's Bluetooth first",
    ]),
  );
  expect(sim.received.all).toEqual([]);

  // `tankExistence` still holds from the report before, and "Empty" wins where both level flags
  // are set.
  await report({}, { bluetoothConnect: true, sewageEmpty: true, sewageFull: true });
  expect(tank()).toEqual(['Installed', 'Empty']);
  await report({}, { sewageEmpty: false });
  expect(tank()).toEqual(['Installed', 'Full']);
  // Without a tank the level is "-", though `sewageFull` still stands in the store.
  await report({}, { tankExistence: false });
  expect(tank()).toEqual(['Not installed', '-']);
});

const button = (name: string) => screen.getByRole('button', { name });

test('each button waits for its own answer, and the sewage pump goes by it', async () => {
  await open('Z7Ozi');
  await report({});
  const path = '/robot/motorSelfCheck';
  jest.spyOn(console, 'warn').mockImplementation();
  sim.answer({ path, code: 400, message: 'Not now', times: 1 });
  await press('Waste water pump, Enable');
  await screen.findByText('Not now');
  await press('Confirm');
  expect(toasts).toEqual([]);

  sim.answer({ path, delay: 1000, times: 1 });
  // The empty message makes the toast fall back to the app's own text, and its arrival shows that
  // the speaker did not wait for the pump.
  sim.answer({ path: '/robot/speaker', code: 200, message: '' });
  await press('Waste water pump, Enable');
  await press('Speaker, Play');
  await waitFor(() => expect(toasts).toEqual(['success']));
  expect(button('Waste water pump, Enable')).toBeDisabled();
  sim.received.clear();
  // A press on the waiting button sends nothing: the first request seen after the clearing is the
  // later stop.
  await press('Waste water pump, Enable');
  await waitFor(() => expect(button('Waste water pump, Disable')).toBeEnabled());
  // The reports say nothing of this pump, so that it runs must outlast a change of tabs.
  await press('Automatic', 'tab');
  await press('Manual', 'tab');
  await press('Waste water pump, Disable');
  const sent = () => sim.received.all.map(({ query }) => query.enable);
  await waitFor(() => expect(sent()).toEqual(['false']));

  // The next press after a lost answer stops what may run.
  const lose = async (name: string) => {
    await waitFor(() => expect(button(name)).toBeEnabled());
    // The robot receives the request and only the answer is lost, so the pump may have obeyed.
    sim.answer({ path, drop: 'answer', times: 1 });
    await press(name);
    await screen.findByText(/^Network connection/);
  };
  await lose('Waste water pump, Enable');
  await lose('Waste water pump, Disable');
  await pressReady('Waste water pump, Disable');
  // In turn: the earlier stop, the start and the stop whose answers were lost, and the stop that
  // was answered. Only the last brings "Enable" back.
  await waitFor(() => expect(sent()).toEqual(['false', 'true', 'false', 'false']));
  await screen.findByRole('button', { name: 'Waste water pump, Enable' });
});

test('the next press stops what may run by now, whether the robot has answered or told of it or not', async () => {
  await open('Q7');
  await report({});
  const path = '/robot/motorSelfCheck';
  await press('Roller brush motor, Enable');
  await press('Roller brush motor, Disable');
  await screen.findByRole('button', { name: 'Roller brush motor, Enable', busy: false });
  sim.answer({ path, drop: 'answer', times: 1 });
  await press('Roller brush motor, Enable');
  await press('Roller brush motor, Disable');
  await waitFor(() =>
    expect(sim.received.find(path).map(({ query }) => query.enable)).toEqual([
      'true',
      'false',
      'true',
      'false',
    ]),
  );

  await screen.findByRole('button', { name: 'Roller brush motor, Enable', busy: false });
  // After this pause a report counts even against the row's own last command, which was a stop.
  await reportsCount();
  await report({ isMultiMotorOdriveOpen: 1 });
  await screen.findByRole('button', { name: 'Roller brush motor, Disable' });
});

test('a part that was just started can be stopped, though the robot still reports it as off', async () => {
  await open('Q7');
  const isShown = (name: string) => expect(button(`Roller brush motor, ${name}`)).toBeEnabled();
  await report({});
  await press('Roller brush motor, Enable');
  await screen.findByRole('button', { name: 'Roller brush motor, Disable' });
  await report({ [BRUSHES]: 0 });
  isShown('Disable');
  // Once it has told of the start, it is right about the end, too.
  await report({ [BRUSHES]: 1 });
  await report({ [BRUSHES]: 0 });
  isShown('Enable');

  await press('Roller brush motor, Enable');
  await screen.findByRole('button', { name: 'Roller brush motor, Disable' });
  // This time no report of the start comes. The passing of time alone does not change the label,
  // but the next report of "off" is then believed.
  await reportsCount();
  isShown('Disable');
  await report({ [BRUSHES]: 0 });
  isShown('Enable');
});

test('a calibration asks first, and tells all that it found in the language of the app', async () => {
  await open('R9Arov');
  await press('TOF sensor, Bottom, Calibrate');
  await screen.findByText(/100 cm/);
  // Closing the question counts as a no: the button is free again and nothing was sent.
  act(hideAppAlert);
  await waitFor(() => expect(button('TOF sensor, Bottom, Calibrate')).toBeEnabled());
  expect(sim.received.all).toEqual([]);

  await act(() => i18n.changeLanguage('ru_RU'));
  const calibrate = async (name: RegExp) => {
    await press(name);
    await press('Подтвердить');
    await waitFor(() => expect(alertLines()).toBeDefined());
    const lines = alertLines();
    act(hideAppAlert);
    return lines;
  };
  // The lines follow the order of places given to `calibrateLasers`, not the numbers of the
  // lasers.
  expect(await calibrate(/^Линейный лазер, Калибровать/)).toEqual([
    'Слева вверху：0.50',
    'Справа вверху：Нет данных',
    'Слева внизу：1.23',
    'Справа внизу：Слишком большое отклонение угла',
  ]);

  const camera = async (data: object) => {
    sim.answer({ path: '/robot/calibration', code: 200, data });
    return calibrate(/Снизу, Калибровать/);
  };
  const failed = i18n.t('t_device_check_calibration_failed');
  const errors = (errorInfo: unknown) => camera({ sensorExist: true, errorInfo });
  // Blanks and "x" drop out, 16 and 128 share one line however often they come, and 2 stands first
  // though it came later.
  expect(await errors(['128,,16, 2,x,16'])).toEqual([
    failed,
    i18n.t('tof_error_2'),
    i18n.t('tof_error_16_128'),
  ]);
  expect(await errors([''])).toEqual([failed]);
  // A false `senorExist` decides, even beside a true `sensorExist`.
  expect(await camera({ senorExist: false, sensorExist: true })).toEqual(['Нет данных']);
  expect(await camera({ senorExist: true, operationResult: true, calibrationValue: 1.5 })).toEqual([
    'Калибровка выполнена',
    'Угол калибровки: 1.50°',
  ]);
});

test('the checks rest while the robot reports, and a lift follows', async () => {
  await open('Z7Ozi');
  await expectStill(sim, 'robot');
  // From here the simulated robot reports by itself, so the lift's label is tested against live
  // reports.
  sim.world.live = true;
  await press('Lifting motor, Scrubbing, Raise');
  await press('Lifting motor, Scrubbing, Lower');
  await screen.findByRole('button', { name: 'Lifting motor, Scrubbing, Raise' });
  expect(sim.received.find('/robot/motorSelfCheck').map(({ query }) => query)).toEqual([
    { motorType: '2', enable: 'true' },
    { motorType: '2', enable: 'false' },
  ]);
});
