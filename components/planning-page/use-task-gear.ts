import { useState } from 'react';
import type { TaskModeOption } from '@/config/robot-features';
import {
  findSelectedTaskMode,
  getTaskLevels,
  resolveInitialTaskSelection,
} from '@/src/skiav1/plans/task-start';

export interface TaskGear {
  /** A `TASK_MODE`. */
  mode: number;
  level: number;
}

function firstOf(options: TaskModeOption[]): TaskGear {
  const { taskModeValue, taskLevelValue } = resolveInitialTaskSelection(options);
  return { mode: taskModeValue, level: taskLevelValue };
}

/** What the user has chosen to clean with. Another list of options begins with its first one. */
export function useTaskGear(options: TaskModeOption[]) {
  const [held, setHeld] = useState({ options, gear: firstOf(options) });
  const gear = held.options === options ? held.gear : firstOf(options);

  /** Without a level, the chosen one stays where the mode has it. */
  function choose(mode: number, level = gear.level) {
    const levels = getTaskLevels(findSelectedTaskMode(options, mode)).map(({ value }) => value);
    const next = levels.find((value) => value === level) ?? levels[0] ?? 1;
    setHeld({ options, gear: { mode, level: next } });
  }
  return [gear, choose] as const;
}
