import { createWorld, STATE, type World } from './world';

/** What each scene changes in the world, by its name. */
const scenes: Record<string, (world: World) => void> = {
  default: () => {},
  /** Nobody has chosen a robot yet, and all of them wait. */
  'no-robot': ({ robots }) => {
    for (const robot of robots) {
      Object.assign(robot, { userOpenid: '', state: STATE.idle, taskSeconds: undefined });
    }
  },
};

export function openScene(name: string) {
  const change = scenes[name];
  if (!change) throw new Error(`No scene "${name}"; there are: ${Object.keys(scenes).join(', ')}`);
  const world = createWorld();
  change(world);
  return world;
}
