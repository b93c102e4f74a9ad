import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function CleanReportSevenDayScreen() {
  return <PlaceholderScreen />;
}
