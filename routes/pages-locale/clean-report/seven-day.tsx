export { CleanReportSevenDayScreen as default } from '@/components/seven-day/CleanReportSevenDayScreen';
