import { textOf } from '@/lib/values';
import { q7CapabilityRules, r9ArovCapabilityRules, z7OziCapabilityRules } from './capability-rules';
import { BaseRobotConfigManage } from './config-manage';
import type { RobotHardwareConfig } from './hardware';

export const ROBOT_TYPES = { Q7: 'Q7', Q7_PRO: 'Z7Ozi', Q9_MINI: 'R9Arov' } as const;

export type RobotModel = (typeof ROBOT_TYPES)[keyof typeof ROBOT_TYPES];

/** The product codes of each model. */
export const ROBOT_PRODUCT_CODE_MAP: Record<RobotModel, readonly string[]> = {
  Q7: ['00', '01'],
  Z7Ozi: ['02', '03'],
  R9Arov: ['04', '05', '06'],
};

export const q7RobotConfigManage = new BaseRobotConfigManage(q7CapabilityRules);
export const z7OziRobotConfigManage = new BaseRobotConfigManage(z7OziCapabilityRules);
export const r9ArovRobotConfigManage = new BaseRobotConfigManage(r9ArovCapabilityRules);

const MANAGERS = new Map<string, BaseRobotConfigManage>([
  [ROBOT_TYPES.Q7, q7RobotConfigManage],
  [ROBOT_TYPES.Q7_PRO, z7OziRobotConfigManage],
  [ROBOT_TYPES.Q9_MINI, r9ArovRobotConfigManage],
]);

/** The robot that the phone last reached on the robot's own network; a fleet robot never changes it. */
let currentManager: BaseRobotConfigManage | null = null;
let currentModel: RobotModel = ROBOT_TYPES.Q7;

/** The one in a serial number, "" without any. */
export const productCodeOf = (serial: unknown) => textOf(serial).slice(9, 11);

export function getRobotType(productCode: string | null | undefined): RobotModel | null {
  const isOfModel = (model: RobotModel) =>
    ROBOT_PRODUCT_CODE_MAP[model].includes(productCode ?? '');
  return Object.values(ROBOT_TYPES).find(isOfModel) ?? null;
}

export const getRobotConfigManageByRobotType = (model: string) => MANAGERS.get(model);

/** Makes the robot with this hardware the current one; null when its model is unknown. */
export function initRobotConfigManage(config: RobotHardwareConfig | null | undefined) {
  const model = getRobotType(config?.productCode);
  currentManager = (model && MANAGERS.get(model)) ?? null;
  currentModel = model ?? ROBOT_TYPES.Q7;
  currentManager?.setRobotConfig(config ?? null);
  return currentManager;
}

export const getRobotConfigManage = () => currentManager;

export const getCurrentRobotModel = () => currentModel;
