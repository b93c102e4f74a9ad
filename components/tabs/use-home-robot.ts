import { useRobotStore } from '@/stores';
import type { RobotRecord } from '@/stores/robot-store';

export type HomeRobot = Pick<RobotRecord, 'id' | 'name' | 'type' | 'online' | 'robotStatus'>;

/**
 * The robot of the realtime channel, or else the one of the last answer. Each frame brings a new
 * record: only a change in one of these fields may draw the screen anew.
 */
export function useHomeRobot(answered: RobotRecord | null | undefined): HomeRobot {
  const id = useRobotStore(({ robotInfo }) => robotInfo?.id);
  const name = useRobotStore(({ robotInfo }) => robotInfo?.name);
  const type = useRobotStore(({ robotInfo }) => robotInfo?.type);
  const online = useRobotStore(({ robotInfo }) => robotInfo?.online);
  const robotStatus = useRobotStore(({ robotInfo }) => robotInfo?.robotStatus);
  return id ? { id, name, type, online, robotStatus } : (answered ?? {});
}
