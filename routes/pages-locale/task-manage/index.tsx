export { RobotTaskList as default } from '@/components/task-manage/RobotTaskList';
