import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function CleanSevenDataScreen() {
  return <PlaceholderScreen />;
}
