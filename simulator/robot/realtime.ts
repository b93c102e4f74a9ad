import type { Family } from '../family';
import type { RobotUser } from '../world/local-robot';

export const realtime: Family<RobotUser> = {
  frames: { HEARTBEAT: () => ({ type: 'HEARTBEAT', msg: 'PONG' }) },
};
