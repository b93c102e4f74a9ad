/*
 * Checks how `SheetWindow` gets on with what surrounds it: screens above it, alerts over nested
 * sheets, and a second sheet that follows the first. Back handlers, the alert and `standIns`
 * outlive a single render, so the tests put back what they changed there.
 */
import { act, render, screen, within } from '@testing-library/react-native';
import { type Href, router, Stack } from 'expo-router';
import { BaseNavigationContainer } from 'expo-router/react-navigation';
import { renderRouter } from 'expo-router/testing-library';
import { AccessibilityInfo, Modal, Text } from 'react-native';
import { AppOverlayHost } from '@/components/feedback/AppOverlayHost';
import { pressBack, pushBackHandler } from '@/platform/back';
import { standIns } from '@/platform/stand-ins';
import { hideAppAlert, showAppAlert } from '@/stores/feedback/alert';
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
  // Catches the back key once the covered sheet has taken its own handler off.
  const routeClosed = pushBackHandler('route', goBack);
  screen.getByText('Sheet');

  act(() => router.push('/alarm' as Href));
  // Hidden elements are included since a stack may keep the lower screen mounted: the sheet must
  // not be drawn at all.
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

test('what there is to tell shows once, in the window that lies above all others', () => {
  // `open` counts the sheets that show: 1 is the outer one, 2 both.
  const page = (open: number) => (
    <BaseNavigationContainer>
      <AppOverlayHost />
      <SheetWindow visible={open > 0} onClose={() => {}}>
        <SheetWindow visible={open > 1} onClose={() => {}}>
          <Text>Sheet</Text>
        </SheetWindow>
      </SheetWindow>
    </BaseNavigationContainer>
  );
  standIns.screenReader = true;
  const say = jest.spyOn(AccessibilityInfo, 'announceForAccessibilityWithOptions').mockClear();
  const { rerender } = render(page(2));
  screen.getByText('Sheet');
  act(() => showAppAlert({ message: 'Sure?' }));
  // For whoever doesn't see that it is covered.
  expect(screen.queryByText('Sheet')).toBeNull();
  // The sheets are nested, so a search within the outer window also finds what the inner one
  // shows. With 2 open both windows contain the alert, with 1 only the outer, and with 0 none, as
  // the page's own host shows it.
  for (const open of [2, 1, 0]) {
    rerender(page(open));
    expect(screen.getAllByText('Sure?')).toHaveLength(1);
    const windows = screen.UNSAFE_queryAllByType(Modal);
    const told = windows.filter((window) => within(window).queryByText('Sure?'));
    expect(told).toHaveLength(open);
  }
  // The alert moves through three hosts but is spoken once. The call gave no title, yet "Tips" is
  // read before the message.
  expect(say.mock.calls.map(([text]) => text)).toEqual(['Tips\nSure?']);
  act(hideAppAlert);
  standIns.screenReader = false;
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
  // With a pause set, even the first sheet waits for a timer, though one without delay.
  pass(0);
  expect(shown()).toEqual(['First']);
  rerender(page('Second'));
  // Hiding the first sheet sets the free moment 600 ms ahead. React runs that cleanup before the
  // second sheet's effect, which therefore waits the full time: nothing at 599, the sheet at 600.
  pass(599);
  expect(shown()).toEqual([]);
  pass(1);
  expect(shown()).toEqual(['Second']);
  standIns.windowPauseMs = 0;
});
