/*
 * Puts a form page and a sheet through the same layout and keyboard event, and checks that each
 * pads its bottom by what the keyboard covers of it.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { BaseNavigationContainer } from 'expo-router/react-navigation';
import { DeviceEventEmitter, StyleSheet, Text, type ViewStyle } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { SheetWindow } from '@/components/widgets/SheetWindow';
import { FormPage } from './FormPage';

const metrics = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 47, right: 0, bottom: 34, left: 0 },
};
const field = <Text>Name</Text>;

// The two numbers are the insets that each one's layout leaves out at the top and bottom.
test.each([
  ['a form', <FormPage key="form">{field}</FormPage>, 47, 34],
  [
    'a sheet',
    <SheetWindow key="sheet" visible onClose={() => {}}>
      {field}
    </SheetWindow>,
    0,
    0,
  ],
])('%s ends where the keyboard begins', async (_, page, top, bottom) => {
  render(
    <SafeAreaProvider initialMetrics={metrics}>
      <BaseNavigationContainer>{page}</BaseNavigationContainer>
    </SafeAreaProvider>,
  );
  const layout = { x: 0, y: 0, width: 390, height: 844 - top - bottom };
  // The text itself has no layout handler: `fireEvent` climbs from it to the nearest ancestor that
  // has one.
  await act(async () => {
    fireEvent(screen.getByText('Name'), 'layout', { nativeEvent: { layout }, persist() {} });
  });
  const endCoordinates = { screenX: 0, screenY: 508, width: 390, height: 336 };
  await act(async () => void DeviceEventEmitter.emit('keyboardWillShow', { endCoordinates }));
  // Only host elements have a string as type; their styles are what would be drawn.
  const paddings = screen.root
    .findAll(({ type }) => typeof type === 'string')
    .map(({ props }) => (StyleSheet.flatten(props.style) as ViewStyle | undefined)?.paddingBottom);
  // For the form 844 - 34 - 508 = 302, for the sheet 844 - 0 - 508 = 336.
  expect(paddings).toContain(844 - bottom - 508);
});
