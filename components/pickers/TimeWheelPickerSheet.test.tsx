/*
 * Renders the sheet with its real wheels and plays the native scroll events by hand, since nothing
 * scrolls by itself here. Offsets are given in rows, and the checks compare the preview text with
 * what `onConfirm` gets, because the two may differ while a wheel runs out. The two mocks are
 * shared by the tests and cleared before each one.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { BaseNavigationContainer } from 'expo-router/react-navigation';
import { ScrollView } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { i18n } from '@/locales';
import { TimeWheelPickerSheet } from './TimeWheelPickerSheet';

const onConfirm = jest.fn();
const onClose = jest.fn();

/**
 * Given as initial metrics, so that the provider renders its children without waiting for a native
 * measurement.
 */
const metrics = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 0, left: 0, right: 0, bottom: 0 },
};

const sheet = (value: string, visible = true) => (
  <BaseNavigationContainer>
    <SafeAreaProvider initialMetrics={metrics}>
      <TimeWheelPickerSheet
        visible={visible}
        title=""
        value={value}
        showSecond
        onConfirm={onConfirm}
        onClose={onClose}
      />
    </SafeAreaProvider>
  </BaseNavigationContainer>
);

/**
 * Turns rows into points: row 13 stands at 13 * 40 = 520. A `y` other than 0 says that the wheel
 * goes on after the finger has left it.
 */
const at = (row: number, y = 0) => ({
  nativeEvent: { contentOffset: { x: 0, y: row * 40 }, velocity: { x: 0, y } },
});
// All of them stand in one that scrolls the sheet.
const wheel = (index: number) => screen.UNSAFE_getAllByType(ScrollView)[index + 1]!;
const confirm = () => fireEvent.press(screen.getByText('Confirm'));

beforeEach(async () => {
  jest.clearAllMocks();
  await i18n.changeLanguage('en_US');
});

test('confirming takes the rows that the wheels stand on, also of one that still runs out', () => {
  render(sheet('08:00:00'));
  fireEvent(wheel(0), 'scrollBeginDrag', at(8));
  fireEvent(wheel(0), 'scrollEndDrag', at(13));
  expect(screen.getByText('13:00:00')).toBeTruthy();

  fireEvent(wheel(1), 'scrollBeginDrag', at(0));
  fireEvent(wheel(1), 'scrollEndDrag', at(44, 2));
  // Offset 44.8 * 40 = 1792 rounds to row 45. The preview still shows minute 00, yet confirming
  // reads the wheel itself.
  fireEvent.scroll(wheel(1), at(44.8));
  expect(screen.getByText('13:00:00')).toBeTruthy();
  confirm();
  expect(onConfirm).toHaveBeenCalledWith('13:45:00');
  expect(onClose).toHaveBeenCalledTimes(1);
});

test('a tapped row counts at once, though the wheel is still on its way there', () => {
  render(sheet('08:00:00'));
  fireEvent.press(screen.getByLabelText('Second 02'));
  // By its offset the wheel would stand on row 1 (0.6 rounded), so 02 can come from nothing but
  // the press.
  fireEvent.scroll(wheel(2), at(0.6));
  confirm();
  expect(onConfirm).toHaveBeenCalledWith('08:00:02');
});

test('an hour that no wheel offers stays until its wheel is turned', () => {
  render(sheet('25:10:00'));
  // Row 0 is "00", where a wheel rests that has no row for 25. Coming to rest there must not
  // replace the hour.
  fireEvent(wheel(0), 'momentumScrollEnd', at(0));
  confirm();
  expect(onConfirm).toHaveBeenLastCalledWith('25:10:00');
  fireEvent(wheel(0), 'momentumScrollEnd', at(1));
  confirm();
  expect(onConfirm).toHaveBeenLastCalledWith('01:10:00');
});

test('after a cancel the next opening starts from the value again', () => {
  render(sheet('08:00:00'));
  fireEvent(wheel(0), 'momentumScrollEnd', at(13));
  fireEvent.press(screen.getByText('Cancel'));
  screen.rerender(sheet('08:00:00', false));
  screen.rerender(sheet('08:00:00'));
  expect(screen.getByText('08:00:00')).toBeTruthy();
  expect(onConfirm).not.toHaveBeenCalled();
});
