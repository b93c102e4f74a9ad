/*
 * Drives `useLoad` through a real screen and router, with answers that each test gives by hand and
 * in the order it chooses. Drawing the screen or reloading it puts a question in `asked`; a test
 * then answers or fails it by index and compares the texts, toasts and abort signals. Indices
 * count through a whole test, across robots and reloads, so an extra request or a missing one
 * shifts all that follow.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { useState } from 'react';
import { RefreshControl, ScrollView, Text } from 'react-native';
import { localRequest } from '@/api-locale/request';
import { playReturns } from '@/jest/come-back';
import { TransportError } from '@/lib/http';
import { afterWrites, writing } from '@/lib/writes';
import { i18n } from '@/locales';
import * as network from '@/platform/network';
import { dismissAppToastV2, useToastV2Store } from '@/stores/feedback/toasts';
import { Refusal } from './answers';
import { ListPage } from './ListPage';
import { useLoad } from './use-load';

interface Question {
  robot: string;
  signal: AbortSignal;
  answer: (rows: string[]) => Promise<void>;
  fail: (error: Error) => Promise<void>;
}

/** Every request so far, oldest first. */
let asked: Question[] = [];
const question = (index: number) => asked[index]!;

/** What each request does besides. */
let read = () => {};

const ask = (robot: string, signal: AbortSignal) =>
  new Promise<string[]>((resolve, reject) => {
    read();
    asked.push({
      robot,
      signal,
      // `act` lets React draw the outcome before the test goes on to its expectations.
      answer: (rows) => act(async () => resolve(rows)),
      fail: (error) => act(async () => reject(error)),
    });
  });

/** Takes the rows of this name out of what was loaded when it was last drawn. */
let remove: (name: string) => Promise<void>;

/** All that was ever drawn, also for a moment. */
const drawn = new Set<string>();

function Maps() {
  const [robot, setRobot] = useState('R1');
  const without: Record<string, null | undefined> = { none: null, unknown: undefined };
  const request = (signal: AbortSignal) => ask(robot, signal);
  // `in` and not a lookup with `??`: the value for "unknown" is itself undefined, and would fall
  // through to the request.
  const maps = useLoad(robot in without ? without[robot] : request, [robot], { onReturn: true });
  // Noted while drawing, so a single frame with the former robot's rows would leave "R2: Lobby" in
  // the set.
  if (maps.data) drawn.add(`${robot}: ${maps.data}`);
  // Set anew with each drawing; a copy kept from before still changes the robot it was made for.
  remove = (name) => act(async () => maps.change((rows) => rows.filter((row) => row !== name)));
  return (
    <ListPage
      title="Maps"
      load={maps}
      headerRight={['none', 'unknown', 'R2'].map((name) => (
        <Text key={name} onPress={() => setRobot(name)}>
          use {name}
        </Text>
      ))}
    >
      {maps.data?.map((name) => (
        <Text key={name}>{name}</Text>
      ))}
    </ListPage>
  );
}

const go = (move: () => void) => act(async () => move());
const press = (text: string) =>
  go(() => {
    fireEvent.press(screen.getByText(text));
  });

const control = () => screen.UNSAFE_getByType(ScrollView).props.refreshControl.props;
/**
 * `void` keeps `act` from waiting for the reload, which ends only with an answer that the test
 * gives later.
 */
const reload = () => go(() => void control().onReload());
const pull = () => go(() => screen.UNSAFE_getByType(RefreshControl).props.onRefresh());
/**
 * The spinner itself. `control().refreshing` also holds for a reload that nobody pulled for.
 */
const isPulled = () => screen.UNSAFE_getByType(RefreshControl).props.refreshing;

const TEXTS = ['Loading...', 'Load failed', 'Try later', 'No data now', 'Lobby', 'Garage'];
const shown = () => TEXTS.filter((text) => screen.queryByText(text));
const toasts = () => useToastV2Store.getState().toasts.map(({ title }) => title);

/** The phone has a network again. */
let reconnect: () => void;
let leaveAndReturn: () => void;
const comeBack = () =>
  act(async () => {
    leaveAndReturn();
    // As long as `useAppReturn` waits before it acts.
    jest.advanceTimersByTime(1000);
  });

beforeEach(async () => {
  leaveAndReturn = playReturns();
  jest.spyOn(network, 'onReconnected').mockImplementation((listener) => {
    reconnect = listener;
    return () => {};
  });
  asked = [];
  drawn.clear();
  dismissAppToastV2();
  jest.spyOn(console, 'warn').mockImplementation();
  await i18n.changeLanguage('en_US');
  // Drawing the screen already asks question 0, so the spies and the empty list must be in place
  // before.
  renderRouter(
    { _layout: () => <Stack />, index: Maps, other: () => <Text>Other screen</Text> },
    { initialUrl: '/' },
  );
});

test('another robot empties the list, and late answers for the former one are dropped', async () => {
  expect(shown()).toEqual(['Loading...']);
  await question(0).answer(['Lobby']);
  expect(shown()).toEqual(['Lobby']);

  await reload();
  await press('use R2');
  expect(shown()).toEqual(['Loading...']);
  // Question 1 was for R1 and was aborted by the change of robot; its rows must not end the
  // loading of R2.
  await question(1).answer(['Lobby']);
  expect(shown()).toEqual(['Loading...']);
  await question(2).answer(['Garage']);
  expect(shown()).toEqual(['Garage']);
  expect(question(1).signal.aborted).toBe(true);

  await press('use none');
  expect(shown()).toEqual(['No data now']);
  await press('use unknown');
  expect(shown()).toEqual(['Loading...']);
  // Neither null nor undefined has asked anything.
  expect(asked.map(({ robot }) => robot)).toEqual(['R1', 'R1', 'R2']);
  expect([...drawn]).toEqual(['R1: Lobby', 'R2: Garage']);
});

test('a failed load says why and can be tried again; a failed reload leaves the list', async () => {
  await question(0).fail(new Refusal({ code: 400, message: 'Try later', data: null }));
  expect(shown()).toEqual(['Load failed', 'Try later']);

  await press('Reload');
  expect(shown()).toEqual(['Loading...']);
  await question(1).answer([]);
  expect(shown()).toEqual(['No data now']);

  await reload();
  await question(2).answer(['Lobby']);
  await pull();
  expect(isPulled()).toBe(true);
  expect(shown()).toEqual(['Lobby']);
  expect(toasts()).toEqual([]);
  // The user pulled for this one, so its failure is told; the first failure above had no rows to
  // keep and stood on the page instead.
  await question(3).fail(new TransportError(502, 'HTTP 502'));
  expect(isPulled()).toBe(false);
  expect(shown()).toEqual(['Lobby']);
  expect(toasts()).toEqual(['Load failed']);

  // What the screen itself reloads doesn't push the rows down.
  await reload();
  expect([control().refreshing, isPulled()]).toEqual([true, false]);
});

test('the newest reload counts, whichever answer comes last', async () => {
  // Question 0 is still open here; the reload aborts it.
  await reload();
  await question(1).answer(['Garage']);
  await question(0).answer(['Lobby']);
  expect(shown()).toEqual(['Garage']);
});

test('an accepted change shows at once, and in an answer from before it; another robot has its own', async () => {
  await question(0).answer(['Lobby', 'Garage']);
  await reload();
  await remove('Lobby');
  expect(shown()).toEqual(['Garage']);
  // This was asked for before the removal, so the removal is applied to it again: Lobby goes,
  // Garage stays.
  await question(1).answer(['Lobby', 'Garage']);
  expect(shown()).toEqual(['Garage']);
  await remove('Garage');
  expect(shown()).toEqual(['No data now']);
  // Somebody has made new ones.
  await reload();
  // A new request starts with no changes to repeat, so both names may come back.
  await question(2).answer(['Lobby', 'Garage']);
  expect(shown()).toEqual(['Lobby', 'Garage']);

  const removeOfFirst = remove;
  await press('use R2');
  // R2 is on its way. The change belongs to R1's key, and touches neither R2's coming answer nor,
  // below, its rows.
  await removeOfFirst('Lobby');
  await question(3).answer(['Lobby', 'Garage']);
  await removeOfFirst('Garage');
  expect(shown()).toEqual(['Lobby', 'Garage']);
});

test('it loads anew, unseen, when the user comes back to it or to the app, and is over once the screen is left', async () => {
  await question(0).answer(['Lobby']);
  await go(() => router.push('/other' as '/'));
  await comeBack();
  // The screen is behind another one and doesn't listen for returns.
  expect(asked).toHaveLength(1);
  await go(() => router.back());
  // A renewal that nobody asked for shows no sign of loading.
  expect(control().refreshing).toBe(false);
  await question(1).answer(['Garage']);
  expect(shown()).toEqual(['Garage']);
  await comeBack();
  expect(control().refreshing).toBe(false);
  await question(2).answer(['Lobby']);
  expect(shown()).toEqual(['Lobby']);

  // Without a network the return still asks at once, and asks again when `reconnect` is called.
  jest.spyOn(network, 'isConnected').mockResolvedValue(false);
  await comeBack();
  await question(3).fail(new TransportError('network', 'no network'));
  // The failure of an unasked renewal leaves the rows and says nothing.
  expect([shown(), toasts()]).toEqual([['Lobby'], []]);
  await go(reconnect);
  await question(4).answer(['Garage']);
  expect(shown()).toEqual(['Garage']);

  const fetch = jest.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  const request = () => localRequest({ url: 'http://robot/', method: 'get', timeout: 0 });
  // From here each load also starts a second request, which isn't handed the load's signal. It
  // must still end with the screen: `readFor` is given the signal of the visit.
  read = () => {
    afterWrites('maps', request).catch(() => {});
  };
  writing('maps', Promise.resolve());
  await reload();
  await waitFor(() => expect(fetch).toHaveBeenCalled());
  expect(fetch.mock.lastCall?.[1]?.signal?.aborted).toBe(false);
  // `replace` removes the screen, where `push` above only covered it.
  await go(() => router.replace('/other' as '/'));
  expect(fetch.mock.lastCall?.[1]?.signal?.aborted).toBe(true);
  // The user had asked for this reload, but its signal is aborted, so the failure is dropped
  // before any toast.
  await question(5).fail(new TransportError(502, 'HTTP 502'));
  expect(question(5).signal.aborted).toBe(true);
  expect(toasts()).toEqual([]);
});
