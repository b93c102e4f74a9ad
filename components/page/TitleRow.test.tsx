/*
 * Draws the row between two texts, reports a wide right end through its layout event, and reads
 * the order of all texts to see if the title went above.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { TitleRow } from './TitleRow';

test.each([
  ['Язык', ['Back', 'Язык', 'Save']],
  ['Настройка расписания', ['Настройка расписания', 'Back', 'Save']],
  ['', ['Back', 'Save']],
])('between long words the title "%s" stands where it has room', (title, order) => {
  render(
    <TitleRow title={title} titleStyle={{}} left={<Text>Back</Text>} right={<Text>Save</Text>} />,
  );
  // The window is 750 px wide here.
  fireEvent(screen.getByText('Save'), 'layout', { nativeEvent: { layout: { width: 300 } } });
  // Room for the title: 750 - 2 * 300 = 150.
  expect(screen.getAllByText(/^/).map(({ props }) => props.children)).toEqual(order);
});
