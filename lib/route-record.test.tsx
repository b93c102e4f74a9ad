import { act, screen } from '@testing-library/react-native';
import { type Href, router, useLocalSearchParams } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Text } from 'react-native';
import { readRecordParam, writeRecordParam } from './route-record';

const robot = {
  name: '50% & more? ~#1 "Hall+2"',
  picture: 'http://a/b%20c.png?x=%2525',
  ключ: [1],
};

function Target() {
  const { robot } = useLocalSearchParams<{ robot: string }>();
  return <Text>{JSON.stringify(readRecordParam(robot))}</Text>;
}

test('a record arrives as it was sent, by parameters and by address', () => {
  renderRouter({ index: () => null, target: Target });
  const param = writeRecordParam(robot);

  act(() => router.push({ pathname: '/target', params: { robot: param } } as unknown as Href));
  expect(screen.getByText(JSON.stringify(robot))).toBeTruthy();
  act(() => router.replace(`/target?robot=${param}&again=1` as Href));
  expect(screen.getByText(JSON.stringify(robot))).toBeTruthy();
});

test.each([undefined, '', '7', 'null', '[1]', '{"name":', '50%', '~'])(
  '%s is no record',
  (param) => {
    expect(readRecordParam(param)).toBeNull();
  },
);
