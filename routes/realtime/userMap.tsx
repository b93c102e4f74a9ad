export { WatchedRobotScreen as default } from '@/components/realtime/WatchedRobotScreen';
