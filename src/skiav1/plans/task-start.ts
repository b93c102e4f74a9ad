import type { TaskModeLevel, TaskModeOption } from '@/config/robot-features';
import { TASK_MODE } from '@/config/robot-states';
import type { TextKey } from '@/locales';

/** The mode and level with which a plan is offered to be started. */
export function resolveInitialTaskSelection([first]: readonly TaskModeOption[]) {
  return {
    taskModeValue: first?.value ?? TASK_MODE.SCRUBBING,
    taskLevelValue: first?.children[0]?.value ?? 1,
  };
}

export const findSelectedTaskMode = (options: readonly TaskModeOption[], modeValue: number) =>
  options.find((option) => option.value === modeValue) ?? null;

/** Texts: of the hint that nothing is chosen, or of the mode and, if it has one, its level. */
type TaskStartSummary =
  | { emptyLabelKey: TextKey }
  | { modeLabelKey: TextKey; levelLabelKey?: TextKey };

export function buildTaskStartSummary(
  option: TaskModeOption | null,
  levelValue: number,
): TaskStartSummary {
  if (!option) return { emptyLabelKey: 't_task_start_mode_not_selected' };
  const level = option.children.find(({ value }) => value === levelValue);
  return { modeLabelKey: option.label, ...(level && { levelLabelKey: level.label }) };
}

export const getTaskLevels = (option: TaskModeOption | null): TaskModeLevel[] =>
  option?.children ?? [];

export const hasTaskLevels = (option: TaskModeOption | null) => getTaskLevels(option).length > 0;
