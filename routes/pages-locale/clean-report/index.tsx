export { CleanReportScreen as default } from '@/components/clean-report/CleanReportScreen';
