import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { Pressable } from './Pressable';

const pass = (ms: number) => act(() => new Promise<void>((passed) => setTimeout(passed, ms)));

async function touch() {
  const button = screen.getByRole('button');
  const nativeEvent = { pageX: 10, pageY: 10, timestamp: performance.now(), touches: [] };
  fireEvent(button, 'touchStart', { nativeEvent });
  fireEvent.press(button, { nativeEvent });
  await pass(100);
}

function Steps({ meaning }: { meaning?: string }) {
  const [step, setStep] = useState(0);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`Step ${step}`}
      meaning={meaning}
      onPress={() => setStep(step + 1)}
    />
  );
}

test.each([
  ['a button that has got another name takes no second press', undefined, 'Step 1'],
  ['unless that means the same', 'on', 'Step 3'],
])('%s', async (_, meaning, reached) => {
  render(<Steps meaning={meaning} />);
  await pass(2000);
  for (let time = 0; time < 3; time++) await touch();
  screen.getByRole('button', { name: reached });
  // A keyboard's or a screen reader's.
  fireEvent.press(screen.getByRole('button'));
  expect(screen.queryByRole('button', { name: reached })).toBeNull();
});
