/** What the home shows of the robot's task. */
export interface HomeRunningTask {
  /** Its name, or its id, or "". */
  taskCode: string;
  /** Percent. */
  progress: number;
  workingTimeMinutes: number;
  /** Square metres. */
  cleanArea: number;
  /** Metres a second. */
  speed: number;
}

type RunningTaskInput = Partial<HomeRunningTask> & {
  taskId?: string;
  taskStatus?: number;
  haveTaskRunning?: boolean;
};

/** Null when nothing of what the robot reports speaks of a task. */
export function createHomeRunningTask({
  haveTaskRunning,
  taskId = '',
  taskCode = '',
  taskStatus = 0,
  progress = 0,
  workingTimeMinutes = 0,
  cleanArea = 0,
  speed = 0,
}: RunningTaskInput): HomeRunningTask | null {
  const figures = [taskStatus, progress, workingTimeMinutes, cleanArea];
  const isRunning = haveTaskRunning || taskId || taskCode || figures.some((figure) => figure > 0);
  if (!isRunning) return null;
  return {
    taskCode: taskCode.trim() || taskId.trim(),
    progress: Math.min(Math.max(progress, 0), 100),
    workingTimeMinutes: Math.max(workingTimeMinutes, 0),
    cleanArea: Math.max(cleanArea, 0),
    speed: Math.max(speed, 0),
  };
}

/** "01:05" for 65 minutes. */
export function formatWorkingTime(minutes: number): string {
  const whole = Number.isFinite(minutes) ? Math.max(Math.floor(minutes), 0) : 0;
  return [Math.floor(whole / 60), whole % 60].map((part) => `${part}`.padStart(2, '0')).join(':');
}

export const formatSpeed = (speed: number): string =>
  `${(Number.isFinite(speed) ? Math.max(speed, 0) : 0).toFixed(1)}m/s`;
