export { CloudTimingScreen as default } from '@/components/task-manage/CloudTimingScreen';
