import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function CleanSevenDataPdfScreen() {
  return <PlaceholderScreen />;
}
