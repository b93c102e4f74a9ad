export { CloudTaskList as default } from '@/components/task-manage/CloudTaskList';
