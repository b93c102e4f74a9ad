import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function CleanDataPdfScreen() {
  return <PlaceholderScreen />;
}
