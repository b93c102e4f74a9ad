import { act, screen } from '@testing-library/react-native';
import { type Href, router, useLocalSearchParams } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Text } from 'react-native';
import { readRecordParam, readTextParam, writeRecordParam, writeTextParam } from './route-record';

const robot = {
  name: '50% & more? ~#1 "Hall+2"',
  picture: 'http://a/b%20c.png?x=%2525',
  ключ: [1],
};

/** Cut in the middle of its last sign, as a name of limited length may be. */
const name = `${robot.name} 🤖`.slice(0, -1);

function Target() {
  const { robot, name } = useLocalSearchParams<{ robot: string; name: string }>();
  return <Text>{JSON.stringify([readRecordParam(robot), readTextParam(name)])}</Text>;
}

test('a record and a text arrive as they were sent, by parameters and by address', () => {
  renderRouter({ index: () => null, target: Target });
  const params = { robot: writeRecordParam(robot), name: writeTextParam(name) };
  const sent = JSON.stringify([robot, name]);

  act(() => router.push({ pathname: '/target', params } as unknown as Href));
  expect(screen.getByText(sent)).toBeTruthy();
  act(() => router.replace(`/target?robot=${params.robot}&name=${params.name}` as Href));
  expect(screen.getByText(sent)).toBeTruthy();
});

test.each([undefined, '', '7', 'null', '[1]', '{"name":', '50%', '~'])(
  '%s is no record, and no text',
  (param) => {
    expect(readRecordParam(param)).toBeNull();
    expect(readTextParam(param)).toBe('');
  },
);
