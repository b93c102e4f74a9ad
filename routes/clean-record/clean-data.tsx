export { CleanDataScreen as default } from '@/components/clean-record/CleanDataScreen';
