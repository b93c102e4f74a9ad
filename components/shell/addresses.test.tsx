import { screen, waitFor } from '@testing-library/react-native';
import { getMockContext } from 'expo-router/testing-library';
import type { ReactTestInstance } from 'react-test-renderer';
import { openApp, pathname } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';

const sim = launchSimulators();
afterEach(() => jest.restoreAllMocks());

/** "./(tabs)/index.tsx" is "/", "./login/index.tsx" is "/login". */
const addresses = getMockContext('./routes')
  .keys()
  .filter((file) => !/_layout|\/\+/.test(file))
  .map((file) => file.replace(/^\.|\.tsx$|\/index(?=\.tsx)|\/\(tabs\)/g, '') || '/');

const elements = () => screen.root.findAll(({ type }) => typeof type === 'string');

const isFrame = ({ type }: ReactTestInstance) => /^(View|RNS.*)$/.test(String(type));

/** Whether the screen in front draws anything in its frames. */
const isDrawn = () =>
  elements()
    .findLast(({ type, props }) => String(type) === 'RNSScreen' && !props['aria-hidden'])
    ?.findAll((node) => typeof node.type === 'string' && !isFrame(node)).length;

/** Texts outside of a `Text`, which end the app on a phone. */
const looseTexts = () =>
  elements()
    .filter(({ type }) => String(type) !== 'Text')
    .flatMap(({ children }) => children.filter((child) => typeof child === 'string'));

test.each(addresses)('%s opens, draws something and logs no error', async (address) => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const log = jest.spyOn(console, 'error').mockImplementation(() => {});
  await openApp(sim, address, {
    account: 'demo',
    onRobot: address.startsWith('/pages-locale/'),
  });
  await waitFor(() => expect(isDrawn()).toBeTruthy());
  // A queue without its task leads to the tasks.
  const path = address.replace('task-queue', 'task-manage');
  await waitFor(() => expect(pathname()).toBe(path));
  // The first answers are in.
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect([...looseTexts(), ...log.mock.calls]).toEqual([]);
});
