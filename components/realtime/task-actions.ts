import { ROBOT_STATE_CODE } from '@/config/robot-states';
import type { TextKey } from '@/locales';

/** What the user can tell a robot to do about its task. */
export type TaskCommand = 'startCharge' | 'pauseClean' | 'startClean' | 'stopClean';

/** The charging point only shows that the robot charges: a press on it does nothing. */
export type RealtimeActionKey = TaskCommand | 'chargingPoint';

export interface RealtimeActionItem {
  key: RealtimeActionKey;
  labelKey: TextKey;
}

/** These count at each press, and at once. */
export const isStop = (key: RealtimeActionKey) => key === 'pauseClean' || key === 'stopClean';

const LABELS: Record<RealtimeActionKey, TextKey> = {
  chargingPoint: 't_charging_point',
  startCharge: 't_start_recharging',
  pauseClean: 't_stop_cleaning',
  startClean: 't_continue_cleaning',
  stopClean: 't_end_task',
};

const items = (...keys: RealtimeActionKey[]): readonly RealtimeActionItem[] =>
  keys.map((key) => ({ key, labelKey: LABELS[key] }));

const ITEMS_BY_STATE = new Map<number | undefined, readonly RealtimeActionItem[]>([
  [ROBOT_STATE_CODE.WORK, items('pauseClean', 'stopClean', 'startCharge')],
  [ROBOT_STATE_CODE.RETURN, items('stopClean')],
  [ROBOT_STATE_CODE.PAUSING, items('startClean', 'stopClean', 'startCharge')],
  [ROBOT_STATE_CODE.CHARGING, items('chargingPoint')],
]);

const IN_ANY_OTHER_STATE = items('startCharge');

/** The buttons for a `ROBOT_STATE_CODE`, from the left; the same list for the same state. */
export const resolveRealtimeActionItems = (state: number | undefined) =>
  ITEMS_BY_STATE.get(state) ?? IN_ANY_OTHER_STATE;

/** Nobody hears the robot: what it does by now, unless it was paused. */
export const unheardStateOf = (last: number | undefined) =>
  last === ROBOT_STATE_CODE.PAUSING ? last : ROBOT_STATE_CODE.WORK;

/**
 * What such a robot does after a command. `isDone`: whether it follows that; undefined when nobody knows.
 */
export function commandedState(
  last: number | undefined,
  command: TaskCommand,
  isDone: boolean | undefined,
) {
  if (command === 'pauseClean') return isDone ? ROBOT_STATE_CODE.PAUSING : last;
  return isDone === false ? last : ROBOT_STATE_CODE.WORK;
}
