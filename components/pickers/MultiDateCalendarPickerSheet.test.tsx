import { fireEvent, render, screen } from '@testing-library/react-native';
import { BaseNavigationContainer } from 'expo-router/react-navigation';
import { View } from 'react-native';
import { MonthPager } from './MonthPager';
import { MultiDateCalendarPickerSheet } from './MultiDateCalendarPickerSheet';

test('the Tab key finds the days of the shown month alone, though its neighbours are there', () => {
  render(
    <BaseNavigationContainer>
      <MultiDateCalendarPickerSheet
        visible
        title="Days"
        value={['2026-02-05']}
        onConfirm={() => {}}
        onClose={() => {}}
      />
    </BaseNavigationContainer>,
  );
  const layout = { width: 350, height: 264 };
  const pager = screen.UNSAFE_getByType(MonthPager).findAllByType(View)[0]!;
  fireEvent(pager, 'layout', { nativeEvent: { layout } });
  const days = (hidden: boolean) =>
    screen
      .getAllByRole('button', { name: /\d, 202\d/, includeHiddenElements: hidden })
      .filter(({ props }) => props.focusable !== false);
  expect([days(false).length, days(true).length]).toEqual([28, 28]);
});
