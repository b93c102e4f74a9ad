/* The robot on whose own network the phone is: where it is, who is signed in, what it reports. */

import './frames';

export { useApiConfigStore } from './api-config-store';
export { useBaseStation } from './base-station-store';
export { useFeatureFlag, useHasReported, useLocaleRobotStore } from './robot-store';
export { useTaskStatusStorage } from './task-status-store';
export { useLocaleUserStore } from './user-store';
