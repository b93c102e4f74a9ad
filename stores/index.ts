export { useAppStore } from './app-store';
export { useRobotStore } from './robot-store';
export { useUserStore } from './user-store';
