import type { TextKey } from '@/locales';

/** The robot's state, as the fleet server and the robot report it. */
export const ROBOT_STATE_CODE = {
  /** Shown as offline. */
  ERROR: 0,
  IDLE: 1,
  WORK: 2,
  RETURN: 3,
  PAUSING: 4,
  /** Paused while returning. */
  PAUSING_: 5,
  /** Idle, driven by hand. */
  IDLE_: 6,
  /** Working, driven by hand. */
  WORK_: 7,
  CONTROLL: 8,
  CHARGING: 9,
  /** Emergency stop. */
  STOP: 10,
  ABNORMAL: 11,
} as const;

type StateCode = number | null | undefined;

const STATE_LOOKS = new Map<StateCode, { label: TextKey; color: string }>([
  [ROBOT_STATE_CODE.ERROR, { label: 't_offline', color: '#FF584E' }],
  [ROBOT_STATE_CODE.IDLE, { label: 't_robot_state_idle_auto', color: '#646566' }],
  [ROBOT_STATE_CODE.WORK, { label: 't_robot_state_working_auto', color: '#6B9EFE' }],
  [ROBOT_STATE_CODE.RETURN, { label: 't_robot_state_returning', color: '#2EB1DB' }],
  [ROBOT_STATE_CODE.PAUSING, { label: 't_robot_state_paused_task', color: '#ED7D31' }],
  [ROBOT_STATE_CODE.PAUSING_, { label: 't_robot_state_paused_returning', color: '#FF584E' }],
  [ROBOT_STATE_CODE.IDLE_, { label: 't_robot_state_idle_manual', color: '#646566' }],
  [ROBOT_STATE_CODE.WORK_, { label: 't_robot_state_working_manual', color: '#4E97FF' }],
  [ROBOT_STATE_CODE.CONTROLL, { label: 't_robot_state_remote_control', color: '#4E97FF' }],
  [ROBOT_STATE_CODE.CHARGING, { label: 't_robot_state_charging', color: '#68CE98' }],
  [ROBOT_STATE_CODE.STOP, { label: 't_robot_state_emergency_stop', color: '#FF584E' }],
  [ROBOT_STATE_CODE.ABNORMAL, { label: 't_exceptions', color: '#FF584E' }],
]);

export const getRobotStateTranslationKey = (code: StateCode): TextKey =>
  STATE_LOOKS.get(code)?.label ?? 't_robot_state_unknown';

export const getRobotStateColor = (code: StateCode) => STATE_LOOKS.get(code)?.color ?? '#64748B';

export const isKnownRobotState = (code: StateCode) => STATE_LOOKS.has(code);

export const isRobotIdleState = (code: StateCode) =>
  code === ROBOT_STATE_CODE.IDLE || code === ROBOT_STATE_CODE.IDLE_;

/** It drives to its charging point, or has been stopped on its way there. */
export const isRobotReturningState = (code: StateCode) =>
  code === ROBOT_STATE_CODE.RETURN || code === ROBOT_STATE_CODE.PAUSING_;

/** In a state that the app doesn't know, a robot with a task works on that. */
export const taskStateOf = <Code extends StateCode>(code: Code, hasTask: boolean) =>
  hasTask && !isKnownRobotState(code) ? ROBOT_STATE_CODE.WORK : code;

/** It drives by itself, to clean or to its charging point. */
export function isRobotDrivingState(code: StateCode, hasTask: boolean) {
  const state = taskStateOf(code, hasTask);
  return state === ROBOT_STATE_CODE.WORK || state === ROBOT_STATE_CODE.RETURN;
}

export const isRobotOfflineState = (code: StateCode) => code === ROBOT_STATE_CODE.ERROR;

/** The `moduleType` that names a group of robot parameters. */
export const ROBOT_MODULES_CONFIG = {
  CHASSIS_CONTROL: 0,
  LOCAL_PLANNER: 1,
  GLOBAL_PLANNER: 2,
  LOCALIZATION: 3,
  MAPPING: 4,
  COVERAGE_PLANNER: 5,
  AUDIO_CONTROL: 6,
  CONSUMABLES_CONFIG: 99,
  ROBOT_CONFIG: 100,
  SECURE_CONFIG: 101,
  TEMPERATURE_CONFIG: 102,
  SENSOR_CONFIG: 103,
  APPLICATION_HANDLE: 104,
} as const;

/** The same table, by the name that the robot's own requests use. */
export const ROBOT_MODULE_TYPES = ROBOT_MODULES_CONFIG;

/** Labels of the robot parameter `coveragePathPlanning`. */
export const planRouteTypeObj: Readonly<Record<number, TextKey>> = {
  0: 't_square_spiral_path',
  1: 't_zig_zag_path',
};

export const TASK_MODE = {
  MOVING: 1,
  VACUUMING: 2,
  SCRUBBING: 3,
  DUST_MOP: 4,
  SCRUB_AND_VACUUM: 5,
  CUSTOMIZATION: 6,
} as const;

export type TaskMode = (typeof TASK_MODE)[keyof typeof TASK_MODE];
