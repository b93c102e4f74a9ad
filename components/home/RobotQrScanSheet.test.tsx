import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { BaseNavigationContainer } from 'expo-router/react-navigation';
import type { ReactElement } from 'react';
import { AppState } from 'react-native';
import { i18n } from '@/locales';
import { pressBack } from '@/platform/back';
import { standIns } from '@/platform/stand-ins';
import { RobotQrScanSheet } from './RobotQrScanSheet';
import type { ConnectRobot, RobotConnectOptions } from './use-robot-scan';

const SERIAL = '240501QRV04CA0017';
/**
 * Differs from SERIAL in its last character alone. Both have 17 characters, so cutting one off
 * gives a number that is too short.
 */
const OTHER = '240501QRV04CA0018';

/**
 * In the order of the calls: connections[1] is the second attempt, even if the first has not
 * ended.
 */
let connections: (RobotConnectOptions & { serial: string; end: (reached: boolean) => void })[];
const onClose = jest.fn();
const connect: ConnectRobot = (serial, options) =>
  new Promise((end) => connections.push({ serial, ...options, end }));

const sheet = (visible: boolean) => (
  <RobotQrScanSheet visible={visible} onClose={onClose} onSubmitSn={connect} />
);
const show = (element: ReactElement) => render(element, { wrapper: BaseNavigationContainer });
/**
 * The async variant also lets promises settle between timers, and act applies the state changes
 * that follow.
 */
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const press = (key: Parameters<typeof i18n.t>[0]) => fireEvent.press(screen.getByText(i18n.t(key)));
/**
 * queryByText gives null for a missing text where getByText would throw, so absence can be
 * asserted too.
 */
const shows = (key: Parameters<typeof i18n.t>[0]) => !!screen.queryByText(i18n.t(key));

/**
 * The field and the button belong to what is rendered in the camera's place, so this works only
 * while the sheet has its camera up.
 */
async function read(code: string) {
  fireEvent.changeText(screen.getByLabelText('Text of the code'), code);
  fireEvent.press(screen.getByText('Read'));
}

/** The permission is known, then the camera starts. */
async function start() {
  // Two steps, because the camera and its timer of 350 ms are mounted only once the permission has
  // arrived.
  await pass(0);
  await pass(350);
}

async function open() {
  show(sheet(true));
  await start();
}

beforeEach(() => {
  jest.useFakeTimers();
  connections = [];
  onClose.mockClear();
  Object.assign(standIns.camera, { granted: true, canAskAgain: true, fails: false });
});

test('a code leads to its robot; the sheet closes by itself', async () => {
  await open();
  await read(` ${SERIAL} `);
  // With a serial number already read, a further code must be ignored; the single connection below
  // proves it, and that the spaces were trimmed.
  await read('another');
  press('t_home_qr_scan_connect');
  expect(connections.map(({ serial }) => serial)).toEqual([SERIAL]);
  expect(shows('t_home_qr_scan_connecting')).toBe(true);

  act(() => connections[0]!.onStageChange('initializing_robot'));
  expect(shows('t_home_qr_scan_initializing')).toBe(true);
  await act(async () => connections[0]!.end(true));
  expect(shows('t_home_qr_scan_success')).toBe(true);
  // 1199 + 1 ms pins the success card's stay to exactly 1200 ms.
  await pass(1199);
  expect(onClose).not.toHaveBeenCalled();
  await pass(1);
  expect(onClose).toHaveBeenCalledTimes(1);
});

test('what was given up changes nothing any more', async () => {
  await open();
  await read(SERIAL);
  press('t_home_qr_scan_connect');
  press('t_text_common_cancel');
  expect(connections[0]!.signal.aborted).toBe(true);
  // Throws if the number is gone: cancelling must lead back to the filled-in field.
  screen.getByDisplayValue(SERIAL);
  press('t_home_qr_scan_connect');
  // The first attempt was cancelled, so its late success must not end the second, which is still
  // connecting.
  await act(async () => connections[0]!.end(true));
  expect(shows('t_home_qr_scan_connecting')).toBe(true);

  await act(async () => void pressBack());
  await pass(120);
  expect(onClose).toHaveBeenCalledTimes(1);
  screen.rerender(sheet(false));
  screen.rerender(sheet(true));
  // This attempt was given up by closing; its success must not show in the reopened sheet, which
  // starts afresh.
  await act(async () => connections[1]!.end(true));
  expect(shows('t_home_qr_scan_hint')).toBe(true);
});

test('without a connection, a code or a camera the user can go on', async () => {
  await open();
  await read(SERIAL);
  press('t_home_qr_scan_connect');
  await act(async () => connections[0]!.end(false));
  expect(shows('t_home_qr_scan_failed')).toBe(true);
  press('t_home_qr_scan_retry');
  // After the rescan, a code of nothing but spaces brings the failed card back.
  await read('  ');
  expect(shows('t_home_qr_scan_failed')).toBe(true);

  standIns.camera.fails = true;
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  screen.rerender(sheet(false));
  screen.rerender(sheet(true));
  await start();
  expect(shows('t_home_qr_scan_camera_unavailable')).toBe(true);
  press('t_manual_to_add');
  // The field is still empty, so this press must do nothing; a connection started here would show
  // up in the list below.
  press('t_home_qr_scan_connect');
  const type = (text: string) => fireEvent.changeText(screen.getByLabelText('Serial number'), text);
  type(` ${OTHER.slice(0, -1)} `);
  await act(async () => press('t_home_qr_scan_connect'));
  expect(shows('t_home_qr_scan_sn_short')).toBe(true);
  type(OTHER);
  press('t_home_qr_scan_connect');
  expect(connections.map(({ serial }) => serial)).toEqual([SERIAL, OTHER]);
  screen.unmount();
  expect(connections[1]!.signal.aborted).toBe(true);
});

test('a permission that was refused for good is granted in the system settings', async () => {
  Object.assign(standIns.camera, { granted: false, canAskAgain: false });
  // Has to be in place before the sheet opens, or the listeners it registers would not be
  // recorded.
  const listen = jest.spyOn(AppState, 'addEventListener');
  await open();
  await act(async () => press('t_setting'));
  expect(standIns.settingsVisits).toBe(1);

  standIns.camera.granted = true;
  // Plays the user's return from the settings: the app goes to the background and becomes active
  // again, now with the camera granted.
  await act(async () => {
    for (const [event, listener] of listen.mock.calls) {
      if (event === 'change')
        for (const state of ['background', 'active'] as const) listener(state);
    }
  });
  expect(shows('t_home_qr_scan_hint')).toBe(true);
});
