/*
 * Drives the overlay through the stores, as the app would, and reads what the hosts draw. Some
 * tests mount two hosts, which stand at the same depth: neither covers the other, so both draw the
 * same state. The back key is pressed through the platform module, where the order of registration
 * decides who gets it. The stores outlive a test, so a test has to undo what it leaves in them.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AccessibilityInfo, StyleSheet } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { i18n, resolveI18nText } from '@/locales';
import { pressBack, pushBackHandler } from '@/platform/back';
import { type AlertRequest, showAppAlert, useAppAlertStore } from '@/stores/feedback/alert';
import { hideLoading, showLoading } from '@/stores/feedback/loading';
import { showAppInfoToastV2 } from '@/stores/feedback/toasts';
import { AppOverlayHost } from './AppOverlayHost';

/**
 * With metrics given, the provider draws its children at once instead of waiting for a native
 * measurement.
 */
const metrics = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 47, right: 0, bottom: 34, left: 0 },
};

const renderHosts = (count: number) =>
  render(
    <SafeAreaProvider initialMetrics={metrics}>
      {Array.from({ length: count }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the list never changes
        <AppOverlayHost key={index} />
      ))}
    </SafeAreaProvider>,
  );

/**
 * The pattern needs one character, so empty texts are left out; the rest come in the order they
 * are drawn.
 */
const texts = () => screen.queryAllByText(/./).map((text) => text.props.children);

beforeEach(() => {
  jest.useFakeTimers();
  // Replaces the whole state instead of merging, so no alert of an earlier test is left.
  useAppAlertStore.setState(useAppAlertStore.getInitialState(), true);
});

const confirm = 't_text_common_confirm';

// Each row gives a name, an alert and the texts expected from top to bottom: title, lines,
// buttons.
test.each<[string, AlertRequest, string[]]>([
  [
    'blank texts fall back',
    { title: ' ', message: ' ', messageLines: [{ text: ' ' }], actions: [] },
    ['t_tip', 't_app_alert_default_message', confirm],
  ],
  [
    'a number shows as it is, a record as nothing',
    { title: 7 as never, message: {} as never },
    ['7', 't_app_alert_default_message', confirm],
  ],
  [
    'lines go before the message, blank ones are left out',
    { title: 'Map', message: 'no', messageLines: [{ text: 'one' }, { text: '' }, { text: 'two' }] },
    ['Map', 'one', 'two', confirm],
  ],
  [
    'keys are translated, plain labels stay',
    { title: 't_loading', message: 'Go?', actions: [{ key: 'a', label: 'Yes' }] },
    ['t_loading', 'Go?', 'Yes'],
  ],
])('%s', (_, alert, expected) => {
  renderHosts(1);
  act(() => showAppAlert(alert));
  // Expected texts take the same way through resolveI18nText, so the rows hold whatever the
  // language.
  expect(texts()).toEqual(expected.map((text) => resolveI18nText(text, i18n.t)));
});

test('back closes the alert of every host first and reaches the sheet with the next press', () => {
  renderHosts(2);
  const closeSheet = jest.fn(() => true);
  // Registered before the alert opens, so the alert's handler is the newer one and goes first.
  const sheetClosed = pushBackHandler('sheet', closeSheet);
  const onPress = jest.fn();
  act(() => showAppAlert({ title: 'Sure?', actions: [{ key: 'a', label: 'Yes', onPress }] }));
  expect(screen.getAllByText('Sure?')).toHaveLength(2);

  // Both dialogs have a handler, yet one press is enough: it hides the alert in the store they
  // share, and both unmount.
  act(() => void pressBack());
  expect(screen.queryByText('Sure?')).toBeNull();
  expect(onPress).not.toHaveBeenCalled();
  expect(closeSheet).not.toHaveBeenCalled();
  act(() => void pressBack());
  expect(closeSheet).toHaveBeenCalledTimes(1);
  // Takes the handler away, or it would catch presses in later tests.
  sheetClosed();
});

test('the buttons of an alert are as wide as the widest', () => {
  renderHosts(1);
  const actions = ['Stay', 'Leave without saving'].map((label) => ({ key: label, label }));
  act(() => showAppAlert({ title: 'Sure?', actions }));
  for (const [index, { label }] of actions.entries()) {
    // Gives widths of 50 and 170. With 8 of padding on both sides the wider needs 186, more than
    // the 140 to start with, and both buttons take it.
    const layout = { width: 50 + 120 * index };
    fireEvent(screen.getByText(label), 'layout', { nativeEvent: { layout } });
  }
  const widths = screen
    .getAllByRole('button')
    .map(({ props }) => StyleSheet.flatten(props.style).minWidth);
  expect(widths).toEqual([186, 186]);
});

test('the back key does nothing while the loading card blocks the window', () => {
  renderHosts(2);
  const goBack = jest.fn(() => true);
  const routeClosed = pushBackHandler('route', goBack);
  act(() => showLoading());
  // True says that a handler took the press; as goBack wasn't called, it was the loading card's.
  expect(pressBack()).toBe(true);
  expect(goBack).not.toHaveBeenCalled();
  act(() => hideLoading());
  pressBack();
  expect(goBack).toHaveBeenCalledTimes(1);
  routeClosed();
});

test('a loading title is never taken for a key, and one hide ends any number of shows', () => {
  renderHosts(1);
  act(() => showLoading());
  expect(texts()).toEqual([i18n.t('t_loading')]);
  // This title is also a translation key, and must still show letter by letter. It replaces the
  // first title, and the single hide below ends both shows.
  act(() => showLoading('t_tip'));
  expect(texts()).toEqual(['t_tip']);
  act(() => hideLoading());
  expect(texts()).toEqual([]);
});

test('notices show two at a time and can be closed unless fixed; of the rest the newest shows', async () => {
  renderHosts(1);
  act(() => void showAppInfoToastV2({ text: 'no text' } as never));
  // Asynchronous, for the icon font to load.
  await act(async () => {
    showAppInfoToastV2('older', { description: 'not drawn' });
    showAppInfoToastV2('newer');
    showAppInfoToastV2('fixed', { channel: 'ws', dismissible: false });
    showAppInfoToastV2('notice', { channel: 'ws', description: 'drawn' });
  });
  // Of the two without a channel the newer one shows, while both on "ws" have room.
  expect(screen.queryByText('older')).toBeNull();
  for (const text of ['newer', 'fixed', 'notice', 'drawn']) screen.getByText(text);

  // The query fails on more than one match, so it also proves that "fixed" and "newer" have no
  // button of this name.
  fireEvent.press(screen.getByRole('button', { name: 'Close' }));
  expect(screen.queryByText('notice')).toBeNull();
  screen.getByText('fixed');
});

test('a question is told: by a live region, and by an iPhone, which knows none, like a toast', () => {
  renderHosts(1);
  // Forgets calls made before, should the method have been spied on already.
  const say = jest.spyOn(AccessibilityInfo, 'announceForAccessibilityWithOptions').mockClear();
  act(() => void showAppInfoToastV2('Saved'));
  act(() => showAppAlert({ title: 'Map', messageLines: [{ text: 'one' }, { text: 'two' }] }));
  // Two calls in all: the alert goes out as one text, its title and lines joined by line breaks.
  expect(say.mock.calls.map(([text]) => text)).toEqual(['Saved', 'Map\none\ntwo']);
  screen.UNSAFE_getByProps({ accessibilityRole: 'alert', accessibilityLiveRegion: 'assertive' });
});
