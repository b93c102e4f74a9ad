export { AlarmOperationListScreen as default } from '@/components/alarm-operation-list/AlarmOperationListScreen';
