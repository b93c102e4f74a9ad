/*
 * Checks the order of release with a log: a queued UI task stands for the frame that may replay
 * the old drawing, and what was drawn must be released only after it.
 */
import { renderHook } from '@testing-library/react-native';
import { scheduleOnUI } from 'react-native-worklets';
import { useRelease } from './use-release';

test('what was drawn outlives the frame that may still draw it', async () => {
  const log: string[] = [];
  const create = (name: string) => ({ dispose: () => log.push(`${name} released`) });
  const { rerender, unmount } = renderHook(useRelease, { initialProps: create('first') });
  const settle = () => new Promise((passed) => setTimeout(passed, 50));
  scheduleOnUI(() => log.push('frame'));
  rerender(create('second'));
  // The effect's cleanup has run by now, but has only queued the release.
  expect(log).not.toContain('first released');
  await settle();
  unmount();
  expect(log).toEqual(['frame', 'first released']);
  await settle();
  expect(log).toEqual(['frame', 'first released', 'second released']);
});
