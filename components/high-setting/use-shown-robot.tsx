import { type ComponentType, useMemo } from 'react';
import { useShallow } from 'zustand/react/shallow';
import type { RobotFeatureFlags } from '@/api/device';
import type { RobotModel } from '@/config/robots/models';
import { modelOf, useRobotStore } from '@/stores/robot-store';

export interface ShownRobot {
  /** "" without any robot. */
  id: string;
  model: RobotModel;
  flags: RobotFeatureFlags;
}

const NO_FLAGS: RobotFeatureFlags = {};

/**
 * The robot that these pages are about. It stays while its record is away, as after a lost link, and
 * changes only with one of its values.
 */
export function useShownRobot(): ShownRobot {
  const id = useRobotStore(({ lastRobot }) => lastRobot?.id ?? '');
  const model = useRobotStore(({ lastRobot }) => modelOf(lastRobot));
  // Each status frame brings a new record of the same flags.
  const flags = useRobotStore(useShallow(({ lastRobot }) => lastRobot?.robotFeature ?? NO_FLAGS));
  return useMemo(() => ({ id, model, flags }), [id, model, flags]);
}

/**
 * The screen of a page about that robot: `export const SpeedScreen = forShownRobot(SpeedPage)`. Another
 * robot begins the page anew: what it held of the former one ends with it.
 */
export const forShownRobot = (Page: ComponentType<{ robot: ShownRobot }>) =>
  function ShownRobotScreen() {
    const robot = useShownRobot();
    return <Page key={robot.id} robot={robot} />;
  };
