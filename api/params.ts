import { myServerUrlObj } from '@/config/servers';
import type { Order } from '@/lib/order';
import { afterWrites, writing } from '@/lib/writes';
import { getQuery, putJson } from './verbs';

/**
 * The parameters of one of a robot's modules, by their names. One that the robot's software doesn't
 * know is absent: this robot can't change it.
 */
export type RobotParamModule = Readonly<Record<string, unknown>>;

/** `moduleType` is one of `ROBOT_MODULES_CONFIG`; beside it what changes, and nothing else. */
export type RobotParamUpdate = RobotParamModule & { moduleType: number };

/** The name of a robot's module for `afterWrites`. */
export const moduleOf = (robotId: string, moduleType: number) =>
  `module ${moduleType} of ${robotId}`;

// The service stands at the server's root, beside the fleet API.

export const getParamsRobotApi = (
  params: { robotId: string; moduleType: number },
  signal?: AbortSignal,
) =>
  afterWrites(moduleOf(params.robotId, params.moduleType), () =>
    getQuery<RobotParamModule>('/params/robot', params, {
      baseURL: myServerUrlObj.baseHost,
      signal,
    }),
  );

export const updateParamsRobotApi = (data: RobotParamUpdate, robotId: string, order: Order) =>
  writing(
    moduleOf(robotId, data.moduleType),
    putJson(`/params/robot/${robotId}`, data, { baseURL: myServerUrlObj.baseHost, ...order }),
  );

/** A robot's parameters over the fleet server: a `ParameterPort` of the settings kit. */
export const cloudPort = (robotId: string) => ({
  read: (moduleType: number, signal?: AbortSignal) =>
    getParamsRobotApi({ robotId, moduleType }, signal),
  write: (moduleType: number, keys: RobotParamModule, order: Order) =>
    updateParamsRobotApi({ ...keys, moduleType }, robotId, order),
});
