export { RobotTimingScreen as default } from '@/components/task-manage/RobotTimingScreen';
