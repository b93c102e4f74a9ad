/*
 * Makes one task queue draft store from the shared factory.
 */
import { createTaskQueueDraftStore } from '@/stores/task-queue-draft';

export const useTaskQueueDraftStore = createTaskQueueDraftStore();
