import { act, screen } from '@testing-library/react-native';
import { type Href, router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Text } from 'react-native';
import { pressBack, pushBackHandler } from '@/platform/back';
import { SheetWindow } from './SheetWindow';

test('a screen above hides an open sheet and takes its back key; coming back shows it', async () => {
  const closeSheet = jest.fn();
  const goBack = jest.fn(() => true);
  renderRouter({
    _layout: () => <Stack />,
    index: () => (
      <SheetWindow visible onClose={closeSheet}>
        <Text>Sheet</Text>
      </SheetWindow>
    ),
    alarm: () => null,
  });
  const routeClosed = pushBackHandler('route', goBack);
  screen.getByText('Sheet');

  act(() => router.push('/alarm' as Href));
  expect(screen.queryByText('Sheet', { includeHiddenElements: true })).toBeNull();
  pressBack();
  expect(closeSheet).not.toHaveBeenCalled();
  expect(goBack).toHaveBeenCalledTimes(1);

  act(() => router.back());
  screen.getByText('Sheet');
  pressBack();
  expect(closeSheet).toHaveBeenCalledTimes(1);
  routeClosed();
});
