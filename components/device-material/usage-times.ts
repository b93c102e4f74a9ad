import { ROBOT_MODULES_CONFIG } from '@/config/robot-states';
import { ROBOT_TYPES, type RobotModel } from '@/config/robots/models';

/** The usage time that a robot keeps of each part, by the part's type. */
type UsageTimes = Readonly<Record<string, string>>;

const SHARED: UsageTimes = {
  0: 'rollerBrushUsageTime',
  1: 'dustBagUsageTime',
  2: 'hepausageTime',
  3: 'absorbentTapeUsageTime',
  4: 'dustPushClothUsageTime',
};

const Q7_TIMES: UsageTimes = { ...SHARED, 6: 'suctionMotorUsageTime' };

const OTHER_TIMES: UsageTimes = {
  ...SHARED,
  6: 'frontRollerBrushUsageTime',
  7: 'backRollerBrushUsageTime',
  8: 'sideRollerBrushUsageTime',
  9: 'hepausageTime1',
  10: 'hepausageTime',
  11: 'frontSuctionMotorUsageTime',
  12: 'backSuctionMotorUsageTime',
  13: 'dustBagUsageTime1',
};

/**
 * What resets a part: all usage times that the model keeps, -1 for the part's own, else 0. Nothing
 * for a type that the model does not have.
 */
export function resetOf(model: RobotModel, type: unknown): Record<string, number> | undefined {
  const times = model === ROBOT_TYPES.Q7 ? Q7_TIMES : OTHER_TIMES;
  const own = times[String(type)];
  if (!own) return;
  // Every model keeps the motor's time, also where no part has it.
  const kept = [...Object.values(times), 'suctionMotorUsageTime'];
  return {
    moduleType: ROBOT_MODULES_CONFIG.CONSUMABLES_CONFIG,
    ...Object.fromEntries(kept.map((time) => [time, time === own ? -1 : 0])),
  };
}
