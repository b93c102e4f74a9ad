import { ROBOT_MODULES_CONFIG } from '@/config/robot-states';
import type { RobotModel } from '@/config/robots/models';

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

const LATER_TIMES: UsageTimes = {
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

const TIMES: Record<RobotModel, UsageTimes> = {
  Q7: Q7_TIMES,
  Z7Ozi: LATER_TIMES,
  R9Arov: LATER_TIMES,
};

/**
 * What resets a part: all usage times that the model keeps, -1 for the part's own, else 0. Nothing
 * for a type that the model does not have, and for a model that nobody knows.
 */
export function resetOf(
  model: RobotModel | null,
  type: unknown,
): Record<string, number> | undefined {
  const times = model ? TIMES[model] : {};
  const own = times[String(type)];
  if (!own) return;
  // Every model keeps the motor's time, also where no part has it.
  const kept = [...Object.values(times), 'suctionMotorUsageTime'];
  return {
    moduleType: ROBOT_MODULES_CONFIG.CONSUMABLES_CONFIG,
    ...Object.fromEntries(kept.map((time) => [time, time === own ? -1 : 0])),
  };
}
