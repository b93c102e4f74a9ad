import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function CleanReportScreen() {
  return <PlaceholderScreen />;
}
