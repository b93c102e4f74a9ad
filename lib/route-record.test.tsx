/*
 * Sends values through the real router and compares what the target screen shows with what was
 * sent. Both ways of opening a route are tried, since the encoded text has to survive the router's
 * decoding in each.
 */
import { act, screen } from '@testing-library/react-native';
import { type Href, router, useLocalSearchParams } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Text } from 'react-native';
import { readRecordParam, readTextParam, writeRecordParam, writeTextParam } from './route-record';

/**
 * Signs that have a meaning in addresses, "~" which stands in for "%", and text that is already
 * percent-encoded.
 */
const robot = {
  name: '50% & more? ~#1 "Hall+2"',
  picture: 'http://a/b%20c.png?x=%2525',
  ключ: [1],
};
const jobs = [{ name: '50% Büro & Co + 1' }, { name: '' }];

/** Cut in the middle of its last sign, as a name of limited length may be. */
const name = `${robot.name} 🤖`.slice(0, -1);

function Target() {
  const { robot, jobs, name } = useLocalSearchParams<Record<string, string>>();
  const records = [robot, jobs].map((param) => readRecordParam(param));
  return <Text>{JSON.stringify([...records, readTextParam(name)])}</Text>;
}

test('a record, a list and a text arrive as they were sent, by parameters and by address', () => {
  renderRouter({ index: () => null, target: Target });
  const params = {
    robot: writeRecordParam(robot),
    jobs: writeRecordParam(jobs),
    name: writeTextParam(name),
  };
  // The half sign at the end of the name becomes an escape in JSON, so encoding it doesn't throw.
  const sent = JSON.stringify([robot, jobs, name]);

  act(() => router.push({ pathname: '/target', params } as unknown as Href));
  expect(screen.getByText(sent)).toBeTruthy();
  act(() =>
    router.replace(
      `/target?${Object.entries(params)
        .map((pair) => pair.join('='))
        .join('&')}` as Href,
    ),
  );
  expect(screen.getByText(sent)).toBeTruthy();
});

// "7" and "null" are valid JSON but neither record nor text; "~" turns into a lone "%", which
// can't be decoded.
test.each([undefined, '', '7', 'null', '{"name":', '50%', '~'])(
  '%s is no record, and no text',
  (param) => {
    expect(readRecordParam(param)).toBeNull();
    expect(readTextParam(param)).toBe('');
  },
);
