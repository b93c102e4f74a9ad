import type { Order } from '@/lib/order';
import { getRobotParam, type RobotParams, setRobotParam } from './robot';

/** The parameters of the robot on its own network: a `ParameterPort` of the settings kit. */
export const robotPort = {
  async read(moduleType: number, signal?: AbortSignal) {
    const answer = await getRobotParam({ moduleType }, { signal });
    // Whoever took it for a module would save values that the robot never told.
    if (answer.code === 200 && !answer.data) throw new Error('The module holds nothing');
    return answer;
  },
  write: (moduleType: number, keys: RobotParams, order: Order) =>
    setRobotParam({ ...keys, moduleType }, order),
};
