import type { CloudRobotInfo } from '@/api/device';
import { ROBOT_STATE_CODE } from '@/config/robot-states';
import { toSafeNumber } from '@/lib/values';
import type { TextKey } from '@/locales';

const STOPPED: number[] = [ROBOT_STATE_CODE.PAUSING_, ROBOT_STATE_CODE.STOP];

/** Why a robot's emergency stop can't be reset from here, or nothing when it can. */
export function resetObstacle(robot: CloudRobotInfo | null): TextKey | undefined {
  if (!STOPPED.includes(toSafeNumber(robot?.robotStatus))) return 't_emergency_stop_reset_dialog_1';
  if (robot?.emergencyStopManual) return 't_emergency_stop_reset_dialog_2';
}
