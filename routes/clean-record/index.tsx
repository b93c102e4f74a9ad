export { CleanRecordScreen as default } from '@/components/clean-record/CleanRecordScreen';
