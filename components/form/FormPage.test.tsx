/*
 * Renders a `FormPage` inside fixed safe-area metrics, plays a layout and a keyboard event to it,
 * and reads the bottom padding that its `KeyboardAvoidingView` then has.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter, KeyboardAvoidingView, StyleSheet, type ViewStyle } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { FormPage } from './FormPage';

test('the form ends where the keyboard begins', async () => {
  const metrics = {
    frame: { x: 0, y: 0, width: 390, height: 844 },
    insets: { top: 47, right: 0, bottom: 34, left: 0 },
  };
  render(
    <SafeAreaProvider initialMetrics={metrics}>
      <FormPage>{null}</FormPage>
    </SafeAreaProvider>,
  );
  const form = () => screen.UNSAFE_getByType(KeyboardAvoidingView).children[0] as never;
  // The page begins below the top inset and ends above the bottom one: 844 - 47 - 34 = 763.
  const layout = { x: 0, y: 0, width: 390, height: 844 - 47 - 34 };
  await act(
    async () => void fireEvent(form(), 'layout', { nativeEvent: { layout }, persist() {} }),
  );
  const endCoordinates = { screenX: 0, screenY: 508, width: 390, height: 336 };
  await act(async () => void DeviceEventEmitter.emit('keyboardWillShow', { endCoordinates }));
  const { paddingBottom } = StyleSheet.flatten(
    (form() as { props: { style: ViewStyle } }).props.style,
  );
  // 47 + 763 - 508 = 302. Without the page's vertical offset the padding would be 47 short, and
  // the keyboard would cover that much of the form.
  expect(paddingBottom).toBe(47 + layout.height - 508);
});
