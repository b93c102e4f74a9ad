/*
 * Drives the drawer as a user would, on fake timers, and checks the login form inside it, the ways
 * of closing it and the room it leaves for the keyboard. The tests render one element from a
 * helper that varies just the visibility and the robot's address; rendering it again passes new
 * props to the mounted drawer, so what the form holds carries over. The mocks and the stored login
 * are shared, hence they are reset before each test.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { BaseNavigationContainer } from 'expo-router/react-navigation';
import type { ReactElement } from 'react';
import { DeviceEventEmitter, Keyboard, StyleSheet } from 'react-native';
import { pressBack } from '@/platform/back';
import { standIns } from '@/platform/stand-ins';
import { clearLocaleCredentials, saveLocaleCredentials } from '@/stores/locale/credentials';
import { UserDrawerSheet } from './UserDrawerSheet';

const onClose = jest.fn();
const onSubmit = jest.fn(async () => false);

const drawer = (visible: boolean, currentRobotIp = '10.42.0.1') => (
  <UserDrawerSheet
    visible={visible}
    currentRobotIp={currentRobotIp}
    menuItems={[]}
    isRobotIpSubmitting={false}
    isCredentialSubmitting={false}
    onClose={onClose}
    onPressMenu={() => {}}
    onSubmitCredentials={onSubmit}
    onLogout={() => {}}
    onScanQrConnect={async () => true}
  />
);
const ADDRESS = 'IP:00.00.00.00';
/**
 * The rows of the sign-in table list their texts in this order: address, account, password.
 */
const fields = [ADDRESS, 'Account', 'Password'];
const value = (label: string) => screen.getByLabelText(label).props.value;
/** The stored password, as the field has it. */
const DOTS = '•'.repeat(8);
const type = (label: string, text: string) =>
  fireEvent.changeText(screen.getByLabelText(label), text);
const show = (element: ReactElement) => render(element, { wrapper: BaseNavigationContainer });
/**
 * The async variant also lets pending promises settle, so pass(0) is enough for the stored login
 * to reach the fields.
 */
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

beforeEach(async () => {
  jest.useFakeTimers();
  // Forgets the recorded calls but keeps the implementations: onSubmit still resolves to false.
  jest.clearAllMocks();
  await clearLocaleCredentials();
});

test('what the user has typed stays; the rest follows the stored login and address', async () => {
  await saveLocaleCredentials({ account: 'stored', password: 'secret' });
  show(drawer(false));
  // Starts hidden, so that this render counts as an opening.
  screen.rerender(drawer(true));
  // Typed before the stored login has had time to arrive, which must then leave this field alone.
  type('Account', 'typed');
  screen.rerender(drawer(true, '192.168.8.188'));
  await pass(0);
  expect(fields.map(value)).toEqual(['192.168.8.188', 'typed', DOTS]);
  expect(screen.getByLabelText('Password').props.secureTextEntry).toBe(true);
  // An emptied field counts as typed too: the new address below must not fill it again.
  type(ADDRESS, '');
  screen.rerender(drawer(true));
  expect(value(ADDRESS)).toBe('');

  // Closed and opened again before it is out of sight.
  screen.rerender(drawer(false));
  // Less than the 220 ms of closing, so the drawer is still mounted when it opens again. The texts
  // typed before must be gone nevertheless.
  await pass(200);
  screen.rerender(drawer(true));
  await pass(300);
  expect(fields.map(value)).toEqual(['10.42.0.1', 'stored', DOTS]);
  screen.rerender(drawer(false));
  await pass(220);
  expect(screen.toJSON()).toBeNull();
});

test('nobody reads the stored password, but everybody what he types', async () => {
  await saveLocaleCredentials({ account: 'stored', password: 'secret' });
  show(drawer(true));
  await pass(0);
  const pressEye = () => fireEvent.press(screen.getByRole('switch', { name: 'Show password' }));
  const isHidden = () => screen.getByLabelText('Password').props.secureTextEntry;
  // While the dots stand for the stored password, the eye does not uncover the field.
  pressEye();
  expect(isHidden()).toBe(true);
  // Submitting hands over the real password, not the dots that the field shows.
  await act(async () => fireEvent(screen.getByLabelText('Password'), 'submitEditing'));
  expect(onSubmit).toHaveBeenLastCalledWith('stored', 'secret', '10.42.0.1');

  // A character typed behind the dots replaces the stored password: the dots are dropped, "o"
  // stays, and now the eye works.
  type('Password', `${DOTS}o`);
  pressEye();
  expect([value('Password'), isHidden()]).toEqual(['o', false]);
  // What a press does next.
  expect(screen.UNSAFE_queryAllByProps({ name: 'eye-off-outline' })).not.toEqual([]);
  // "Undo".
  type('Password', DOTS);
  // Getting the dots back does not bring back the stored password; otherwise eight bullets could
  // be taken for one.
  expect(value('Password')).toBe('');
});

test.each([
  [['', '  ', 'secret'], 'Please enter an account', null],
  [['nowhere', 'demo', ' '], 'Please enter password', null],
  [['10.42.0.256', 'demo', 'secret'], /^Please enter a valid IPv4/, null],
  [['', ' demo ', ' secret '], null, ['demo', 'secret', undefined]],
  [[' 010.42.0.1 ', 'demo', 'secret'], null, ['demo', 'secret', '10.42.0.1']],
])('signing in with %j', async (typed, fault, submitted) => {
  show(drawer(true));
  for (const [index, label] of fields.entries()) type(label, typed[index]!);
  await act(async () => fireEvent(screen.getByLabelText('Password'), 'submitEditing'));
  // Compares the whole list of calls, so a row with a fault also proves that nothing was
  // submitted.
  expect(onSubmit.mock.calls).toEqual(submitted ? [submitted] : []);
  if (fault) screen.getByText(fault);
});

test('back and the mask close it, but an on-screen keyboard first', async () => {
  show(drawer(true));
  const keyboard = jest.spyOn(Keyboard, 'isVisible').mockReturnValue(true);
  const mask = screen.getByLabelText('Back');
  fireEvent.press(mask);
  expect(onClose).not.toHaveBeenCalled();
  keyboard.mockReturnValue(false);
  fireEvent.press(mask);
  // The mock does not hide the drawer, so it is still open and its back handler still registered.
  act(() => void pressBack());
  expect(onClose).toHaveBeenCalledTimes(2);
});

test('it ends where the keyboard begins', async () => {
  show(drawer(true));
  // The drawer reaches down to 568 and the keyboard starts at 300, so 568 - 300 = 268 has to be
  // left free.
  const layout = { x: 0, y: 0, width: 320, height: 568 };
  const endCoordinates = { screenX: 0, screenY: 300, width: 320, height: 268 };
  await act(async () => {
    fireEvent(screen.getByText('Me'), 'layout', { nativeEvent: { layout }, persist() {} });
  });
  await act(async () => void DeviceEventEmitter.emit('keyboardWillShow', { endCoordinates }));
  // Looks at host elements alone, since a component that passes its style on would be counted
  // twice.
  const ends = screen.root.findAll(
    ({ type, props }) =>
      typeof type === 'string' && StyleSheet.flatten(props.style)?.paddingBottom === 268,
  );
  expect(ends).toHaveLength(1);
});

test('after a scan the user signs in on the scanned robot, not at an address typed before', async () => {
  Object.assign(standIns.camera, { granted: true });
  show(drawer(true));
  type(ADDRESS, '192.168.8.5');
  fireEvent.press(screen.getByText('Scan to connect'));
  await pass(0);
  fireEvent.press(screen.getByText('Enter manually'));
  type('Serial number', '240501QRV04CA0017');
  fireEvent(screen.getByLabelText('Serial number'), 'submitEditing');
  // As long as the scan sheet shows its success before it closes.
  await pass(1200);
  expect(value(ADDRESS)).toBe('10.42.0.1');
});
