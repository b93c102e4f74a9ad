/*
 * Walks the weekday sheet through single days, clearing, the workday shortcut and a second
 * opening, and checks what each confirmation hands over.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { BaseNavigationContainer } from 'expo-router/react-navigation';
import { i18n } from '@/locales';
import { TaskWeekdayPickerSheet } from './TaskWeekdayPickerSheet';

const onConfirm = jest.fn();
const sheet = (value: string[], visible = true) => (
  <BaseNavigationContainer>
    <TaskWeekdayPickerSheet
      visible={visible}
      title="Days"
      value={value}
      onConfirm={onConfirm}
      onClose={() => {}}
    />
  </BaseNavigationContainer>
);
const press = (...names: string[]) => {
  // The grid comes after the summary, so the last match is the button there even if the summary
  // shows the same word.
  for (const name of names) fireEvent.press(screen.getAllByText(name).at(-1)!);
};

test('days are chosen one by one or at once, and confirmed from Monday on', async () => {
  await i18n.changeLanguage('en_US');
  // "9" and the second "3" are dropped, leaving 3 and 7; Monday then adds 1 and Wednesday takes 3
  // away. Since onClose does nothing here, the sheet stays open and the next presses go on from
  // that state.
  const { rerender } = render(sheet(['7', '9', '3', '3']));
  press('Monday', 'Wednesday', 'Confirm');
  expect(onConfirm).toHaveBeenLastCalledWith(['1', '7']);
  press('clear', 'Confirm');
  expect(onConfirm).toHaveBeenLastCalledWith([]);
  press(i18n.t('t_legal_workday'), 'Sunday', 'Confirm');
  expect(onConfirm).toHaveBeenLastCalledWith(['1', '2', '3', '4', '5', '7']);

  // What was chosen and not confirmed is gone at the next opening.
  rerender(sheet(['2'], false));
  rerender(sheet(['2']));
  press('Confirm');
  expect(onConfirm).toHaveBeenLastCalledWith(['2']);
});
