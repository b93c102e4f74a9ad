import { act, render, screen, within } from '@testing-library/react-native';
import { type Href, router, Stack } from 'expo-router';
import { BaseNavigationContainer } from 'expo-router/react-navigation';
import { renderRouter } from 'expo-router/testing-library';
import { Modal, Text } from 'react-native';
import { AppOverlayHost } from '@/components/feedback/AppOverlayHost';
import { pressBack, pushBackHandler } from '@/platform/back';
import { standIns } from '@/platform/stand-ins';
import { showAppAlert } from '@/stores/feedback/alert';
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

test('what there is to tell shows once, above the sheet and without it', () => {
  const page = (visible: boolean) => (
    <BaseNavigationContainer>
      <AppOverlayHost />
      <SheetWindow visible={visible} onClose={() => {}} />
    </BaseNavigationContainer>
  );
  const { rerender } = render(page(true));
  act(() => showAppAlert({ message: 'Sure?' }));
  expect(within(screen.UNSAFE_getByType(Modal)).getAllByText('Sure?')).toHaveLength(1);
  expect(screen.getAllByText('Sure?')).toHaveLength(1);
  rerender(page(false));
  expect(screen.getAllByText('Sure?')).toHaveLength(1);
});

test('where a phone needs it, the next sheet waits until the one before has slid out', () => {
  jest.useFakeTimers();
  standIns.windowPauseMs = 600;
  const page = (open: string) => (
    <BaseNavigationContainer>
      {['First', 'Second'].map((name) => (
        <SheetWindow key={name} visible={name === open} onClose={() => {}}>
          <Text>{name}</Text>
        </SheetWindow>
      ))}
    </BaseNavigationContainer>
  );
  const shown = () => screen.queryAllByText(/First|Second/).map(({ props }) => props.children);
  const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));
  const { rerender } = render(page('First'));
  pass(0);
  expect(shown()).toEqual(['First']);
  rerender(page('Second'));
  pass(599);
  expect(shown()).toEqual([]);
  pass(1);
  expect(shown()).toEqual(['Second']);
  standIns.windowPauseMs = 0;
});
