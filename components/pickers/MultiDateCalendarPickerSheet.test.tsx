/*
 * Checks that a closed calendar costs no date formatting, and that the days of the neighbouring
 * months stay out of the Tab order.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { BaseNavigationContainer } from 'expo-router/react-navigation';
import { View } from 'react-native';
import { MonthPager } from './MonthPager';
import { MultiDateCalendarPickerSheet } from './MultiDateCalendarPickerSheet';

const sheet = (visible: boolean) => (
  <BaseNavigationContainer>
    <MultiDateCalendarPickerSheet
      visible={visible}
      title="Days"
      value={['2026-02-05']}
      onConfirm={() => {}}
      onClose={() => {}}
    />
  </BaseNavigationContainer>
);

test('names are made for an open calendar alone', () => {
  const make = jest.spyOn(Intl, 'DateTimeFormat');
  render(sheet(false));
  expect(make).not.toHaveBeenCalled();
  screen.rerender(sheet(true));
  screen.getByText('February 2026');
  expect(make).toHaveBeenCalled();
});

test('the Tab key finds the days of the shown month alone, though its neighbours are there', () => {
  render(sheet(true));
  const layout = { width: 350, height: 264 };
  // The pager renders no month until it knows its width, and no layout happens in a test, so the
  // event is sent by hand.
  const pager = screen.UNSAFE_getByType(MonthPager).findAllByType(View)[0]!;
  fireEvent(pager, 'layout', { nativeEvent: { layout } });
  // Hidden elements are included on purpose: without them the neighbours would be missing anyway
  // and tabIndex would go untested. The pattern wants a day before the year, which leaves out the
  // month buttons; 28 is the length of February 2026.
  const found = screen
    .getAllByRole('button', { includeHiddenElements: true })
    .filter(({ props }) => props.tabIndex !== -1)
    .map(({ props }) => String(props.accessibilityLabel))
    .filter((name) => /\d, 2026$/.test(name));
  expect(found).toHaveLength(28);
});
