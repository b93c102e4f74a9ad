/*
 * Runs the list together with the real `usePages` inside a router, with requests that stay open
 * until a test settles them by hand. Scrolls, reloads and returns add to `asked`; a test then
 * answers or fails a request and compares the rows of the list and the log of requests. The setup
 * before each test resets this shared state and renders the screen, which asks for the first page
 * at once.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { type Href, router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { useLayoutEffect, useState } from 'react';
import { FlatList, Text } from 'react-native';
import { playReturns } from '@/jest/come-back';
import { TransportError } from '@/lib/http';
import { i18n } from '@/locales';
import { dismissAppToastV2 } from '@/stores/feedback/toasts';
import { EndlessList } from './EndlessList';
import { PAGE_SIZE, usePages } from './use-pages';

interface Question {
  about: string;
  page: number;
  answer: (rows: string[] | null) => Promise<void>;
  fail: () => Promise<void>;
}

/** Every request so far, oldest first. */
let asked: Question[] = [];
/**
 * Looks up the newest request at the time of the call. A test that settles an older one later must
 * keep it in a variable before the next request is made.
 */
const last = () => asked.at(-1)!;
const log = () => asked.map(({ about, page }) => `${about} ${page}`);

const ask = (about: string, page: number) =>
  new Promise<string[] | null>((resolve, reject) => {
    // The promise's own ends are kept, so tests can settle requests out of order. Both go through
    // `act`, so the state changes they cause are drawn before the test goes on.
    asked.push({
      about,
      page,
      answer: (rows) => act(async () => resolve(rows)),
      fail: () => act(async () => reject(new TransportError(502, 'HTTP 502'))),
    });
  });

/**
 * One function for the whole file: a new one per render would draw all rows anew and spoil the
 * count of what was drawn.
 */
const renderRow = jest.fn((name: string) => <Text>{name}</Text>);
const drawn = () => renderRow.mock.calls.map(([name]) => name);

/** The list stands at its end, and says so as soon as it has drawn new rows. */
let isAtEnd: boolean;

function Entries() {
  const [period, setPeriod] = useState('all');
  const [isKnown, setKnown] = useState(true);
  // Without a known robot there is no function to ask with. The period is the dependency that
  // starts another list, and "dates" stands for an answer that comes in one piece.
  const pages = usePages(isKnown ? (page) => ask(period, page) : undefined, [period], {
    keyOf: (name) => name,
    isWhole: period === 'dates',
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: as a list does
  useLayoutEffect(() => {
    if (isAtEnd) pages.loadNext();
  }, [pages.rows]);
  return (
    <>
      <Text onPress={() => setPeriod('day')}>last day</Text>
      <Text onPress={() => setPeriod('dates')}>dates</Text>
      <Text onPress={() => setKnown(!isKnown)}>robot</Text>
      <EndlessList of={pages} renderRow={renderRow} />
    </>
  );
}

const list = () => screen.UNSAFE_getByType(FlatList);
/**
 * All rows the list holds, also those too far from the window to be drawn.
 */
const rows = () => list().props.data;
const pull = () => act(async () => void list().props.refreshControl.props.onReload());
/**
 * The tests count on a page of 20: `entries(0)` ends with "entry 19", and `entries(20)` follows it
 * without a gap.
 */
const entries = (from: number, count = PAGE_SIZE) =>
  Array.from({ length: count }, (_, i) => `entry ${from + i}`);

/** To so many points above the end, after a rest. */
async function scrollTo(below: number, rest = 200) {
  // The rest decides whether the list sees a new scroll: 200 ms is more than its pause of 100 ms,
  // 16 ms is less.
  await act(async () => jest.advanceTimersByTime(rest));
  fireEvent.scroll(list(), {
    nativeEvent: {
      contentOffset: { y: 2000 - 600 - below },
      contentSize: { height: 2000 },
      layoutMeasurement: { height: 600 },
    },
  });
  // Lets state changes that the scroll set off settle before the test looks at them.
  await act(async () => {});
}

let leaveAndReturn: () => void;

beforeEach(async () => {
  leaveAndReturn = playReturns();
  asked = [];
  isAtEnd = false;
  dismissAppToastV2();
  jest.spyOn(console, 'warn').mockImplementation();
  // A test finds the retry button by its English text, "Reload".
  await i18n.changeLanguage('en_US');
  renderRouter(
    { _layout: () => <Stack />, index: Entries, other: () => null },
    { initialUrl: '/' },
  );
});

test('pages follow each other near the end, up to a short one', async () => {
  await last().answer(entries(0));
  // The limit is 0.3 of the visible 600 points, so 181 is still too far and 180 is near enough.
  // The scroll to 0 then finds page 2 on its way and asks for nothing.
  await scrollTo(181);
  expect(log()).toEqual(['all 1']);
  await scrollTo(180);
  await scrollTo(0);
  expect(log()).toEqual(['all 1', 'all 2']);

  const before = drawn();
  renderRow.mockClear();
  // The last row of the first page has moved on to the second one.
  await last().answer(entries(19));
  // "entry 19" comes in both pages and is kept once: 20 + 20 - 1 = 39 rows.
  expect(rows()).toEqual(entries(0, 39));
  expect(before).toContain('entry 0');
  // No row that was drawn before is drawn again when a page is added.
  expect(drawn().filter((name) => before.includes(name))).toEqual([]);
  await scrollTo(0);
  // An answer of null adds no rows and ends the list, so the next scroll asks for no page 4.
  await last().answer(null);
  expect(rows()).toEqual(entries(0, 39));
  await scrollTo(0);
  expect(log()).toEqual(['all 1', 'all 2', 'all 3']);
});

test('a page that failed is asked for again by a new scroll, or by the button', async () => {
  await last().answer(entries(0));
  await scrollTo(0);
  await last().fail();
  expect(rows()).toEqual(entries(0));
  // After 16 ms this is still the same scroll, which must not repeat the failed request.
  await scrollTo(0, 16);
  expect(log()).toEqual(['all 1', 'all 2']);
  await scrollTo(0);
  await last().fail();
  await act(async () => void fireEvent.press(screen.getByText('Reload')));
  await last().answer(entries(20, 3));
  expect(rows()).toEqual(entries(0, 23));
  expect(log()).toEqual(['all 1', 'all 2', 'all 2', 'all 2']);
});

test('another period asks for its first page at once, and a late page of the former is dropped', async () => {
  await last().answer(entries(0));
  await scrollTo(0);
  const late = last();
  await act(async () => void fireEvent.press(screen.getByText('last day')));
  expect(rows()).toEqual([]);
  // The answer belongs to the former period and must not fill the list of the new one.
  await late.answer(entries(20));
  expect(rows()).toEqual([]);
  await last().answer(entries(100));
  await scrollTo(0);
  await last().answer(entries(120, 1));
  expect(rows()).toEqual(entries(100, 21));
  expect(log()).toEqual(['all 1', 'all 2', 'day 1', 'day 2']);
});

test('after a failed reload the list goes on where it was; after a good one it begins anew', async () => {
  await last().answer(entries(0));
  await scrollTo(0);
  await last().answer(entries(20));
  await pull();
  // While the reload is on its way, the end asks for no page 3; `last()` below is therefore still
  // the reload.
  await scrollTo(0);
  await last().fail();
  expect(rows()).toEqual(entries(0, 40));
  await scrollTo(0);
  const late = last();
  await pull();
  await last().answer(entries(0));
  expect(rows()).toEqual(entries(0));
  await scrollTo(0);
  await last().answer(entries(20));
  // Page 3 was asked for before the good reload. Its rows would make 60, but they are dropped.
  await late.answer(entries(40));
  expect(rows()).toEqual(entries(0, 40));
  expect(log()).toEqual(['all 1', 'all 2', 'all 1', 'all 3', 'all 1', 'all 2']);
});

test('the list of a robot that was away goes on, though its reload fails', async () => {
  await last().answer(entries(0));
  await scrollTo(0);
  await act(async () => void fireEvent.press(screen.getByText('robot')));
  await act(async () => void fireEvent.press(screen.getByText('robot')));
  await last().fail();
  expect(rows()).toEqual(entries(0));
  // Must bring a new request: the last one is already settled, and another answer to it would
  // change nothing.
  await scrollTo(0);
  await last().answer(entries(20, 3));
  expect(rows()).toEqual(entries(0, 23));
});

test('an answer that is the whole list ends it, however long', async () => {
  await last().answer(entries(0));
  await act(async () => void fireEvent.press(screen.getByText('dates')));
  await last().answer(entries(0, 2 * PAGE_SIZE));
  await scrollTo(0);
  expect(rows()).toHaveLength(2 * PAGE_SIZE);
  expect(log()).toEqual(['all 1', 'dates 1']);
});

test('a list that is loaded anew while it stands at its end asks for its second page once', async () => {
  await last().answer(entries(0));
  // From now on, new rows call `loadNext` as soon as they are laid out, so the answer to the
  // reload sets off page 2 without a scroll.
  isAtEnd = true;
  await pull();
  await last().answer(entries(5));
  await last().answer(entries(25, 3));
  expect(rows()).toEqual(entries(5, 23));
  expect(log()).toEqual(['all 1', 'all 1', 'all 2']);
});

test('where the last page answers for each one behind it, too, the list ends with it', async () => {
  await last().answer(entries(0));
  for (const page of [2, 3]) {
    await scrollTo(0);
    expect(log()).toHaveLength(page);
    // Page 3 repeats the rows of page 2. It brings no new key, which ends the list at 40 rows
    // although the page is full.
    await last().answer(entries(20));
  }
  await scrollTo(0);
  expect(rows()).toEqual(entries(0, 40));
  expect(log()).toHaveLength(3);
});

test('whoever comes back to the list, or to the app, finds the newest rows, unless he reads further down', async () => {
  const comeBack = () =>
    act(async () => {
      leaveAndReturn();
      jest.advanceTimersByTime(1000);
    });
  const go = (move: () => void) =>
    act(async () => {
      move();
      jest.advanceTimersByTime(1000);
    });
  await last().answer(entries(0));
  await comeBack();
  await last().answer(entries(5));
  expect(rows()).toEqual(entries(5));
  await go(() => router.push('/other' as Href));
  await go(() => router.back());
  const late = last();
  // A reload on return is quiet: the spinner is kept for a pull by the user.
  expect(list().props.refreshControl.props.refreshing).toBe(false);
  await scrollTo(0);
  await last().answer(entries(25));
  // Page 2 has been added meanwhile, so the late first page is dropped; putting it in would take
  // away rows being read.
  await late.answer(entries(6));
  expect(rows()).toEqual(entries(5, 40));
  await comeBack();
  expect(log()).toEqual(['all 1', 'all 1', 'all 1', 'all 2']);
  // 1400 points above the end is offset 0, the top, where a return reloads again.
  await scrollTo(1400);
  await comeBack();
  await last().answer(entries(7));
  expect(rows()).toEqual(entries(7));
});
