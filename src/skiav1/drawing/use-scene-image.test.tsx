/*
 * Runs the image hooks against a mocked fetch and fake timers, with real PNG bytes so that
 * decoding takes place too. Callbacks write to a list, which shows both what was reported and in
 * which order. The tests cover loading and failure, when a source counts as new, and how the
 * lasting image bridges changes of address.
 */
import { Skia } from '@shopify/react-native-skia';
import { act, renderHook } from '@testing-library/react-native';
import type { ImageSource } from '../graphics/types';
import { useAddress, useLastingImage, useSceneImage } from './use-scene-image';

const png = () => {
  const image = Skia.Surface.Make(4, 3)!.makeImageSnapshot();
  return Uint8Array.from(image.encodeToBytes());
};

interface Answer {
  status?: number;
  /** The length that the server announced. */
  length?: number;
  /** Milliseconds. */
  after?: number;
}

function answerWith({ status = 200, length, after = 0 }: Answer) {
  const body = png();
  // The announced length fits the body unless a case overrides it, which makes the answer look cut
  // short.
  const headers = { 'Content-Length': `${length ?? body.length}` };
  return jest.spyOn(globalThis, 'fetch').mockImplementation(async () => {
    // This wait ends only as a test advances the fake clock. It ignores the abort signal, so an
    // abandoned request still gets its answer.
    await new Promise((come) => setTimeout(come, after));
    return new Response(body, { status, headers });
  });
}

const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

test.each<[string, Answer, string[]]>([
  ['comes', {}, ['4 x 3']],
  ['is refused', { status: 404 }, ['failed']],
  ['was cut on its way', { length: 5000 }, ['failed']],
  ['takes too long, but comes', { after: 50_000 }, ['failed', '4 x 3']],
])('an image that %s', async (_, answer, expected) => {
  answerWith(answer);
  const source = { uri: 'http://robot/map.png' };
  const told: string[] = [];
  const callbacks = {
    onLoaded: (width: number, height: number) => told.push(`${width} x ${height}`),
    onFailed: () => told.push('failed'),
  };
  const { result, unmount } = renderHook(() => useSceneImage(source, callbacks));
  await pass(100);
  expect(told).toEqual(answer.after ? [] : expected);
  // By now 40,100 ms have passed: beyond the patience of 30,000, short of the answer at 50,000. A
  // separate step lets the failure be rendered and reported before the image comes.
  await pass(40_000);
  await pass(20_000);
  expect(told).toEqual(expected);
  expect(result.current?.width).toBe(expected.includes('4 x 3') ? 4 : undefined);
  unmount();
});

test('another record is another image, unless addresses are compared', async () => {
  const fetch = answerWith({});
  const load = async (use: (source: ImageSource) => unknown) => {
    fetch.mockClear();
    const { rerender, unmount } = renderHook(use, {
      initialProps: { uri: 'http://robot/map.png' },
    });
    await pass(100);
    rerender({ uri: 'http://robot/map.png' });
    await pass(100);
    unmount();
    return fetch.mock.calls.length;
  };
  // The hook compares records by identity, so an equal one is fetched again; useAddress hands on
  // the same record while the address is equal.
  expect(await load((source) => useSceneImage(source))).toBe(2);
  expect(await load((source) => useSceneImage(useAddress(source)))).toBe(1);
});

test('an image stays until another one is there, and when that one never comes', async () => {
  answerWith({ after: 1000 });
  const told: string[] = [];
  const tell = (uri: string, isShown: boolean) => told.push(`${uri} ${isShown}`);
  const { result, rerender, unmount } = renderHook((uri: string) => useLastingImage(uri, tell), {
    initialProps: 'first',
  });
  await pass(1100);
  const first = result.current.image;
  expect(first).not.toBeNull();

  // Replaced after 500 of its 1000 ms, this address is neither shown nor reported, so it is
  // missing from the list at the end.
  rerender('left at once');
  await pass(500);
  answerWith({ status: 404, after: 1000 });
  rerender('missing');
  expect(result.current).toEqual({ image: first, isLoading: true });
  await pass(1100);
  expect(result.current).toEqual({ image: first, isLoading: false });

  answerWith({ after: 50_000 });
  rerender('late');
  await pass(60_000);
  // Given up at 30,000 ms, the answer at 50,000 is not taken any more, unlike with useSceneImage.
  expect(result.current.image).toBe(first);

  const fetch = answerWith({});
  // Spying on fetch again gives the same mock, with its earlier calls still counted.
  fetch.mockClear();
  rerender('first');
  await pass(100);
  // The image of this address is still the one shown, so it is reported at once without a load.
  expect(fetch).not.toHaveBeenCalled();
  rerender('second');
  await pass(100);
  expect(result.current.image).not.toBe(first);
  expect(told).toEqual(['first true', 'missing false', 'late false', 'first true', 'second true']);
  unmount();
});
