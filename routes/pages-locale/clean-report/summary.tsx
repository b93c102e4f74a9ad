export { SummaryScreen as default } from '@/components/clean-report/SummaryScreen';
