import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function CleanReportSummaryScreen() {
  return <PlaceholderScreen title="t_clean_report_summary" />;
}
