import { getRobotParam, type RobotParams, setRobotParam } from './robot';

/** The parameters of the robot on its own network: a `ParameterPort` of the settings kit. */
export const robotPort = {
  read: (moduleType: number, signal?: AbortSignal) => getRobotParam({ moduleType }, { signal }),
  write: (moduleType: number, keys: RobotParams, signal?: AbortSignal) =>
    setRobotParam({ ...keys, moduleType }, { signal }),
};
