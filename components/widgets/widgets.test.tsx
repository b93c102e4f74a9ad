/*
 * Renders the shared widgets inside navigation and safe-area providers and drives them as a user
 * would, by label, role, back button and native events. Timers are fake, so a delayed callback
 * comes only when a test advances the clock. Props don't change by themselves: where a widget asks
 * its parent for something, the test plays the parent and renders it again with new props.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { BaseNavigationContainer } from 'expo-router/react-navigation';
import { createRef, type ReactElement } from 'react';
import { Dimensions, ScrollView, Text } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { i18n } from '@/locales';
import { pressBack } from '@/platform/back';
import { showAppAlert } from '@/stores/feedback/alert';
import { BottomOptions } from './BottomOptions';
import { BottomSheetModal } from './BottomSheetModal';
import { ChoiceField } from './ChoiceField';
import { CommonPagination } from './CommonPagination';
import { FullWindow } from './FullWindow';
import { SwitchRow } from './ListRow';
import { SheetRows } from './SheetRows';
import { SwipeActionItem, type SwipeActionItemHandle } from './SwipeActionItem';

/**
 * With initial metrics the provider renders its children at once, instead of waiting for a native
 * measurement that no test delivers.
 */
const metrics = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 47, right: 0, bottom: 34, left: 0 },
};

// Asynchronous, for the icon font to load.
const show = async (element: ReactElement) => {
  render(element, {
    // `screen.rerender` applies this wrapper again, so the tests hand it the bare element.
    wrapper: ({ children }) => (
      <BaseNavigationContainer>
        <SafeAreaProvider initialMetrics={metrics}>{children}</SafeAreaProvider>
      </BaseNavigationContainer>
    ),
  });
  await act(async () => {});
};
const press = (text: string) => fireEvent.press(screen.getByText(text));
/**
 * Within `act`, the state updates that a timer causes are rendered before the next expectation
 * looks.
 */
const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));

beforeEach(() => jest.useFakeTimers());

describe('an option field', () => {
  // Its code is 0, so a field that took a falsy value for no choice would fail here.
  const none = { name: 'None', code: 0 };
  const some = { name: 'Some', code: 1 };
  const onGetData = jest.fn();
  const field = (modelValue: object | null = null) => (
    <BottomOptions
      label="Amount"
      modelValue={modelValue}
      placeholder="Choose"
      optionsList={[none, some]}
      optionsKey={{ label: 'name', value: 'code' }}
      onGetData={onGetData}
    />
  );
  // The mock is shared by the tests of this group; without this, calls of an earlier one would be
  // counted in the next.
  beforeEach(() => onGetData.mockClear());

  test('hands back the very record once the sheet is gone, and keeps it on show', async () => {
    await show(field());
    press('Choose');
    press('None');
    // The choices are gone at once, but the callback has to wait until 300 ms have passed.
    expect(screen.queryByText('Some')).toBeNull();
    expect(onGetData).not.toHaveBeenCalled();
    pass(300);
    expect(onGetData.mock.calls).toEqual([[none]]);
    // `toEqual` would also accept a copy; the callback must get the same object that was in
    // `optionsList`.
    expect(onGetData.mock.calls[0][0]).toBe(none);

    // After a set value has been shown, going back to null must not bring back the placeholder.
    // `getByText` throws if the name is no longer there, so it serves as the expectation.
    screen.rerender(field(some));
    screen.rerender(field(null));
    screen.getByText('Some');
  });

  test('delivers only the last of two quick choices, and none once it is gone', async () => {
    await show(field());
    press('Choose');
    press('None');
    // The second choice comes at 200 ms, before the first one's 300 are over. At 499 nothing may
    // have been told, so the first was dropped; at 500 only the second arrives.
    pass(200);
    press('Choose');
    press('Some');
    pass(299);
    expect(onGetData).not.toHaveBeenCalled();
    pass(1);
    expect(onGetData.mock.calls).toEqual([[some]]);

    // The field now shows its last choice, so pressing that name opens it again. Unmounting must
    // cancel the pending callback, hence still one call after 1000 ms.
    press('Some');
    press('None');
    screen.unmount();
    pass(1000);
    expect(onGetData).toHaveBeenCalledTimes(1);
  });

  test('reports nothing when it is left without a choice', async () => {
    await show(field());
    for (const leave of [() => press(i18n.t('t_text_common_cancel')), pressBack]) {
      press('Choose');
      // `void` makes the callback return nothing, whatever `leave` returns; `act` would treat a
      // returned promise as asynchronous work to be awaited.
      act(() => void leave());
      expect(screen.queryByText('None')).toBeNull();
    }
    pass(1000);
    expect(onGetData).not.toHaveBeenCalled();
  });
});

test('a field opens its choices, marks what is set, and tells another one or nothing', async () => {
  const onChoose = jest.fn();
  const field = (chosen: unknown, disabled = false) => (
    <ChoiceField
      label="Level"
      choices={[
        { value: 0, label: 't_standard' },
        { value: 1, label: 't_strong' },
      ]}
      chosen={chosen}
      disabled={disabled}
      onChoose={onChoose}
    />
  );
  // While disabled, the field shows the chosen label but a press opens no radios.
  await show(field(0, true));
  press('Standard');
  expect(screen.queryByRole('radio')).toBeNull();
  screen.rerender(field(0));
  const marked = (name?: string) => screen.queryAllByRole('radio', { name, checked: true }).length;
  press('Standard');
  // One radio is marked in all, and one of that name: together they prove that no other is marked.
  expect([marked(), marked('Standard')]).toEqual([1, 1]);
  for (const leave of [() => press(i18n.t('t_text_common_cancel')), pressBack]) {
    act(() => void leave());
    expect(screen.queryByRole('radio')).toBeNull();
    expect(onChoose).not.toHaveBeenCalled();
    // Opens the choices again for the next way of leaving, and after the last round for the choice
    // below.
    press('Standard');
  }
  press('Power');
  expect(screen.queryByRole('radio')).toBeNull();
  expect(onChoose.mock.calls).toEqual([[1]]);

  // The text '1' is not the number 1: the field shows its placeholder and marks neither of the two
  // choices.
  screen.rerender(field('1'));
  press(i18n.t('t_please_select'));
  expect([screen.getAllByRole('radio').length, marked()]).toEqual([2, 0]);
});

test('back closes an alert above a sheet first, then asks the newest sheet to close', async () => {
  const closed = jest.fn();
  const sheets = (upper: boolean) => (
    <>
      <BottomSheetModal visible onClose={() => closed('lower')} overlayPressToClose={false}>
        <Text>Lower</Text>
      </BottomSheetModal>
      <BottomSheetModal visible={upper} onClose={() => closed('upper')}>
        <Text>Upper</Text>
      </BottomSheetModal>
    </>
  );
  await show(sheets(false));
  screen.rerender(sheets(true));
  act(() => showAppAlert({ title: 'Sure?' }));
  // The text is found twice while the sheets are open, so `getByText` would throw here.
  expect(screen.getAllByText('Sure?')).toHaveLength(2);

  act(() => void pressBack());
  expect(screen.queryByText('Sure?')).toBeNull();
  expect(closed).not.toHaveBeenCalled();

  // Back only calls `onClose`; the sheet goes when its parent sets `visible` to false, which the
  // next render does. Only then does back reach the lower one.
  act(() => void pressBack());
  screen.rerender(sheets(false));
  act(() => void pressBack());
  // The lower sheet is asked too, although `overlayPressToClose` is false: that doesn't hold for
  // the back button.
  expect(closed.mock.calls).toEqual([['upper'], ['lower']]);
  // Still there, because its `visible` stayed true after it had asked to close.
  screen.getByText('Lower');
});

test('an open row closes on the first tap, on an action, and when swiping is switched off', async () => {
  const row = createRef<SwipeActionItemHandle>();
  const onPress = jest.fn();
  const remove = jest.fn();
  const item = (disabled: boolean) => (
    <SwipeActionItem
      ref={row}
      disabled={disabled}
      onPress={onPress}
      actions={[{ key: 'delete', label: 'Delete', backgroundColor: 'red', onPress: remove }]}
    >
      <Text>Map</Text>
    </SwipeActionItem>
  );
  await show(item(false));
  const open = () => act(() => row.current?.openActions());

  open();
  // This tap only closes the row; the next one counts as a press.
  press('Map');
  expect(onPress).not.toHaveBeenCalled();
  press('Map');
  expect(onPress).toHaveBeenCalledTimes(1);

  open();
  press('Delete');
  expect(remove).toHaveBeenCalledTimes(1);
  // The action has closed the row as well, so this tap counts straight away.
  press('Map');
  expect(onPress).toHaveBeenCalledTimes(2);

  open();
  // Switching off takes the open actions away, so the next tap is the third press. Opening a
  // disabled row does nothing, so the tap after that is the fourth.
  screen.rerender(item(true));
  expect(screen.queryByText('Delete')).toBeNull();
  press('Map');
  open();
  press('Map');
  expect(onPress).toHaveBeenCalledTimes(4);
});

describe('the page bar', () => {
  const onChangePage = jest.fn();
  const bar = (currentPage: number, totalPages: number, isLoading = false) => (
    <CommonPagination
      currentPage={currentPage}
      totalPages={totalPages}
      isLoading={isLoading}
      onChangePage={onChangePage}
    />
  );
  const input = () => screen.getByLabelText(i18n.t('t_pagination_page_placeholder'));
  const tap = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
  beforeEach(() => onChangePage.mockClear());

  // The columns are current page, page count, typed text, expected calls and the text left in the
  // field. 99 of 12 pages becomes 12; '03' is read as 3, which is already the current page, so no
  // call follows.
  test.each([
    ['a page beyond the last', 3, 12, '99', [[12]], '12'],
    ['the current page', 3, 12, '03', [], '3'],
    ['zero', 3, 12, '0', [], '3'],
    ['letters', 3, 12, 'ab', [], '3'],
    ['any page of none', 0, 0, '5', [], '1'],
  ])('%s', async (_, current, total, typed, asked, shown) => {
    await show(bar(current, total));
    fireEvent.changeText(input(), typed);
    tap('Go to page');
    expect(onChangePage.mock.calls).toEqual(asked);
    expect(input().props.value).toBe(shown);
  });

  test('moves by one or to an end, and not at all at that end or while loading', async () => {
    await show(bar(1, 12));
    // Presses all four buttons in turn. `currentPage` stays the same meanwhile, since nothing
    // renders the bar with the page asked for.
    const all = () => ['First', 'Previous', 'Next', 'Last'].map((name) => tap(`${name} page`));
    all();
    // On page 1 only Next and Last may answer, with 2 and 12.
    expect(onChangePage.mock.calls).toEqual([[2], [12]]);
    screen.rerender(bar(12, 12));
    expect(input().props.value).toBe('12');
    all();
    // The first two calls came from page 1. On page 12 only First and Previous add any.
    expect(onChangePage.mock.calls.slice(2)).toEqual([[1], [11]]);
    // Page 5 lies between the ends, so only `isLoading` can be what keeps the buttons still; the
    // count stays at four.
    screen.rerender(bar(5, 12, true));
    all();
    tap('Go to page');
    expect(onChangePage).toHaveBeenCalledTimes(4);
  });
});

test('the back button of a full window closes it, not the page below', async () => {
  const onClose = jest.fn();
  await show(<FullWindow visible title="Region" onClose={onClose} />);
  fireEvent.press(screen.getAllByRole('button', { name: i18n.t('t_common_back') }).at(-1)!);
  expect(onClose).toHaveBeenCalledTimes(1);
});

test('large letters of a row grow only as far as its longest word stays whole', async () => {
  const normal = Dimensions.get('window');
  Dimensions.set({ window: { width: 320, height: 568, scale: 2, fontScale: 2 } });
  await show(
    <>
      <SwitchRow label="Режим высокой производительности" on onTurn={() => {}} />
      <SwitchRow label="Скорость" on onTurn={() => {}} />
    </>,
  );
  // Both labels contain this Cyrillic letter, and the matches come in the order of rendering.
  // Should one be missing, the default of 0 fails the check against 1.3.
  const [long = 0, short] = screen
    .getAllByText(/о/)
    .map(({ props }) => props.maxFontSizeMultiplier as number);
  // So wide is the word at normal size, and the margins of the row.
  expect(159 * long).toBeLessThanOrEqual(320 - 64);
  // The word allows at most 256 / 159, about 1.61; the lower limit makes sure that the letters
  // still grow noticeably.
  expect(long).toBeGreaterThan(1.3);
  // The short word has room enough for the full font scale of the window.
  expect(short).toBe(2);
  // `Dimensions` is global, so the window is put back for whatever runs after this.
  Dimensions.set({ window: normal });
});

test('the last row that shows of a sheet is cut through where there are more', async () => {
  const rows = (count: number) => (
    <SheetRows count={count} most={6.5} rowHeight={100}>
      <Text>Row</Text>
    </SheetRows>
  );
  const list = () => screen.UNSAFE_getByType(ScrollView);
  // The event carries width and height of the content; no real layout happens in a test, so both
  // sizes are fed in by hand.
  const fill = (all: number) => fireEvent(list(), 'contentSizeChange', 300, all);
  const layOut = (height: number) =>
    fireEvent(list(), 'layout', { nativeEvent: { layout: { height } } });
  const maxHeight = () => list().props.style.maxHeight;

  // These are lower than expected.
  await show(rows(2));
  fill(180);
  layOut(180);
  // 6.5 rows of 100. Two rows of 90 show in full, so nothing has to be cut and the limit stays.
  expect(maxHeight()).toBe(650);
  screen.rerender(rows(8));
  fill(800);
  expect(maxHeight()).toBe(650);
  // A low window leaves no more of them.
  layOut(635);
  // 635 would end the list at 6.35 rows; the limit falls to 5.5 rows of 100, so that half a row
  // shows again.
  expect(maxHeight()).toBe(550);
});
