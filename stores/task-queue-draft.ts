import { create } from 'zustand';
import type { TaskRecord } from '@/api/task';

interface TaskQueueDraftState {
  /** The timing of a new task, on its way from the timing editor to the queue editor. */
  draftTaskInfo: TaskRecord | null;
  /** The same task with its jobs, as the user has left them to correct the timing. */
  leftTask: TaskRecord | null;
  setDraftTaskInfo(task: TaskRecord): void;
  /** The task is saved or given up. */
  clearDraftTaskInfo(): void;
}

export const createTaskQueueDraftStore = () =>
  create<TaskQueueDraftState>()((set) => ({
    draftTaskInfo: null,
    leftTask: null,
    setDraftTaskInfo: (draftTaskInfo) => set({ draftTaskInfo }),
    clearDraftTaskInfo: () => set({ draftTaskInfo: null, leftTask: null }),
  }));

/** For tasks of the fleet server; a robot on its own network has one of the same name. */
export const useTaskQueueDraftStore = createTaskQueueDraftStore();
