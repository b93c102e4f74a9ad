/*
 * Checks which robot the view follows: the first name that the map knows decides, and without one
 * the first visible robot.
 */
import type { LiveRobotItem } from '@/src/skiav1/scene/live-overlay-store';
import { resolveFollowRobotEntity } from './followed-robot';

test.each<[string, (string | undefined)[], string | undefined]>([
  ['the id', ['id', 'S1'], 'id'],
  ['the serial number', ['101', 'S1'], 'S1'],
  ['no known name: the first to be seen', ['101', undefined, ''], 'seen'],
])('followed by %s', (_, names, followed) => {
  // The hidden robot stands first, so a fallback that ignored visibility would fail.
  const robots = ['hidden', 'seen', 'S1', 'id'].map(
    (id) => ({ id, visible: id !== 'hidden' }) as LiveRobotItem,
  );
  const robotsById = new Map(robots.map((robot) => [robot.id, robot]));
  expect(resolveFollowRobotEntity(names, { robots, robotsById })?.id).toBe(followed);
});
